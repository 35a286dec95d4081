/*
 * Runs the game on a virtual X display and judges it by what it draws, what it prints and how it
 * ends. Picture tests take a bitmap from Game.Shoot and sample it with NameAt, MeanOf or ShareOf,
 * whose positions are fractions of the picture instead of pixels. Input tests alternate between
 * steps on the display and game.WaitFor, so that an input is sent only once the game has reported
 * the state it depends on. The tests share one display through the class fixture, so each test
 * moves the pointer itself and releases the button it pressed.
 */
using System.IO;
using SkiaSharp;

namespace RuneClash.Tests;

public sealed class WindowTests(VirtualDisplay display) : IClassFixture<VirtualDisplay>
{
    [Fact]
    public void Objects_are_drawn_at_their_places_and_near_ones_cover_far_ones()
    {
        using SKBitmap picture = Game.Shoot(display, "--demo", "WindowCheck.Window");

        Assert.Equal(
            ("red", "green", "yellow", "blue", "black"),
            (
                NameAt(picture, 0.16f, 0.5f),
                NameAt(picture, 0.84f, 0.5f),
                NameAt(picture, 0.5f, 0.5f),
                NameAt(picture, 0.5f, 0.33f),
                NameAt(picture, 0.5f, 0.03f)
            )
        );
        // The picture of a second camera, white above pink, is shown on a card in the scene and in the interface. It must not be upside
        // down.
        Assert.Equal(("white", "pink"), (NameAt(picture, 0.5f, 0.83f), NameAt(picture, 0.5f, 0.90f)));
        Assert.Equal(("white", "pink"), (NameAt(picture, 0.94f, 0.86f), NameAt(picture, 0.94f, 0.92f)));
    }

    [Fact]
    public void Other_objects_can_be_drawn_between_two_widgets()
    {
        using SKBitmap picture = Game.Shoot(display, "--demo", "PictureDemo.Between");

        Assert.Equal(
            ("white", "red", "white"),
            (NameAt(picture, 0.656f, 0.6f), NameAt(picture, 0.656f, 0.444f), NameAt(picture, 0.5375f, 0.433f))
        );
    }

    [Fact]
    public void A_held_click_arrives_where_it_was_made()
    {
        using Game game = new(display.Name, "--demo", "WindowCheck.Window");
        game.WaitFor("ready");
        // the window opens in the middle of the display, which has 1400 × 900 pixels
        display.MoveTo(700 - 320, 450 - 180);
        // The window's top left corner is at 60, 90 on the display. The pointer at 380, 270 is
        // therefore 320 from the left edge and 180 from the top, which is 720 − 180 = 540 from the
        // bottom.
        display.Hold(true);
        string pressed = game.WaitFor("pressed at");
        // The button goes up only after the press was reported, so the two events cannot reach the
        // game together.
        display.Hold(false);

        // the game counts from the bottom left of its window, which has 1280 × 720 pixels
        Assert.EndsWith("pressed at 320, 540", pressed);
        game.WaitFor("released at 320, 540");
    }

    [Fact]
    public void A_button_answers_the_pointer()
    {
        using Game game = new(display.Name, "--demo", "Touching.Button");
        game.WaitFor("ready");
        display.MoveTo(700, 450);
        // Waiting for each state before the next input proves that the button passes through all
        // of them, and not only that it ends up clicked.
        game.WaitFor("button is Over");
        display.Hold(true);
        game.WaitFor("button is Pressed");
        display.Hold(false);
        game.WaitFor("button was clicked");
        // This place is still inside the window, which begins at x = 60, so the button has to
        // notice an ordinary movement away from it.
        display.MoveTo(300, 450);
        game.WaitFor("button is Normal");
    }

