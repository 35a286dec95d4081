using System.Globalization;
using K;
using K.Template;

namespace RuneClash.Media;

public enum BanWordType
{
    /// <summary>Not allowed inside names.</summary>
    Id,

    /// <summary>Masked anywhere in a text.</summary>
    Chat_LogicA,

    /// <summary>Masked as whole words.</summary>
    Chat_LogicB,
}

public enum NickInputResult { Ok, Fail_Length, Fail_Badword }

/// <summary>Judges the names that players choose, and masks what others wrote. Lists belong to the player's language.</summary>
public sealed class BanWordData : Singleton<BanWordData>
{
    /// <summary>Written without blanks, so there are no whole words to look for.</summary>
    private static readonly string[] AsiaCountries = ["KR", "JA", "CN", "TW", "TH"];

    private readonly Dictionary<BanWordType, List<string>> wordList = [];

    public static bool Initialize()
    {
        string country = GetCountry();
        Instance.Load(
            $"string/bad_ids/ID_LogicA_{country}.csv",
            $"string/bad_ids/CHAT_LogicA_{country}.csv",
            IsAsiaCountry(country) ? "" : $"string/bad_ids/CHAT_LogicB_{country}.csv");
        return true;
    }

    public static string GetCountry() => StringTable.Language_.ToString().ToUpperInvariant();

    public static bool IsAsiaCountry(string? country) => Array.IndexOf(AsiaCountries, country) >= 0;

    /// <summary>A missing file leaves its list empty.</summary>
    public void Load(string idPath, string chatLogicAPath, string chatLogicBPath)
    {
        wordList.Clear();
        Read(BanWordType.Id, idPath);
        Read(BanWordType.Chat_LogicA, chatLogicAPath);
        Read(BanWordType.Chat_LogicB, chatLogicBPath);
    }

    /// <summary>Words that their own mask would match again are refused.</summary>
    public void AddWord(BanWordType type, params IEnumerable<string> words)
    {
        List<string> own = wordList.TryGetValue(type, out List<string>? known) ? known : wordList[type] = [];
        foreach (string word in words)
            if (word.AsSpan().Trim("* ").Length > 0)
                own.Add(word);
    }

    public bool IsBadName(string name) => WordsOf(BanWordType.Id).Exists(word => name.Contains(word, StringComparison.OrdinalIgnoreCase));

    /// <param name="byteMin">Least number of characters.</param>
    /// <param name="byteMax">Most room: Latin letters and digits take one, all other letters two.</param>
    public NickInputResult Validate(string nickname, int byteMin, int byteMax)
    {
        if (IsBadName(nickname))
            return NickInputResult.Fail_Badword;
        int weight = 0;
        foreach (char letter in nickname)
        {
            int own = char.GetUnicodeCategory(letter) switch
            {
                UnicodeCategory.UppercaseLetter or UnicodeCategory.LowercaseLetter or UnicodeCategory.DecimalDigitNumber or UnicodeCategory.SpaceSeparator => 1,
                UnicodeCategory.OtherLetter or UnicodeCategory.NonSpacingMark when CheckKoreanCharacter(letter) => 2,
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

    /// <summary>Parts of a syllable are no name.</summary>
    public static bool CheckKoreanCharacter(char c) => c is not (>= 'ㄱ' and <= 'ㅣ');

    public static string GetReplaceWord(string word) => string.Create(word.Length, word, static (mask, from) =>
    {
        for (int i = 0; i < mask.Length; i++)
            mask[i] = from[i] == ' ' ? ' ' : '*';
    });

    public string Filter(string msg)
    {
        foreach (string word in WordsOf(BanWordType.Chat_LogicA))
            for (int at; (at = msg.IndexOf(word, StringComparison.OrdinalIgnoreCase)) >= 0;)
                msg = Mask(msg, at, word.Length);
        if (IsAsiaCountry(GetCountry()))
            return msg;
        foreach (string word in WordsOf(BanWordType.Chat_LogicB))
            for (int at; (at = msg.IndexOf(word, StringComparison.OrdinalIgnoreCase)) >= 0 && IsWhole(msg, at, word.Length);)
                msg = Mask(msg, at, word.Length);
        return msg;
    }

    private static string Mask(string msg, int at, int length) => msg[..at] + GetReplaceWord(msg.Substring(at, length)) + msg[(at + length)..];

    private static bool IsWhole(string msg, int at, int length) =>
        (at == 0 || msg[at - 1] == ' ') && (at + length == msg.Length || msg[at + length] == ' ');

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

    private void Read(BanWordType type, string path)
    {
        if (path != "" && ResourceManager.Load<Gantry.TextAsset>(path, allowNotFound: true) is { } file)
            AddWord(type, file.Text.Split([',', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries));
    }
}
