/*
 * Keeps a list of match requests and turns them into battle rooms. Hear proves who the player is,
 * adds the request and calls Pair, which opens a room at once if two entries fit. Tick has to be
 * called repeatedly: it reports waiting times and passes overdue players to MeetComputer. Seats
 * are built through IMatchMaker, so a request decides only the mode and the friendly-match fields.
 * The list is its own lock, held also while rooms are opened and players are told.
 */
using System;
using System.Collections.Generic;
using K.Logic;
using K.MatchPackets;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Brings players, decks and the computer's players to the match hall.</summary>
public interface IMatchMaker
{
    /// <returns>None for a player who has no deck to play with.</returns>
    PlayerList.Player? PlayerOf(long uid, GAME_TYPE mode, enumTeam team);

    AIInfo OpponentOf(long uid, GAME_TYPE mode);

    enumGameMode RuleOf(GAME_TYPE mode);
}

/// <summary>Players who wait for a battle. Two who want the same one get it; who waits too long meets the computer.</summary>
public sealed class MatchHall(Battles battles, IMatchMaker maker, float opponentWait, Func<long> clock) : IRole
{
    private const int TellEvery = 2000, SessionExpired = 3108, NothingToWatch = 3109;

    private readonly List<Waiting> waiting = [];

    public void Hear(Line line, int command, string json)
    {
        if (command == 202 && JsonFields.FromJson<MatchRequest>(json) is { } request)
        {
            if (!line.Prove(request.uid, request.sid))
            {
                // Has to come before Close: the line still sends what is queued, but accepts no
                // new records once closed.
                line.Send(new MatchError { _retcode = SessionExpired });
                line.Close();
                return;
            }
            lock (waiting)
            {
                // A repeated request replaces the older one, so a player can't be paired with
                // himself.
                waiting.RemoveAll(other => other.Line.Uid == line.Uid);
                waiting.Add(new Waiting(line, request, clock()));
                Pair();
            }
        }
        else if (command == 207)
            line.Send(new MatchError { _retcode = NothingToWatch });
    }

    public void Left(Line line)
    {
        // Compares the connection, not the player: if he has asked again on a newer line, the end
        // of the old one leaves that entry alone.
        lock (waiting)
            waiting.RemoveAll(other => other.Line == line);
    }

    public void Tick()
    {
        lock (waiting)
        {
            long now = clock();
            // Runs backwards, so that RemoveAt(i) shifts only entries already visited.
            for (int i = waiting.Count - 1; i >= 0; i--)
            {
                Waiting one = waiting[i];
                // The clock counts milliseconds, opponentWait seconds: 10 means 10,000. Friendly
                // requests never meet the computer, however long they wait.
                if (!one.Request.isFriendly && now - one.Since >= opponentWait * 1000)
                {
                    waiting.RemoveAt(i);
                    MeetComputer(one);
                }
                else if (now - one.Told >= TellEvery)
                {
                    one.Told = now;
                    one.Line.Send(new MatchWaitTime { _cmdno = 205, t = (int)((now - one.Since) / 1000), population = waiting.Count });
                    one.Line.Send(new MatchPing());
                }
            }
        }
    }

    /// <summary>
    /// One pair per call is enough: Hear adds a single entry, and those already in the list didn't
    /// fit each other.
    /// </summary>
    private void Pair()
    {
        for (int i = 0; i < waiting.Count; i++)
        {
            for (int j = i + 1; j < waiting.Count; j++)
            {
                if (!Fit(waiting[i].Request, waiting[j].Request))
                    continue;
                (Waiting first, Waiting second) = (waiting[i], waiting[j]);
                // The higher index goes first; with i = 0 and j = 2, removing 0 first would move
                // the second player to 1.
                waiting.RemoveAt(j);
                waiting.RemoveAt(i);
                Meet(first, second);
                return;
            }
        }
    }

    private static bool Fit(MatchRequest one, MatchRequest other)
    {
        if (one.modeId != other.modeId || one.isFriendly != other.isFriendly)
            return false;
        if (!one.isFriendly)
            return true;
        // One must be host and the other guest, and the guest's fuid must name the host: host 5
        // fits a guest with fuid 5.
        return one.isFriendlyHost != other.isFriendlyHost && (one.isFriendlyHost ? other.fuid == one.uid : one.fuid == other.uid);
    }

    private void Meet(Waiting first, Waiting second)
    {
        GAME_TYPE mode = (GAME_TYPE)first.Request.modeId;
        if (SeatOf(first, mode, enumTeam.Blue) is not { } blue || SeatOf(second, mode, enumTeam.Red) is not { } red)
            return;
        BattleRoom room = battles.Open(mode, maker.RuleOf(mode), first.Request.isFriendly, [blue, red], null, System.Random.Shared.Next());
        foreach ((Line line, Seat seat) in (ReadOnlySpan<(Line, Seat)>)[(first.Line, blue), (second.Line, red)])
            line.Send(new MatchMade { _cmdno = 203, serverId = Gate.ServerId, gameId = room.GameId, gameKey = seat.GameKey, modeId = mode, friendly = room.IsFriendly });
    }

    private void MeetComputer(Waiting one)
    {
        GAME_TYPE mode = (GAME_TYPE)one.Request.modeId;
        if (SeatOf(one, mode, enumTeam.Blue) is not { } seat)
            return;
        // The room gets the same random seed that the client receives inside aiinfo.
        AIInfo ai = maker.OpponentOf(one.Line.Uid, mode);
        BattleRoom room = battles.Open(mode, maker.RuleOf(mode), false, [seat], ai, ai.randomseed);
        one.Line.Send(new MatchMadeAI { _cmdno = 204, serverId = Gate.ServerId, gameId = room.GameId, gameKey = seat.GameKey, modeId = mode, aiinfo = ai, aiMatchType = 1 });
    }

    private Seat? SeatOf(Waiting one, GAME_TYPE mode, enumTeam team)
    {
        if (maker.PlayerOf(one.Line.Uid, mode, team) is { } player)
            return new Seat(player, Battles.NewKey());
        one.Line.Send(new MatchError { _retcode = SessionExpired });
        return null;
    }

    private sealed class Waiting(Line line, MatchRequest request, long since)
    {
        public Line Line => line;
        public MatchRequest Request => request;
        public long Since { get; } = since;
        public long Told { get; set; }
    }
}
