using System.Text;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// One live battle. The room sends each command to all clients in the same order and before the frame in which it takes effect, and keeps
/// their clocks in step.
/// </summary>
public sealed partial class BattleRoom : IRole
{
    /// <summary>
    /// Milliseconds from now at which a command can take effect at the earliest. A client's clock is never more than 450 ms ahead of the
    /// last play time that the server has sent, so no client has passed that moment yet.
    /// </summary>
    private const int SafeLead = 484;

    /// <summary>Milliseconds from now at which a command takes effect at the latest.</summary>
    private const int LongestLead = 3000;

    /// <summary>Milliseconds between two pings.</summary>
    private const int PingEvery = 150;

    /// <summary>Milliseconds between the pings of two battles with consecutive ids.</summary>
    private const int PingStep = 10;

    /// <summary>
    /// Milliseconds that joining, loading and the introduction can take. Then the battle goes on without the missing players or is
    /// cancelled.
    /// </summary>
    private const int JoinWithin = 30_000;
    private const int LoadWithin = 120_000;
    private const int ReadyWithin = 60_000;

    /// <summary>
    /// Maximum number of commands in the first record for a spectator or a player who comes back. More might not fit into one record, so
    /// the others follow one by one.
    /// </summary>
    private const int CommandsAtOnce = 150;

    private const int MostWatchers = 50;

    /// <summary>Number of commands that one player can send in a battle, far more than anybody needs. Later ones are dropped.</summary>
    private const int MostCommands = 1000;

    private readonly BattleSetup setup;
    private readonly Seat[] seats;
    private readonly List<(Line Line, Observer Who, Speech Speech, bool IsFromChannel)> watchers = [];
    private readonly List<GamePacket> log = [];
    private readonly Func<long> clock;
    private readonly Draft? draft;
    private long phaseBegan;
    private long begun;
    private long lastPing;
    private int pingId;
    private Phase phase;

    /// <param name="clock">Milliseconds of a steady clock.</param>
    public BattleRoom(long gameId, BattleSetup setup, Func<long> clock)
    {
        GameId = gameId;
        this.setup = setup;
        seats = setup.Seats;
        this.clock = clock;
        phaseBegan = clock();
        if (setup.Mode == GAME_TYPE.Arena_draft)
            draft = new Draft(seats, clock);
        foreach (Seat seat in seats.Where(static seat => seat.IsComputer))
            seat.HasJoined = seat.IsLoaded = seat.IsReady = true;
    }

    private enum Phase
    {
        Joining,
        Drafting,
        Loading,
        Intro,
        Playing,

        /// <summary>There is a result. Players who have not seen the end yet can still report it.</summary>
        Over,
        Closed,
    }

    public long GameId { get; }
    public BattleSetup Setup => setup;
    public GAME_TYPE Mode => setup.Mode;
    public bool IsFriendly => setup.IsFriendly;
    public IReadOnlyList<Seat> Seats => seats;
    public IReadOnlyList<GamePacket> Log => log;
    public Draft? Draft => draft;
    public bool IsPlaying => phase == Phase.Playing;
    public bool IsOver => phase >= Phase.Over;
    public bool IsClosed => phase == Phase.Closed;

    /// <summary>
    /// Whether the battle has begun and the room is not closed. This includes the time after the end, because a player who comes back may
    /// still be loading then, and has to see how the battle ended.
    /// </summary>
    private bool HasBegun => phase is Phase.Playing or Phase.Over;

    /// <summary>Milliseconds since the battle began. 0 before that, and when the room is closed.</summary>
    public int PlayTime => HasBegun ? (int)(clock() - begun) : 0;

    /// <summary>When the players were matched, in seconds since 1970.</summary>
    public long Matched { get; init; }

    /// <summary>Raised when the battle's clock starts.</summary>
    public event Action<BattleRoom>? Began;

    /// <summary>Raised when the battle has a result or is cancelled. Raised again when the result could not be stored.</summary>
    public event Action<BattleRoom>? Ended;

