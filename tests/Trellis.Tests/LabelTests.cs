/*
 * Checks how a label breaks, shrinks, colours, measures and draws its text, and how the pages that
 * hold drawn letters come and go. Sizes and character places can be read right after a property is
 * set, while filling and drawing need a frame, so those tests call Steps first. Fills are observed
 * through onPostFill. Besides fixed examples there is a randomised test that feeds awkward text in
 * many settings, and one that fills and empties GlyphPage with many large labels.
 */
using System.IO;
using CsCheck;
using Gantry;

namespace Trellis.Tests;

public sealed class LabelTests : EngineTest
{
    private readonly UILabel label;

    public LabelTests()
    {
        Folders.Assets = ContentFolder();
        label = UiTree.Add(UiRoot.NewStage()).Add<UILabel>();
        label.fontSize = 30;
    }

    /// <summary>The text with "|" between its lines.</summary>
    private string Lines
    {
        // Finds the breaks from outside: a character whose height differs from the one before it
        // starts a new line. The blanks or the line feed at the break are trimmed before the "|"
        // is added, so "Fish\nand chips" gives "Fish|and chips". A zero-width space is no white
        // space to TrimEnd and stays in the result.
        get
        {
            string text = "";
            string whole = label.text;
            float last = label.PlaceOf(0).Y;
            for (int i = 0; i < whole.Length; i++)
            {
                float y = label.PlaceOf(i).Y;
                if (y != last)
                    text = text.TrimEnd() + '|';
                text += whole[i];
                last = y;
            }
            // Removes line feeds that no later character has trimmed, such as one at the end of
            // the text.
            return text.Replace("\n", "");
        }
    }

    /// <summary>
    /// Latin text breaks at blanks and after hyphens, Korean at blanks, and Thai between words
    /// though it has no blanks. In the Chinese and Japanese row, an opening bracket moves down with
    /// what it encloses, and no line starts with a closing mark. A word without any place to break
    /// is split where the width ends.
    /// </summary>
    [Theory]
    [InlineData(200, "Kings and bells and candles", "Kings and|bells and|candles")]
    [InlineData(200, "Fish\nand chips", "Fish|and chips")]
    [InlineData(150, "A half-timbered tower", "A half-|timbered|tower")]
    [InlineData(160, "番兵は「盾」を、使う。", "番兵は|「盾」を、|使う。")]
    [InlineData(130, "파수병은 방패를 든다", "파수병은|방패를|든다")]
    [InlineData(160, "ยามยืนเฝ้าใกล้หอคอย", "ยามยืนเฝ้า|ใกล้หอคอย")]
    [InlineData(160, "ยามยืน\u200bเฝ้าใกล้หอ\u200bคอย", "ยามยืน\u200b|เฝ้าใกล้หอ\u200b|คอย")]
    [InlineData(140, "Donaudampfer", "Donauda|mpfer")]
    public void Lines_break_as_their_script_wants(int width, string text, string expected)
    {
        (label.overflow, label.pivot) = (UILabel.Overflow.GrowHeight, UIWidget.Pivot.TopLeft);
        label.width = width;
        label.text = text;
        Assert.Equal(expected, Lines);
    }

