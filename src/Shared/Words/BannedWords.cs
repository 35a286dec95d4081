using System.Globalization;

namespace RuneClash.Shared;

/// <summary>The lists of forbidden words. They differ in where a word is forbidden.</summary>
public enum BanWordType
{
    /// <summary>Not allowed inside names.</summary>
    Id,

    /// <summary>Masked anywhere in a text.</summary>
    Chat_LogicA,

    /// <summary>Masked as whole words. Names must not contain them as whole words either.</summary>
    Chat_LogicB,
}

public enum NickInputResult
{
    Ok,
    Fail_Length,
    Fail_Badword,
}

/// <summary>Checks the names that players choose, and masks forbidden words in messages. The home server uses it, too.</summary>
public class BannedWords
{
    protected readonly Dictionary<BanWordType, List<string>> wordList = [];

    /// <summary>
    /// Skips words that consist only of asterisks and spaces. Their mask equals the word, so masking them would never end.
    /// </summary>
    public void AddWord(BanWordType type, params IEnumerable<string> words)
    {
        List<string> own = wordList.TryGetValue(type, out List<string>? known) ? known : wordList[type] = [];
        foreach (string word in words)
            if (word.AsSpan().Trim("* ").Length > 0)
                own.Add(word);
    }

    /// <summary>Adds the words of a file. They are separated by commas or line breaks.</summary>
    public void AddWords(BanWordType type, string text) =>
        AddWord(type, text.Split([',', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries));

    /// <summary>
    /// Words of the list <see cref="BanWordType.Id"/> are forbidden anywhere in a name. Those of <see cref="BanWordType.Chat_LogicB"/> are
    /// forbidden only as whole words, because many harmless names contain them.
    /// </summary>
    public bool IsBadName(string name) =>
        WordsOf(BanWordType.Id).Exists(word => name.Contains(word, StringComparison.OrdinalIgnoreCase))
        || WordsOf(BanWordType.Chat_LogicB).Exists(word => HasWhole(name, word));

    /// <param name="byteMin">Least number of characters.</param>
    /// <param name="byteMax">
    /// Largest width. Digits, spaces, and letters that have upper and lower case count as 1, all other allowed characters as 2.
    /// </param>
    public NickInputResult Validate(string nickname, int byteMin, int byteMax)
    {
        if (IsBadName(nickname))
            return NickInputResult.Fail_Badword;
        int weight = 0;
        foreach (char letter in nickname)
        {
            int own = char.GetUnicodeCategory(letter) switch
            {
                UnicodeCategory.UppercaseLetter
                or UnicodeCategory.LowercaseLetter
                or UnicodeCategory.DecimalDigitNumber
                or UnicodeCategory.SpaceSeparator => 1,
                UnicodeCategory.OtherLetter or UnicodeCategory.NonSpacingMark when CheckKoreanCharacter(letter) => 2,
                // these signs lengthen or repeat what stands before them, as in 奈々 and ジョー
                UnicodeCategory.ModifierLetter when letter is 'ー' or '々' or 'ๆ' => 2,
                _ => 0,
            };
            if (own == 0)
                return NickInputResult.Fail_Badword;
            weight += own;
        }
        if (weight > byteMax || nickname.Length < byteMin)
            return NickInputResult.Fail_Length;
        return HasLooseSpace(nickname) ? NickInputResult.Fail_Badword : NickInputResult.Ok;
    }

    /// <summary>Returns false for a Korean letter that isn't part of a syllable, such as ㄱ.</summary>
    public static bool CheckKoreanCharacter(char c) => c is not (>= 'ㄱ' and <= 'ㅣ');

    public static string GetReplaceWord(string word) =>
        string.Create(
            word.Length,
            word,
            static (mask, from) =>
            {
                for (int i = 0; i < mask.Length; i++)
                    mask[i] = from[i] == ' ' ? ' ' : '*';
            }
        );

    /// <summary>Masks the words that are forbidden anywhere in a text.</summary>
    public string MaskAnywhere(string msg)
    {
        foreach (string word in WordsOf(BanWordType.Chat_LogicA))
        {
            int at = msg.IndexOf(word, StringComparison.OrdinalIgnoreCase);
            while (at >= 0)
            {
                msg = Mask(msg, at, word.Length);
                at = msg.IndexOf(word, StringComparison.OrdinalIgnoreCase);
            }
        }
        return msg;
    }

    /// <summary>
    /// Masks the words that are forbidden only as whole words. If a word is found as part of a longer one, the search for it ends there,
    /// and later occurrences stay visible.
    /// </summary>
    public string MaskWhole(string msg)
    {
        foreach (string word in WordsOf(BanWordType.Chat_LogicB))
        {
            int at = msg.IndexOf(word, StringComparison.OrdinalIgnoreCase);
            while (at >= 0 && IsWhole(msg, at, word.Length))
            {
                msg = Mask(msg, at, word.Length);
                at = msg.IndexOf(word, StringComparison.OrdinalIgnoreCase);
            }
        }
        return msg;
    }

    private static string Mask(string msg, int at, int length) =>
        msg[..at] + GetReplaceWord(msg.Substring(at, length)) + msg[(at + length)..];

    /// <summary>Only letters beside the word make it a part of another one. Digits and other characters don't.</summary>
    private static bool IsWhole(string msg, int at, int length) =>
        (at == 0 || !char.IsLetter(msg[at - 1])) && (at + length == msg.Length || !char.IsLetter(msg[at + length]));

    private static bool HasWhole(string name, string word)
    {
        int at = name.IndexOf(word, StringComparison.OrdinalIgnoreCase);
        while (at >= 0)
        {
            if (IsWhole(name, at, word.Length))
                return true;
            at = name.IndexOf(word, at + 1, StringComparison.OrdinalIgnoreCase);
        }
        return false;
    }

    private static bool HasLooseSpace(string name)
    {
        bool wasSpace = true;
        foreach (char letter in name)
        {
            bool isSpace = char.GetUnicodeCategory(letter) == UnicodeCategory.SpaceSeparator;
            if (isSpace && wasSpace)
                return true;
            wasSpace = isSpace;
        }
        return wasSpace && name.Length > 0;
    }

    private List<string> WordsOf(BanWordType type) => wordList.GetValueOrDefault(type) ?? [];
}
