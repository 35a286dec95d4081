extern alias home;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using home::RuneClash.HomeServer;

namespace RuneClash.Tests.Live;

/// <summary>
/// Runs the real server in this process, so that it is compiled and warmed up only once. It has its own load context, because the battle
/// logic keeps its tables in static fields, and the game must not share them.
/// </summary>
public static class ServerWorld
{
    private static readonly OwnWorld world = new();
    private static home::RuneClash.HomeServer.HomeServer? open;

    /// <summary>Seconds by which the server's clock is ahead of this computer's.</summary>
    private static long ahead;

    /// <summary>Clock of battles, drafts and the search for opponents.</summary>
    private static Pace pace = new(0, 0, 1);

    /// <summary>Use it only in code that runs in the server's load context. See <see cref="Call"/>.</summary>
    internal static GameApi Api => open!.Api;

    /// <param name="folder">Folder with the server's settings and accounts.</param>
    /// <param name="tell">Called with each line that the server writes to the standard error output, except for information.</param>
    /// <returns>An action that stops the server.</returns>
    public static Action Open(string folder, Action<string> tell)
    {
        SynchronizationContext? game = SynchronizationContext.Current;
        // With the game's synchronization context, the server's tasks would continue on the game's thread, at the start of a frame. Tasks
        // that still wait for a frame when the next game begins would be lost.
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

    /// <summary>
    /// Runs a static method in the server's load context. Arguments and results can't be of types of this project, because each context has
    /// its own copy of them.
    /// </summary>
    internal static object? Call(Type type, string method, params object[] arguments) => world.Call(type, method, arguments);

    /// <summary>Sets the server's clock until the next server opens.</summary>
    public static void SetClock(long secondsAhead) => world.Call(typeof(ServerWorld), nameof(SetClockHere), secondsAhead);

    public static void SetClockHere(long secondsAhead) => ahead = secondsAhead;

    /// <param name="times">Speed of <see cref="pace"/> until the next server opens, as a factor. 0 stops it.</param>
    public static void SetPace(int times) => world.Call(typeof(ServerWorld), nameof(SetPaceHere), times);

    public static void SetPaceHere(int times) => pace = new(pace.Now, Environment.TickCount64, times);

    /// <summary>Moves <see cref="pace"/> forward, also while it stands still.</summary>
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
            // Use another thread. The server's last tasks would continue on this one, which waits here.
            Task.Run(() => server.DisposeAsync().AsTask()).GetAwaiter().GetResult();
            Console.SetError(former);
        };
    }

    /// <summary>Another player becomes the master of the player's team and removes him from it.</summary>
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

    /// <summary>Another player accepts the player's invitation to be friends.</summary>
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

    /// <summary>All friends of the player end their friendship with him.</summary>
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

    /// <summary>A battle of two other players has just ended, and the player has watched it.</summary>
    public static void HaveWatched(long player) => world.Call(typeof(ServerWorld), nameof(HaveWatchedHere), player);

    public static void HaveWatchedHere(long player)
    {
        GameApi api = open!.Api;
        api.Do(() =>
        {
            SharedBattle.Seat(api, $"host for {player}", $"guest for {player}");
            api.Accounts.Change(player)!.watched = SharedBattle.ReplayId;
        });
    }

    /// <summary>The server no longer has the battle of <see cref="HaveWatched"/> for the player.</summary>
    public static void ForgetWatched(long player) => world.Call(typeof(ServerWorld), nameof(ForgetWatchedHere), player);

    public static void ForgetWatchedHere(long player)
    {
        GameApi api = open!.Api;
        api.Do(() => api.Accounts.Change(player)!.watched = 0);
    }

    /// <param name="Begun">
    /// Time of this clock when its speed was set, in milliseconds. Includes the time that <see cref="Pass"/> has added.
    /// </param>
    /// <param name="Since">Time of the computer at that moment, in milliseconds.</param>
    /// <param name="Times">Speed, as a factor.</param>
    private sealed record Pace(long Begun, long Since, int Times)
    {
        public long Now => Begun + ((Environment.TickCount64 - Since) * Times);
    }

    private sealed class Ear(Action<string> tell) : StringWriter
    {
        public override void WriteLine(string? value)
        {
            // Messages of the battle logic with [I] are information, no faults.
            if (value?.Contains("[I]", StringComparison.Ordinal) == false)
                tell(value);
        }
    }
}
