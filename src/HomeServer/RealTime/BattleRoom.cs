using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using K.Logic;
using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.HomeServer;

/// <summary>
/// One live battle. It is played by the clients; the room sees to it that each gets every command in one order and before its frame,
/// and that their clocks run alike.
/// </summary>
public sealed class BattleRoom : IRole
{
    /// <summary>
    /// A client's clock never passes the last reported time by more than 450 ms, so a command this far ahead has not been passed anywhere.
    /// </summary>
    private const int SafeLead = 484;

    private const int PingEvery = 150, JoinWithin = 30_000, LoadWithin = 120_000, ReadyWithin = 60_000, ReportWithin = 5_000;

    /// <summary>A record holds about 300 commands; the rest follows one by one.</summary>
    private const int CommandsAtOnce = 150;

    private const int Cancelled = 2021, Stopped = 2024;

    private readonly Seat[] seats;
    private readonly AIInfo? ai;
    private readonly List<(Line Line, Observer Who)> watchers = [];
    private readonly List<GamePacket> log = [];
    private readonly Func<long> clock;
    private long phaseBegan, begun, lastPing, firstReport;
    private int pingId;
    private Phase phase;

    /// <param name="clock">Milliseconds of a steady clock.</param>
    /// <param name="ai">The computer's player when there is one seat only; his client plays him.</param>
    public BattleRoom(long gameId, GAME_TYPE mode, enumGameMode rule, bool isFriendly, Seat[] seats, AIInfo? ai, int randomSeed, Func<long> clock)
    {
        (GameId, Mode, Rule, IsFriendly, this.seats, this.ai, RandomSeed, this.clock) = (gameId, mode, rule, isFriendly, seats, ai, randomSeed, clock);
        phaseBegan = clock();
    }

    private enum Phase
    {
        Joining,
        Loading,
        Intro,
        Playing,
        Over,
    }

    public long GameId { get; }
    public GAME_TYPE Mode { get; }
    public enumGameMode Rule { get; }
    public bool IsFriendly { get; }
    public int RandomSeed { get; }
    public AIInfo? Ai => ai;
    public IReadOnlyList<Seat> Seats => seats;
    public IReadOnlyList<GamePacket> Log => log;
    public bool IsOver => phase == Phase.Over;

    /// <summary>None until there is a result on which the reports agree; <see cref="enumTeam.Neutral"/> for a draw.</summary>
    public enumTeam? Winner { get; private set; }

    /// <summary>Milliseconds played so far.</summary>
    public int PlayTime => phase == Phase.Playing ? (int)(clock() - begun) : 0;

    /// <summary>Told once, when the clock starts.</summary>
    public event Action<BattleRoom>? Began;

    /// <summary>Told once, when the battle has a result or breaks off.</summary>
    public event Action<BattleRoom>? Ended;

    /// <summary>None for whoever has no business here.</summary>
    public bool Join(Line line, Join request)
    {
        lock (seats)
        {
            Seat? seat = Array.Find(seats, seat => seat.Player.uid == request.uid && seat.GameKey == request.gameKey);
            if (seat == null || phase == Phase.Over)
                return false;

            Line? older = seat.Line;
            seat.Line = line;
            line.Role = this;
            older?.Close();
            bool isBack = request.resume && seat.HasJoined;
            seat.HasJoined = true;
            seat.IsLoaded = seat.IsReady = false;
            if (isBack || phase != Phase.Joining)
            {
                Resume(line);
                return true;
            }
            if (seat.Player.deck != null)
                seat.Player.deck.mapColor = request.mapColor;
            if (Array.TrueForAll(seats, seat => seat.HasJoined))
            {
                Enter(Phase.Loading);
                SendAll(new PlayerList { _cmdno = (int)CmdNo.playerlist, randomseed = RandomSeed, gameRule = Rule, gameid = GameId, modeId = (int)Mode, players = [.. seats.Select(seat => seat.Player)] });
            }
            return true;
        }
    }