    /// <summary>When the pointer comes back exactly where it left the window, the window library reports no movement.</summary>
    [Fact]
    public void A_pointer_that_left_and_comes_back_to_the_very_same_place_presses_there()
    {
        using Game game = new(display.Name, "--demo", "Touching.Button");
        game.WaitFor("ready");
        display.MoveTo(700, 450);
        game.WaitFor("button is Over");
        // Outside the window, whose top left corner is at 60, 90.
        display.MoveTo(20, 20);
        game.WaitFor("button is Normal");
        display.MoveTo(700, 450);
        // There is no wait for "Over" here, because the press itself has to find the button even
        // if no movement was reported.
        display.Hold(true);
        game.WaitFor("button is Pressed");
        display.Hold(false);
        game.WaitFor("button was clicked");
    }

    /// <summary>Uses the input method that is built into the window system, so no other program is necessary.</summary>
    [Fact]
    public void What_an_input_method_composes_arrives_whole_and_its_keys_do_nothing_else()
    {
        // These 45 characters take 135 bytes in UTF-8 and come from a single key sequence, so a
        // text that is cut or split fails the comparison below.
        const string sentence = "今夜の八時に古い水車の前で会いましょう、新しい札と温かいお茶を忘れずに持って来てください。";
        string keys = Path.GetTempFileName();
        // Each line maps a key sequence to a text. Return and BackSpace end the sequences because
        // they also have a meaning in the chat: if they got through, the message would be sent too
        // early or lose a character.
        File.WriteAllText(keys, $"<F5> <Return> : \"{sentence}\"\n<F5> <BackSpace> : \"!\"\n");
        // Xlib reads its compose rules from the file named here. The variable must be set before
        // the game starts, so that its process can inherit it.
        Environment.SetEnvironmentVariable("XCOMPOSEFILE", keys);
        try
        {
            using Game game = new(display.Name, "--demo", "Chat");
            game.WaitFor("first picture");
            display.MoveTo(700, 725);
            // The pointer has to be over the window first, since the focus goes to whatever window
            // is under it.
            display.FocusPointed();
            display.Hold(true);
            display.Hold(false);
            // F5 Return gives the sentence and F5 BackSpace the "!". Then "a" and BackSpace cancel
            // each other out, which shows that BackSpace still works outside a sequence, and the
            // last Return sends the message.
            display.Press("F5", "Return", "F5", "BackSpace", "a", "BackSpace", "Return");

            Assert.EndsWith($"said: {sentence}!", game.WaitFor("said: "));
        }
        finally
        {
            // Null removes the variable, which would otherwise affect games started later by this
            // process. The game is already disposed here, so the file can go too.
            Environment.SetEnvironmentVariable("XCOMPOSEFILE", null);
            File.Delete(keys);
        }
    }

    [Fact]
    public void A_program_that_copied_a_text_and_hangs_does_not_stop_the_game()
    {
        using Game game = new(display.Name, "--demo", "Chat");
        game.WaitFor("first picture");
        display.MoveTo(700, 725);
        display.FocusPointed();
        display.Hold(true);
        display.Hold(false);
        display.CopyAndFallSilent();
        // The clipboard now belongs to the display's own connection, which does not answer, so the
        // paste yields no text. The keys typed after it must still arrive, and the message is just
        // "a".
        display.Paste();
        display.Press("a", "Return");

        Assert.EndsWith("said: a", game.WaitFor("said: "));
    }

