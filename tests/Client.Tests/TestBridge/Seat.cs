using System.Diagnostics;
using System.IO;
using System.Text.Json.Nodes;
using System.Threading;

namespace RuneClash.Tests.TestBridge;

/// <summary>Somebody before a window of his own, one of several on a screen. He sees what it shows, and takes the mouse when it is free.</summary>
internal sealed class Seat : IDisposable
{
    public const int Width = 640;
    public const int Height = 360;

    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan BeforeAnotherTry = TimeSpan.FromSeconds(20);

    // where cards lie in a battle, and where they are carried to; the Herald and his skill come now and then
    private static readonly double[] CardsX = [0.289, 0.379, 0.469, 0.556, 0.663, 0.289, 0.379, 0.469, 0.556, 0.75];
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

    /// <param name="place">0 and 1 above, 2 and 3 below.</param>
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

    /// <summary>From the title to the lobby, with nothing left to be read there.</summary>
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

    /// <summary>Touches a button until something comes of it.</summary>
    public void Touch(string button, Func<bool> answers) =>
        Touch(
            () => Look().Windows.Reverse().Select(window => Walker.ButtonOf(window, button)).FirstOrDefault(static found => found != null),
            button,
            answers
        );

    /// <summary>The same with whatever carries that text.</summary>
    /// <param name="above">Share of the height between the text and what it names.</param>
    public void TouchText(string text, Func<bool> answers, double above = 0) => Touch(() => Find("Text", text), text, answers, above);

    /// <summary>The same with what lies over a battle that is seen again. It hides until the field is touched.</summary>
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

    /// <summary>Whichever card comes next, wherever.</summary>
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
            // no window manager gives it the keyboard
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
