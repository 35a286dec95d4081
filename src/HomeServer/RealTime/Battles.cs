/*
 * Keeps the running battles in a concurrent map from game id to room. A room enters it when
 * opened, clients reach it with a message to join or watch, and a tick removes it once it is over.
 * The rooms' events are passed on, so listeners subscribe once here.
 */
using System;
using System.Collections.Concurrent;
using System.Security.Cryptography;
using K.Logic;
using K.NetworkPackets;
using AIInfo = K.MatchPackets.AIInfo;

namespace RuneClash.HomeServer;

/// <summary>All battles that run, by their number.</summary>
public sealed class Battles(Func<long> clock)
{
    private const int RoomGone = 2007;

    private readonly ConcurrentDictionary<long, BattleRoom> rooms = new();
    /// <summary>
    /// Incremented before use, so the first battle gets the start time in Unix seconds plus one.
    /// </summary>
    private long lastGameId = DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public event Action<BattleRoom>? Began;

    /// <summary>Told when a battle has ended.</summary>
    public event Action<BattleRoom>? Ended;

    /// <summary>
    /// 16 hex digits, which is 64 random bits.
    /// </summary>
    public static string NewKey() => RandomNumberGenerator.GetHexString(16, lowercase: true);

    public BattleRoom Open(GAME_TYPE mode, enumGameMode rule, bool isFriendly, Seat[] seats, AIInfo? ai, int randomSeed)
    {
        BattleRoom room = new(System.Threading.Interlocked.Increment(ref lastGameId), mode, rule, isFriendly, seats, ai, randomSeed, clock);
        room.Began += begun => Began?.Invoke(begun);
        room.Ended += over => Ended?.Invoke(over);
        // From here other threads can find the room, so its events must be connected before.
        return rooms[room.GameId] = room;
    }

    public BattleRoom? Find(long gameId) => rooms.TryGetValue(gameId, out BattleRoom? room) ? room : null;

    /// <summary>The battle that a player has left without an end.</summary>
    public BattleRoom? FindOf(long uid)
    {
        foreach (BattleRoom room in rooms.Values)
        {
            foreach (Seat seat in room.Seats)
            {
                if (seat.Player.uid == uid && seat.HasJoined && !room.IsOver)
                    return room;
            }
        }
        return null;
    }

    public void Hear(Line line, int command, string json)
    {
        // Checks stop at the first failure: readable text, proven session, existing room, then the
        // room's own consent. Commands other than join count as watching.
        bool isIn = command == (int)CmdNo.join
            ? JsonFields.FromJson<Join>(json) is { } join && line.Prove(join.uid, join.sid) && Find(join.gameId)?.Join(line, join) == true
            : JsonFields.FromJson<JoinObserver>(json) is { } watch && line.Prove(watch.uid, watch.sid) && Find(watch.gameId)?.Watch(line, watch) == true;
        if (isIn)
            return;
        line.Send(new Error { _retcode = RoomGone });
        line.Close();
    }

    public void Tick()
    {
        foreach (BattleRoom room in rooms.Values)
        {
            room.Tick();
            // Removing inside the loop works because `Values` is a snapshot.
            if (room.IsOver)
                rooms.TryRemove(room.GameId, out _);
        }
    }
}
