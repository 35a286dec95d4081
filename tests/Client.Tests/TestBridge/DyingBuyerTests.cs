/*
 * Buys gold for gems in the real game and ends the process at different moments after the click,
 * to check that a purchase is either complete or absent afterwards. All runs share one data
 * folder, so each new game starts from what the previous one left. Each run first compares the
 * balance with the one read in the run before, then starts the next purchase.
 */
using System.IO;
using System.Threading;

namespace RuneClash.Tests.TestBridge;

/// <summary>The real game dies while it buys.</summary>
public sealed class DyingBuyerTests(VirtualDisplay display) : IClassFixture<VirtualDisplay>
{
    private const int Price = 60, Gold = 1000;

    /// <summary>Milliseconds from the press to the end, as far as the answer may have come.</summary>
    private static readonly int[] Deaths = [0, 60, 400];

    /// <summary>Whoever comes back has his gems, or the gold for them.</summary>
    [Fact]
    public void Nothing_is_paid_without_goods_and_nothing_given_without_payment()
    {
        DirectoryInfo data = Directory.CreateTempSubdirectory("RuneClash-buyer-");
        try
        {
            (int Gold, int Gems) before = default;
            // Runs once more than there are deaths: with three deaths, the fourth life only checks
            // what the third left behind.
            for (int life = 0; life <= Deaths.Length; life++)
            {
                string socket = Tester.NewPath();
                using Game game = new(display.Name, "--agent", socket, "--data", data.FullName);
                game.WaitFor("first picture");
                using Tester tester = new(socket, static () => Thread.Sleep(20));
                Walker player = new(display, tester);
                if (life == 0)
                    player.BecomePlayer();
                else
                    player.Return();
                (int, int) now = (player.Read("gold"), player.Read("gem"));
                // From 5000 gold and 100 gems, only (5000, 100) and (6000, 40) pass; (6000, 100)
                // or (5000, 40) would be half a purchase.
                if (life > 0)
                    Assert.Contains(now, new[] { before, (before.Gold + Gold, before.Gems - Price) });
                before = now;
                if (life == Deaths.Length)
                    return;
                player.Press("shop", static screen => screen.Names[^1] == "GUIWindow_Shop");
                player.Press("gold", static screen => Walker.ButtonOf(screen.Windows[^1], "good") != null);
                player.Press("price", static screen => screen.Names[^1] == "GUIWindow_PopupShopProductInfo");
                Thread.Sleep(500);
                // Not `Press`, which looks at the screen until an answer shows and may click
                // again; the delay must count from a single click.
                player.Click(Walker.ButtonOf(player.Look().Windows[^1], "price")!);
                // Leaving the block disposes the tester and then the game, so this pause is the
                // time the purchase gets.
                Thread.Sleep(Deaths[life]);
            }
        }
        finally
        {
            OwnFolder.Delete(data.FullName);
        }
    }
}