    /// <returns>false when the player can't join this battle.</returns>
    public bool Join(Line line, Join request)
    {
        lock (seats)
        {
            Seat? seat = Array.Find(seats, seat => seat.Player.uid == request.uid && !seat.IsComputer && seat.GameKey == request.gameKey);
            if (seat is null or { HasLeft: true } || IsOver)
                return false;

            seat.GameKey = Battles.NewKey();
            Line? older = seat.Line;
            seat.Line = line;
            line.Role = this;
            older?.Close();
            bool isBack = seat.HasJoined;
            seat.HasJoined = true;
            seat.IsLoaded = seat.IsReady = false;
            // The client loads the battle again and then reports its end again. Forget the first report, because a client that is still
            // loading would show the answer as an error.
            seat.Report = null;
            if (phase == Phase.Drafting)
                draft!.Resume(seat);
            else if (phase != Phase.Joining || (isBack && draft == null))
            {
                Resume(line);
                if (watchers.Count > 0)
                    TellWatchers();
            }
            else
            {
                // `request.mapColor` is the board of the player's current deck, but against a friend he may play with another deck. So use
                // it only if the deck of this battle has no valid board.
                if (
                    seat.Player.deck is { } deck
                    && draft == null
                    && !DeckCommands.IsMap(deck.mapColor)
                    && DeckCommands.IsMap(request.mapColor)
                )
                    deck.mapColor = request.mapColor;
                if (Array.TrueForAll(seats, static seat => seat.HasJoined))
                    Assemble();
            }
            return true;
        }
    }

    /// <summary>
    /// Makes a player lose this battle, because he has joined another one. If his client has already reported the end of this battle, the
    /// result that the server calculates counts instead.
    /// </summary>
    public void GiveUp(long uid)
    {
        lock (seats)
        {
            if (IsOver)
                return;
            Seat? seat = Array.Find(
                seats,
                seat => seat.Player.uid == uid && seat is { IsComputer: false, HasJoined: true, HasLeft: false }
            );
            if (seat == null)
                return;
            seat.HasLeft = true;
            seat.HasGivenUp = !seat.HasSeenEnd;
            if (!seat.HasGivenUp)
                return;
            seat.Line?.Close();
            seat.Line = null;
            GoOnWithout();
        }
    }

    /// <param name="emoticons">Ids of the emoticons that the spectator owns.</param>
    /// <returns>false when the players are still joining or drafting, or the battle is over.</returns>
    public bool Watch(Line line, JoinObserver request, int[] emoticons)
    {
        lock (seats)
        {
            if (phase is Phase.Joining or Phase.Drafting || IsOver)
                return false;
            // each player can watch on one connection only
            watchers.Find(watcher => watcher.Line.Uid == line.Uid).Line?.Close();
            watchers.RemoveAll(watcher => watcher.Line.Uid == line.Uid);
            if (watchers.Count >= MostWatchers)
            {
                line.Send(new Error { _retcode = (int)TcpResult.PVPERR_GAME_FULL });
                line.Close();
                return true;
            }
            line.Role = this;
            watchers.Add(
                (
                    line,
                    new Observer { uid = request.uid, nick = AccountCommands.IsName(request.nick) ? request.nick : "" },
                    new Speech(emoticons),
                    request.isLumenTv
                )
            );
            Resume(line);
            TellWatchers();
            return true;
        }
    }

    public void Hear(Line line, int command, string json)
    {
        lock (seats)
        {
            if (command == (int)CmdNo.gamePingAck)
                line.HearPing(JsonFields.FromJson<GamePingAck>(json)?.ping_id ?? 0);
            if (Array.Find(seats, seat => seat.Line == line) is { } seat)
                Hear(seat, command, json);
            else if (command == (int)CmdNo.ready && HasBegun)
                line.Send(new Command { _cmdno = (int)CmdNo.start });
            else if (
                command == (int)CmdNo.emoticon
                && JsonFields.FromJson<Emoticon>(json) is { _emoticon: { } shown } emoticon
                && shown.userid == line.Uid
                && Array.Exists(seats, seat => seat.Player.uid == shown.observerTargetUid)
                && watchers.Find(watcher => watcher.Line == line).Speech?.MaySay(shown, clock()) == true
            )
                SendAll(emoticon, loadedOnly: true);
        }
    }

    public void Left(Line line)
    {
        lock (seats)
        {
            if (Array.Find(seats, seat => seat.Line == line) is { } seat)
            {
                seat.Line = null;
                GoOnWithout();
            }
            else if (watchers.RemoveAll(watcher => watcher.Line == line) > 0)
                TellWatchers();
        }
    }

    /// <summary>Called every few milliseconds.</summary>
    public void Tick()
    {
        lock (seats)
        {
            long now = clock();
            if (phase == Phase.Closed)
                return;
            if (now - lastPing >= PingEvery)
            {
                // spread the pings of different battles, because all at once would delay commands
                lastPing = now - ((now + (GameId * PingStep)) % PingEvery);
                pingId++;
                foreach (Seat seat in seats)
                    seat.Line?.Ping(PlayTime, pingId);
                foreach ((Line line, _, _, _) in watchers)
                    line.Ping(PlayTime, pingId);
            }
            SendPlannedEmoticon(now);
            if (phase == Phase.Drafting && draft!.Tick() is { } done)
                Load(done);
            GoOnWithout();
            long patience = phase switch
            {
                Phase.Joining => IsInVain ? 0 : JoinWithin,
                Phase.Loading => LoadWithin,
                Phase.Intro => ReadyWithin,
                _ => int.MaxValue,
            };
            if (now - phaseBegan > patience)
                EndPhase();
            else if (phase == Phase.Over && IsFinished(now))
                Close();
        }
    }

