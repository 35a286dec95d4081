using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Threading;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>All battles that are not closed yet, by their ids.</summary>
public sealed class Battles : IDisposable
{
    /// <summary>
    /// Milliseconds between two calls of <see cref="BattleRoom.Follow"/>, which continues the server's own copy of a battle.
    /// </summary>
    private const int FollowEvery = 1000;

    /// <summary>
    /// Milliseconds between two calls while a player or spectator waits for the server's copy, see <see cref="BattleRoom.IsAwaited"/>.
    /// </summary>
    private const int FollowClosely = 100;

    private readonly ConcurrentDictionary<long, BattleRoom> rooms = new();
    private readonly BlockingCollection<BattleRoom> toFollow = [];
    private readonly Func<long> clock;
    private long lastGameId;

    public Battles(Func<long> clock)
    {
        this.clock = clock;
        for (int i = 0; i < Math.Max(1, Environment.ProcessorCount / 4); i++)
            new Thread(FollowAll)
            {
                IsBackground = true,
                Priority = ThreadPriority.BelowNormal,
                Name = "referee",
            }.Start();
    }

    /// <summary>Finds the ids of the emoticons that a spectator owns.</summary>
    public Func<long, int[]> EmoticonsOf { get; init; } = static _ => [];

    /// <summary>Seconds since 1970.</summary>
    public Func<long> Calendar { get; init; } = static () => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public int Count => rooms.Count;

    public event Action<BattleRoom>? Began;

    public event Action<BattleRoom>? Ended;

    public static string NewKey() => RandomNumberGenerator.GetHexString(16, lowercase: true);

    public BattleRoom Open(BattleSetup setup)
    {
        BattleRoom room = new(NextGameId(), setup, clock) { Matched = Calendar() };
        room.Began += begun => Began?.Invoke(begun);
        room.Ended += over => Ended?.Invoke(over);
        return rooms[room.GameId] = room;
    }

    public BattleRoom? Find(long gameId) => rooms.TryGetValue(gameId, out BattleRoom? room) ? room : null;

    /// <summary>
    /// The battle to which a player can return. While its result is being stored, he still gets it, but can't join. His client then signs
    /// in again, and so gets the result.
    /// </summary>
    public BattleRoom? FindOf(long uid)
    {
        foreach (BattleRoom room in rooms.Values)
        {
            foreach (Seat seat in room.Seats)
            {
                if (seat.Player.uid == uid && seat is { HasJoined: true, HasLeft: false } && room.IsUndecided)
                    return room;
            }
        }
        return null;
    }

    /// <summary>Any running battle in which a Herald of one of these colours fights. Battles of the trial are left out.</summary>
    /// <param name="except">User id of the spectator, whose own battles don't count.</param>
    public BattleRoom? FindToWatch(enumCardColor colors, long except)
    {
        foreach (BattleRoom room in rooms.Values)
        {
            if (!room.IsPlaying || room.Mode == GAME_TYPE.Arena_sealed_trial)
                continue;
            if (Array.Exists([.. room.Seats], seat => seat.Player.uid == except))
                continue;
            if (Array.Exists(room.Setup.Players, player => HasColor(player.deck?.hr?.cardBaseId ?? 0)))
                return room;
        }
        return null;

        bool HasColor(int herald) => DB.Instance.FindCardProperty(herald) is { } row && (row.CARD_COLOR & colors) != 0;
    }

    public void Hear(Line line, int command, string json)
    {
        bool isIn = false;
        if (command != (int)CmdNo.join)
            isIn =
                JsonFields.FromJson<JoinObserver>(json) is { } watch
                && line.Prove(watch.uid, watch.sid)
                && Find(watch.gameId)?.Watch(line, watch, EmoticonsOf(watch.uid)) == true;
        else if (JsonFields.FromJson<Join>(json) is { } join)
            isIn = line.Prove(join.uid, join.sid) && Join(line, join);
        if (isIn)
            return;
        line.Send(new Error { _retcode = (int)TcpResult.PVPERR_ROOM_REMOVED });
        line.Close();
    }

    /// <summary>Lets a player join a battle. He gives up earlier ones that have not ended.</summary>
    private bool Join(Line line, Join request)
    {
        if (Find(request.gameId)?.Join(line, request) != true)
            return false;
        foreach (BattleRoom other in rooms.Values)
            if (other.GameId != request.gameId)
                other.GiveUp(line.Uid);
        return true;
    }

    public void Tick()
    {
        long now = clock();
        foreach (BattleRoom room in rooms.Values)
        {
            room.Tick();
            if (room.IsClosed)
                rooms.TryRemove(room.GameId, out _);
            else if (room.IsOpen && !room.IsFollowed && now - room.FollowedAt >= (room.IsAwaited ? FollowClosely : FollowEvery))
            {
                room.IsFollowed = true;
                toFollow.Add(room);
            }
        }
    }

    public void Dispose() => toFollow.CompleteAdding();

    /// <summary>The Unix time in seconds, or the next free number. Clients tell from the id how old a battle is.</summary>
    private long NextGameId()
    {
        lock (rooms)
            return lastGameId = Math.Max(lastGameId + 1, DateTimeOffset.UtcNow.ToUnixTimeSeconds());
    }

    private void FollowAll()
    {
        foreach (BattleRoom room in toFollow.GetConsumingEnumerable())
        {
            try
            {
                room.Follow();
            }
            catch (Exception e)
            {
                Console.Error.WriteLine($"Battle {room.GameId} ends as a draw, because the server could not play it: {e}");
                room.Abandon();
            }
            room.FollowedAt = clock();
            room.IsFollowed = false;
        }
    }
}
