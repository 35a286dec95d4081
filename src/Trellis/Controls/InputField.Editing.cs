using Gantry;

namespace Trellis;

/// <summary>Caret, selection, keys, and the visible part of a long text.</summary>
public partial class InputField
{
    private const float BlinkTime = 0.7f;

    /// <summary>Seconds until a held key begins to repeat.</summary>
    private const float RepeatDelay = 0.4f;

    /// <summary>Seconds between two repeats of a held key.</summary>
    private const float RepeatTime = 0.04f;

    /// <summary>The frame in which Escape has last ended typing; -1 = none.</summary>
    private static int canceledIn = -1;

    private CaretMark? mark;
    private float blink;

    /// <summary>Seconds since the last repeat of the held key. Negative during <see cref="RepeatDelay"/>.</summary>
    private float repeat;

    /// <summary>Index of the first character that the label shows.</summary>
    private int seenFrom;

    /// <summary>The first visible line of a selected field with several lines.</summary>
    private int firstLine;

    /// <summary>Index at which the selection began.</summary>
    public int selectionStart { get; set; }

    /// <summary>Index of the caret, where the selection ends.</summary>
    public int selectionEnd { get; set; }

    public int cursorPosition
    {
        get => selectionEnd;
        set => selectionStart = selectionEnd = Math.Clamp(value, 0, mValue.Length);
    }

    private int SelectionFrom => Math.Clamp(Math.Min(selectionStart, selectionEnd), 0, mValue.Length);

    private int SelectionTo => Math.Clamp(Math.Max(selectionStart, selectionEnd), 0, mValue.Length);

    private bool IsMultiLine => label is { multiLine: true };

    /// <summary>Whether the submit key adds a line break now instead of submitting.</summary>
    private bool WantsNewLine => IsMultiLine && (onReturnKey == ReturnKey.Submit ? IsControlDown : !IsControlDown);

    private static bool IsControlDown =>
        Keys.IsDown(Key.LeftControl) || Keys.IsDown(Key.RightControl) || Keys.IsDown(Key.LeftSuper) || Keys.IsDown(Key.RightSuper);

    private static bool IsShiftDown => Keys.IsDown(Key.LeftShift) || Keys.IsDown(Key.RightShift);

    public void OnPress(bool pressed)
    {
        if (!pressed || !label.IsAlive())
            return;
        int index = IndexUnderPointer();
        selectionEnd = index;
        if (!IsShiftDown || selection != this)
            selectionStart = index;
        UpdateLabel();
    }

    public void OnDrag(Vec2 delta)
    {
        if (selection != this || !label.IsAlive())
            return;
        selectionEnd = IndexUnderPointer();
        UpdateLabel();
    }

    /// <summary>Deletes the selection or, if there is none, the character before the caret.</summary>
    public void Backspace()
    {
        if (selectionStart == selectionEnd)
            selectionStart = TypedText.Previous(mValue, SelectionFrom);
        Erase();
    }