    /// <summary>Called when the time of the current phase is up. Goes on without the missing players, or cancels the battle.</summary>
    private void EndPhase()
    {
        if (phase == Phase.Loading && Array.Exists(seats, static seat => seat.IsLoaded && !seat.IsComputer))
            Introduce();
        else if (phase is Phase.Loading or Phase.Intro && (draft != null || Array.Exists(seats, static seat => seat.IsLoaded)))
            // Begin without the missing players, so that nobody can avoid a battle by staying away, for example after a bad draft. Missing
            // players can still come back.
            Begin();
        else
            Cancel();
    }

    /// <summary>
    /// Whether the room can be closed: the result is stored, or storing it was given up, and the room need not wait for slower clients any
    /// more.
    /// </summary>
    private bool IsFinished(long now)
    {
        long since = now - phaseBegan;
        if (!isTold || IsStillWatched(now) || (!isStored && since <= KeptFor))
            return false;
        return since > LongestLinger || Array.TrueForAll(seats, static seat => seat.IsAway || seat.Report != null);
    }

    private void Hear(Seat seat, int command, string json)
    {
        switch ((CmdNo)command)
        {
            case CmdNo.doneloading:
                seat.IsLoaded = true;
                // a client that was restarted doesn't send this text again
                if (JsonFields.FromJson<DoneLoading>(json)?.gameoverMsg is { Length: > 0 } words)
                    seat.LastWords = words;
                if (phase == Phase.Intro || HasBegun)
                    seat.Line!.Send(new DoneLoading());
                else
                    GoOnWithout();
                break;
            case CmdNo.ready:
                seat.IsReady = true;
                if (HasBegun)
                    seat.Line!.Send(new Command { _cmdno = (int)CmdNo.start });
                else
                    GoOnWithout();
                break;
            case CmdNo.move
                when phase == Phase.Playing
                    && !seat.HasLeft
                    && seat.Commands++ < MostCommands
                    && JsonFields.FromJson<Move>(json)?.gamePacket is { } packet
                    && Referee.IsFrom(seat.Player.uid, (enumTeam)seat.Player.team, packet):
                Relay(packet);
                break;
            case CmdNo.emoticon
                when JsonFields.FromJson<Emoticon>(json) is { _emoticon: { observerTargetUid: 0 } shown }
                    && shown.userid == seat.Player.uid
                    && seat.Speech.MaySay(shown, clock()):
                SendEmoticon(shown);
                break;
            case CmdNo.gameover when JsonFields.FromJson<GameOver>(json) is { } report:
                HearReport(seat, report);
                break;
            case CmdNo.draftHrPick or CmdNo.draftHrChoice or CmdNo.draftCardChoice when phase == Phase.Drafting:
                draft!.Hear(seat, (CmdNo)command, json);
                break;
        }
    }

    /// <summary>Whether waiting is in vain, because one player is there and the other one doesn't come.</summary>
    private bool IsInVain =>
        Array.Exists(seats, static seat => seat.StaysAway)
        && Array.Exists(seats, static seat => seat is { HasJoined: true, IsComputer: false });

    /// <summary>
    /// Ends the loading or the introduction if nobody who is there has to be waited for. Does nothing if all players are missing.
    /// </summary>
    private void GoOnWithout()
    {
        if (phase is not (Phase.Loading or Phase.Intro) || Array.TrueForAll(seats, static seat => seat.IsMissing || seat.IsComputer))
            return;
        if (phase == Phase.Loading && Array.TrueForAll(seats, static seat => seat.IsLoaded || seat.IsMissing))
            Introduce();
        else if (phase == Phase.Intro && Array.TrueForAll(seats, static seat => seat.IsReady || seat.IsMissing || !seat.IsLoaded))
            Begin();
    }

    /// <summary>Shows the battle to the players. Those who are still loading see it later.</summary>
    private void Introduce()
    {
        Enter(Phase.Intro);
        SendAll(new DoneLoading(), loadedOnly: true);
    }

    private void Assemble()
    {
        PlayerList list = new()
        {
            _cmdno = (int)CmdNo.playerlist,
            randomseed = setup.RandomSeed,
            gameRule = setup.Rule,
            gameid = GameId,
            modeId = (int)Mode,
            players = [.. seats.Select(static seat => seat.Player)],
        };
        Enter(draft == null ? Phase.Loading : Phase.Drafting);
        SendAll(list);
        draft?.Begin();
    }

