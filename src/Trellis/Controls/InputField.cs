using System.Text;
using Gantry;

namespace Trellis;

/// <summary>
/// A text that the player types. What is typed or pasted passes <see cref="Insert"/>, what code sets passes
/// <see cref="ValidateLimit"/>; both keep to the length limit.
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

    /// <summary>Leaves out letters and pictures that no font of the game has: nobody could read them.</summary>
    public bool onlyLegible;

    /// <summary>Of several lines: whether it submits, or only together with Control.</summary>
    public ReturnKey onReturnKey;

    /// <summary>Who has submitted one text goes on typing the next, until he leaves the field.</summary>
    public bool writesOn;

    public Color defaultColor = Color.From255(0x8a, 0x6a, 0x4c);
    public Color activeTextColor = Color.From255(0x3a, 0x21, 0x16);

    /// <summary>Shows whether the field has the keyboard.</summary>
    public UISprite? frame;
    public string normalFrame = "field_nor";
    public string focusFrame = "field_focus";
    public string errorFrame = "field_error";

    /// <summary>Says what is wrong, while it is.</summary>
    public UILabel? wrongNote;
    public Color wrongColor = Color.From255(0x96, 0x26, 0x1f);

    public HandlerList onSubmit = new();
    public HandlerList onChange = new();
    public HandlerList onOk = new();

    /// <summary>The player has changed the text, not the game.</summary>
    public HandlerList onType = new();

    protected string mValue = "";

    /// <summary>While the player types.</summary>
    protected KeyboardSession? keyboard;

    private string hint = "";
    private bool wrong;

    /// <summary>The field whose handlers are running.</summary>
    public static InputField? current { get; protected set; }

    /// <summary>The field that has the keyboard. While there is one, Escape leaves the field and nothing else.</summary>
    public static InputField? selection { get; protected set; }

    /// <summary>Escape belongs to a field in this frame, also when it has left the field already.</summary>
    public static bool takesBackKey => selection is not null || canceledIn == Clock.Frame;

    /// <summary>Gets the text before it, its place and the character; answers what to take instead, or 0.</summary>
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

    /// <summary>Seen while the field is empty.</summary>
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

    /// <summary>The frame says that the text won't do.</summary>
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

    /// <param name="notify">false: the change handlers hear nothing, as for text that was only filtered.</param>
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
        // An object that is hidden hears no events.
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

    /// <summary>Typed or pasted text in place of the selection. What exceeds the limit is dropped.</summary>
    protected virtual void Insert(string text)
    {
        string left = mValue[..SelectionFrom];
        string right = mValue[SelectionTo..];
        int room = characterLimit > 0 ? Math.Max(0, characterLimit - left.Length - right.Length) : int.MaxValue;
        left += TypedText.Cut(Filtered(left, text, room), room);
        selectionStart = selectionEnd = left.Length;
        Take(left + right);
    }

    /// <summary>The field lost the keyboard; its session still tells why.</summary>
    protected virtual void OnDeselectEvent() { }

    /// <summary>Each frame of a keyboard session.</summary>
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

    /// <summary>Each selected frame without one.</summary>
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

    /// <summary>The limit and the label may have come after the value.</summary>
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

    /// <summary>What the validator lets through, until there is no more room.</summary>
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
        // It may have dropped half of a pair.
        return TypedText.Clean(all.ToString(before.Length, all.Length - before.Length));
    }

    private void Take(string text)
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
        // A handler that corrects the text must not be told of its own correction.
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
