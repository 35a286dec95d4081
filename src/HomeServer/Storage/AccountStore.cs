using System.IO;
using System.Threading;
using K.HTTP;
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>
/// Stores the accounts, the teams with their chats, and the replays. All changes of a command are written in one transaction, so they are
/// complete or missing when the server is killed.
/// </summary>
public sealed class AccountStore : IDisposable
{
    /// <summary>
    /// Version of the database. Raise it when stored data changes its meaning. The file is then copied before it is converted, and older
    /// versions of the game refuse to open it.
    /// </summary>
    private const int Version = 1;

    /// <summary>
    /// Milliseconds after which <see cref="Rest"/> removes those records from memory that were not used since the last time.
    /// </summary>
    private const int RestEvery = 30 * 60_000;

    /// <summary>
    /// <see cref="Rest"/> doesn't wait for <see cref="RestEvery"/> if at least this number of accounts was used since the last time.
    /// </summary>
    private const int MostAtOnce = 2000;

    /// <summary>
    /// Milliseconds to wait until another server that is about to end has released the accounts. It releases its ports earlier, so the next
    /// server can start before that.
    /// </summary>
    private const int Patience = 3000;

    /// <summary>Error codes of SQLite: the file is in use, damaged, or not a database.</summary>
    private const int Busy = 5;
    private const int Malformed = 11;
    private const int NoDatabase = 26;

    private readonly FileStream owner;
    private readonly SqliteConnection file;
    private readonly Shelf<Account> accounts;
    private readonly IShelf[] shelves;
    private readonly Queue<Action> followUps = new();
    private long rested = Environment.TickCount64;

    /// <exception cref="AccountsUnusable">The message says why the accounts can't be opened.</exception>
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
    /// Lock this to read or change accounts. Friends, teams and exchanges change several accounts at once, and matches read them on other
    /// threads.
    /// </summary>
    public object Turn { get; } = new();

    /// <summary>Answers questions about all players, such as rankings.</summary>
    public PlayerIndex Players { get; }

    public Shelf<TeamState> Teams { get; }

    public TalkBook Talks { get; }

    /// <summary>Replays by the ids of their battles.</summary>
    public Shelf<ReplayDownload> Replays { get; }

    /// <summary>What the lists in the game show of each replay, by its serial number.</summary>
    public Shelf<ReplayTitle> ReplayTitles { get; }

    public Account? Find(string pid) => Find(Players.Find(pid));

    /// <summary>Returns an account for reading only. Use <see cref="Change"/> to change it.</summary>
    public Account? Find(long uid) => accounts.Find(uid);

    /// <summary>Returns an account for changing. <see cref="Do"/> stores the changes.</summary>
    public Account? Change(long uid) => accounts.Change(uid);

    public Account Create(string pid)
    {
        Account account = new() { pid = pid, user = { uid = Math.Max(RankInfo.FirstPerson, accounts.NextId) } };
        accounts.Add(account.user.uid, account);
        return account;
    }

    /// <summary>Runs an action after the current changes were stored, for example to tell other players of them.</summary>
    public void Then(Action tell) => followUps.Enqueue(tell);

    /// <summary>Runs a function and stores everything that it changes, in one transaction. If it fails, nothing is changed.</summary>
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
                followUps.Clear();
                Array.ForEach(shelves, static shelf => shelf.Forget());
            }
            Array.ForEach(shelves, static shelf => shelf.Settle());
            Rest();
            while (followUps.TryDequeue(out Action? tell))
                tell();
        }
    }

    /// <summary>Closes the database. Takes the lock first, because the result of a battle may be stored at this moment.</summary>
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

    /// <summary>
    /// Locks the accounts. Records are kept in memory, so a second server on the same file would overwrite the changes of the first one.
    /// </summary>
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
                // the other server may end soon, so try again
            }
        }
    }

    /// <summary>
    /// Creates a file if it is missing. Except on Windows, only its owner can read it. The files that SQLite creates beside it get the same
    /// rights.
    /// </summary>
    private static void KeepPrivate(string path)
    {
        using (File.Open(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite)) { }
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
    }

    /// <summary>Checks the version of the file. Copies an older file before it is converted, so that there is a way back.</summary>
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
            // this also tests whether the file can be written
            file.Run($"PRAGMA user_version = {Version}");
        }
        return isOld;
    }

    /// <summary>
    /// Waits until no other program uses the file. The first versions did not lock it, and one that still runs would overwrite what is
    /// changed here. SQLite can only leave WAL mode when nobody else uses the file.
    /// </summary>
    private void WaitForOthers()
    {
        using SqliteCommand leave = file.MakeCommand("PRAGMA journal_mode = DELETE; PRAGMA journal_mode = WAL");
        leave.CommandTimeout = Patience / 1000;
        leave.ExecuteNonQuery();
    }

    /// <summary>Converts the table of the first version, which had another name and structure.</summary>
    private void TakeOverFirstAccounts()
    {
        if (file.Number("SELECT COUNT(*) FROM sqlite_master WHERE type = 'table' AND name = 'account'") > 0)
            file.Run(
                "BEGIN; CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, state TEXT NOT NULL); INSERT OR IGNORE INTO "
                    + "player (id, state) SELECT uid, state FROM account; DROP TABLE account; COMMIT;"
            );
    }

    /// <summary>Builds the index of all players again, in one transaction. If it is interrupted, the next start repeats it.</summary>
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
