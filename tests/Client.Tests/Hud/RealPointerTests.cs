using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.Tests.Hud;

/// <summary>The whole game in its own window. The tests use only the mouse, and read nothing but the game's output.</summary>
public sealed class RealPointerTests(VirtualDisplay display) : IClassFixture<VirtualDisplay>
{
    // Place of the window, which opens in the middle of the display of 1400 × 900 pixels. The other positions are pixels in the window.
    private const int Left = 60;
    private const int Top = 90;
    private const int CardsY = 605;

    private static readonly int[] CardsX = [370, 485, 600, 712, 848, 960];
    private static readonly int[] FieldX = [450, 520, 480, 400, 560];
    private static readonly int[] FieldY = [250, 430, 330, 450, 240];

    [Fact]
    public void A_first_start_leads_to_the_lobby()
    {
        using Game game = new(display.Name);
        game.WaitFor("first picture");

        // clicks on the first place accept the terms, and those on the second start the game
        Repeat(
            i =>
            {
                if (i % 2 == 0)
                    Click(772, 502);
                else
                    Click(640, 652);
            },
            () => game.WaitFor("In the lobby")
        );

        game.CheckSaid();
        game.Terminate();
        Assert.Equal(0, game.WaitForEnd().Code);
    }

    [Fact]
    public void A_battle_is_begun_and_played_to_its_result()
    {
        using Game game = new(display.Name, "--battle", "--speed", "15", "--seed", "3");
        game.WaitFor("The battle begins");

        Repeat(i => Drag(CardsX[i % 6], CardsY, FieldX[i % 5], FieldY[i * 3 % 5]), () => game.WaitFor("The battle is over"));

        game.CheckSaid();
    }

    /// <summary>Repeats <c>step</c> until <c>wait</c> returns.</summary>
    private static void Repeat(Action<int> step, Action wait)
    {
        using CancellationTokenSource end = new();
        Task steps = Task.Run(() =>
        {
            for (int i = 0; !end.IsCancellationRequested; i++)
                step(i);
        });
        try
        {
            wait();
        }
        finally
        {
            end.Cancel();
            steps.Wait();
        }
    }

    private void Click(int x, int y) => Drag(x, y, x, y);

    private void Drag(int fromX, int fromY, int toX, int toY)
    {
        MoveTo(fromX, fromY);
        display.Hold(true);
        Thread.Sleep(100);
        MoveTo((fromX + toX) / 2, (fromY + toY) / 2);
        MoveTo(toX, toY);
        Thread.Sleep(60);
        display.Hold(false);
        Thread.Sleep(60);
    }

    private void MoveTo(int x, int y)
    {
        display.MoveTo(Left + x, Top + y);
        Thread.Sleep(40);
    }
}