    public bool Watch(Line line, JoinObserver request)
    {
        lock (seats)
        {
            if (phase is Phase.Over or Phase.Joining)
                return false;
            line.Role = this;
            watchers.Add((line, new Observer { uid = request.uid, nick = request.nick }));
            Resume(line);
            TellWatchers(request.isLumenTv);
            return true;
        }
    }

    public void Hear(Line line, int command, string json)
    {
        lock (seats)
        {
            if (Array.Find(seats, seat => seat.Line == line) is { } seat)
                Hear(seat, command, json);
            else if (command == (int)CmdNo.ready && phase == Phase.Playing)
                line.Send(new Command { _cmdno = (int)CmdNo.start });
            else if (command == (int)CmdNo.emoticon && JsonFields.FromJson<Emoticon>(json) is { _emoticon: { } shown } emoticon && shown.userid == line.Uid)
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
                TryFinish();
            }
            else if (watchers.RemoveAll(watcher => watcher.Line == line) > 0)
                TellWatchers(false);
        }
    }

    /// <summary>Called every few milliseconds.</summary>
    public void Tick()
    {
        lock (seats)
        {
            long now = clock();
            if (phase == Phase.Over)
                return;
            if (now - lastPing >= PingEvery)
            {
                lastPing = now;
                SendAll(new GamePing { _cmdno = (int)CmdNo.gamePing, playtime_msec = PlayTime, ping_id = ++pingId });
            }
            int patience = phase switch { Phase.Joining => JoinWithin, Phase.Loading => LoadWithin, Phase.Intro => ReadyWithin, _ => int.MaxValue };
            if (now - phaseBegan > patience)
            {
                SendAll(new Error { _retcode = Cancelled });
                Finish();
            }
            else
                TryFinish();
        }
    }

    private void Hear(Seat seat, int command, string json)
    {
        switch ((CmdNo)command)
        {
            case CmdNo.doneloading:
                seat.IsLoaded = true;
                seat.LastWords = JsonFields.FromJson<DoneLoading>(json)?.gameoverMsg ?? "";
                if (phase is Phase.Intro or Phase.Playing)
                    seat.Line!.Send(new DoneLoading());
                else if (phase == Phase.Loading && Array.TrueForAll(seats, seat => seat.IsLoaded))
                {
                    Enter(Phase.Intro);
                    SendAll(new DoneLoading(), loadedOnly: true);
                }
                break;
            case CmdNo.ready:
                seat.IsReady = true;
                if (phase == Phase.Playing)
                    seat.Line!.Send(new Command { _cmdno = (int)CmdNo.start });
                else if (phase == Phase.Intro && Array.TrueForAll(seats, seat => seat.IsReady || seat.Line == null))
                {
                    Enter(Phase.Playing);
                    begun = clock();
                    SendAll(new Command { _cmdno = (int)CmdNo.start }, loadedOnly: true);
                    Began?.Invoke(this);
                }
                break;
            case CmdNo.move when JsonFields.FromJson<Move>(json)?.gamePacket is { } packet && phase == Phase.Playing && IsHonest(seat, packet):
                packet.eventTimeMs = Math.Max(packet.eventTimeMs, PlayTime + SafeLead);
                log.Add(packet);
                SendAll(new Move { gamePacket = packet, playtime_msec = PlayTime });
                break;
            case CmdNo.moveArray when ai != null && JsonFields.FromJson<MoveArray>(json) is { } late && phase == Phase.Playing:
                // what the computer's player did while his client was away; that client has done it already
                log.AddRange(late.list.Where(packet => packet.userid == ai.uid && IsHonest(seat, packet)));
                foreach ((Line line, _) in watchers)
                    line.Send(new Error { _retcode = Stopped });
                break;
            case CmdNo.emoticon when JsonFields.FromJson<Emoticon>(json) is { _emoticon: { } shown } emoticon && (shown.userid == seat.Player.uid || shown.userid == ai?.uid):
                SendAll(emoticon, loadedOnly: true);
                break;
            case CmdNo.gameover when JsonFields.FromJson<GameOver>(json) is { } report && phase == Phase.Playing:
                seat.Report ??= report;
                firstReport = firstReport == 0 ? clock() : firstReport;
                TryFinish();
                break;
        }
    }

    private bool IsHonest(Seat seat, GamePacket packet)
    {
        bool isAi = ai != null && packet.userid == ai.uid;
        int team = isAi ? (int)enumTeam.Red : seat.Player.team;
        return (isAi || packet.userid == seat.Player.uid)
            && packet.type is >= (int)GamePacket.Type.Summon and <= (int)GamePacket.Type.ExtraSummon
            && (packet.Type_ == GamePacket.Type.HrSkill || packet.int2 == team)
            && float.IsFinite(packet.float1) && float.IsFinite(packet.float2) && float.IsFinite(packet.float3);
    }

    /// <summary>The battle so far. Commands that come from now on follow on the same line, so none is missing or doubled.</summary>
    private void Resume(Line line)
    {
        ResumeData data = ai == null
            ? new ResumeData()
            : new ResumeDataWithAI { _cmdno = (int)CmdNo.resumedata_withai, matchai = ai, lastplaytime = LastPlayTimeOfAi() };
        data.playtime_msec = PlayTime;
        data.replayInputQueue = [.. log.Take(CommandsAtOnce)];
        data.modeId = (int)Mode;
        data.randomseed = RandomSeed;
        data.gameRule = Rule;
        data.players = [.. seats.Select(seat => seat.Player)];
        line.Send(data);
        foreach (GamePacket packet in log.Skip(CommandsAtOnce))
            line.Send(new Move { gamePacket = packet, playtime_msec = PlayTime });
    }

    /// <summary>Up to here the computer's player has acted: he stops with the client that plays him.</summary>
    private long LastPlayTimeOfAi()
    {
        long lastCommand = log.FindLast(packet => packet.userid == ai!.uid)?.eventTimeMs - 500 ?? 0;
        long lastHeard = seats[0].Line is { } line && phase == Phase.Playing ? line.LastHeard - begun : 0;
        return Math.Clamp(Math.Max(lastCommand, lastHeard), 0, PlayTime);
    }

    private void TryFinish()
    {
        if (phase != Phase.Playing || firstReport == 0)
            return;
        if (!Array.TrueForAll(seats, seat => seat.Report != null || seat.Line == null) && clock() - firstReport < ReportWithin)
            return;
        // both play the same battle, so reports that differ show that one of them did not
        int[] results = [.. seats.Where(seat => seat.Report != null).Select(seat => seat.Report!.result).Distinct()];
        Winner = results is [(int)enumGameResult.BlueWin] ? enumTeam.Blue : results is [(int)enumGameResult.RedWin] ? enumTeam.Red : enumTeam.Neutral;
        try
        {
            // first, for whoever hears of the end may ask at once what it brought him
            Finish();
        }
        finally
        {
            foreach (Seat seat in seats)
            {
                if (seat.Report == null)
                    continue;
                seat.Report.friendly = IsFriendly ? 1 : 0;
                seat.Line?.Send(seat.Report);
            }
        }
    }

    private void Finish()
    {
        Enter(Phase.Over);
        Ended?.Invoke(this);
    }

    private void Enter(Phase next) => (phase, phaseBegan) = (next, clock());

    private void TellWatchers(bool isLumenTv) => SendAll(new ObserverList { _cmdno = (int)CmdNo.observerList, count = watchers.Count, list = [.. watchers.Select(watcher => watcher.Who)], isLumenTv = isLumenTv });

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
        foreach ((Line line, _) in watchers)
            line.Send(record._cmdno, text);
    }
}