    /// <summary>
    /// `expected` has one colour for each drawn letter, as three hex digits. Colours nest: [-]
    /// returns to the one before, so "c" is red again and "d" white. [-] without an open colour is
    /// swallowed, while malformed tags such as [zz] or [] are shown as text. With markup, a
    /// backslash followed by n breaks the line; a line break draws nothing, so that row has only
    /// two colours.
    /// </summary>
    [Theory]
    [InlineData("[ff0000]a[00FF00]b[-]c[-]d", true, "abcd", "f00 0f0 f00 fff")]
    [InlineData("a[ff0000]4", true, "a4", "fff f00")]
    [InlineData("[-]a[zz][1][]", true, "a[zz][1][]", "fff fff fff fff fff fff fff fff fff fff")]
    [InlineData("a[fe000", true, "a[fe000", "fff fff fff fff fff fff fff")]
    [InlineData("[0000ff]a\\nb", true, "a\nb", "00f 00f")]
    [InlineData("[-]a", false, "[-]a", "fff fff fff fff")]
    public void Tags_colour_letters_and_take_no_room(string text, bool markup, string read, string expected)
    {
        string seen = "";
        // A letter is filled as four corners of one colour, so the first corner of each group of
        // four is enough.
        label.onPostFill = (_, _, _, colors) =>
            seen = string.Join(' ', colors.Chunk(4).Select(quad => $"{Hex(quad[0].R)}{Hex(quad[0].G)}{Hex(quad[0].B)}"));
        (label.markup, label.overflow, label.text) = (markup, UILabel.Overflow.Grow, text);
        Steps(1);
        Assert.Equal(expected, seen);

        // The same text without tags must be exactly as wide, which shows that tags take no room.
        float width = label.measuredSize.X;
        (label.markup, label.text) = (false, read);
        Assert.Equal(label.measuredSize.X, width);
        Assert.Equal(read.Length, label.characterCount);

        // Maps 0 to 1 onto one hex digit: 1 gives 15, which is "f".
        static char Hex(float value) => "0123456789abcdef"[(int)(value * 15)];
    }

    /// <summary>
    /// `size` is the expected font size. A line is 1.28 times as high as its font size, so the height of the text shows whether `size` is
    /// right.
    /// </summary>
    [Theory]
    [InlineData("Fits", 300, 40, 30, 1)]
    [InlineData("A little too long", 200, 40, 25.5f, 1)]
    [InlineData("Much too long for a single line", 220, 60, 25, 2)]
    [InlineData("Much too long for a single line and also for the second one", 220, 60, 20, 2)]
    [InlineData("123,456,789,012 / 999,999,999,999", 200, 40, 11, 1)]
    [InlineData("A long text of some length gets smaller as a whole until its lines fit into the box", 300, 120, 24, 4)]
    public void Too_long_texts_shrink_then_break_then_end_in_dots(string text, int width, int height, float size, int lines)
    {
        label.Resize(width, height);
        label.text = text;
        // The tolerance of 1.3 for each line is about one step of font size. For "A little too
        // long", 25.5 * 1.28 = 32.64, so heights from about 31.3 to 33.9 pass.
        Assert.Equal(lines * size * 1.28f, label.measuredSize.Y, 1.3f * lines);
        Assert.InRange(label.measuredSize.X, 1, width);
        Assert.Equal((width, height), (label.width, label.height));
    }

    /// <summary>
    /// If a word is slightly too wide for its line, the font gets only a little smaller. To fit on a single line, the text would have to be
    /// much smaller.
    /// </summary>
    [Fact]
    public void A_long_word_does_not_make_the_others_tiny()
    {
        label.fontSize = 60;
        label.Resize(400, 160);
        label.text = "Counterweights resting";
        // Two lines at size 50 are 128 high. The tolerance of 15 rules out a single line, which
        // even at the full size of 60 would be only 76.8.
        Assert.Equal(2 * 50 * 1.28f, label.measuredSize.Y, 15f);
    }

    [Fact]
    public void Sizes_follow_the_text_immediately_even_while_hidden()
    {
        // No frame is stepped in this test, so each size has to be worked out when it is read or
        // when a property changes.
        label.Obj.SetActive(false);
        (label.overflow, label.text) = (UILabel.Overflow.Grow, "Kings and bells");
        int wide = label.width;
        int line = label.height;
        label.text = "Kings and bells and candles";
        Assert.True(label.width > wide + 100);
        // The limit is just above the width of the shorter text, so the longer one needs a second
        // line.
        label.overflowWidth = wide + 10;
        Assert.InRange(label.width, 100, wide + 10);
        Assert.Equal(2 * line, label.height, 1.0);

        // Toasts do it like this: they take the natural size first and limit the width then.
        label.overflow = UILabel.Overflow.GrowHeight;
        label.MakePixelPerfect();
        Assert.Equal(line, label.height);
        Assert.True(label.width > wide + 100);
        label.width = wide;
        Assert.Equal(2 * line, label.height, 1.0);
    }

