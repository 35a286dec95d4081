using System.Globalization;
using K;
using K.Utils;
using Orvick;

namespace RuneClash.Media;

/// <summary>
/// All texts in the player's language, by key. When he chooses another language, the game restarts and loads the texts of that language.
/// </summary>
public static partial class StringTable
{
    private static Dictionary<string, string>? stringTable;
    private static enumLanguage lang_;
    private static CultureInfo? ownCulture;

    /// <summary>null until the texts are loaded.</summary>
    public static IReadOnlyDictionary<string, string>? StringTable_ => stringTable;

    /// <summary>Formats numbers and dates in texts.</summary>
    public static CultureInfo culture
    {
        get => ownCulture ?? CultureInfo.CurrentCulture;
        set => ownCulture = value;
    }

    /// <summary>
    /// <see cref="enumLanguage.none"/> until a language was chosen. Setting it removes the texts until <see cref="Load"/> loads those of
    /// the new language.
    /// </summary>
    public static enumLanguage Language_
    {
        get
        {
            if (lang_ == enumLanguage.none)
                lang_ = (enumLanguage)Prefs.GetInt("user_lang", 0);
            return lang_;
        }
        set
        {
            lang_ = value;
            Prefs.SetInt("user_lang", (int)value);
            stringTable = null;
            if (FindLangInfo(value) is { } info)
                VelmoraSDK.SetLanguage(info.velmoraLang);
        }
    }

    /// <summary>Loads the texts, and makes them available to layouts.</summary>
    public static void Initialize()
    {
        Load();
        UILocalizeEx.Texts = static key => Get(key, out string text) ? text : null;
    }

    public static void Load()
    {
        stringTable = Load_Internal(Language_) ?? Load_Internal(enumLanguage.en);
        ownCulture = GetLanguageCulture(Language_);
        // the font has different forms of some characters for Chinese, Japanese and Korean
        UILabel.defaultLanguage = FindLangInfo(Language_)?.cultureName ?? "";
    }

    /// <summary>Returns the key itself if it has no text, and an empty text for null.</summary>
    public static string Get(string? key)
    {
        Get(key, out string text);
        return text;
    }

    public static bool Get(string? key, out string text)
    {
        if (!string.IsNullOrEmpty(key) && stringTable != null && stringTable.TryGetValue(key, out string? found))
        {
            text = found;
            return true;
        }
        text = key ?? "";
        return false;
    }

    public static bool ContainKey(string? key) => Get(key, out _);

    /// <summary>Inserts the arguments into the text. If there is no text, returns the key followed by the arguments.</summary>
    public static string GetFormat(string? key, params object?[] args)
    {
        if (!Get(key, out string text))
            return text + string.Concat(Array.ConvertAll(args, static arg => ", " + arg));
        try
        {
            string filled = string.Format(culture, text, args);
            // avoid two full stops if the last argument is an abbreviation, such as "3 Std."
            return text.EndsWith("}.", StringComparison.Ordinal) && filled.EndsWith("..", StringComparison.Ordinal) ? filled[..^1] : filled;
        }
        catch (FormatException)
        {
            Debug.LogErrorFormat("[StringTable] KEY({0}) : VALUE({1}) needs more than {2} arguments.", key, text, args.Length);
            return text;
        }
    }

    public static string GetNumber(string format, int value) => value.ToString(format, culture);

    public static string GetNumber(string format, long value) => value.ToString(format, culture);

    public static string GetNumber(string format, float value) => value.ToString(format, culture);

    public static string GetNumber(string format, double value) => value.ToString(format, culture);

    /// <summary>
    /// Loads a file of texts. Its first line is a header. In the other lines the first comma separates the key from the text, and nothing
    /// is trimmed.
    /// </summary>
    public static Dictionary<string, string>? Load_Internal(enumLanguage language)
    {
        string text = ResourceManager.LoadTextAsset(Resources.GetLocalizeTable(language));
        if (text == "")
        {
            Debug.LogError("[I] StringTable Load Fail.");
            return null;
        }
        Dictionary<string, string> texts = new(StringComparer.Ordinal);
        bool isHeader = true;
        foreach (ReadOnlySpan<char> ending in text.AsSpan().EnumerateLines())
        {
            ReadOnlySpan<char> line = ending;
            if (line.IsEmpty)
                continue;
            if (isHeader)
            {
                isHeader = false;
                continue;
            }
            int comma = line.IndexOf(',');
            ReadOnlySpan<char> key = comma < 0 ? line : line[..comma];
            ReadOnlySpan<char> value = comma < 0 ? "" : line[(comma + 1)..];
            texts.TryAdd(key.ToString(), value.ToString());
        }
        return texts;
    }
}
