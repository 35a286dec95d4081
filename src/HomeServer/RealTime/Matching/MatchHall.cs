using K.MatchPackets;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Players who wait for a battle. Two who want the same one get it; who waits too long meets the computer.</summary>
public sealed class MatchHall(Battles battles, MatchMaker maker, Sessions sessions, ChatHall chat, float opponentWait, Func<long> clock)
    : IRole
{
    /// <summary>How clients know a rehearsal.</summary>
    public const int SealedTrial = 4;

    private const int TellEvery = 2000;
    private const int SilentFor = 15_000;
    private const int LookEvery = 1000;
    private const int WatchWithin = 10_000;
    private const int HostWithin = 15_000;
    private const int HostBackWithin = 2000;

    /// <summary>Who has been silent for longer than between two answers may have lost his line: nobody is to sit down with him.</summary>
    private const int QuietFor = 3000;

    /// <summary>Share of the usual wait that is enough while nobody else is signed in.</summary>
    private const float WaitAlone = 1 / 8f;

    /// <summary>Battles that one player may begin, and the milliseconds in which. The server plays each to its end, also when he leaves it at once.</summary>
    private const int MostBegun = 6;
    private const int MostBegunWithin = 60_000;

    private readonly List<Waiting> waiting = [];
    private readonly Dictionary<long, Queue<long>> begun = [];

    /// <summary>Everybody who has invited a friend. Who is one of them and does not wait here any more has been found by another, or has given up.</summary>
    private readonly HashSet<long> hosts = [];

    public int Count => waiting.Count;

    /// <summary>Somebody who had invited a friend has gone before one came.</summary>
    public event Action<long>? HostLeft;

    public void Hear(Line line, int command, string json)
    {
        Waiting? one = (MatchCmdNo)command switch
        {
            MatchCmdNo.Request when JsonFields.FromJson<MatchRequest>(json) is { } request && line.Prove(request.uid, request.sid) =>
                new Waiting(line, request, null, clock()),
            MatchCmdNo.LumenTvRequest
                when JsonFields.FromJson<LumenTvMatchRequest>(json) is { } request && line.Prove(request.uid, request.sid) => new Waiting(
                line,
                null,
                request,
                clock()
            ),
            _ => null,
        };
        if (one == null)
        {
            if ((MatchCmdNo)command is MatchCmdNo.Request or MatchCmdNo.LumenTvRequest)
                Refuse(line, TcpResult.MATCHERR_SESSION_EXPIRED);
            return;
        }
        bool isHost = one.Request is { isFriendlyHost: true };
        bool wasHost;
        lock (waiting)
        {
            // on a line whose end nobody has noticed yet
            wasHost = waiting.Exists(other => other.Line.Uid == line.Uid && other.Request is { isFriendlyHost: true });
            waiting.RemoveAll(other => other.Line.Uid == line.Uid);
            waiting.Add(one);
            if (isHost)
                hosts.Add(line.Uid);
            if (one.Request != null)
                Pair();
        }
        if (wasHost && !isHost)
            HostLeft?.Invoke(line.Uid);
    }

    public void Left(Line line)
    {
        int hosts;
        lock (waiting)
        {
            hosts = waiting.Count(other => other.Line == line && other.Request is { isFriendlyHost: true });
            waiting.RemoveAll(other => other.Line == line);
        }
        if (hosts > 0)
            HostLeft?.Invoke(line.Uid);
    }

    public void Tick()
    {
        lock (waiting)
        {
            long now = clock();
            for (int i = waiting.Count - 1; i >= 0; i--)
            {
                Waiting one = waiting[i];
                if (Serve(one, now - one.Since))
                    waiting.RemoveAt(i);
                else if (now - one.Told >= TellEvery)
                {
                    one.Told = now;
                    // whoever waits for a friend does so for as long as he likes, and friends would sit down where nobody is left
                    if (one.Request is { isFriendlyHost: true } && Environment.TickCount64 - one.Line.LastHeard > SilentFor)
                    {
                        one.Line.Close();
                        continue;
                    }
                    one.Line.Send(new MatchWaitTime { t = ExpectedFor(one), population = waiting.Count });
                    one.Line.Send(new MatchPing());
                }
            }
            // some had to wait although there was somebody for them
            Pair();
        }
    }

    /// <summary>Seconds until the computer steps in: less when nobody is there who could come. To a table of the arena only those come who have a seat there.</summary>
    private float LongestWait(Waiting one)
    {
        if (clock() - one.Looked >= LookEvery)
            (one.Looked, one.HasCompany) = (
                clock(),
                one.Mode == GAME_TYPE.pvp ? chat.Count > 1 : Array.Exists(chat.AllBut(one.Line.Uid), uid => maker.IsIn(uid, one.Mode))
            );
        return one.HasCompany ? opponentWait : opponentWait * WaitAlone;
    }

    /// <returns>Seconds until the computer steps in at the latest; 0 for who waits for a certain friend or battle.</returns>
    private int ExpectedFor(Waiting one) => one.Request is { isFriendly: false } ? (int)MathF.Ceiling(LongestWait(one)) : 0;

    private static void Refuse(Line line, TcpResult reason)
    {
        line.Send(new MatchError { _retcode = (int)reason });
        line.Close();
    }

    /// <returns>Whether he has what he waited for.</returns>
    private bool Serve(Waiting one, long waited)
    {
        if (one.Watch != null)
            return FindToWatch(one, waited);
        if (one.Request is { isFriendly: true } friendly)
        {
            if (friendly.isFriendlyHost)
                return false;
            Waiting? host = waiting.Find(other => IsGuestOf(one, other));
            if (host != null && !HaveOneBuild(one, host))
            {
                Refuse(host.Line, TcpResult.PVPERR_SOME_WRONG_VERSIONS);
                Refuse(one.Line, TcpResult.PVPERR_SOME_WRONG_VERSIONS);
                return true;
            }
            // the host may have given up while his guest was on the way
            if (waited < (host == null && hosts.Contains(friendly.fuid) ? HostBackWithin : HostWithin))
                return false;
            Refuse(one.Line, TcpResult.MATCHERR_FRIENDLY_CANCELED);
            return true;
        }
        if ((waited < LongestWait(one) * 1000 && one.Mode != GAME_TYPE.Arena_sealed_trial) || !MayBegin(one))
            return false;
        MeetComputer(one);
        return true;
    }

    private bool FindToWatch(Waiting one, long waited)
    {
        if (battles.FindToWatch((enumCardColor)one.Watch!.hrColor, one.Line.Uid) is { } room)
        {
            PlayerList.Player[] players = room.Setup.Players;
            one.Line.Send(
                new LumenTvMatchMade
                {
                    serverId = Gate.ServerId,
                    gameId = room.GameId,
                    uid = players[0].uid,
                    opponentUid = players[1].uid,
                    modeId = (int)room.Mode,
                    player1Rank = players[0].rank,
                    player2Rank = players[1].rank,
                }
            );
            return true;
        }
        if (waited < WatchWithin)
            return false;
        Refuse(one.Line, TcpResult.MATCHERR_LUMENTV_TIMEOUT);
        return true;
    }

    private void Pair()
    {
        for (int i = 0; i < waiting.Count; i++)
        {
            for (int j = i + 1; j < waiting.Count; j++)
            {
                if (!Fit(waiting[i], waiting[j]))
                    continue;
                (Waiting first, Waiting second) = (waiting[i], waiting[j]);
                waiting.RemoveAt(j);
                waiting.RemoveAt(i);
                Meet(first, second);
                return;
            }
        }
    }

    private bool HaveOneBuild(Waiting first, Waiting second) =>
        sessions.Find(first.Line.Uid)?.Build == sessions.Find(second.Line.Uid)?.Build;

    private static bool IsQuiet(Waiting one) => Environment.TickCount64 - one.Line.LastHeard > QuietFor;

    private static bool IsGuestOf(Waiting guest, Waiting host) =>
        host.Request is { isFriendly: true, isFriendlyHost: true } invited
        && guest.Request is { isFriendly: true, isFriendlyHost: false } request
        && request.fuid == invited.uid;

    private bool Fit(Waiting first, Waiting second)
    {
        if (
            first.Request is not { } one
            || second.Request is not { } other
            || one.modeId != other.modeId
            || one.isFriendly != other.isFriendly
            || first.Mode == GAME_TYPE.Arena_sealed_trial
            || IsQuiet(first)
            || IsQuiet(second)
            || !HaveOneBuild(first, second)
            || !MayBegin(first)
            || !MayBegin(second)
        )
            return false;
        return !one.isFriendly || IsGuestOf(first, second) || IsGuestOf(second, first);
    }

    private void Meet(Waiting first, Waiting second)
    {
        Seat? blue = SeatOf(first, enumTeam.Blue);
        Seat? red = SeatOf(second, enumTeam.Red);
        if (blue == null || red == null)
        {
            // whoever can play goes on waiting
            waiting.AddRange(
                new[] { (first, blue), (second, red) }.Where(static pair => pair.Item2 != null).Select(static pair => pair.Item1)
            );
            return;
        }
        bool isFriendly = first.Request!.isFriendly;
        Open(
            new BattleSetup(first.Mode, MatchMaker.RuleOf(first.Mode), [blue, red], System.Random.Shared.Next())
            {
                IsFriendly = isFriendly,
            },
            first.Line,
            second.Line
        );
    }

    private void MeetComputer(Waiting one)
    {
        if (SeatOf(one, enumTeam.Blue) is not { } seat)
            return;
        // always the server plays: a client could hold its opponent's cards back
        if (one.Mode == GAME_TYPE.Arena_sealed_trial)
        {
            AIInfo ai = maker.OpponentOf(one.Line.Uid, one.Mode);
            BattleRoom room = battles.Open(
                new BattleSetup(one.Mode, MatchMaker.RuleOf(one.Mode), [seat, new Seat(BattleSetup.PlayerOf(ai), "")], ai.randomseed)
                {
                    Ai = ai,
                    Computer = new HeadlessAi((enumDifficulty)ai.difficulty, ai.judgeBT),
                }
            );
            one.Line.Send(
                new MatchMadeAI
                {
                    serverId = Gate.ServerId,
                    gameId = room.GameId,
                    gameKey = seat.GameKey,
                    modeId = one.Mode,
                    aiinfo = ai,
                    aiMatchType = SealedTrial,
                }
            );
            return;
        }
        (PlayerList.Player guest, HeadlessAi skill) = maker.GuestOf(one.Line.Uid, one.Mode);
        Open(
            new BattleSetup(one.Mode, MatchMaker.RuleOf(one.Mode), [seat, new Seat(guest, "")], System.Random.Shared.Next())
            {
                Computer = skill,
            },
            one.Line
        );
    }

    private void Open(BattleSetup setup, params Line[] lines)
    {
        BattleRoom room = battles.Open(setup);
        for (int i = 0; i < lines.Length; i++)
        {
            setup.Seats[i].Told = lines[i];
            lines[i]
                .Send(
                    new MatchMade
                    {
                        serverId = Gate.ServerId,
                        gameId = room.GameId,
                        gameKey = setup.Seats[i].GameKey,
                        modeId = setup.Mode,
                        friendly = setup.IsFriendly,
                    }
                );
        }
    }

    private bool MayBegin(Waiting one)
    {
        if (!begun.TryGetValue(one.Line.Uid, out Queue<long>? times))
            return true;
        while (times.TryPeek(out long first) && clock() - first >= MostBegunWithin)
            times.Dequeue();
        return times.Count < MostBegun;
    }

    private Seat? SeatOf(Waiting one, enumTeam team)
    {
        if (maker.PlayerOf(one.Line.Uid, one.Mode, team) is { } player)
        {
            if (!begun.TryGetValue(one.Line.Uid, out Queue<long>? times))
                begun.Add(one.Line.Uid, times = new());
            times.Enqueue(clock());
            return new Seat(player, Battles.NewKey()) { CostumeOf = maker.CostumesOf(player.uid) };
        }
        Refuse(one.Line, TcpResult.MATCHERR_NOT_IN_MODE);
        return null;
    }

    private sealed class Waiting(Line line, MatchRequest? request, LumenTvMatchRequest? watch, long since)
    {
        public Line Line => line;
        public MatchRequest? Request => request;
        public LumenTvMatchRequest? Watch => watch;
        public GAME_TYPE Mode => (GAME_TYPE)(request?.modeId ?? 0);
        public long Since { get; } = since;
        public long Told { get; set; }

        /// <summary>When it was last seen whether somebody could come.</summary>
        public long Looked { get; set; } = long.MinValue / 2;
        public bool HasCompany { get; set; }
    }
}
