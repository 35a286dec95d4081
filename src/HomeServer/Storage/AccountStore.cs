using System.IO;
using System.Threading;
using K.HTTP;
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>
/// Everything that must outlive the server. What one deed changes is stored in one step or not at all, so a server that is killed at
/// any moment has either done it or not.
/// </summary>
public sealed class AccountStore : IDisposable
{
    /// <summary>Raise it when something in the file changes its meaning: a copy is kept, and older games leave the file alone from then on.</summary>
    private const int Version = 1;

    /// <summary>Milliseconds: whatever nobody asks for during two such turns leaves memory.</summary>
    private const int RestEvery = 30 * 60_000;

    /// <summary>Accounts in memory with which that does not wait so long.</summary>
    private const int MostAtOnce = 2000;

    /// <summary>Milliseconds: a server that is about to end has let go of its ports already, but not of the accounts.</summary>
    private const int Patience = 3000;

    /// <summary>What the database says of files that another program uses, and of those that it can open but not understand.</summary>
    private const int Busy = 5;
    private const int Malformed = 11;
    private const int NoDatabase = 26;

    private readonly FileStream owner;
    private readonly SqliteConnection file;
    private readonly Shelf<Account> accounts;
    private readonly IShelf[] shelves;
    private readonly Queue<Action> news = new();
    private long rested = Environment.TickCount64;

