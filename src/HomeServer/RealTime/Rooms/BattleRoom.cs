using System.Text;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// One live battle. It is played by the clients; the room sees to it that each gets every command in one order and before its frame,
/// and that their clocks run alike.
/// </summary>
public sealed partial class BattleRoom : IRole
{
    /// <summary>
    /// A client's clock never passes the last reported time by more than 450 ms, so a command this far ahead has not been passed anywhere.
    /// </summary>
    private const int SafeLead = 484;

    /// <summary>Nobody plays a card for later.</summary>
    private const int LongestLead = 3000;

    private const int PingEvery = 150;
    private const int PingStep = 10;
    private const int JoinWithin = 30_000;
    private const int LoadWithin = 120_000;
    private const int ReadyWithin = 60_000;

    /// <summary>A record holds about 300 commands; the rest follows one by one.</summary>
    private const int CommandsAtOnce = 150;

    private const int MostWatchers = 50;

    /// <summary>Of one player: far more than anybody does in one battle. What comes after that is dropped.</summary>
    private const int MostCommands = 1000;

    private readonly BattleSetup setup;
    private readonly Seat[] seats;
    private readonly List<(Line Line, Observer Who, Speech Speech, bool IsFromChannel)> watchers = [];
    private readonly List<GamePacket> log = [];
    private readonly Func<long> clock;
    private readonly Draft? draft;
    private readonly long opened;
    private long phaseBegan;
    private long begun;
    private long lastPing;
    private int pingId;
    private Phase phase;

    /// <param name="clock">Milliseconds of a steady clock.</param>
    public BattleRoom(long gameId, BattleSetup setup, Func<long> clock)
    {
        (GameId, this.setup, seats, this.clock) = (gameId, setup, setup.Seats, clock);
        phaseBegan = opened = clock();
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

        /// <summary>Decided; who has not seen the end yet may still report it.</summary>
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

    /// <summary>Whoever comes back may still load it when it is decided here, and then sees how it ended.</summary>
    private bool HasBegun => phase is Phase.Playing or Phase.Over;

    /// <summary>Milliseconds played so far.</summary>
    public int PlayTime => HasBegun ? (int)(clock() - begun) : 0;

    /// <summary>Milliseconds since the players were brought together.</summary>
    public long Age => clock() - opened;

    /// <summary>Told once, when the clock starts.</summary>
    public event Action<BattleRoom>? Began;

    /// <summary>Told once, when the battle has a result or breaks off.</summary>
    public event Action<BattleRoom>? Ended;

    /// <returns>false for whoever has no business here.</returns>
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
            // he will see the end again; before that an answer would meet a game that loads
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
                // the client names its current deck's board, and a friend may be met with another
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

    /// <summary>Nobody plays two battles at once: he has sat down at another table. Who has seen the end of this one only waits for the server's word.</summary>
    public void GiveUp(long uid)
    {
        lock (seats)
        {
            if (
                IsOver
                || Array.Find(seats, seat => seat.Player.uid == uid && !seat.IsComputer && seat is { HasJoined: true, HasLeft: false })
                    is not { } seat
            )
                return;
            (seat.HasLeft, seat.HasGivenUp) = (true, seat.Report == null);
            if (!seat.HasGivenUp)
                return;
            seat.Line?.Close();
            seat.Line = null;
            GoOnWithout();
        }
    }

    /// <returns>false when there is nothing to see.</returns>
    public bool Watch(Line line, JoinObserver request)
    {
        lock (seats)
        {
            if (phase is Phase.Joining or Phase.Drafting || IsOver)
                return false;
            // one place for each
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
                    new Speech(),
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
                // each battle has its own moment for it: all at once would keep commands waiting
                lastPing = now - ((now + (GameId * PingStep)) % PingEvery);
                pingId++;
                foreach (Seat seat in seats)
                    seat.Line?.Ping(PlayTime, pingId);
                foreach ((Line line, _, _, _) in watchers)
                    line.Ping(PlayTime, pingId);
            }
            SayThought(now);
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
            if (
                now - phaseBegan > patience
                && phase == Phase.Loading
                && Array.Exists(seats, static seat => seat.IsLoaded && !seat.IsComputer)
            )
                Introduce();
            else if (
                now - phaseBegan > patience
                && phase is Phase.Loading or Phase.Intro
                && (draft != null || Array.Exists(seats, static seat => seat.IsLoaded))
            )
                // a deck that displeases, his own or the other's, is no way out: who stays away can still come back, or loses
                Begin();
            else if (now - phaseBegan > patience)
                Cancel();
            else if (
                phase == Phase.Over
                && isTold
                && !IsStillWatched(now)
                && (isStored || now - phaseBegan > KeptFor)
                && (now - phaseBegan > LongestLinger || Array.TrueForAll(seats, static seat => seat.IsAway || seat.Report != null))
            )
                Close();
        }
    }

