using K.MatchPackets;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// The players who wait for a battle. Two who want the same kind of battle are matched. A player who waits too long gets an AI opponent,
/// except in a friendly match.
/// </summary>
public sealed class MatchHall(Battles battles, MatchMaker maker, Sessions sessions, ChatHall chat, float opponentWait, Func<long> clock)
    : IRole
{
    /// <summary>Clients recognise a battle of the arena's trial mode by this value of `aiMatchType`.</summary>
    public const int SealedTrial = 4;

    /// <summary>Milliseconds between two messages to a waiting player.</summary>
    private const int TellEvery = 2000;

    /// <summary>Milliseconds of silence after which the connection of a player who offers a friendly match is closed.</summary>
    private const int SilentFor = 15_000;

    /// <summary>Milliseconds between two checks whether somebody is online who could become the opponent.</summary>
    private const int LookEvery = 1000;

    /// <summary>Milliseconds after which the search for a battle to watch is given up.</summary>
    private const int WatchWithin = 10_000;

    /// <summary>Milliseconds that a player who has accepted a friendly match waits for the player who offered it.</summary>
    private const int HostWithin = 15_000;

    /// <summary>
    /// Milliseconds that a player who has accepted a friendly match waits if the player who offered it was already waiting, but has left.
    /// </summary>
    private const int HostBackWithin = 2000;

    /// <summary>
    /// Milliseconds of silence after which a player may have lost his connection. He is not matched with another player until his client
    /// answers again.
    /// </summary>
    private const int QuietFor = 3000;

    /// <summary>
    /// Share of the usual waiting time after which the AI opponent comes if nobody is online who could become the opponent.
    /// </summary>
    private const float WaitAlone = 1 / 8f;

    /// <summary>
    /// Number of battles that one player may begin within <see cref="MostBegunWithin"/> milliseconds. Each costs the server time, even if
    /// he leaves it at once.
    /// </summary>
    private const int MostBegun = 6;
    private const int MostBegunWithin = 60_000;

    private readonly List<Waiting> waiting = [];
    private readonly Dictionary<long, Queue<long>> begun = [];

    /// <summary>
    /// All players who have offered a friendly match since the server was started. If such a player isn't waiting any more, he was matched
    /// with somebody else or has given up.
    /// </summary>
    private readonly HashSet<long> hosts = [];

    public int Count => waiting.Count;

    /// <summary>
    /// Raised when a player who offers a friendly match doesn't wait any more, because his battle begins or he has given up.
    /// </summary>
    public event Action<long>? OfferEnded;

    public void Hear(Line line, int command, string json)
    {
        Waiting? entry = null;
        if ((MatchCmdNo)command == MatchCmdNo.Request)
        {
            if (JsonFields.FromJson<MatchRequest>(json) is { } request && line.Prove(request.uid, request.sid))
                entry = new Waiting(line, request, null, clock());
        }
        else if ((MatchCmdNo)command == MatchCmdNo.LumenTvRequest)
        {
            if (JsonFields.FromJson<LumenTvMatchRequest>(json) is { } request && line.Prove(request.uid, request.sid))
                entry = new Waiting(line, null, request, clock());
        }
        if (entry == null)
        {
            if ((MatchCmdNo)command is MatchCmdNo.Request or MatchCmdNo.LumenTvRequest)
                Refuse(line, TcpResult.MATCHERR_SESSION_EXPIRED);
            return;
        }
        bool isHost = entry.Request is { isFriendlyHost: true };
        bool wasHost;
        lock (waiting)
        {
            // the player may still wait on an older connection whose end was not noticed
            wasHost = waiting.Exists(other => other.Line.Uid == line.Uid && other.Request is { isFriendlyHost: true });
            waiting.RemoveAll(other => other.Line.Uid == line.Uid);
            waiting.Add(entry);
            if (isHost)
                hosts.Add(line.Uid);
            if (entry.Request != null)
                Pair();
        }
        if (wasHost && !isHost)
            OfferEnded?.Invoke(line.Uid);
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
            OfferEnded?.Invoke(line.Uid);
    }

    public void Tick()
    {
        lock (waiting)
        {
            long now = clock();
            for (int i = waiting.Count - 1; i >= 0; i--)
            {
                Waiting entry = waiting[i];
                if (Serve(entry, now - entry.Since))
                    waiting.RemoveAt(i);
                else if (now - entry.LastInformed >= TellEvery)
                {
                    entry.LastInformed = now;
                    // a player who offers a friendly match can wait for any time, but his connection must still work
                    if (entry.Request is { isFriendlyHost: true } && Environment.TickCount64 - entry.Line.LastHeard > SilentFor)
                    {
                        entry.Line.Close();
                        continue;
                    }
                    entry.Line.Send(new MatchWaitTime { t = ExpectedFor(entry), population = waiting.Count });
                    entry.Line.Send(new MatchPing());
                }
            }
            // players who were silent may be heard again, so that they can be matched now
            Pair();
        }
    }

    /// <summary>
    /// Seconds that a player waits in all before he gets an AI opponent. They are fewer when nobody is online who could become the
    /// opponent. For an arena, only players who have entered it count.
    /// </summary>
    private float LongestWait(Waiting entry)
    {
        if (clock() - entry.CompanyChecked >= LookEvery)
        {
            entry.CompanyChecked = clock();
            entry.HasCompany =
                entry.Mode == GAME_TYPE.pvp
                    ? chat.Count > 1
                    : Array.Exists(chat.AllBut(entry.Line.Uid), uid => maker.IsIn(uid, entry.Mode));
        }
        return entry.HasCompany ? opponentWait : opponentWait * WaitAlone;
    }

    /// <returns>
    /// The expected waiting time in seconds, after which an AI opponent comes; 0 for a friendly match and for the search for a battle to
    /// watch.
    /// </returns>
    private int ExpectedFor(Waiting entry) => entry.Request is { isFriendly: false } ? (int)MathF.Ceiling(LongestWait(entry)) : 0;

    private static void Refuse(Line line, TcpResult reason)
    {
        line.Send(new MatchError { _retcode = (int)reason });
        line.Close();
    }

    /// <returns>Whether the search has ended, with or without a battle.</returns>
    private bool Serve(Waiting entry, long waited)
    {
        if (entry.Watch != null)
            return FindToWatch(entry, waited);
        if (entry.Request is { isFriendly: true } friendly)
        {
            if (friendly.isFriendlyHost)
                return false;
            Waiting? host = waiting.Find(other => IsGuestOf(entry, other));
            if (host != null && !HaveOneBuild(entry, host))
            {
                Refuse(host.Line, TcpResult.PVPERR_SOME_WRONG_VERSIONS);
                Refuse(entry.Line, TcpResult.PVPERR_SOME_WRONG_VERSIONS);
                return true;
            }
            // the player who offered the match may have given up while this one was connecting
            bool hasHostLeft = host == null && hosts.Contains(friendly.fuid);
            if (waited < (hasHostLeft ? HostBackWithin : HostWithin))
                return false;
            Refuse(entry.Line, TcpResult.MATCHERR_FRIENDLY_CANCELED);
            // the chat still shows the offer if the host's game crashed just when he made it
            if (host == null)
                OfferEnded?.Invoke(friendly.fuid);
            return true;
        }
        bool isTooEarly = waited < LongestWait(entry) * 1000 && entry.Mode != GAME_TYPE.Arena_sealed_trial;
        if (isTooEarly || !MayBegin(entry))
            return false;
        MeetComputer(entry);
        return true;
    }

    private bool FindToWatch(Waiting entry, long waited)
    {
        if (battles.FindToWatch((enumCardColor)entry.Watch!.hrColor, entry.Line.Uid) is { } room)
        {
            PlayerList.Player[] players = room.Setup.Players;
            entry.Line.Send(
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
        Refuse(entry.Line, TcpResult.MATCHERR_LUMENTV_TIMEOUT);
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

    private static bool IsQuiet(Waiting entry) => Environment.TickCount64 - entry.Line.LastHeard > QuietFor;

    private static bool IsGuestOf(Waiting guest, Waiting host) =>
        host.Request is { isFriendly: true, isFriendlyHost: true } invited
        && guest.Request is { isFriendly: true, isFriendlyHost: false } request
        && request.fuid == invited.uid;

    private bool Fit(Waiting first, Waiting second)
    {
        if (first.Request is not { } request || second.Request is not { } other)
            return false;
        if (request.modeId != other.modeId || request.isFriendly != other.isFriendly || first.Mode == GAME_TYPE.Arena_sealed_trial)
            return false;
        if (IsQuiet(first) || IsQuiet(second) || !HaveOneBuild(first, second))
            return false;
        if (!MayBegin(first) || !MayBegin(second))
            return false;
        if (!request.isFriendly)
            return true;
        return (IsGuestOf(first, second) || IsGuestOf(second, first)) && maker.KnowEachOther(first.Line.Uid, second.Line.Uid);
    }

    private void Meet(Waiting first, Waiting second)
    {
        Seat? blue = SeatOf(first, enumTeam.Blue);
        Seat? red = SeatOf(second, enumTeam.Red);
        if (blue == null || red == null)
        {
            // `SeatOf` has refused a player who can't play this mode now. The other one goes on waiting.
            if (blue != null)
                waiting.Add(first);
            if (red != null)
                waiting.Add(second);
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
        if (isFriendly)
            OfferEnded?.Invoke((first.Request.isFriendlyHost ? first : second).Line.Uid);
    }

    private void MeetComputer(Waiting entry)
    {
        if (SeatOf(entry, enumTeam.Blue) is not { } seat)
            return;
        // The server itself plays the AI opponent. If the client did, a cheating player could keep his opponent from playing cards.
        if (entry.Mode == GAME_TYPE.Arena_sealed_trial)
        {
            AIInfo ai = maker.OpponentOf(entry.Line.Uid, entry.Mode);
            BattleRoom room = battles.Open(
                new BattleSetup(entry.Mode, MatchMaker.RuleOf(entry.Mode), [seat, new Seat(BattleSetup.PlayerOf(ai), "")], ai.randomseed)
                {
                    Ai = ai,
                    Computer = new HeadlessAi((enumDifficulty)ai.difficulty, ai.judgeBT),
                }
            );
            entry.Line.Send(
                new MatchMadeAI
                {
                    serverId = Gate.ServerId,
                    gameId = room.GameId,
                    gameKey = seat.GameKey,
                    modeId = entry.Mode,
                    aiinfo = ai,
                    aiMatchType = SealedTrial,
                }
            );
            return;
        }
        (PlayerList.Player guest, HeadlessAi skill) = maker.GuestOf(entry.Line.Uid, entry.Mode);
        Open(
            new BattleSetup(entry.Mode, MatchMaker.RuleOf(entry.Mode), [seat, new Seat(guest, "")], System.Random.Shared.Next())
            {
                Computer = skill,
            },
            entry.Line
        );
    }

    private void Open(BattleSetup setup, params Line[] lines)
    {
        BattleRoom room = battles.Open(setup);
        for (int i = 0; i < lines.Length; i++)
        {
            setup.Seats[i].MatchLine = lines[i];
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

    private bool MayBegin(Waiting entry)
    {
        if (!begun.TryGetValue(entry.Line.Uid, out Queue<long>? times))
            return true;
        while (times.TryPeek(out long first) && clock() - first >= MostBegunWithin)
            times.Dequeue();
        return times.Count < MostBegun;
    }

    private Seat? SeatOf(Waiting entry, enumTeam team)
    {
        if (maker.PlayerOf(entry.Line.Uid, entry.Mode, team) is { } player)
        {
            if (!begun.TryGetValue(entry.Line.Uid, out Queue<long>? times))
            {
                times = new();
                begun.Add(entry.Line.Uid, times);
            }
            times.Enqueue(clock());
            return new Seat(player, Battles.NewKey())
            {
                CostumeOf = maker.CostumesOf(player.uid),
                Speech = new Speech(maker.EmoticonsOf(player.uid)),
            };
        }
        Refuse(entry.Line, TcpResult.MATCHERR_NOT_IN_MODE);
        return null;
    }

    private sealed class Waiting(Line line, MatchRequest? request, LumenTvMatchRequest? watch, long since)
    {
        public Line Line => line;
        public MatchRequest? Request => request;
        public LumenTvMatchRequest? Watch => watch;
        public GAME_TYPE Mode => (GAME_TYPE)(request?.modeId ?? 0);
        public long Since { get; } = since;
        public long LastInformed { get; set; }

        /// <summary>When <see cref="HasCompany"/> was last updated.</summary>
        public long CompanyChecked { get; set; } = long.MinValue / 2;
        public bool HasCompany { get; set; }
    }
}
