using System;
using System.Collections.Generic;
using K.Logic;
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>
/// The accounts in their file. What one deed changes is stored in one step or not at all, so a server that is killed at any moment
/// has either done it or not.
/// </summary>
public sealed class AccountStore : IDisposable
{
    /// <summary>Lower ids belong to opponents that the client makes up.</summary>
    private const long FirstUid = 100001;

    /// <summary>
    /// Held by whoever reads or changes accounts: friends, teams and trades touch several at once, and matches look into them from
    /// threads of their own.
    /// </summary>
    public object Turn { get; } = new();

    private readonly SqliteConnection file;
    private readonly Dictionary<long, Account> known = [];
    private readonly Dictionary<string, long> uids = new(StringComparer.Ordinal);
    private readonly HashSet<Account> touched = [];
    private long nextUid = FirstUid;

    public AccountStore(string path)
    {
        file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        file.Open();
        Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
        Run("CREATE TABLE IF NOT EXISTS account (uid INTEGER PRIMARY KEY, pid TEXT NOT NULL UNIQUE, state TEXT NOT NULL); CREATE TABLE IF NOT EXISTS shared (name TEXT PRIMARY KEY, state TEXT NOT NULL);");
        using SqliteCommand all = Command("SELECT uid, pid FROM account");
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
        {
            uids[row.GetString(1)] = row.GetInt64(0);
            nextUid = Math.Max(nextUid, row.GetInt64(0) + 1);
        }
    }

    public IEnumerable<long> AllUids => uids.Values;

    public Account? Find(string pid) => uids.TryGetValue(pid, out long uid) ? Find(uid) : null;

    public Account? Find(long uid)
    {
        if (known.TryGetValue(uid, out Account? account))
            return account;
        using SqliteCommand one = Command("SELECT state FROM account WHERE uid = $uid", ("$uid", uid));
        if (one.ExecuteScalar() is not string state || JsonFields.FromJson<Account>(state) is not { } stored)
            return null;
        return known[uid] = stored;
    }

    public Account Create(string pid)
    {
        Account account = new() { pid = pid, user = { uid = nextUid++ } };
        known[account.user.uid] = account;
        uids[pid] = account.user.uid;
        Touch(account);
        return account;
    }

    /// <summary>Say it before the account is changed.</summary>
    public void Touch(Account account) => touched.Add(account);

    public string? FindShared(string name)
    {
        using SqliteCommand one = Command("SELECT state FROM shared WHERE name = $name", ("$name", name));
        return one.ExecuteScalar() as string;
    }

    /// <summary>Does something and stores all accounts that it touched, together with what they share. When it fails nothing has happened.</summary>
    public T Do<T>(Func<T> deed, Func<IEnumerable<(string Name, string State)>>? shared = null)
    {
        bool isDone = false;
        try
        {
            T result = deed();
            Save(shared?.Invoke() ?? []);
            isDone = true;
            return result;
        }
        finally
        {
            if (!isDone)
            {
                foreach (Account account in touched)
                    Forget(account);
            }
            touched.Clear();
        }
    }

    public void Dispose() => file.Dispose();

    private void Save(IEnumerable<(string Name, string State)> shared)
    {
        using SqliteTransaction step = file.BeginTransaction();
        foreach (Account account in touched)
        {
            using SqliteCommand put = Command("INSERT INTO account (uid, pid, state) VALUES ($uid, $pid, $state) ON CONFLICT (uid) DO UPDATE SET state = excluded.state", ("$uid", account.user.uid), ("$pid", account.pid), ("$state", JsonFields.ToJson(account)));
            put.ExecuteNonQuery();
        }
        foreach ((string name, string state) in shared)
        {
            using SqliteCommand put = Command("INSERT INTO shared (name, state) VALUES ($name, $state) ON CONFLICT (name) DO UPDATE SET state = excluded.state", ("$name", name), ("$state", state));
            put.ExecuteNonQuery();
        }
        step.Commit();
    }

    /// <summary>The next one to ask reads the account as it is stored.</summary>
    private void Forget(Account account)
    {
        known.Remove(account.user.uid);
        using SqliteCommand one = Command("SELECT 1 FROM account WHERE uid = $uid", ("$uid", account.user.uid));
        if (one.ExecuteScalar() == null)
            uids.Remove(account.pid);
    }

    private void Run(string sql)
    {
        using SqliteCommand command = Command(sql);
        command.ExecuteNonQuery();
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