    private void Hear(Seat seat, int command, string json)
    {
        switch ((CmdNo)command)
        {
            case CmdNo.doneloading:
                seat.IsLoaded = true;
                // who comes back has forgotten them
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
                Say(shown);
                break;
            case CmdNo.gameover when JsonFields.FromJson<GameOver>(json) is { } report:
                HearReport(seat, report);
                break;
            case CmdNo.draftHrPick or CmdNo.draftHrChoice or CmdNo.draftCardChoice when phase == Phase.Drafting:
                draft!.Hear(seat, (CmdNo)command, json);
                break;
        }
    }

    /// <summary>Somebody sits at the table, and the other does not come.</summary>
    private bool IsInVain =>
        Array.Exists(seats, static seat => seat.StaysAway)
        && Array.Exists(seats, static seat => seat is { HasJoined: true, IsComputer: false });

    /// <summary>Nobody waits for who has gone: he can come back into the running battle.</summary>
    private void GoOnWithout()
    {
        if (phase is not (Phase.Loading or Phase.Intro) || Array.TrueForAll(seats, static seat => seat.IsMissing || seat.IsComputer))
            return;
        if (phase == Phase.Loading && Array.TrueForAll(seats, static seat => seat.IsLoaded || seat.IsMissing))
            Introduce();
        else if (phase == Phase.Intro && Array.TrueForAll(seats, static seat => seat.IsReady || seat.IsMissing || !seat.IsLoaded))
            Begin();
    }

    /// <summary>Whoever still loads comes later.</summary>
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

    /// <summary>The draft has made the decks.</summary>
    private void Load(DraftDone done)
    {
        (done._cmdno, done.randomseed, done.gameRule) = ((int)CmdNo.draftDone, setup.RandomSeed, setup.Rule);
        done.players = [.. seats.Select(static seat => seat.Player)];
        Enter(Phase.Loading);
        SendAll(done);
    }

    private void Begin()
    {
        Enter(Phase.Playing);
        begun = clock();
        SendAll(new Command { _cmdno = (int)CmdNo.start }, loadedOnly: true);
        ThinkOfGreeting();
        Began?.Invoke(this);
    }

    /// <summary>To everybody at once, in the order of the log.</summary>
    private void Relay(GamePacket packet)
    {
        // a game plans its commands by what it shows, which may be long ago for the others
        int seen = packet.eventTimeMs - GameConfig.Instance.UnitCreateDelayMs;
        packet.eventTimeMs = Math.Clamp(packet.eventTimeMs, PlayTime + SafeLead, PlayTime + LongestLead);
        log.Add(packet);
        coming.Enqueue((packet, seen));
        SendAll(new Move { gamePacket = packet, playtime_msec = PlayTime });
    }

    /// <summary>The battle so far. Commands that come from now on follow on the same line, so none is missing or doubled.</summary>
    private void Resume(Line line)
    {
        ResumeData data =
            setup.Ai == null
                ? new ResumeData()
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

    /// <summary>Who came to see a friend's battle and is still there. On the channel the next battle follows at once.</summary>
    public IReadOnlyList<long> Guests
    {
        get
        {
            lock (seats)
                return [.. watchers.Where(static watcher => !watcher.IsFromChannel).Select(static watcher => watcher.Line.Uid)];
        }
    }

    /// <summary>Players read whether their battle is on the channel, who looks on whether he came by it.</summary>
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

    /// <summary>The same bytes to everybody.</summary>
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
