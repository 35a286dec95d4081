using System.Text;
using Gantry;

namespace Trellis;

/// <summary>
/// A text field. Typed and pasted text goes through <see cref="Insert"/>, text that code sets through <see cref="ValidateLimit"/>. Both
/// apply the length limit.
/// </summary>
public partial class InputField : UIWidgetContainer, IOnPress, IOnDrag, IOnSelect
{
    public enum ReturnKey
    {
        Default,
        Submit,
        NewLine,
    }

    public UILabel? label;

    /// <summary>0 = any length.</summary>
    public int characterLimit;

    /// <summary>Removes typed and pasted characters that the label's font doesn't have, because players would see empty boxes.</summary>
    public bool onlyLegible;

    /// <summary>
    /// What the submit key does in a field with several lines. With <see cref="ReturnKey.Submit"/> it submits the text, otherwise it adds a
    /// line break. While Control is held, it does the opposite.
    /// </summary>
    public ReturnKey onReturnKey;

    /// <summary>
    /// Whether the field keeps the keyboard after the player has submitted the text, so that he can type the next message.
    /// </summary>
    public bool writesOn;

    public Color defaultColor = Color.From255(0x8a, 0x6a, 0x4c);
    public Color activeTextColor = Color.From255(0x3a, 0x21, 0x16);

    /// <summary>Its sprite shows whether the field has the keyboard and whether the text is wrong.</summary>
    public UISprite? frame;
    public string normalFrame = "field_nor";
    public string focusFrame = "field_focus";
    public string errorFrame = "field_error";

    /// <summary>A message that is visible while <see cref="isWrong"/> is set.</summary>
    public UILabel? wrongNote;
    public Color wrongColor = Color.From255(0x96, 0x26, 0x1f);

    /// <summary>Runs when the player submits the text, and when <see cref="Submit"/> is called.</summary>
    public HandlerList onSubmit = new();
    public HandlerList onChange = new();

    /// <summary>Runs after <see cref="onSubmit"/> when the player has submitted the text.</summary>
    public HandlerList onOk = new();

    /// <summary>Runs when the player has changed the text, but not when code has.</summary>
    public HandlerList onType = new();

    protected string mValue = "";

    /// <summary>The current typing session. null while the player is not typing.</summary>
    protected KeyboardSession? keyboard;

    private string hint = "";
    private bool wrong;

    /// <summary>The field whose handlers are running.</summary>
    public static InputField? current { get; protected set; }

    /// <summary>The field that has the keyboard. While there is one, Escape only leaves the field.</summary>
    public static InputField? selection { get; protected set; }

    /// <summary>Whether Escape belongs to a text field: one has the keyboard, or the key has ended its typing in this frame.</summary>
    public static bool takesBackKey => selection is not null || canceledIn == Clock.Frame;

    /// <summary>
    /// Filters characters. Gets the text before the character, its index, and the character. Returns the character to insert, or '\0' to
    /// drop it.
    /// </summary>
    public Func<string, int, char, char>? validator { get; set; }

    public bool isSelected
    {
        get => selection == this;
        set
        {
            if (value)
                UICamera.selected = Obj;
            else
                DropFocus();
        }
    }

    [Authored]
    public string value
    {
        get => mValue;
        set => Set(value, IsCreated);
    }

    /// <summary>Shown while the field is empty and the player is not typing.</summary>
    [Authored]
    public string defaultText
    {
        get => hint;
        set
        {
            hint = value;
            UpdateLabel();
        }
    }

    /// <summary>Marks the text as not acceptable.</summary>
    [Authored]
    public bool isWrong
    {
        get => wrong;
        set
        {
            wrong = value;
            ShowFrame();
            UpdateLabel();
        }
    }

    /// <param name="notify">Whether to run <see cref="onChange"/> if the text has changed.</param>
    public void Set(string text, bool notify)
    {
        string taken = Validate(text);
        bool changes = taken != mValue;
        mValue = taken;
        selectionStart = selectionEnd = taken.Length;
        UpdateLabel();
        if (changes && notify)
            RunChange();
    }

    [TrellisEventHandler]
    public void Submit() => Tell(onSubmit);

    public void RunChange() => Tell(onChange);

    public void RunOk() => Tell(onOk);

    [TrellisEventHandler]
    public void DropFocus()
    {
        if (UICamera.selected == Obj)
            UICamera.selected = null;
        // Hidden objects get no events, so call the handler directly.
        if (selection == this)
            OnSelect(false);
    }

