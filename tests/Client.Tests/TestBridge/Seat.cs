using System.Diagnostics;
using System.IO;
using System.Text.Json.Nodes;
using System.Threading;

namespace RuneClash.Tests.TestBridge;

/// <summary>One of several players on the same display. Each has a window of his own, but they share the mouse.</summary>
internal sealed class Seat : IDisposable
{
    public const int Width = 640;
    public const int Height = 360;

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan BeforeAnotherTry = TimeSpan.FromSeconds(20);

    // Positions of cards in the hand, as shares of the window's width. The Herald's card and his skill are used less often.
    private static readonly double[] CardsX = [0.289, 0.379, 0.469, 0.556, 0.663, 0.289, 0.379, 0.469, 0.556, 0.75];

    // Positions to which cards are dragged, as shares of the window's size.
    private static readonly double[] FieldX = [0.352, 0.406, 0.375, 0.313, 0.438];
    private static readonly double[] FieldY = [0.347, 0.597, 0.458, 0.625, 0.333];

    private readonly VirtualDisplay display;
    private readonly string socket = Tester.NewPath();
    private readonly Game game;
    private readonly Tester tester;
    private readonly Walker eyes;
    private readonly int left;
    private readonly int top;
    private int cards;

    /// <param name="place">0 and 1 are at the top of the display, 2 and 3 at the bottom.</param>
    public Seat(VirtualDisplay display, DirectoryInfo house, string player, int place)
    {
        (this.display, Player, left, top) = (display, player, place % 2 * Width, place / 2 * Height);
        game = new(display.Name, house, ["--agent", socket, "--data", Game.SettingsOf(player), "--size", $"{Width}x{Height}"]);
        game.WaitFor("The title waits");
        display.MoveWindowInTheMiddle(left, top);
        tester = new(socket, static () => Thread.Sleep(20));
        eyes = new(display, tester);
    }

    public string Player { get; }

    public string Front => Look().Names is [.., var front] ? front : "";

    public string[] Texts => [.. Look().Windows.SelectMany(Walker.TextsOf)];

    public bool IsInBattle => Look().Scene == "game";

    /// <summary>Goes to the lobby, from the title or from a window, and closes all news there.</summary>
    public void Arrive()
    {
        Stopwatch watch = Stopwatch.StartNew();
        for (int calm = 0; calm < 4; )
        {
            Walker.Screen screen = Look();
            calm = screen.Names is [Walker.Room] ? calm + 1 : 0;
            Assert.True(watch.Elapsed < Patience, $"{Player} does not come to the lobby but to {screen}");
            if (screen.Names is [.., not Walker.Room])
                Leave();
            else if (screen is { Scene: "title", Names: [] })
                Click(0.5, 0.9);
            Thread.Sleep(700);
        }
    }

    /// <summary>Clicks a button until <c>answers</c> returns true.</summary>
    public void Touch(string button, Func<bool> answers) =>
        Touch(
            () => Look().Windows.Reverse().Select(window => Walker.ButtonOf(window, button)).FirstOrDefault(static found => found != null),
            button,
            answers
        );

    /// <summary>Clicks an object with this text until <c>answers</c> returns true.</summary>
    /// <param name="above">Distance from the text up to the place of the click, as a share of the window's height.</param>
    public void TouchText(string text, Func<bool> answers, double above = 0) => Touch(() => Find("Text", text), text, answers, above);

    /// <summary>
    /// Clicks a button of the replay controls until <c>answers</c> returns true. The controls disappear some seconds after their last use,
    /// until the board is touched.
    /// </summary>
    public void Steer(string button, Func<bool> answers) =>
        Touch(
            () =>
            {
                if (Find("Name", button) is { } found)
                    return found;
                Click(0.5, 0.45);
                return null;
            },
            button,
            answers
        );

    public bool Sees(string name) => Find("Name", name) != null;

    public bool Reads(string text) => Find("Text", text) != null;

    public void Until(string what, Func<bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!isSo())
            Assert.True(watch.Elapsed < Patience, $"{Player} waits for {what}; there is {Look()} with {string.Join(" | ", Texts)}");
    }

    public void Write(double x, double y, string text)
    {
        Click(x, y);
        display.Press([.. text.Select(static letter => letter == ' ' ? "space" : $"{letter}")]);
    }

    /// <summary>Drags the next card to another place on the board.</summary>
    public void PlayCard()
    {
        int i = cards++;
        Drag(CardsX[i % CardsX.Length], 0.84, FieldX[i % FieldX.Length], FieldY[i * 3 % FieldY.Length]);
    }

    public void Click(double x, double y) => Drag(x, y, x, y);

    public void CheckSaid() => game.CheckSaid();

    public void Dispose()
    {
        tester.Dispose();
        game.Dispose();
        File.Delete(socket);
    }

    private void Leave()
    {
        MoveTo(0.02, 0.5);
        display.FocusPointed();
        display.Press("Escape");
    }

    private Walker.Screen Look() => eyes.Look();

    private JsonNode? Find(string by, string what) =>
        tester.List("GetGameObjectListBy" + by, what).FirstOrDefault(static found => Walker.IsOnScreen(found!));

    private void Touch(Func<JsonNode?> find, string what, Func<bool> answers, double above = 0)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Stopwatch since = new();
        while (!since.IsRunning || !answers())
        {
            Assert.True(
                watch.Elapsed < Patience,
                $"{Player} touches \"{what}\" in vain; there is {Look()} with {string.Join(" | ", Texts)}"
            );
            if ((since.IsRunning && since.Elapsed < BeforeAnotherTry) || find() is not { } found)
                continue;
            Click(Walker.Place(found, 0), Walker.Place(found, 1) - above);
            since.Restart();
        }
    }

    private void Drag(double x, double y, double toX, double toY)
    {
        lock (display)
        {
            MoveTo(x, y);
            // there is no window manager that would give the keyboard to the window
            display.FocusPointed();
            display.Hold(true);
            Thread.Sleep(80);
            MoveTo((x + toX) / 2, (y + toY) / 2);
            MoveTo(toX, toY);
            display.Hold(false);
            Thread.Sleep(40);
        }
    }

    private void MoveTo(double x, double y)
    {
        display.MoveTo(left + (int)(x * Width), top + (int)(y * Height));
        Thread.Sleep(50);
    }
}
