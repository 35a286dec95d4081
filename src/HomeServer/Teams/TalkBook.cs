using K.ChatPackets;
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>The parts of a team's chat. Their numbers are stored in the database.</summary>
public enum TalkRoom
{
    Chat = 0,
    Replays = 1,
    Exchanges = 2,
    Matches = 3,
}

/// <summary>The last messages of a team in each room, and the time up to which each member has read them.</summary>
public sealed class TeamTalk
{
    internal readonly List<(long Id, HistoryEntry Entry)>[] rooms =
    [
        [],
        [],
        [],
        [],
    ];
    internal readonly Dictionary<(long Uid, TalkRoom Room), long> marks = [];

    public HistoryEntry[] Last(TalkRoom room, int count) => [.. rooms[(int)room].TakeLast(count).Select(static line => line.Entry)];

    public long ReadUntil(long uid, TalkRoom room) => marks.GetValueOrDefault((uid, room));
}

/// <summary>
/// The chat messages of all teams. Each message is a row of its own, so writing one takes the same time however many there are.
/// </summary>
public sealed class TalkBook : IShelf
{
    public const int RoomLength = 100;

    private readonly SqliteConnection file;
    private readonly List<Action> writings = [];
    private readonly HashSet<long> changed = [];
    private Dictionary<long, TeamTalk> known = [];
    private Dictionary<long, TeamTalk> older = [];
    private long lastId;

    public TalkBook(SqliteConnection file)
    {
        this.file = file;
        file.Run(
            """
            CREATE TABLE IF NOT EXISTS said
                (id INTEGER PRIMARY KEY, team INTEGER NOT NULL, room INTEGER NOT NULL, uid INTEGER NOT NULL,
                time INTEGER NOT NULL, content TEXT NOT NULL, place TEXT NOT NULL);
            CREATE INDEX IF NOT EXISTS said_team ON said (team);
            CREATE TABLE IF NOT EXISTS heard
                (team INTEGER, uid INTEGER, room INTEGER, time INTEGER NOT NULL, PRIMARY KEY (team, uid, room)) WITHOUT ROWID;
            """
        );
        if (file.Number("SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name = 'talk'") > 0)
            TakeOver();
        // invitations to friendly matches end with the server
        file.Run("DELETE FROM said WHERE room = $room", ("$room", (int)TalkRoom.Matches));
        lastId = file.Number("SELECT MAX(id) FROM said");
    }

    /// <summary>Returns a team's messages for reading only.</summary>
    public TeamTalk Of(long team)
    {
        if (known.TryGetValue(team, out TeamTalk? talk))
            return talk;
        if (!older.Remove(team, out talk))
            talk = Read(team);
        return known[team] = talk;
    }

    /// <summary>Adds a message. If the room is full, the oldest one is removed.</summary>
    public void Add(long team, TalkRoom room, HistoryEntry entry)
    {
        List<(long Id, HistoryEntry Entry)> lines = Change(team).rooms[(int)room];
        long id = ++lastId;
        lines.Add((id, entry));
        writings.Add(() =>
            file.Run(
                "INSERT INTO said (id, team, room, uid, time, content, place) VALUES ($id, $team, $room, $uid, $time, $content, $place)",
                ("$id", id),
                ("$team", team),
                ("$room", (int)room),
                ("$uid", entry.uid),
                ("$time", entry.timestamp),
                ("$content", entry.content),
                ("$place", entry.matchingServerId)
            )
        );
        if (lines.Count > RoomLength)
            Remove(team, room, line => line == lines[0].Entry);
    }

    public void Remove(long team, TalkRoom room, Predicate<HistoryEntry> isMeant)
    {
        List<(long Id, HistoryEntry Entry)> lines = Change(team).rooms[(int)room];
        foreach ((long id, HistoryEntry entry) in lines.Where(line => isMeant(line.Entry)).ToArray())
        {
            lines.Remove((id, entry));
            writings.Add(() => file.Run("DELETE FROM said WHERE id = $id", ("$id", id)));
        }
    }

