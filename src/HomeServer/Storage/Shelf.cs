using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>Something that is stored with others in one step.</summary>
internal interface IShelf
{
    void Save();

    /// <summary>What was changed but not stored is read anew by the next one to ask.</summary>
    void Forget();

    void Settle();

    /// <summary>What nobody has asked for since the last time leaves memory.</summary>
    void Rest();
}

/// <summary>Records of one kind by their numbers. What was read stays in memory while it is used.</summary>
public sealed class Shelf<T> : IShelf
    where T : class
{
    private readonly SqliteConnection file;
    private readonly string kind;
    private readonly HashSet<long> changed = [];
    private readonly HashSet<long> added = [];
    private readonly HashSet<long> removed = [];
    private readonly HashSet<long> damaged = [];
    private readonly SortedSet<long> ids = [];
    private Dictionary<long, Entry> known = [];
    private Dictionary<long, Entry> older = [];

    /// <param name="kind">The table's name, a word of the program.</param>
    public Shelf(SqliteConnection file, string kind)
    {
        (this.file, this.kind) = (file, kind);
        using SqliteCommand all = file.Say(
            $"CREATE TABLE IF NOT EXISTS {kind} (id INTEGER PRIMARY KEY, state TEXT NOT NULL); SELECT id FROM {kind}"
        );
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
            ids.Add(row.GetInt64(0));
    }

    /// <summary>Not worth the memory once it is stored or sent.</summary>
    public bool IsRare { get; init; }

    /// <summary>Told of each record that is written, within the same step.</summary>
    public Action<long, T>? Storing { get; init; }

    public IReadOnlyCollection<long> Ids => ids;

    /// <summary>How many records were asked for lately.</summary>
    public int Awake => known.Count;

    /// <summary>A number that nothing here has had, as long as the last ones are not removed.</summary>
    public long NextId => Math.Max(ids.Max, 0) + 1;

    /// <summary>To look at. Whoever means to change it asks for it with <see cref="Change"/>.</summary>
    public T? Find(long id)
    {
        if (known.TryGetValue(id, out Entry? entry))
            return entry.Record;
        if (!older.Remove(id, out entry) && (!ids.Contains(id) || (entry = Read(id)) == null))
            return null;
        known[id] = entry;
        return entry.Record;
    }

    /// <summary>What is changed of it is stored when the deed is done.</summary>
    public T? Change(long id)
    {
        T? record = Find(id);
        if (record != null)
            changed.Add(id);
        return record;
    }

    public void Add(long id, T record)
    {
        known[id] = new Entry(record);
        if (ids.Add(id) && !removed.Remove(id))
            added.Add(id);
        changed.Add(id);
    }

    public void Remove(long id)
    {
        known.Remove(id);
        older.Remove(id);
        changed.Remove(id);
        if (ids.Remove(id) && !added.Remove(id))
            removed.Add(id);
    }

    void IShelf.Save()
    {
        foreach (long id in changed)
        {
            Entry entry = known[id];
            string state = JsonFields.ToJson(entry.Record);
            if (state == entry.Stored)
                continue;
            using SqliteCommand put = file.Say(
                $"INSERT INTO {kind} (id, state) VALUES ($id, $state) ON CONFLICT (id) DO UPDATE SET state = excluded.state",
                ("$id", id),
                ("$state", state)
            );
            put.ExecuteNonQuery();
            Storing?.Invoke(id, entry.Record);
            entry.Stored = state;
        }
        foreach (long id in removed)
        {
            using SqliteCommand delete = file.Say($"DELETE FROM {kind} WHERE id = $id", ("$id", id));
            delete.ExecuteNonQuery();
        }
    }

    void IShelf.Forget()
    {
        foreach (long id in changed)
            known.Remove(id);
        ids.ExceptWith(added);
        ids.UnionWith(removed);
    }

    void IShelf.Settle()
    {
        changed.Clear();
        added.Clear();
        removed.Clear();
        if (IsRare)
            known.Clear();
    }

    void IShelf.Rest() => (older, known) = (known, []);

    /// <summary>One that can't be read is passed over and left as it lies there, for whoever can mend it.</summary>
    private Entry? Read(long id)
    {
        if (damaged.Contains(id))
            return null;
        using SqliteCommand one = file.Say($"SELECT state FROM {kind} WHERE id = $id", ("$id", id));
        string? state = one.ExecuteScalar() as string;
        if (JsonFields.FromJson<T>(state) is { } record)
            return new Entry(record) { Stored = state! };
        damaged.Add(id);
        Console.Error.WriteLine($"{kind} {id} in {file.DataSource} is damaged and left out.");
        return null;
    }

    private sealed class Entry(T record)
    {
        public T Record => record;

        /// <summary>As it lies in the file: what has not changed is not written again.</summary>
        public string Stored { get; set; } = "";
    }
}
