using System.IO;
using K.HTTP;
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>
/// Everything that must outlive the server. What one deed changes is stored in one step or not at all, so a server that is killed at
/// any moment has either done it or not.
/// </summary>
public sealed class AccountStore : IDisposable
{
    /// <summary>Lower ids belong to opponents that the client makes up.</summary>
    private const long FirstUid = 100001;

    private readonly FileStream owner;
    private readonly SqliteConnection file;
    private readonly Shelf<Account> accounts;
    private readonly Dictionary<string, long> uids = new(StringComparer.Ordinal);
    private readonly IShelf[] shelves;
    private readonly Queue<Action> news = new();

    public AccountStore(string path)
    {
        // accounts are kept in memory, so a second server on the same file would undo what the first one wrote
        owner = new FileStream($"{path}.lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        file.Open();
        Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
        TakeOverOldAccounts();
        accounts = new Shelf<Account>(file, "player");
        Teams = new Shelf<TeamState>(file, "team");
        Talks = new Shelf<TeamTalk>(file, "talk");
        Replays = new Shelf<ReplayDownload>(file, "replay") { IsRare = true };
        ReplayTitles = new Shelf<ReplayTitle>(file, "replay_title");
        shelves = [accounts, Teams, Talks, Replays, ReplayTitles];
        using SqliteCommand all = file.CreateCommand();
        all.CommandText = "SELECT id, state ->> 'pid' FROM player";
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
            uids[row.GetString(1)] = row.GetInt64(0);
    }

    /// <summary>
    /// Held by whoever reads or changes accounts: friends, teams and trades touch several at once, and matches look into them from
    /// threads of their own.
    /// </summary>
    public object Turn { get; } = new();

    public Shelf<TeamState> Teams { get; }

    /// <summary>What teams say, by the team's number.</summary>
    public Shelf<TeamTalk> Talks { get; }

    /// <summary>Battles by their numbers.</summary>
    public Shelf<ReplayDownload> Replays { get; }

    /// <summary>By their serial numbers.</summary>
    public Shelf<ReplayTitle> ReplayTitles { get; }

    public IEnumerable<long> AllUids => accounts.Ids;

    public Account? Find(string pid) => uids.TryGetValue(pid, out long uid) ? Find(uid) : null;

    public Account? Find(long uid) => accounts.Find(uid);

    public Account Create(string pid)
    {
        Account account = new() { pid = pid, user = { uid = Math.Max(FirstUid, accounts.NextId) } };
        accounts.Add(account.user.uid, account);
        uids[pid] = account.user.uid;
        return account;
    }

    /// <summary>Say it before the account is changed.</summary>
    public void Touch(Account account) => accounts.Touch(account.user.uid);

    public void Touch(TeamState team) => Teams.Touch(team.id);

    /// <summary>Others hear of a deed when it is stored, not before.</summary>
    public void Then(Action tell) => news.Enqueue(tell);

    /// <summary>Does something and stores all that it touched. When it fails nothing has happened.</summary>
    public T Do<T>(Func<T> deed)
    {
        bool isDone = false;
        try
        {
            T result = deed();
            using SqliteTransaction step = file.BeginTransaction();
            Array.ForEach(shelves, static shelf => shelf.Save());
            step.Commit();
            isDone = true;
            return result;
        }
        finally
        {
            if (!isDone)
            {
                news.Clear();
                Array.ForEach(shelves, static shelf => shelf.Forget());
                foreach (string pid in uids.Where(one => !accounts.Ids.Contains(one.Value)).Select(static one => one.Key).ToArray())
                    uids.Remove(pid);
            }
            Array.ForEach(shelves, static shelf => shelf.Settle());
            while (news.TryDequeue(out Action? tell))
                tell();
        }
    }

    public void Dispose()
    {
        file.Dispose();
        owner.Dispose();
    }

    /// <summary>Earlier versions kept accounts in a table of another form.</summary>
    private void TakeOverOldAccounts()
    {
        using SqliteCommand old = file.CreateCommand();
        old.CommandText = "SELECT 1 FROM sqlite_master WHERE type = 'table' AND name = 'account'";
        if (old.ExecuteScalar() != null)
            Run("BEGIN; CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, state TEXT NOT NULL); INSERT OR IGNORE INTO player (id, state) SELECT uid, state FROM account; DROP TABLE account; COMMIT;");
    }

    private void Run(string sql)
    {
        using SqliteCommand command = file.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