    /// <exception cref="AccountsUnusable">Says what the player can do.</exception>
    public AccountStore(string path)
    {
        owner = Hold(path);
        file = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            KeepPrivate(path);
            file.Open();
            file.Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
            bool isOld = Prepare(path);
            Players = new PlayerIndex(file);
            accounts = new Shelf<Account>(file, "player") { Storing = Players.Store };
            Teams = new Shelf<TeamState>(file, "team");
            Talks = new TalkBook(file);
            Replays = new Shelf<ReplayDownload>(file, "replay") { IsRare = true };
            ReplayTitles = new Shelf<ReplayTitle>(file, "replay_title");
            shelves = [accounts, Teams, Talks, Replays, ReplayTitles];
            if (isOld)
                Modernise();
        }
        catch (Exception e)
        {
            Dispose();
            if (e is SqliteException or UnauthorizedAccessException or IOException)
                throw new AccountsUnusable(TroubleOf(e), path, e);
            throw;
        }
    }

    /// <summary>
    /// Held by whoever reads or changes accounts: friends, teams and trades touch several at once, and matches look into them from
    /// threads of their own.
    /// </summary>
    public object Turn { get; } = new();

    /// <summary>Answers what concerns all players at once.</summary>
    public PlayerIndex Players { get; }

    public Shelf<TeamState> Teams { get; }

    public TalkBook Talks { get; }

    /// <summary>Battles by their numbers.</summary>
    public Shelf<ReplayDownload> Replays { get; }

    /// <summary>By their serial numbers.</summary>
    public Shelf<ReplayTitle> ReplayTitles { get; }

    public Account? Find(string pid) => Find(Players.Find(pid));

    /// <summary>To look at. Whoever means to change the account asks for it with <see cref="Change"/>.</summary>
    public Account? Find(long uid) => accounts.Find(uid);

    /// <summary>What is changed of it is stored when the deed is done.</summary>
    public Account? Change(long uid) => accounts.Change(uid);

    public Account Create(string pid)
    {
        Account account = new() { pid = pid, user = { uid = Math.Max(RankInfo.FirstPerson, accounts.NextId) } };
        accounts.Add(account.user.uid, account);
        return account;
    }

    /// <summary>Others hear of a deed when it is stored, not before.</summary>
    public void Then(Action tell) => news.Enqueue(tell);

    /// <summary>Does something and stores all that it changed. When it fails nothing has happened.</summary>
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
            }
            Array.ForEach(shelves, static shelf => shelf.Settle());
            Rest();
            while (news.TryDequeue(out Action? tell))
                tell();
        }
    }

    /// <summary>A battle may be stored at this moment: it has its turn first.</summary>
    public void Dispose()
    {
        lock (Turn)
        {
            file.Dispose();
            owner.Dispose();
        }
    }

    private static AccountsTrouble TroubleOf(Exception e) =>
        (e as SqliteException)?.SqliteErrorCode switch
        {
            Busy => AccountsTrouble.Held,
            Malformed or NoDatabase => AccountsTrouble.Damaged,
            _ => AccountsTrouble.Closed,
        };

    /// <summary>Accounts are kept in memory, so a second server on the same file would undo what the first one wrote.</summary>
    private static FileStream Hold(string path)
    {
        string folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        for (long end = Environment.TickCount64 + Patience; ; Thread.Sleep(100))
        {
            try
            {
                Directory.CreateDirectory(folder);
                return new FileStream($"{path}.lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (UnauthorizedAccessException e)
            {
                throw new AccountsUnusable(AccountsTrouble.Closed, path, e);
            }
            catch (IOException e) when (Environment.TickCount64 > end)
            {
                throw new AccountsUnusable(File.Exists($"{path}.lock") ? AccountsTrouble.Held : AccountsTrouble.Closed, path, e);
            }
            catch (IOException)
            {
                // perhaps it ends at this moment
            }
        }
    }

    /// <summary>Nobody else on this machine reads what its players own and say. Files that belong to this one follow it.</summary>
    private static void KeepPrivate(string path)
    {
        using (File.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite)) { }
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
    }

    /// <summary>Whatever a newer version does to the file, there is a way back.</summary>
    /// <returns>Whether it was written by an older version.</returns>
    private bool Prepare(string path)
    {
        long version = file.Number("PRAGMA user_version");
        if (version > Version)
            throw new AccountsUnusable(AccountsTrouble.Newer, path);
        bool isOld = version < Version && file.Number("SELECT COUNT(*) FROM sqlite_master") > 0;
        if (isOld)
        {
            WaitForOthers();
            string copy = Path.Combine(
                Path.GetDirectoryName(path)!,
                $"{Path.GetFileNameWithoutExtension(path)}-before-{Version}{Path.GetExtension(path)}"
            );
            File.Delete(copy);
            KeepPrivate(copy);
            file.Run("VACUUM INTO $copy", ("$copy", copy));
            TakeOverFirstAccounts();
        }
        else
        {
            // also proves that the file can be written
            file.Run($"PRAGMA user_version = {Version}");
        }
        return isOld;
    }

    /// <summary>The first versions didn't hold their file. One that still runs would write over what is changed here: only who is alone can leave this mode.</summary>
    private void WaitForOthers()
    {
        using SqliteCommand leave = file.Say("PRAGMA journal_mode = DELETE; PRAGMA journal_mode = WAL");
        leave.CommandTimeout = Patience / 1000;
        leave.ExecuteNonQuery();
    }

    /// <summary>The first version kept accounts in a table of another form.</summary>
    private void TakeOverFirstAccounts()
    {
        if (file.Number("SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name = 'account'") > 0)
            file.Run(
                "BEGIN; CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, state TEXT NOT NULL); INSERT OR IGNORE INTO player (id, state) SELECT uid, state FROM account; DROP TABLE account; COMMIT;"
            );
    }

    /// <summary>In one step: when it is cut short, the next start does it.</summary>
    private void Modernise()
    {
        using SqliteTransaction step = file.BeginTransaction();
        Players.Clear();
        foreach (long uid in accounts.Ids)
        {
            if (accounts.Find(uid) is { } account)
                Players.Store(uid, account);
            ((IShelf)accounts).Rest();
        }
        file.Run($"PRAGMA user_version = {Version}");
        step.Commit();
    }

    private void Rest()
    {
        if (Environment.TickCount64 - rested < RestEvery && accounts.Awake < MostAtOnce)
            return;
        rested = Environment.TickCount64;
        Array.ForEach(shelves, static shelf => shelf.Rest());
    }
}
