using System.Globalization;
using System.Text;

namespace RuneClash.Ui;

/// <summary>
/// The field for names and notices: letters, digits and their marks of any script, blanks and punctuation only when allowed. Its
/// limit counts bytes, of which a character beyond the Latin ones takes two.
/// </summary>
public class CustomInput : InputField
{
    /// <summary>Hears why typing has ended.</summary>
    public delegate void EndEdit(KeyboardSession.Status status);

    /// <summary>0 = none.</summary>
    public int byteLimit;

    /// <summary>Escape.</summary>
    public Gantry.HandlerList onCancel = new();

    public bool UseOtherPunctuation;
    public bool UseSpaceSeparator;

    /// <summary>For whole sentences: only their length is limited.</summary>
    public bool UseAllSigns;

    private Action<bool>? selectDelegate;
    private EndEdit? endEditDelegate;

    public static int GetByteCount(string text)
    {
        int bytes = 0;
        foreach (char ch in text)
            bytes += GetByteCount(ch);
        return bytes;
    }

    public static int GetByteCount(char ch) => ch > 0xff ? 2 : 1;

    /// <summary>Variants of pictures, and marks that turn signs into others.</summary>
    public static bool IsInInvalidUnicodeBlock(char ch) => ch is >= '\ufe00' and <= '\ufe0f' or >= '\u20d0' and <= '\u20ff';

    public void SetOnSelectDelegate(Action<bool>? callback) => selectDelegate = callback;

    public void SetOnEndEditDelegate(EndEdit? callback) => endEditDelegate = callback;

    /// <summary>Takes characters away from the end until so many bytes are left. The caller updates the label.</summary>
    public void RemoveByLength(int length)
    {
        while (mValue.Length > 0 && GetByteCount(mValue) > length)
            mValue = mValue[..^(char.IsLowSurrogate(mValue[^1]) && mValue.Length > 1 ? 2 : 1)];
    }

    public override void OnSelect(bool isSelected)
    {
        bool changes = isSelected != (selection == this);
        base.OnSelect(isSelected);
        if (changes)
            selectDelegate?.Invoke(isSelected);
    }

    protected override void HookCreated()
    {
        validator = OnInputValidate;
        base.HookCreated();
    }

    protected override int ValidateLimit(string val)
    {
        if (characterLimit > 0 && val.Length > characterLimit)
            return characterLimit;
        if (byteLimit <= 0)
            return val.Length;
        int kept = 0;
        for (int bytes = 0; kept < val.Length; kept++)
            if ((bytes += GetByteCount(val[kept])) > byteLimit)
                break;
        return kept;
    }

    /// <summary>While typing both limits count bytes.</summary>
    protected override void Insert(string text)
    {
        int from = Math.Min(selectionStart, selectionEnd);
        int to = Math.Max(selectionStart, selectionEnd);
        int limit = Math.Min(characterLimit > 0 ? characterLimit : int.MaxValue, byteLimit > 0 ? byteLimit : int.MaxValue);
        int room = limit - GetByteCount(mValue.AsSpan(0, from).ToString()) - GetByteCount(mValue[to..]);
        StringBuilder fitting = new();
        foreach (Rune rune in text.EnumerateRunes())
        {
            string letter = rune.ToString();
            // What is dropped takes no room.
            if (OnInputValidate("", 0, letter[0]) == 0)
                continue;
            room -= GetByteCount(letter);
            if (room < 0)
                break;
            fitting.Append(letter);
        }
        (int characters, characterLimit) = (characterLimit, 0);
        try
        {
            base.Insert(fitting.ToString());
        }
        finally
        {
            characterLimit = characters;
        }
    }

    protected override void OnUpdate_OffKeyBoard()
    {
        if (keyboard is { wasCanceled: true })
            OnCancel();
        base.OnUpdate_OffKeyBoard();
    }

    /// <summary>The session still tells how it ended.</summary>
    protected override void OnDeselectEvent()
    {
        OnEndEdit();
        base.OnDeselectEvent();
    }

    /// <returns>The character, or 0 to drop it.</returns>
    protected virtual char OnInputValidate(string text, int index, char ch)
    {
        if (UseAllSigns || char.IsLetterOrDigit(ch) && char.GetUnicodeCategory(ch) != UnicodeCategory.LetterNumber)
            return ch;
        if (IsInInvalidUnicodeBlock(ch))
            return '\0';
        return char.GetUnicodeCategory(ch) switch
        {
            UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark => ch,
            UnicodeCategory.SpaceSeparator when UseSpaceSeparator => ch,
            UnicodeCategory.OtherPunctuation when UseOtherPunctuation => ch,
            _ => '\0',
        };
    }

    protected virtual void OnEndEdit() => endEditDelegate?.Invoke(keyboard?.status ?? KeyboardSession.Status.Done);

    protected virtual void OnCancel()
    {
        if (!IsLive || current is not null || !onCancel.HasValid)
            return;
        current = this;
        try
        {
            onCancel.Run(this);
        }
        finally
        {
            current = null;
        }
    }
}
