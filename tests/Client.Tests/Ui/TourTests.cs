/*
 * Drives the running game from outside, as a player would. Page starts the game with one demo on
 * the virtual display and connects a Tester through a socket. Mouse and keys go through the
 * display, while the tester returns objects as JSON with their place as a share of the window.
 * Since the game runs in its own process, a test acts and then polls with Until for the result.
 * Disposing the page ends the game and fails the test if the game has reported an error.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;
using System.Threading;
using RuneClash.Tests.TestBridge;

namespace RuneClash.Tests;

/// <summary>Uses the shared widgets with the mouse and the keys of a virtual display. A test program reads their state.</summary>
public sealed class TourTests(VirtualDisplay display) : IClassFixture<VirtualDisplay>
{
    [Fact]
    public void Bars_switches_and_fields_take_what_the_mouse_and_the_keys_give()
    {
        using Page page = new(display, "ControlDemos.Settings");
        JsonNode slider = page.Parts("Trellis.Slider", "value")[0];
        JsonNode sound = page.Parts("Trellis.Toggle", "value")[0];
        JsonNode name = page.Parts("Trellis.InputField", "value")[0];

        page.Drag(slider, 0.05, 0);
        page.Until("the bar follows to the right", () => Number(slider) > 0.6);
        // A fifth of the window's width leads beyond the left end of the bar, where the value must
        // stop at 0.
        page.Drag(slider, -0.2, 0);
        page.Until("the bar ends at the left", () => Number(slider) == 0);
        page.Click(sound);
        page.Until("the switch goes off", () => page.Again(sound) == "False");
        // The switch is off at this moment, so the bar must ignore the click. Its value is still 0
        // after the switch is on again.
        page.Click(slider);
        page.Click(sound);
        page.Until("the switch goes on", () => page.Again(sound) == "True");
        Assert.Equal(0, Number(slider));

        page.Click(name);
        // The pointer still rests on the field after the click, and the keys need the focus there.
        display.FocusPointed();
        display.Press("o", "t", "t", "o");
        page.Until("the name is written", () => page.Again(name) == "otto");

        // Asks the game anew at each call. The invariant culture reads "0.6" alike on every
        // machine.
        double Number(JsonNode part) => double.Parse(page.Again(part), CultureInfo.InvariantCulture);
    }

    [Fact]
    public void A_list_unfolds_and_takes_a_choice_and_one_tab_is_open_at_a_time()
    {
        using (Page page = new(display, "ControlDemos.Choosing"))
        {
            JsonNode[] lists = page.Parts("Trellis.FoldOut", "value");
            (JsonNode region, JsonNode rank) = (lists[0], lists[1]);
            // The entry of the first list is clicked directly, while the second list has to be
            // unfolded before.
            page.Click(page.Text("Asia"));
            page.Until("Asia is chosen", () => page.Again(region) == "2");
            page.Click(rank);
            page.Click(page.Text("Copper"));
            page.Until("copper is chosen", () => page.Again(rank) == "2");
        }
        using (Page page = new(display, "ControlDemos.Page"))
        {
            JsonNode[] tabs = page.Parts("Trellis.Toggle", "value");
            page.Click(tabs[2]);
            // Compares all three tabs together, so a second open tab would fail as well.
            page.Until("the third tab alone is open", () => string.Join(' ', tabs.Select(page.Again)) == "False False True");
        }
    }

    [Fact]
    public void A_dropped_card_stays_in_an_allowed_place_and_returns_from_others()
    {
        using Page page = new(display, "ControlDemos.Dragging");
        JsonNode[] places = page.Named("slot_card");
        // Cards in the lower half of the window count as lying in the tray. The number is taken
        // before the first drag.
        int all = InTray().Length;

        // InTray asks again at each call, so the drag starts from where the card is now.
        page.DragOnto(InTray()[0], places[0]);
        page.Until(
            "the card lies in the first place",
            () => Cards().Where(static card => Place(card, 1) < 0.5).ToArray() is [{ } moved] && IsNear(moved, places[0])
        );
        // wait until the dropped card has reached its place
        Thread.Sleep(500);
        page.DragOnto(InTray()[0], places[3]);
        // One card stays in the first place, so the tray holds one less than at the start once the
        // refused card has returned.
        page.Until("the card is back", () => InTray().Length == all - 1);

        JsonNode[] Cards() => page.Named("image");
        JsonNode[] InTray() => [.. Cards().Where(static card => Place(card, 1) > 0.5)];
        static bool IsNear(JsonNode card, JsonNode place) =>
            Math.Abs(Place(card, 0) - Place(place, 0)) < 0.02 && Math.Abs(Place(card, 1) - Place(place, 1)) < 0.05;
    }

    [Fact]
    public void A_long_list_scrolls_with_a_drag()
    {
        using Page page = new(display, "ListDemo.Grid");
        // Drag far enough to show entry 40 without momentum. If the mouse events are delayed, the list may have no momentum.
        page.Drag(page.Text("14"), 0, -0.72);
        // The drag covers 0.72 * 720 = 518 pixels upwards. Entry 2 must be gone too, which shows
        // that the list has moved and not just grown.
        page.Until("later goods come into sight", () => page.Has("40") && !page.Has("2"));
    }

    [Fact]
    public void Messages_over_a_window_close_from_the_top_by_button_by_a_click_beside_them_and_by_escape()
    {
        const string message = "This one closes by its button, by a click beside it, and with Escape.";
        const string question = "You see this once the message above is closed.";
        const string window = "Shown 1 times";
        using Page page = new(display, "WindowDemo.Windows");
        page.Click(page.Text("Question"));
        page.Until("the message covers the question", () => page.Has(message) && page.Has(question));
        page.Click(page.Text("OK"));
        page.Until("the button closes the message alone", () => !page.Has(message) && page.Has(question));
        // This point is near the lower left corner of the window, beside the message.
        page.ClickAt(0.03, 0.95);
        page.Until("a click beside it closes the question", () => !page.Has(question) && page.Has(window));

        page.Click(page.Text("Message"));
        page.Until("there is another message", () => page.Has(message));
        display.FocusPointed();
        display.Press("Escape");
        page.Until("escape closes the message alone", () => !page.Has(message) && page.Has(window));
        // The focus is still on the window, so the second Escape reaches what is now on top.
        display.Press("Escape");
        page.Until("escape closes the window", () => !page.Has(window));
    }

    /// <summary>
    /// Axis 0 is the share of the width and axis 1 that of the height, downwards. The value dates
    /// from when the part was fetched and does not follow later movement.
    /// </summary>
    private static double Place(JsonNode part, int axis) => (double)part["position"]![axis]!;

    /// <summary>A demo in a window, with a mouse and a test program that reads the screen.</summary>
    private sealed class Page : IDisposable
    {
        // Place of the window, which opens in the middle of the display of 1400 × 900 pixels.
        private const int Left = 60;
        /// <summary>
        /// The margins follow from the sizes: (1400 - 1280) / 2 = 60 and (900 - 720) / 2 = 90.
        /// Change the four numbers together, or clicks miss their targets.
        /// </summary>
        private const int Top = 90;
        private const int Width = 1280;
        private const int Height = 720;
        /// <summary>
        /// Twelve moves with a pause of 40 ms each take about half a second, so the game sees a
        /// movement and not a jump.
        /// </summary>
        private const int StepsOfDrag = 12;

        private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

        private readonly VirtualDisplay display;
        private readonly Game game;
        private readonly Tester tester;

        /// <summary>
        /// The game gets the path of the socket at its start. The tester connects after the first
        /// picture.
        /// </summary>
        public Page(VirtualDisplay display, string demo)
        {
            this.display = display;
            string socket = Tester.NewPath();
            game = new(display.Name, "--demo", demo, "--agent", socket);
            game.WaitFor("first picture");
            tester = new(socket, static () => Thread.Sleep(10));
            // wait until animations have ended
            Thread.Sleep(800);
        }

        /// <summary>Objects with a component of exactly this class, in the order of the hierarchy.</summary>
        public JsonNode[] Parts(string type, string member) =>
            [
                .. Ask(type, member)
                    .Select(found =>
                    {
                        // Stores the question in the answer, so that Again can repeat it. Parts
                        // from Text or Named lack this entry and cannot be given to Again.
                        found!["asked"] = new JsonArray(type, member);
                        return found;
                    }),
            ];

        /// <summary>The current value of the member that was named when <see cref="Parts"/> found the component.</summary>
        public string Again(JsonNode part)
        {
            (string type, string member) = ((string)part["asked"]![0]!, (string)part["asked"]![1]!);
            // Finds the same object by its id, because the order may have changed. It throws if
            // the object is gone.
            JsonNode now = Ask(type, member).First(found => (int)found!["instanceId"]! == (int)part["instanceId"]!)!;
            // The comma ends the type's name in the key. Without it, "Trellis.Toggle" would also
            // match a longer name that begins the same way.
            return now["properties"]!.AsObject().First(own => own.Key.StartsWith(type + ",", StringComparison.Ordinal)).Value![
                member
            ]!.ToString();
        }

        /// <summary>Waits for an object with this text. If there are several, returns the last one in the hierarchy.</summary>
        public JsonNode Text(string text)
        {
            JsonNode? found = null;
            // The condition stores what it finds, so the object returned is the one that ended the
            // wait.
            Until(
                $"\"{text}\" is there",
                () => (found = tester.List("GetGameObjectListByText", text).LastOrDefault(one => (string)one!["text"]! == text)) != null
            );
            return found!;
        }

        public JsonNode[] Named(string name) => [.. tester.List("GetGameObjectListByName", name).Select(static found => found!)];

        /// <summary>
        /// Looks once without waiting, and the whole text must match: "2" does not find "12".
        /// </summary>
        public bool Has(string text) => tester.List("GetGameObjectListByText", text).Any(found => (string)found!["text"]! == text);

        public void Click(JsonNode part) => ClickAt(Place(part, 0), Place(part, 1));

        public void ClickAt(double x, double y)
        {
            MoveTo(x, y);
            // The button stays down for 80 ms, so that the game can notice the press before the
            // release.
            display.Hold(true);
            Thread.Sleep(80);
            display.Hold(false);
            Thread.Sleep(120);
        }

        /// <param name="x">Distance as a share of the window's width.</param>
        /// <param name="y">Distance as a share of the window's height, downwards.</param>
        public void Drag(JsonNode part, double x, double y)
        {
            MoveTo(Place(part, 0), Place(part, 1));
            display.Hold(true);
            // Each point is reckoned from the start, so rounding does not add up, and the last one
            // is exactly the target. A drag of 0.05 covers 64 pixels, about 5 in a step.
            for (int i = 1; i <= StepsOfDrag; i++)
                MoveTo(Place(part, 0) + x * i / StepsOfDrag, Place(part, 1) + y * i / StepsOfDrag);
            display.Hold(false);
            Thread.Sleep(120);
        }

        public void DragOnto(JsonNode part, JsonNode target) =>
            Drag(part, Place(target, 0) - Place(part, 0), Place(target, 1) - Place(part, 1));

        public void Until(string what, Func<bool> isSo)
        {
            Stopwatch watch = Stopwatch.StartNew();
            // The condition is tried before the clock is read, so a result that is already there
            // passes at once. On a timeout the message includes the game's output.
            while (!isSo())
            {
                Assert.True(watch.Elapsed < Patience, $"not so: {what}. {game.Said()}");
                Thread.Sleep(50);
            }
        }

        public void Dispose()
        {
            tester.Dispose();
            // The output is read before the game is disposed, and checked last, so that the
            // process has ended even if the check fails.
            string said = game.Said();
            game.Dispose();
            Assert.DoesNotContain("Error: ", said);
        }

        private JsonArray Ask(string type, string member) =>
            JsonNode.Parse(tester.AskComponent("GetCustomObjectListByPosition", type, member))!.AsArray();

        private void MoveTo(double x, double y)
        {
            // Turns shares of the window into pixels of the display: (0.5, 0.5) becomes (60 + 640,
            // 90 + 360) = (700, 450), the centre of the display.
            display.MoveTo(Left + (int)(x * Width), Top + (int)(y * Height));
            Thread.Sleep(40);
        }
    }
}
