using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>Something that is stored with others in one step.</summary>
internal interface IShelf
{
    void Save();

    /// <summary>What was changed but not stored is read anew by the next one to ask.</summary>
    void Forget();

    void Settle();
}

/// <summary>Records of one kind by their numbers. What was read once stays in memory.</summary>
public sealed class Shelf<T> : IShelf
    where T : class
{
    private readonly SqliteConnection file;
    private readonly string kind;
    private readonly Dictionary<long, T> known = [];
    private readonly HashSet<long> touched = [], removed = [];
    private readonly SortedSet<long> ids = [];

    /// <param name="kind">The table's name, a word of the program.</param>
    public Shelf(SqliteConnection file, string kind)
    {
        (this.file, this.kind) = (file, kind);
        using SqliteCommand all = Command($"CREATE TABLE IF NOT EXISTS {kind} (id INTEGER PRIMARY KEY, state TEXT NOT NULL); SELECT id FROM {kind}");
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
            ids.Add(row.GetInt64(0));
    }

    /// <summary>Not worth the memory once it is stored or sent.</summary>
    public bool IsRare { get; init; }

    public IReadOnlyCollection<long> Ids => ids;

    /// <summary>A number that nothing here has had, as long as the last ones are not removed.</summary>
    public long NextId => Math.Max(ids.Max, 0) + 1;

    public T? Find(long id)
    {
        if (known.TryGetValue(id, out T? record))
            return record;
        if (!ids.Contains(id))
            return null;
        using SqliteCommand one = Command($"SELECT state FROM {kind} WHERE id = $id", ("$id", id));
        if (one.ExecuteScalar() is not string state || JsonFields.FromJson<T>(state) is not { } stored)
            return null;
        return known[id] = stored;
    }

    public void Add(long id, T record)
    {
        known[id] = record;
        ids.Add(id);
        removed.Remove(id);
        touched.Add(id);
    }

    /// <summary>Say it before the record is changed.</summary>
    public void Touch(long id) => touched.Add(id);

    public void Remove(long id)
    {
        known.Remove(id);
        ids.Remove(id);
        touched.Remove(id);
        removed.Add(id);
    }

    void IShelf.Save()
    {
        foreach (long id in touched)
        {
            using SqliteCommand put = Command($"INSERT INTO {kind} (id, state) VALUES ($id, $state) ON CONFLICT (id) DO UPDATE SET state = excluded.state", ("$id", id), ("$state", JsonFields.ToJson(known[id])));
            put.ExecuteNonQuery();
        }
        foreach (long id in removed)
        {
            using SqliteCommand delete = Command($"DELETE FROM {kind} WHERE id = $id", ("$id", id));
            delete.ExecuteNonQuery();
        }
    }

    void IShelf.Forget()
    {
        foreach (long id in (long[])[.. touched, .. removed])
        {
            known.Remove(id);
            using SqliteCommand one = Command($"SELECT 1 FROM {kind} WHERE id = $id", ("$id", id));
            if (one.ExecuteScalar() == null)
                ids.Remove(id);
            else
                ids.Add(id);
        }
    }

    void IShelf.Settle()
    {
        touched.Clear();
        removed.Clear();
        if (IsRare)
            known.Clear();
    }

    private SqliteCommand Command(string sql, params ReadOnlySpan<(string Name, object Value)> values)
    {
        SqliteCommand command = file.CreateCommand();
        command.CommandText = sql;
        foreach ((string name, object value) in values)
            command.Parameters.AddWithValue(name, value);
        return command;
    }
}
