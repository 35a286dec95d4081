/*
 * Prepares an account on the caller's server, starts the game on a virtual display and brings it
 * to the lobby. The constructor does this in a fixed order: account, game, connection, first
 * press. One socket path links the game to Tester, which Walker uses together with the display.
 * Dispose ends all of these, but not the server.
 */
extern alias home;
using System.IO;
using System.Threading;
using RuneClash.Tests.TestBridge;
using Account = home::RuneClash.HomeServer.Account;
using Server = home::RuneClash.HomeServer.HomeServer;
using StartingAccount = home::RuneClash.HomeServer.StartingAccount;

namespace RuneClash.Tests.Live;

/// <summary>Runs the real game in a small window on a virtual display, with an account that has played through all lessons.</summary>
internal sealed class OwnWindow : IDisposable
{
    private readonly string socket = Tester.NewPath();
    private readonly Game game;

    /// <param name="settle">Changes the new account before the game starts.</param>
    public OwnWindow(Server server, string folder, string player, Action<Account> settle)
    {
        // The account must exist before the game starts under the same player name. The callback
        // runs last, so its changes win over the defaults.
        server.Api.Do(() =>
        {
            Account account = server.Api.Accounts.Create(player);
            StartingAccount.Fill(account, server.Api.Now);
            StartingAccount.KnowEverything(account);
            account.user.nick = player;
            settle(account);
        });
        game = new(Display.Name, new DirectoryInfo(folder), ["--agent", socket, "--data", Game.SettingsOf(player), "--size", "640x360"]);
        game.WaitFor("The title waits");
        Tester = new(socket, static () => Thread.Sleep(20));
        Walker = new(Display, Tester);
        Walker.Press("start", static screen => screen.Scene == "lobby");
    }

    public VirtualDisplay Display { get; } = new(700, 450);

    public Tester Tester { get; }

    public Walker Walker { get; }

    public void CheckSaid() => game.CheckSaid();

    public void Dispose()
    {
        Tester.Dispose();
        game.Dispose();
        Display.Dispose();
        // File.Delete accepts a missing file, so a socket that is already gone does no harm.
        File.Delete(socket);
    }
}
