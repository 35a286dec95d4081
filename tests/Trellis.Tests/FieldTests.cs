/*
 * Types into an input field through simulated keys, text and pointer, and checks its value, its
 * visible text, its selection and the events it raises. The constructor builds a field with a
 * single-line label and taps it, so each test starts with the field selected and empty. Type,
 * Press and Chord feed input and then step frames, since the field handles input during a frame.
 * The callbacks write to `heard`, which mixes event names with the values reported by onChange.
 */
using Gantry;

namespace Trellis.Tests;

public sealed class FieldTests : EngineTest
{
    private readonly InputField field;
    private readonly SceneObject elsewhere;
    private readonly List<string> heard = [];

    public FieldTests()
    {
        Folders.Assets = ContentFolder();
        Transform stage = UiRoot.NewStage();
        SceneObject obj = UiTree.Add(stage, "field");
        obj.Add<UIWidget>().Resize(300, 60);
        obj.Add<BoxArea>();
        field = obj.Add<InputField>();
        field.label = UiTree.Add(obj.Transform, "label").Add<UILabel>();
        field.label.Resize(260, 40);
        (field.label.pivot, field.label.multiLine) = (UIWidget.Pivot.Left, false);
        field.label.Transform.LocalPosition = new(-130, 0, 0);
        // The label was assigned after the component had been added. Switching the field off and
        // on lets it start again with its label in place.
        field.Enabled = false;
        field.Enabled = true;
        field.defaultText = "Your name";
        field.onSubmit.Add(() => heard.Add("submit"));
        field.onOk.Add(() => heard.Add("ok"));
        field.onChange.Add(() => heard.Add(field.value));
        elsewhere = UiTree.Add(stage, "elsewhere");
        // Far enough above the field, which is only 60 high, that a tap here misses it.
        elsewhere.Transform.LocalPosition = new(0, 200, 0);
        elsewhere.Add<BoxArea>().size = new(100, 100);
        Finger.Tap(obj);
        Steps(3);
    }

    /// <summary>After a long frame, the window reports everything that was typed meanwhile at once.</summary>
    [Fact]
    public void Text_and_keys_that_came_during_one_frame_keep_their_order()
    {
        // Feeds a key with its text but steps no frame, so all strokes pile up until the Steps
        // call below.
        void Strike(Key key, string text = "")
        {
            Feed.KeyDown(key);
            if (text != "")
                Feed.Type(text);
            Feed.KeyUp(key);
        }
        Strike(Key.O, "o");
        Strike(Key.D, "d");
        // The caret goes between "o" and "d", so the "l" makes "old". That word is then selected,
        // cut, and pasted behind "this ". Handling all text before all keys, or the reverse, would
        // give another result.
        Strike(Key.Left);
        Strike(Key.L, "l");
        Feed.KeyDown(Key.LeftControl);
        Strike(Key.A);
        // Control goes up before X does, so the cut must be recognised by the state at the moment
        // X went down.
        Feed.KeyDown(Key.X);
        Feed.KeyUp(Key.LeftControl);
        Feed.KeyUp(Key.X);
        Strike(Key.T, "this ");
        Feed.KeyDown(Key.LeftControl);
        Strike(Key.V);
        Feed.KeyUp(Key.LeftControl);
        Steps(12);
        Assert.Equal("this old", field.value);
    }

    [Fact]
    public void Letters_and_keys_edit_the_text_at_the_caret()
    {
        Assert.True(field.isSelected);
        Type("Tinder");
        Press(Key.Left);
        Press(Key.Left);
        // Two steps left put the caret behind "Tind". The backspace takes the "d" and the "!"
        // replaces it, which gives "Tin!er".
        Type("\b!");
        Press(Key.Home);
        Type("A ");
        Press(Key.End);
        // Delete has nothing to remove at the end of the text and must leave it as it is.
        Press(Key.Delete);
        Type("😀e\u0301");
        Assert.Equal("A Tin!er😀é", field.value);

        // Backspace deletes a whole character, even if it consists of several code units.
        Type("\b\b");
        Assert.Equal("A Tin!er", field.value);
        Assert.Equal("A Tin!er", field.label!.text);
        Assert.Equal("A Tin!er", heard[^1]);
    }