    /// <summary>Begins loading with the decks that the draft has made.</summary>
    private void Load(DraftDone done)
    {
        done._cmdno = (int)CmdNo.draftDone;
        done.randomseed = setup.RandomSeed;
        done.gameRule = setup.Rule;
        done.players = [.. seats.Select(static seat => seat.Player)];
        Enter(Phase.Loading);
        SendAll(done);
    }

    private void Begin()
    {
        Enter(Phase.Playing);
        begun = clock();
        SendAll(new Command { _cmdno = (int)CmdNo.start }, loadedOnly: true);
        PlanGreeting();
        Began?.Invoke(this);
    }

    /// <summary>Sends a command to everybody at once, in the order of the log.</summary>
    private void Relay(GamePacket packet)
    {
        // `eventTimeMs` is the play time that the player saw (`seen`) plus `UnitCreateDelayMs`. If his client is slow, this can be too
        // early for the other clients.
        int seen = packet.eventTimeMs - GameConfig.Instance.UnitCreateDelayMs;
        packet.eventTimeMs = Math.Clamp(packet.eventTimeMs, PlayTime + SafeLead, PlayTime + LongestLead);
        log.Add(packet);
        coming.Enqueue((packet, seen));
        SendAll(new Move { gamePacket = packet, playtime_msec = PlayTime });
    }

    /// <summary>Sends the battle so far. Later commands follow on the same connection, so that none is missing or comes twice.</summary>
    private void Resume(Line line)
    {
        ResumeData data =
            setup.Ai == null
                ? new ResumeData()
                // only clients in the trial mode are told that the opponent is an AI player
                : new ResumeDataWithAI
                {
                    _cmdno = (int)CmdNo.resumedata_withai,
                    matchai = setup.Ai,
                    lastplaytime = PlayTime,
                    aiMatchType = MatchHall.SealedTrial,
                };
        data.playtime_msec = PlayTime;
        data.replayInputQueue = [.. log.Take(CommandsAtOnce)];
        data.modeId = (int)Mode;
        data.randomseed = setup.RandomSeed;
        data.gameRule = setup.Rule;
        data.players = [.. seats.Select(static seat => seat.Player)];
        line.Send(data);
        foreach (GamePacket packet in log.Skip(CommandsAtOnce))
            line.Send(new Move { gamePacket = packet, playtime_msec = PlayTime });
    }

    private void Cancel()
    {
        SendAll(new Error { _retcode = (int)TcpResult.PVPERR_GAME_CANCELED });
        Close();
        Ended?.Invoke(this);
    }

    private void Enter(Phase next) => (phase, phaseBegan) = (next, clock());

    /// <summary>
    /// User ids of the spectators who can open the replay after the battle. Those of Lumen TV are left out, because they see the next
    /// battle at once.
    /// </summary>
    public IReadOnlyList<long> Guests
    {
        get
        {
            lock (seats)
                return [.. watchers.Where(static watcher => !watcher.IsFromChannel).Select(static watcher => watcher.Line.Uid)];
        }
    }

    /// <summary>
    /// Sends the list of spectators. Its `isLumenTv` tells players whether their battle is on Lumen TV, and spectators whether they watch
    /// Lumen TV.
    /// </summary>
    private void TellWatchers()
    {
        ObserverList list = new()
        {
            _cmdno = (int)CmdNo.observerList,
            count = watchers.Count,
            list = [.. watchers.Select(static watcher => watcher.Who)],
        };
        byte[] beside = Line.Write(list);
        list.isLumenTv = true;
        byte[] onChannel = Line.Write(list);
        bool isOnChannel = watchers.Exists(static watcher => watcher.IsFromChannel);
        foreach (Seat seat in seats)
            seat.Line?.Send(list._cmdno, isOnChannel ? onChannel : beside);
        foreach ((Line line, _, _, bool isFromChannel) in watchers)
            line.Send(list._cmdno, isFromChannel ? onChannel : beside);
    }

    /// <summary>Sends the same text to all spectators, and to all players or only those who have loaded the battle.</summary>
    private void SendAll(Command record, bool loadedOnly = false)
    {
        record._now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        byte[] text = Encoding.UTF8.GetBytes(JsonFields.ToJson(record));
        foreach (Seat seat in seats)
        {
            if (seat.Line != null && (seat.IsLoaded || !loadedOnly))
                seat.Line.Send(record._cmdno, text);
        }
        foreach ((Line line, _, _, _) in watchers)
            line.Send(record._cmdno, text);
    }
}
