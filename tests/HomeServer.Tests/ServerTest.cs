using System.IO;
using System.Threading.Tasks;
using K.HTTP;
using Microsoft.Data.Sqlite;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>Base class of tests that need a server. Each test has its own one, with an empty folder.</summary>
public abstract class ServerTest : IAsyncLifetime
{
    /// <summary>A Monday in the second week of a season, at noon in UTC. In the server's calendar it is 21:00.</summary>
    private static readonly DateTimeOffset FirstDay = new(2031, 3, 10, 12, 0, 0, TimeSpan.Zero);

    private readonly string folder = Directory.CreateTempSubdirectory("home-server-").FullName;

    internal HomeServer Server { get; private set; } = null!;

    /// <summary>Time since the first day. The server's calendar stands still until a test changes this.</summary>
    protected TimeSpan Passed { get; set; }

    protected virtual Func<long>? BattleClock => null;

    protected string Folder => folder;

    public Task InitializeAsync()
    {
        Server = Start();
        return Task.CompletedTask;
    }

    public async Task DisposeAsync()
    {
        List<string> forgotten = [];
        Server.Api.Do(() =>
        {
            forgotten.AddRange(NotStored("player", Server.Api.Accounts.Find));
            forgotten.AddRange(NotStored("team", Server.Api.Accounts.Teams.Find));
        });
        await Server.DisposeAsync();
        Directory.Delete(folder, true);
        Assert.True(forgotten.Count == 0, string.Join('\n', forgotten));
    }

    protected async Task Restart(Action? meanwhile = null)
    {
        await Server.DisposeAsync();
        meanwhile?.Invoke();
        Server = Start();
    }

    internal static Team Found(ScriptedClient host, bool isPublic) =>
        host.Ask<TeamCreateResponse>(
            new TeamCreateRequest
            {
                name = "Table Nine",
                isPublic = isPublic,
                country = "GB",
            }
        ).team!;

    internal ScriptedClient SignIn(string pid)
    {
        ScriptedClient player = new(ServerDoor.To(Server), pid);
        player.SignIn();
        return player;
    }

    /// <summary>Changes the database directly, without the server.</summary>
    protected void Write(string sql)
    {
        using SqliteConnection file = new($"Data Source={Path.Combine(folder, "accounts.db")};Pooling=False");
        file.Open();
        using SqliteCommand command = file.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    /// <summary>Changes an account in the running server.</summary>
    internal void Give(ScriptedClient player, Action<Account> change) =>
        Server.Api.Do(() =>
        {
            change(Server.Api.Accounts.Change(player.Uid)!);
        });

    internal void Befriend(ScriptedClient player, ScriptedClient other)
    {
        Give(player, account => account.friends.Add(other.Uid));
        Give(other, account => account.friends.Add(player.Uid));
    }

    internal Account Own(ScriptedClient player) => Server.Api.Accounts.Find(player.Uid)!;

    internal int Count(ScriptedClient player, int item) => Own(player).ItemOf(item).count;

    /// <summary>
    /// Finds players and teams whose changes were not stored, because the server got them with `Find` instead of `Change`. Each test ends
    /// with this check.
    /// </summary>
    private IEnumerable<string> NotStored<T>(string kind, Func<long, T?> find)
    {
        using SqliteConnection file = new($"Data Source={Path.Combine(folder, "accounts.db")};Pooling=False");
        file.Open();
        using SqliteCommand all = file.CreateCommand();
        all.CommandText = $"SELECT id, state FROM {kind}";
        using SqliteDataReader row = all.ExecuteReader();
        while (row.Read())
            if (find(row.GetInt64(0)) is { } record && K.Logic.JsonFields.ToJson(record) is var now && now != row.GetString(1))
                yield return Difference(kind, row.GetInt64(0), row.GetString(1), now);
    }

    private static string Difference(string kind, long id, string stored, string now)
    {
        int from = Math.Max(0, stored.AsSpan().CommonPrefixLength(now) - 30);
        return $"{kind} {id}: …{stored[from..Math.Min(stored.Length, from + 60)]}… is stored, "
            + $"…{now[from..Math.Min(now.Length, from + 60)]}… is lost";
    }

    private HomeServer Start()
    {
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.httpPort, settings.tcpPort) = (0, 0);
        // The clock of the battles also measures how long a player waits for an opponent. Even with a faster clock, two players on a busy
        // computer must have the time to find each other.
        if (BattleClock != null)
            settings.opponentWait = 300;
        return new HomeServer(
            settings,
            folder,
            ContentFolder.FindRepositoryFolder("packed"),
            BattleClock,
            () => (FirstDay + Passed).ToUnixTimeSeconds()
        );
    }
}