    [Fact]
    public void Text_can_be_cut_and_pasted_and_loses_characters_that_a_field_cannot_show()
    {
        Type("Moth Widow");
        Chord(Key.A);
        Chord(Key.X);
        Assert.Equal(("", "Moth Widow"), (field.value, Clipboard.Text));
        // In a field with one line the line break becomes a single blank. The lone surrogate, the
        // noncharacter and the tab disappear.
        Clipboard.Text = "one\r\ntwo\ud800\ufffe\t";
        Chord(Key.V);
        Assert.Equal("one two", field.value);
    }

    [Theory]
    [InlineData("1234567890", "1234567890")]
    [InlineData("12345678901234", "1234567890")]
    [InlineData("123456789😀", "123456789")] // the limit must not split a surrogate pair
    public void Pasted_text_keeps_to_the_limit(string pasted, string kept)
    {
        // The limit counts UTF-16 code units: nine digits and the emoji make 11, and cutting at 10
        // would leave half a pair, so only the digits stay. Pasting and assigning must cut alike.
        field.characterLimit = 10;
        Clipboard.Text = pasted;
        Chord(Key.V);
        Assert.Equal(kept, field.value);
        field.value = pasted;
        Assert.Equal(kept, field.value);

        // Text that is inserted in the middle is cut to the free space, and the text after it stays.
        field.value = "ab";
        Press(Key.Left);
        Chord(Key.V);
        // "ab" leaves room for 8 of the 10 characters, so eight digits land between the two
        // letters.
        Assert.Equal("a" + kept[..8] + "b", field.value);
    }

    [Fact]
    public void Characters_that_no_font_has_can_be_left_out()
    {
        field.onlyLegible = true;
        Type("Tea 🫖 or chai شاي, чай, 茶?");
        // The blanks around the dropped characters stay, hence the two blanks after "Tea".
        Assert.Equal("Tea  or chai , чай, 茶?", field.value);
    }

