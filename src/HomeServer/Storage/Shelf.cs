using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>A part of the database that is stored together with others in one transaction.</summary>
internal interface IShelf
{
    void Save();

    /// <summary>Drops changes that were not stored. The records are read again when they are needed.</summary>
    void Forget();

    /// <summary>Called at the end of each <see cref="AccountStore.Do"/>, whether the changes were stored or not.</summary>
    void Settle();

    /// <summary>Removes the records from memory that nobody has used since the last call.</summary>
    void Rest();
}

/// <summary>Records of one kind, by their ids. They stay in memory while they are used.</summary>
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

    /// <param name="kind">Name of the table. It becomes a part of SQL statements, so it must never come from outside.</param>
    public Shelf(SqliteConnection file, string kind)
    {
        (this.file, this.kind) = (file, kind);
        using SqliteCommand all = file.MakeCommand(
            $"CREATE TABLE IF NOT EXISTS {kind} (id INTEGER PRIMARY KEY, state TEXT NOT NULL); SELECT id FROM {kind}"
        );
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
            ids.Add(row.GetInt64(0));
    }

    /// <summary>These records are needed so rarely that they don't stay in memory.</summary>
    public bool IsRare { get; init; }

    /// <summary>Called for each record that is written, in the same transaction.</summary>
    public Action<long, T>? Storing { get; init; }

    public IReadOnlyCollection<long> Ids => ids;

    /// <summary>Number of records that were used since the last call of <see cref="IShelf.Rest"/>.</summary>
    public int Awake => known.Count;

    /// <summary>An id that no record has. The id of a removed record can come again only if no other record has a higher one.</summary>
    public long NextId => Math.Max(ids.Max, 0) + 1;

    /// <summary>Returns a record for reading only. Use <see cref="Change"/> to change it.</summary>
    public T? Find(long id)
    {
        if (known.TryGetValue(id, out Entry? entry))
            return entry.Record;
        if (!older.Remove(id, out entry) && (!ids.Contains(id) || (entry = Read(id)) == null))
            return null;
        known[id] = entry;
        return entry.Record;
    }

    /// <summary>Returns a record for changing. <see cref="AccountStore.Do"/> stores the changes.</summary>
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
            using SqliteCommand put = file.MakeCommand(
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
            using SqliteCommand delete = file.MakeCommand($"DELETE FROM {kind} WHERE id = $id", ("$id", id));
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

    /// <summary>Reads a record from the file. A damaged one is skipped but not deleted, so that it can be repaired.</summary>
    private Entry? Read(long id)
    {
        if (damaged.Contains(id))
            return null;
        using SqliteCommand query = file.MakeCommand($"SELECT state FROM {kind} WHERE id = $id", ("$id", id));
        string? state = query.ExecuteScalar() as string;
        if (JsonFields.FromJson<T>(state) is { } record)
            return new Entry(record) { Stored = state! };
        damaged.Add(id);
        Console.Error.WriteLine($"Record {id} of the table {kind} in {file.DataSource} is damaged and is ignored.");
        return null;
    }

    private sealed class Entry(T record)
    {
        public T Record => record;

        /// <summary>The text of the record in the file. A record that has not changed is not written again.</summary>
        public string Stored { get; set; } = "";
    }
}
