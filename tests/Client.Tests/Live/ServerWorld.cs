extern alias home;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using home::RuneClash.HomeServer;

namespace RuneClash.Tests.Live;

/// <summary>The real server in this process, which has to be compiled and warmed up only once. Its rules are others than the game's, so it lives in a world of its own.</summary>
public static class ServerWorld
{
    private static readonly OwnWorld world = new();
    private static home::RuneClash.HomeServer.HomeServer? open;

    /// <summary>Seconds by which the clock of the house is ahead.</summary>
    private static long ahead;

    /// <summary>The clock of battles and drafts.</summary>
    private static Pace pace = new(0, 0, 1);

    /// <summary>To be called there alone.</summary>
    internal static GameApi Api => open!.Api;

    /// <param name="folder">Its settings and accounts.</param>
    /// <param name="tell">Hears of each fault.</param>
    /// <returns>Ends it.</returns>
    public static Action Open(string folder, Action<string> tell)
    {
        SynchronizationContext? game = SynchronizationContext.Current;
        // else it would hear everybody on the game's thread, between two frames, and nobody any more once the game begins anew
        SynchronizationContext.SetSynchronizationContext(null);
        try
        {
            return (Action)world.Call(typeof(ServerWorld), nameof(OpenHere), folder, ScreenTest.PackedContent, tell)!;
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(game);
        }
    }

    /// <summary>Runs a static method beside the server. Only what belongs to the runtime itself passes between the worlds.</summary>
    internal static object? Call(Type type, string method, params object[] arguments) => world.Call(type, method, arguments);

    /// <summary>From now on, until the next server opens.</summary>
    public static void SetClock(long secondsAhead) => world.Call(typeof(ServerWorld), nameof(SetClockHere), secondsAhead);

    public static void SetClockHere(long secondsAhead) => ahead = secondsAhead;

    /// <param name="times">So much faster battles and drafts go on, until the next server opens; 0 = they stand still.</param>
    public static void SetPace(int times) => world.Call(typeof(ServerWorld), nameof(SetPaceHere), times);

    public static void SetPaceHere(int times) => pace = new(pace.Now, Environment.TickCount64, times);

    /// <summary>In battles and drafts so many milliseconds go by at once, also while their clock stands still.</summary>
    public static void Pass(int milliseconds) => world.Call(typeof(ServerWorld), nameof(PassHere), milliseconds);

    public static void PassHere(int milliseconds) => pace = pace with { Begun = pace.Begun + milliseconds };

    public static Action OpenHere(string folder, string packed, Action<string> tell)
    {
        ahead = 0;
        SetPaceHere(1);
        TextWriter former = Console.Error;
        Console.SetError(new Ear(tell));
        home::RuneClash.HomeServer.HomeServer server = open = new(
            HomeSettings.Load(folder),
            folder,
            packed,
            static () => pace.Now,
            static () => DateTimeOffset.UtcNow.ToUnixTimeSeconds() + ahead
        );
        server.Start().GetAwaiter().GetResult();
        return () =>
        {
            // apart from the game's thread: what a last beat keeps waiting would go on there, and that thread waits here
            Task.Run(() => server.DisposeAsync().AsTask()).GetAwaiter().GetResult();
            Console.SetError(former);
        };
    }

    /// <summary>Somebody else becomes the master of that player's team, and shows him the door.</summary>
    public static void PutOut(long player) => world.Call(typeof(ServerWorld), nameof(PutOutHere), player);

    public static void PutOutHere(long player)
    {
        GameApi api = open!.Api;
        api.Do(() =>
        {
            Account master = api.Accounts.Create($"master of {player} at {api.Accounts.Teams.NextId}");
            StartingAccount.Fill(master, api.Now);
            TeamState team = api.Accounts.Teams.Change(api.Accounts.Find(player)!.teamId)!;
            master.teamId = team.id;
            team.team.members.Add(new() { uid = master.user.uid, clearance = ServerTables.Rewards.Config.team_clearance_master });
            MemberCommands.Kick(new(api, api.Accounts, master, api.Now, ""), new(team.team.tag, player));
        });
    }

    /// <summary>Somebody accepts that player's invitation.</summary>
    public static void Befriend(long player) => world.Call(typeof(ServerWorld), nameof(BefriendHere), player);

    public static void BefriendHere(long player)
    {
        GameApi api = open!.Api;
        api.Do(() =>
        {
            Account guest = api.Accounts.Create($"friend of {player}");
            StartingAccount.Fill(guest, api.Now);
            guest.friends.Add(player);
            api.Accounts.Change(player)!.friends.Add(guest.user.uid);
            api.Chat.Befriended(guest.user.uid, player);
        });
    }

    /// <summary>All his friends think better of it.</summary>
    public static void Unfriend(long player) => world.Call(typeof(ServerWorld), nameof(UnfriendHere), player);

    public static void UnfriendHere(long player)
    {
        GameApi api = open!.Api;
        api.Do(() =>
        {
            foreach (long friend in api.Accounts.Find(player)!.friends.ToArray())
                SocialCommands.Remove(new(api, api.Accounts, api.Accounts.Change(friend)!, api.Now, ""), new(player));
        });
    }

    /// <summary>A battle between two others has just ended before that player's eyes.</summary>
    public static void HaveWatched(long player) => world.Call(typeof(ServerWorld), nameof(HaveWatchedHere), player);

    public static void HaveWatchedHere(long player)
    {
        GameApi api = open!.Api;
        api.Do(() =>
        {
            SharedBattle.Seat(api, $"host for {player}", $"guest for {player}");
            api.Accounts.Change(player)!.watched = SharedBattle.Title;
        });
    }

    /// <param name="Begun">Milliseconds at which it began, on its own clock and on the machine's.</param>
    private sealed record Pace(long Begun, long Since, int Times)
    {
        public long Now => Begun + ((Environment.TickCount64 - Since) * Times);
    }

    private sealed class Ear(Action<string> tell) : StringWriter
    {
        public override void WriteLine(string? value)
        {
            // what it tells of its start is no fault
            if (value?.Contains("[I]", StringComparison.Ordinal) == false)
                tell(value);
        }
    }
}