    public virtual void OnSelect(bool isSelected)
    {
        if (isSelected == (selection == this))
            return;
        if (isSelected)
        {
            selection = this;
            keyboard = new();
            ShowFrame();
            UpdateLabel();
            return;
        }
        if (keyboard is { active: true })
            keyboard.status = KeyboardSession.Status.LostFocus;
        OnDeselectEvent();
        selection = null;
        keyboard = null;
        ShowFrame();
        UpdateLabel();
    }

    /// <summary>How many characters of a value to keep.</summary>
    protected virtual int ValidateLimit(string val) => characterLimit > 0 && val.Length > characterLimit ? characterLimit : val.Length;

    /// <summary>Puts typed or pasted text in place of the selection. Characters beyond the limit are dropped.</summary>
    protected virtual void Insert(string text)
    {
        string left = mValue[..SelectionFrom];
        string right = mValue[SelectionTo..];
        int room = characterLimit > 0 ? Math.Max(0, characterLimit - left.Length - right.Length) : int.MaxValue;
        left += TypedText.Cut(Filtered(left, text, room), room);
        selectionStart = selectionEnd = left.Length;
        ChangeByPlayer(left + right);
    }

    /// <summary>Called when the field loses the keyboard. <see cref="keyboard"/> still tells why.</summary>
    protected virtual void OnDeselectEvent() { }

    /// <summary>Called in each frame while there is a <see cref="keyboard"/> session.</summary>
    protected virtual void OnUpdate_OffKeyBoard()
    {
        if (keyboard is not { active: false } ended)
            return;
        if (!ended.wasCanceled)
            Submit();
        if (ended.done)
            RunOk();
        if (writesOn && ended.done)
            keyboard = new();
        else
            DropFocus();
    }

    /// <summary>
    /// Handles the submit key if a subclass has set <see cref="keyboard"/> to null while the field is selected. At present none does.
    /// </summary>
    protected virtual void Update_EditorKeyDown()
    {
        if (!WentSubmitKeyDown())
            return;
        if (WantsNewLine)
        {
            Insert("\n");
            return;
        }
        Submit();
        RunOk();
        DropFocus();
    }

    /// <summary>Applies the limit again, because a layout may set the limit after the text.</summary>
    protected override void HookCreated() => Set(mValue, false);

    protected override void HookEnabled()
    {
        if (label.IsAlive())
        {
            label.markup = false;
            if (!label.multiLine)
                label.overflow = UILabel.Overflow.Clamp;
        }
        ShowFrame();
        UpdateLabel();
    }

    protected override void HookDisabled() => DropFocus();

    // After `Engine.Reset` the frames are counted from 0 again, so an old frame number would be wrong.
    protected override void HookDestroyed() => canceledIn = -1;

    protected override void HookFrame()
    {
        if (selection != this)
            return;
        ReadKeys();
        if (selection != this)
            return;
        if (keyboard is not null)
            OnUpdate_OffKeyBoard();
        else
            Update_EditorKeyDown();
        Blink();
    }

    private string Validate(string text)
    {
        string clean = Filtered("", TypedText.Clean(text), int.MaxValue);
        return TypedText.Cut(clean, ValidateLimit(clean));
    }

    /// <summary>
    /// Passes the text through <see cref="validator"/> until <paramref name="room"/> characters are accepted. Without a validator the whole
    /// text is returned.
    /// </summary>
    private string Filtered(string before, string text, int room)
    {
        if (validator == null)
            return text;
        StringBuilder all = new(before);
        foreach (char ch in text)
        {
            if (all.Length - before.Length >= room)
                break;
            if (validator(all.ToString(), all.Length, ch) is not '\0' and var taken)
                all.Append(taken);
        }
        // The validator may have dropped one half of a surrogate pair.
        return TypedText.Clean(all.ToString(before.Length, all.Length - before.Length));
    }

    private void ChangeByPlayer(string text)
    {
        bool changes = text != mValue;
        mValue = text;
        UpdateLabel();
        if (!changes)
            return;
        Tell(onType);
        RunChange();
    }

    private void Tell(HandlerList handlers)
    {
        // A handler may correct the text. Don't run the handlers again for that.
        if (current == this || !handlers.HasValid)
            return;
        InputField? outer = current;
        current = this;
        try
        {
            handlers.Run(this);
        }
        finally
        {
            current = outer;
        }
    }

    private void ShowFrame()
    {
        if (frame.IsAlive())
            frame.spriteName =
                wrong ? errorFrame
                : selection == this ? focusFrame
                : normalFrame;
        if (wrongNote.IsAlive())
            wrongNote.Obj.SetActive(wrong);
    }
}