    [Theory]
    [InlineData("Kings and bells and candles", UILabel.Overflow.GrowHeight)]
    [InlineData("Kings and bells and candles", UILabel.Overflow.Clamp)]
    [InlineData("Щит, ยามเฝ้า, 番兵, 골무, office", UILabel.Overflow.GrowHeight)]
    [InlineData("one\n\ntwo\n", UILabel.Overflow.GrowHeight)]
    public void Each_character_is_found_where_it_stands(string text, UILabel.Overflow overflow)
    {
        (label.overflow, label.pivot, label.multiLine) = (overflow, UIWidget.Pivot.Left, overflow != UILabel.Overflow.Clamp);
        label.Resize(200, 40);
        label.text = text;
        // `Next` never returns more than the length of the text. Adding 1 there ends the loop.
        for (int i = 0; i <= text.Length; i = TypedText.Next(text, i) + (i == text.Length ? 1 : 0))
            Assert.Equal(i, label.IndexAt(label.PlaceOf(i) + new Vec2(0.1f, 0)));
        // A point far to the right and below belongs to the end of the text.
        Assert.Equal(text.Length, label.IndexAt(new(10_000, -10_000)));
        // Without line breaks, the clamped text runs on past its box of 200, and places outside
        // the box must still be reported.
        if (overflow == UILabel.Overflow.Clamp)
            Assert.True(label.PlaceOf(text.Length).X > 300);
    }

    /// <summary>More marks would cover the lines above.</summary>
    [Theory]
    [InlineData("x\u0301\u0302\u0303", 4)]
    [InlineData("x\u0301\u0302\u0303\u0301\u0302\u0303\u0301\u0302\u0303", 4)]
    [InlineData("ที่นี่", 6)]
    public void A_letter_has_three_marks_at_most(string text, int seen)
    {
        // Counts only glyphs with an outline. The x with nine marks keeps three of them, which
        // makes 4. The Thai word has two letters with two marks each, all within the limit, which
        // makes 6.
        ShapedText shaped = ShapedText.Of(UiFont.Body, text, "");
        Assert.Equal(seen, shaped.Glyphs.Count(static glyph => glyph.Face.OutlineOf(glyph.Glyph, 30) is { IsEmpty: false }));
    }