    public void Mark(long team, long uid, TalkRoom room, long time)
    {
        Change(team).marks[(uid, room)] = time;
        writings.Add(() =>
            file.Run(
                "INSERT OR REPLACE INTO heard (team, uid, room, time) VALUES ($team, $uid, $room, $time)",
                ("$team", team),
                ("$uid", uid),
                ("$room", (int)room),
                ("$time", time)
            )
        );
    }

    /// <summary>Removes the times up to which a former member has read the messages.</summary>
    public void Leave(long team, long uid)
    {
        foreach ((long Uid, TalkRoom Room) mark in Change(team).marks.Keys.Where(mark => mark.Uid == uid).ToArray())
            Change(team).marks.Remove(mark);
        writings.Add(() => file.Run("DELETE FROM heard WHERE team = $team AND uid = $uid", ("$team", team), ("$uid", uid)));
    }

    /// <summary>Removes everything of a team that no longer exists.</summary>
    public void Remove(long team)
    {
        known[team] = new();
        changed.Add(team);
        writings.Add(() => file.Run("DELETE FROM said WHERE team = $team; DELETE FROM heard WHERE team = $team", ("$team", team)));
    }

    void IShelf.Save() => writings.ForEach(static write => write());

    void IShelf.Forget()
    {
        foreach (long team in changed)
            known.Remove(team);
    }

    void IShelf.Settle()
    {
        writings.Clear();
        changed.Clear();
    }

    void IShelf.Rest() => (older, known) = (known, []);

    private TeamTalk Change(long team)
    {
        changed.Add(team);
        return Of(team);
    }

    private TeamTalk Read(long team)
    {
        TeamTalk talk = new();
        using SqliteCommand lines = file.MakeCommand(
            "SELECT id, room, uid, time, content, place FROM said WHERE team = $team ORDER BY id",
            ("$team", team)
        );
        using (SqliteDataReader row = lines.ExecuteReader())
        {
            while (row.Read())
                talk.rooms[row.GetInt32(1)]
                    .Add(
                        (
                            row.GetInt64(0),
                            new HistoryEntry
                            {
                                uid = row.GetInt64(2),
                                timestamp = row.GetInt64(3),
                                content = row.GetString(4),
                                matchingServerId = row.GetString(5),
                            }
                        )
                    );
        }
        using SqliteCommand marks = file.MakeCommand("SELECT uid, room, time FROM heard WHERE team = $team", ("$team", team));
        using SqliteDataReader mark = marks.ExecuteReader();
        while (mark.Read())
            talk.marks[(mark.GetInt64(0), (TalkRoom)mark.GetInt32(1))] = mark.GetInt64(2);
        return talk;
    }

    /// <summary>Converts the table of older versions, which had one record for each team.</summary>
    private void TakeOver()
    {
        using SqliteTransaction step = file.BeginTransaction();
        // `talk.state` is JSON with the lists `chat`, `replays`, `exchanges` and `marks`. Each entry of `marks` has the `uid` of a member,
        // and for each of the other lists the time up to which he has read it.
        foreach (
            (string list, TalkRoom room) in (ReadOnlySpan<(string, TalkRoom)>)
                [("chat", TalkRoom.Chat), ("replays", TalkRoom.Replays), ("exchanges", TalkRoom.Exchanges)]
        )
        {
            file.Run(
                """
                INSERT INTO said (team, room, uid, time, content, place)
                SELECT talk.id, $room, COALESCE(line.value ->> 'uid', 0),
                    COALESCE(line.value ->> 'timestamp', 0), COALESCE(line.value ->> 'content', ''), ''
                FROM talk, json_each(CASE WHEN json_valid(talk.state) THEN talk.state ELSE '{}' END, $list) line
                """,
                ("$room", (int)room),
                ("$list", $"$.{list}")
            );
            file.Run(
                """
                INSERT OR REPLACE INTO heard (team, uid, room, time)
                SELECT talk.id, COALESCE(mark.value ->> 'uid', 0), $room, COALESCE(mark.value ->> $name, 0)
                FROM talk, json_each(CASE WHEN json_valid(talk.state) THEN talk.state ELSE '{}' END, '$.marks') mark
                """,
                ("$room", (int)room),
                ("$name", list)
            );
        }
        file.Run("DROP TABLE talk");
        step.Commit();
    }
}