    [Fact]
    public void A_long_text_without_blanks_is_taken_quickly()
    {
        // The label is only 260 wide, so nearly all of this text lies outside the visible part.
        Clipboard.Text = new string('m', 10_000);
        Chord(Key.V);
        Assert.Equal(10_000, field.value.Length);
        Press(Key.Left);
        Type("\b");
        Assert.Equal(9_999, field.value.Length);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_part_around_the_caret_is_visible()
    {
        string text = string.Concat(Enumerable.Range(0, 60).Select(i => $"{i} "));
        field.value = text;
        // The caret is at the end after an assignment, so the label shows the tail of the value.
        // The label is 260 wide; a width of 200 to 260 means that the tail fills it without
        // running over.
        Assert.EndsWith(field.label!.text, text);
        Assert.InRange(field.label.PlaceOf(field.label.text.Length).X - field.label.PlaceOf(0).X, 200, 260);

        // What is deleted at the end makes room for the text before it.
        Type(new string('\b', 30));
        Assert.EndsWith(field.label.text, field.value);
        Assert.InRange(field.label.PlaceOf(field.label.text.Length).X - field.label.PlaceOf(0).X, 200, 260);

        // The mark of a selection that goes on beyond the visible text ends at the edge.
        Feed.KeyDown(Key.LeftShift);
        Press(Key.Home);
        Feed.KeyUp(Key.LeftShift);
        Steps(1);
        // 260 is the label's width, the furthest that the mark may reach.
        Assert.Equal(260, field.label.Transform.Find("caret")!.Obj.Get<UIWidget>()!.Filling.Max.X);
        Press(Key.Home);
        Assert.StartsWith("0 1 2 3", field.label.text);

        // A press moves the caret to the pointer.
        Feed.Move(Finger.PlaceOf(field.Obj) - new Vec2(110, 0));
        Feed.Press();
        Steps(1);
        Assert.InRange(field.cursorPosition, 0, 1);
        Feed.Move(Finger.PlaceOf(field.Obj));
        Steps(1);
        Assert.InRange(field.selectionEnd - field.selectionStart, 8, 16);
    }

    [Fact]
    public void A_validator_filters_and_the_value_stays_whole()
    {
        // Returning '\0' drops the character. The validator gets single code units, and neither
        // half of the emoji is a letter, so it goes too. Assigned values pass through the same
        // filter.
        field.validator = (_, _, ch) => char.IsLetter(ch) ? char.ToUpperInvariant(ch) : '\0';
        Type("a1b 😀c");
        Assert.Equal("ABC", field.value);
        field.value = "x-y";
        Assert.Equal("XY", field.value);
    }

    [Theory]
    [InlineData(InputField.ReturnKey.Default, false)]
    [InlineData(InputField.ReturnKey.Submit, true)]
    public void In_a_field_with_several_lines_the_return_key_submits_or_breaks_the_line(InputField.ReturnKey mode, bool plainSubmits)
    {
        field.label!.multiLine = true;
        field.label.overflow = UILabel.Overflow.GrowHeight;
        field.onReturnKey = mode;
        // The mode decides which stroke breaks the line: plain Return by default, Control and
        // Return if plain Return submits. The other one submits at the end of the test.
        Type("one");
        if (plainSubmits)
            Chord(Key.Return);
        else
            Press(Key.Return);
        Type("two");
        // From the end of "two" the caret goes up to the end of "one". After the "!" it stands in
        // column 4, which the second line doesn't have, so moving down ends behind "two".
        Press(Key.Up);
        Type("!");
        Press(Key.Down);
        Type("?");
        Assert.Equal("one!\ntwo?", field.value);
        Assert.True(field.isSelected);

        if (plainSubmits)
            Press(Key.Return);
        else
            Chord(Key.Return);
        Assert.Equal(["submit", "ok"], heard[^2..]);
        Assert.False(field.isSelected);
    }

    [Fact]
    public void Of_many_lines_those_around_the_caret_are_visible()
    {
        (field.label!.multiLine, field.label.overflow, field.label.pivot) = (true, UILabel.Overflow.Clamp, UIWidget.Pivot.TopLeft);
        field.label.Resize(260, 110);
        field.value = "1\n2\n3\n4\n5\n6";
        // The box has room for three lines, and the caret is in the last one.
        Assert.Equal("4\n5\n6", field.label.text);
        for (int i = 0; i < 4; i++)
            Press(Key.Up);
        Assert.Equal("2\n3\n4\n5\n6", field.label.text);
        // The view returns to the last lines, so End goes to the end of the whole text and not of
        // the caret's line.
        Press(Key.End);
        Assert.Equal("4\n5\n6", field.label.text);
    }

    [Fact]
    public void Enter_submits_while_Escape_and_a_click_elsewhere_only_end_typing()
    {
        Type("hi");
        // Typing has already reported "hi" through onChange. Without clearing, the exact
        // comparison below would fail.
        heard.Clear();
        Press(Key.Return);
        Assert.Equal(["submit", "ok"], heard);
        Assert.False(field.isSelected);

        heard.Clear();
        field.isSelected = true;
        Press(Key.Escape);
        Assert.Empty(heard);
        Assert.False(field.isSelected);

        field.isSelected = true;
        Finger.Tap(elsewhere);
        Steps(3);
        Assert.False(field.isSelected);
        Type("lost");
        Assert.Equal("hi", field.value);

        field.isSelected = true;
        field.Obj.SetActive(false);
        // Hiding the field must give up the static selection at once, as no frame passes in
        // between.
        Assert.Null(InputField.selection);
    }

    [Fact]
    public void An_empty_field_shows_its_default_text()
    {
        Press(Key.Escape);
        Assert.Equal("Your name", field.label!.text);
        // With false as its second argument, Set changes the text without calling onChange.
        field.Set("quiet", false);
        Assert.Equal("quiet", field.label.text);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_handler_that_corrects_the_text_is_not_called_for_its_own_correction()
    {
        int calls = 0;
        field.onChange.Set(() =>
        {
            calls++;
            // Assigning the value inside onChange would call the handler again. The count of 1
            // shows that it doesn't, and that four letters typed together are reported once.
            field.value = field.value.Trim('!');
        });
        Type("wow!");
        Assert.Equal(("wow", 1), (field.value, calls));
    }

    private static void Type(string text)
    {
        Feed.Type(text);
        Steps(1);
    }

    /// <summary>
    /// Press and release fall into separate frames, so a repeated call counts as a new stroke.
    /// </summary>
    private static void Press(Key key)
    {
        Feed.KeyDown(key);
        Steps(1);
        Feed.KeyUp(key);
        Steps(1);
    }

    private static void Chord(Key key)
    {
        Feed.KeyDown(Key.LeftControl);
        Press(key);
        Feed.KeyUp(Key.LeftControl);
        Steps(1);
    }
}