    [Fact]
    public void Whatever_players_type_is_drawn()
    {
        // Holds halves of surrogate pairs, joined emoji, control and direction characters, marks
        // without a letter, unfinished tags and very long runs. The generator picks from these or
        // makes random strings.
        string[] horrors =
        [
            "\ud83d",
            "\udc4d\ud83d",
            "👍🏽👨‍👩‍👧",
            "\0\a\t\r\n",
            "e\u0301\u0301\u0301",
            "\u0301",
            "שלום عالم",
            "🏴\U000E0067\U000E0062\U000E0065\U000E006E\U000E0067\U000E007F",
            "\u202e\u2066x",
            "[ff0000",
            "[ff0000]",
            "\n",
            " ",
            "𠀀",
            new('w', 10_000),
            new('[', 10_000),
            string.Concat(Enumerable.Repeat("番a👍", 3000)),
        ];
        Gen.Select(
                Gen.OneOf(Gen.Int[0, horrors.Length - 1].Select(i => horrors[i]), Gen.String),
                Gen.Enum<UILabel.Overflow>(),
                Gen.Int[0, 500],
                Gen.Int[1, 200],
                Gen.Bool
            )
            .Sample(
                (text, overflow, width, size, flag) =>
                {
                    int fills = 0;
                    // Replaced for each sample, so the count starts at 0. The samples share one
                    // label and therefore run on a single thread.
                    label.onPostFill = (_, _, _, _) => fills++;
                    (label.overflow, label.fontSize, label.markup, label.ellipsis, label.multiLine, label.text) = (
                        overflow,
                        size,
                        flag,
                        !flag,
                        flag,
                        text
                    );
                    label.Resize(width, 40);
                    Steps(1);
                    Vec2 measured = label.measuredSize;
                    Vec2 end = label.PlaceOf(label.characterCount);
                    // Six property changes and a resize must lead to one fill in the frame. Adding
                    // the four numbers is enough for the check, as a single NaN or infinity makes
                    // the sum non-finite.
                    return fills == 1
                        && float.IsFinite(measured.X + measured.Y + end.X + end.Y)
                        && label.IndexAt(end) <= label.characterCount;
                },
                iter: 150,
                threads: 1
            );
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_label_is_filled_again_only_when_its_letters_change()
    {
        int fills = 0;
        label.onPostFill = (_, _, _, _) => fills++;
        label.text = "Candle";
        Steps(10);
        // The number of fills until the label settles is not fixed, so later counts are compared
        // with this one.
        int first = fills;
        // Neither transparency, nor position, nor assigning an equal text may cause a fill.
        label.alpha = 0.5f;
        label.Transform.LocalPosition = new(10, 0, 0);
        label.text = "Candle";
        Steps(10);
        Assert.Equal(first, fills);

        // The colour is part of what is filled, so changing it costs exactly one fill.
        label.color = Color.Black;
        Steps(10);
        Assert.Equal(first + 1, fills);
        // At twice the size the letters are drawn again.
        label.Transform.LocalScale = new(2, 2, 1);
        Steps(10);
        // One fill came from the colour. The new scale may take one or two more.
        Assert.InRange(fills, first + 2, first + 3);
    }

    [Fact]
    public void Pages_of_letters_are_added_when_full_and_deleted_when_unused()
    {
        Transform stage = label.Transform.Parent!;
        List<UILabel> many = new();
        for (int i = 0; i < 60; i++)
        {
            // Each label has its own font size, from 200 to 259, so no two can share their letters
            // and several pages are needed.
            many.Add(UiTree.Add(stage).Add<UILabel>());
            (many[i].fontSize, many[i].overflow, many[i].text) = (200 + i, UILabel.Overflow.Grow, "Kings, bells & candles");
        }
        Steps(5);
        int pages = GlyphPage.Count;
        Assert.InRange(pages, 3, 12);
        Assert.All(many, one => Assert.True(one.mainTexture.IsAlive()));
        // The letters are all there by now, so further frames must not add pages.
        Steps(5);
        Assert.Equal(pages, GlyphPage.Count);

        // Pages must go once no visible label uses them, although the labels themselves still
        // exist.
        many.ForEach(one => one.Obj.SetActive(false));
        Steps(5);
        Assert.True(GlyphPage.Count < 3);
        // A label that is shown again has its letters.
        many[0].Obj.SetActive(true);
        Steps(5);
        Assert.True(many[0].mainTexture.IsAlive());

        // Letters that are larger than a page must not create one page after the other.
        pages = GlyphPage.Count;
        for (int i = 1; i < 30; i++)
        {
            // The scale grows to 29, which makes letters of size 200 ask for 5800. Only one page
            // more than before is allowed, however often the size changes.
            many[0].Transform.LocalScale = new(i, i, 1);
            Steps(1);
        }
        Assert.InRange(GlyphPage.Count, 1, pages + 1);

        // In a tiny window nothing is left of the letters. That must not cause an error.
        label.text = "Kings";
        Feed.Resize(2, 2);
        Steps(2);
        // Looks for logged exceptions only; other entries don't matter here.
        Assert.DoesNotContain(Log.Recent, static entry => entry.Kind == LogKind.Exception);
    }
}