    /// <returns>Whether the field has handled the key.</returns>
    public virtual bool ProcessKey(Key key)
    {
        switch (key)
        {
            case Key.Left:
                GoTo(selectionStart == selectionEnd || IsShiftDown ? TypedText.Previous(mValue, selectionEnd) : SelectionFrom);
                return true;
            case Key.Right:
                GoTo(selectionStart == selectionEnd || IsShiftDown ? TypedText.Next(mValue, selectionEnd) : SelectionTo);
                return true;
            case Key.Up or Key.Down when IsMultiLine && label.IsAlive():
                // The caret may move to a line that is not visible, so the label needs the whole text.
                label.text = mValue;
                // Distance from the baseline of a line to a point in the line above or below.
                float toOtherLine = (key == Key.Up ? 1.5f : -0.9f) * label.fontSize;
                GoTo(label.IndexAt(label.PlaceOf(selectionEnd) + new Vec2(0, toOtherLine)));
                return true;
            case Key.Home or Key.Up:
                GoTo(0);
                return true;
            case Key.End or Key.Down:
                GoTo(mValue.Length);
                return true;
            case Key.Delete:
                if (selectionStart == selectionEnd)
                    selectionEnd = TypedText.Next(mValue, SelectionTo);
                Erase();
                return true;
            case Key.A when IsControlDown:
                selectionStart = 0;
                selectionEnd = mValue.Length;
                UpdateLabel();
                return true;
            case Key.C or Key.X when IsControlDown:
                if (SelectionFrom == SelectionTo)
                    return true;
                Clipboard.Text = mValue[SelectionFrom..SelectionTo];
                if (key == Key.X)
                    Erase();
                return true;
            case Key.V when IsControlDown:
                string pasted = Legible(Clipboard.Text.ReplaceLineEndings("\n"));
                Insert(IsMultiLine ? pasted : pasted.Replace('\n', ' '));
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Shows the text, or <see cref="defaultText"/> if it is empty and the field is not selected. A selected field also shows the caret and
    /// scrolls to it.
    /// </summary>
    public virtual void UpdateLabel()
    {
        if (!label.IsAlive())
            return;
        bool isHint = mValue == "" && selection != this;
        label.color =
            isHint ? defaultColor
            : wrong ? wrongColor
            : activeTextColor;
        if (selection != this)
        {
            seenFrom = 0;
            label.text = isHint ? defaultText : mValue;
            if (mark.IsAlive())
                mark.Enabled = false;
            return;
        }
        ShowCaretPart(label);
        blink = 0;
        mark ??= CaretMark.Below(label);
        mark.Enabled = true;
        mark.Show(label, SelectionFrom - seenFrom, SelectionTo - seenFrom, selectionEnd - seenFrom);
    }

    /// <summary>Shows the part of the text around the caret. In a field with a single line, only this part is laid out.</summary>
    private void ShowCaretPart(UILabel shown)
    {
        if (IsMultiLine)
        {
            ShowCaretLine(shown);
            return;
        }
        // Usually no more characters fit, not even narrow ones.
        int most = 8 + 5 * shown.width / Math.Max(1, shown.fontSize);
        // After Backspace there may be room for text on the left again.
        int end = Math.Max(0, mValue.Length - most);
        if (seenFrom > end)
            seenFrom = Math.Min(seenFrom, ShowUpTo(shown, end, mValue.Length, most));
        seenFrom = Math.Clamp(seenFrom, Math.Max(0, selectionEnd - most), Math.Min(selectionEnd, mValue.Length));
        seenFrom = ShowUpTo(shown, seenFrom, selectionEnd, most);
    }

    /// <summary>
    /// Shows the text from <paramref name="from"/>, or from a later character if <paramref name="to"/> would not be visible otherwise.
    /// Returns the index of the first visible character.
    /// </summary>
    private int ShowUpTo(UILabel shown, int from, int to, int most)
    {
        shown.text = mValue.Substring(from, Math.Min(most, mValue.Length - from));
        float end = shown.PlaceOf(to - from).X;
        int skipped = 0;
        while (end - shown.PlaceOf(skipped).X > shown.width)
            skipped = TypedText.Next(shown.text, skipped);
        if (skipped > 0)
            shown.text = mValue.Substring(from + skipped, Math.Min(most, mValue.Length - from - skipped));
        return from + skipped;
    }

    /// <summary>Shows the lines around the caret if the text has more lines than the box.</summary>
    private void ShowCaretLine(UILabel shown)
    {
        shown.text = mValue;
        int caret = shown.LineOf(selectionEnd);
        int last = shown.LineOf(mValue.Length);
        int room = shown.SeenLines;
        firstLine = Math.Clamp(firstLine, Math.Max(0, caret - room + 1), Math.Min(caret, Math.Max(0, last - room + 1)));
        seenFrom = shown.StartOf(firstLine);
        if (seenFrom > 0)
            shown.text = mValue[seenFrom..];
    }

    private int IndexUnderPointer()
    {
        Vec3 place = label!.Transform.ToLocal(UICamera.PointerInWorld(label.Obj.Layer));
        return mValue == "" ? 0 : seenFrom + label.IndexAt(new(place.X, place.Y));
    }

    private void GoTo(int place)
    {
        selectionEnd = Math.Clamp(place, 0, mValue.Length);
        if (!IsShiftDown)
            selectionStart = selectionEnd;
        UpdateLabel();
    }

    private void Erase()
    {
        int from = SelectionFrom;
        string rest = mValue[..from] + mValue[SelectionTo..];
        selectionStart = selectionEnd = from;
        ChangeByPlayer(rest);
    }

    private void ReadKeys()
    {
        if (keyboard is { active: true })
        {
            // End the typing when Escape is released, not when it is pressed. Windows react to the release, too. If the field had already
            // lost the keyboard by then, the same key would also close the window.
            if (Keys.WentUp(Key.Escape))
            {
                keyboard.status = KeyboardSession.Status.Canceled;
                canceledIn = Clock.Frame;
            }
            else if (WentSubmitKeyDown() && WantsNewLine)
                Insert("\n");
            else if (WentSubmitKeyDown())
                keyboard.status = KeyboardSession.Status.Done;
        }
        ReadTyped(Keys.Typed);
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Left, Key.Right, Key.Up, Key.Down, Key.Delete])
            if (Repeats(key))
                ProcessKey(key);
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Home, Key.End, Key.A, Key.C, Key.X, Key.V])
            if (Keys.WentDown(key))
                ProcessKey(key);
    }

    private string Legible(string text)
    {
        string clean = TypedText.Clean(text);
        return onlyLegible && label.IsAlive() ? label.Legible(clean) : clean;
    }

    private void ReadTyped(ReadOnlySpan<char> typed)
    {
        while (typed.Length > 0)
        {
            // Backspace arrives as '\b' among the typed characters.
            int erase = typed.IndexOf('\b');
            ReadOnlySpan<char> text = erase < 0 ? typed : typed[..erase];
            if (text.Length > 0 && Legible(text.ToString()) is not "" and var clean)
                Insert(clean);
            if (erase < 0)
                return;
            Backspace();
            typed = typed[(erase + 1)..];
        }
    }

    private bool WentSubmitKeyDown()
    {
        UICamera? camera = UICamera.Of(Obj.Layer);
        return WentDown(camera?.submitKey0 ?? Key.Return) || WentDown(camera?.submitKey1 ?? Key.PadEnter);

        static bool WentDown(Key key) => key != Key.None && (Keys.WentDown(key) || key == Key.Return && Keys.WentDown(Key.PadEnter));
    }

    private bool Repeats(Key key)
    {
        if (Keys.WentDown(key))
        {
            repeat = -RepeatDelay;
            return true;
        }
        if (!Keys.IsDown(key))
            return false;
        repeat += Clock.UnscaledDelta;
        if (repeat < RepeatTime)
            return false;
        repeat = 0;
        return true;
    }

    private void Blink()
    {
        blink = (blink + Clock.UnscaledDelta) % (2 * BlinkTime);
        if (mark.IsAlive())
            mark.IsLit = blink < BlinkTime;
    }
}
