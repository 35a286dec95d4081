using System.Globalization;
using System.Text;

namespace RuneClash.Ui;

/// <summary>
/// A text field for names and notices. Accepts letters, digits and marks of all scripts, and spaces and some punctuation only if they are
/// allowed. Characters above U+FFFF, such as emoji and rare Chinese characters, need <see cref="UseAllSigns"/>. The length is limited in
/// bytes: characters above U+00FF count as two, those above U+FFFF as four.
/// </summary>
public class CustomInput : InputField
{
    /// <summary>Called when the player stops typing. Gets the reason.</summary>
    public delegate void EndEdit(KeyboardSession.Status status);

    /// <summary>Maximum length in bytes. 0 = no limit.</summary>
    public int byteLimit;

    /// <summary>Runs when the player has pressed Escape.</summary>
    public Gantry.HandlerList onCancel = new();

    public bool UseOtherPunctuation;
    public bool UseSpaceSeparator;

    /// <summary>Accepts all characters. Set for fields in which players write whole sentences.</summary>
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

    /// <summary>Variation selectors, which change the look of emoji, and combining marks for symbols.</summary>
    public static bool IsInInvalidUnicodeBlock(char ch) => ch is >= '\ufe00' and <= '\ufe0f' or >= '\u20d0' and <= '\u20ff';

    public void SetOnSelectDelegate(Action<bool>? callback) => selectDelegate = callback;

    public void SetOnEndEditDelegate(EndEdit? callback) => endEditDelegate = callback;

    /// <summary>Removes characters from the end until at most this number of bytes is left. The caller has to update the label.</summary>
    public void RemoveByLength(int length)
    {
        while (mValue.Length > 0 && GetByteCount(mValue) > length)
        {
            bool endsWithPair = char.IsLowSurrogate(mValue[^1]) && mValue.Length > 1;
            mValue = mValue[..^(endsWithPair ? 2 : 1)];
        }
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
        int bytes = 0;
        for (int i = 0; i < val.Length; i++)
        {
            bytes += GetByteCount(val[i]);
            if (bytes > byteLimit)
                return i;
        }
        return val.Length;
    }

    /// <summary>
    /// Limits typed and pasted text in bytes. <see cref="InputField.characterLimit"/> counts bytes here, too, unlike in
    /// <see cref="ValidateLimit"/>.
    /// </summary>
    protected override void Insert(string text)
    {
        int from = Math.Min(selectionStart, selectionEnd);
        int to = Math.Max(selectionStart, selectionEnd);
        int limit = int.MaxValue;
        if (characterLimit > 0)
            limit = characterLimit;
        if (byteLimit > 0)
            limit = Math.Min(limit, byteLimit);
        int room = limit - GetByteCount(mValue.AsSpan(0, from).ToString()) - GetByteCount(mValue[to..]);
        StringBuilder fitting = new();
        foreach (Rune rune in text.EnumerateRunes())
        {
            string letter = rune.ToString();
            // Characters that are not allowed take no room.
            if (OnInputValidate("", 0, letter[0]) == 0)
                continue;
            room -= GetByteCount(letter);
            if (room < 0)
                break;
            fitting.Append(letter);
        }
        // The base method must not apply the limit again, because it would count characters.
        int characters = characterLimit;
        characterLimit = 0;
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

    /// <summary>
    /// Calls <see cref="OnEndEdit"/> while <see cref="InputField.keyboard"/> still tells why the typing has ended. Afterwards it is null.
    /// </summary>
    protected override void OnDeselectEvent()
    {
        OnEndEdit();
        base.OnDeselectEvent();
    }

    /// <returns>The character, or '\0' to drop it.</returns>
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