    [Fact]
    public void The_board_has_the_colours_of_both_players()
    {
        using SKBitmap picture = Game.Shoot(display, "--demo", "BattleDemos.Opening");

        (SKColor grass, SKColor table) = (MeanOf(picture, 0.72f, 0.7f, 0.04f), MeanOf(picture, 0.08f, 0.92f, 0.03f));
        // Ratios leave room for light and shade: with a green of 140, red must be below 140 and
        // blue below 100.
        Assert.True(grass.Green > grass.Red && grass.Green > 1.4 * grass.Blue, $"no grass but {grass}");
        Assert.True(table.Red > 1.5 * table.Green && table.Green > table.Blue, $"no wood but {table}");
        // The player's half is the left one and has blue edges and roofs, those of the opponent are red. A little of each colour can also
        // be on the other half.
        Func<SKColor, bool> isBlue = c => c.Blue > 150 && c.Red < 80;
        Func<SKColor, bool> isRed = c => c.Red > 200 && c.Green < 100 && c.Blue < 80;
        // The lower bound compares the halves and the upper one rejects a picture flooded with the
        // colour. If 1% of the right half is blue, the left half needs between 3% and 20%.
        Assert.InRange(ShareOf(picture, 0, 0.5f, isBlue), 3 * ShareOf(picture, 0.5f, 1, isBlue), 0.2);
        Assert.InRange(ShareOf(picture, 0.5f, 1, isRed), 2 * ShareOf(picture, 0, 0.5f, isRed), 0.2);
    }

    [Fact]
    public void An_unknown_figure_ends_the_game_with_a_message()
    {
        using Game game = new(display.Name, "--model", "nobody");

        (int code, string? said) = game.WaitForEnd();

        Assert.Equal(2, code);
        Assert.Contains("There is no figure \"nobody\"", said);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(":9999")]
    public void Without_a_display_the_game_ends_with_a_message(string? name)
    {
        using Game game = new(name);

        (int code, string? said) = game.WaitForEnd();

        Assert.Equal(1, code);
        // Assert.Single demands exactly one line, so a stack trace after the message would fail.
        Assert.Contains("There is no display", Assert.Single(said.Split('\n')));
    }

    private static string NameAt(SKBitmap picture, float x, float y)
    {
        // Fractions count from the top left and must stay below 1. In a picture 1280 pixels wide,
        // 0.16 is column 204.
        SKColor c = picture.GetPixel((int)(x * picture.Width), (int)(y * picture.Height));
        // Each channel counts only as on or off, so 200, 40, 30 is still "red". Green with blue
        // has no name here and returns the colour's own text, which then shows in the failed
        // assertion.
        return (c.Red > 127, c.Green > 127, c.Blue > 127) switch
        {
            (true, false, false) => "red",
            (false, true, false) => "green",
            (false, false, true) => "blue",
            (true, true, false) => "yellow",
            (true, false, true) => "pink",
            (true, true, true) => "white",
            (false, false, false) => "black",
            _ => c.ToString(),
        };
    }

    /// <summary>The average colour of a small square.</summary>
    private static SKColor MeanOf(SKBitmap picture, float x, float y, float half)
    {
        int red = 0;
        int green = 0;
        int blue = 0;
        int count = 0;
        // The height sets the size in both directions, which keeps the area square. With 0.04 and
        // a height of 720, side is 28 and 57 × 57 pixels are read, all of which must lie inside
        // the picture.
        int side = (int)(half * picture.Height);
        for (int i = -side; i <= side; i++)
        for (int j = -side; j <= side; j++)
        {
            SKColor c = picture.GetPixel((int)(x * picture.Width) + i, (int)(y * picture.Height) + j);
            (red, green, blue, count) = (red + c.Red, green + c.Green, blue + c.Blue, count + 1);
        }
        return new SKColor((byte)(red / count), (byte)(green / count), (byte)(blue / count));
    }

    /// <summary>
    /// Share of fitting pixels in a vertical strip of full height between two fractions of the
    /// width. It looks at every second column and row, about a quarter of the pixels. A strip
    /// without columns gives NaN.
    /// </summary>
    private static double ShareOf(SKBitmap picture, float from, float to, Func<SKColor, bool> fits)
    {
        int count = 0;
        int all = 0;
        for (int x = (int)(from * picture.Width); x < (int)(to * picture.Width); x += 2)
        for (int y = 0; y < picture.Height; y += 2, all++)
            if (fits(picture.GetPixel(x, y)))
                count++;
        return (double)count / all;
    }
}
