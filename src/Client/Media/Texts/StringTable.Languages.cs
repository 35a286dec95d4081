using System.Globalization;
using K;
using RuneClash.App;
using VelmoraS;

namespace RuneClash.Media;

// The languages of the game, and the choice of one when the game starts for the first time.
public static partial class StringTable
{
    /// <summary>The languages of the game. The folders with their texts in <c>content/strings</c> have the same names.</summary>
    public enum enumLanguage
    {
        none,
        kr,
        en,
        ja,
        tw,
        it,
        fr,
        es,
        de,
        pt,
        ru,
        tr,
        th,
        id,
        cn,
    }

    /// <param name="velmoraLang">The number that the publisher's platform uses for the language.</param>
    public sealed record LanguageInfo(Language velmoraLang, string cultureName)
    {
        public CultureInfo culture => CultureInfo.GetCultureInfo(cultureName);
    }

    private static readonly Dictionary<enumLanguage, LanguageInfo> langInfoTable = new()
    {
        [enumLanguage.kr] = new(Language.Korean, "ko-KR"),
        [enumLanguage.en] = new(Language.English, "en-US"),
        [enumLanguage.ja] = new(Language.Japanese, "ja-JP"),
        [enumLanguage.tw] = new(Language.TraditionalChinese, "zh-TW"),
        [enumLanguage.it] = new(Language.Italian, "it-IT"),
        [enumLanguage.fr] = new(Language.French, "fr-FR"),
        [enumLanguage.es] = new(Language.Spanish, "es-ES"),
        [enumLanguage.de] = new(Language.German, "de-DE"),
        [enumLanguage.pt] = new(Language.Portuguese, "pt-BR"),
        [enumLanguage.ru] = new(Language.Russian, "ru-RU"),
        [enumLanguage.tr] = new(Language.Turkish, "tr-TR"),
        [enumLanguage.th] = new(Language.Thai, "th-TH"),
        [enumLanguage.id] = new(Language.Indonesian, "id-ID"),
        [enumLanguage.cn] = new(Language.SimplifiedChinese, "zh-CN"),
    };

    private static LanguageSupport? languageSupport;

    /// <summary>The languages that this build offers, in the order of <c>language_support.json</c>.</summary>
    private static List<string> Offered => languageSupport?.GetLanguageList(NativePlugin.instance.GetBuildTarget()) ?? [];

    public static LanguageInfo? FindLangInfo(enumLanguage language) => langInfoTable.GetValueOrDefault(language);

    public static CultureInfo? GetLanguageCulture(enumLanguage language) => FindLangInfo(language)?.culture;

    public static void LoadLanguageSupport()
    {
        if (
            languageSupport != null
            || ResourceManager.LoadFromJsonTextAsset<LanguageSupport>("string/language_support.json") is not { } read
        )
            return;
        read.Init();
        languageSupport = read;
    }

    public static bool IsSupport(enumLanguage language) => Offered.Contains(language.ToString());

    /// <summary>The language of the operating system. English if the game does not know that language.</summary>
    public static Language GetSystemLanguage() => GetSystemLanguage(CultureInfo.CurrentUICulture);

    internal static Language GetSystemLanguage(CultureInfo device)
    {
        if (device.TwoLetterISOLanguageName == "zh")
            return IsTraditional(device) ? Language.TraditionalChinese : Language.SimplifiedChinese;
        foreach (LanguageInfo info in langInfoTable.Values)
            if (info.cultureName.AsSpan(0, 2).SequenceEqual(device.TwoLetterISOLanguageName))
                return info.velmoraLang;
        return Language.English;
    }

    /// <summary>
    /// Converts the number that the publisher's platform uses for a language to a language of the game. English if this build does not
    /// offer the language.
    /// </summary>
    public static enumLanguage GetDefaultLanguage(Language language)
    {
        foreach (string name in Offered)
            if (Enum.TryParse(name, out enumLanguage offered) && FindLangInfo(offered)?.velmoraLang == language)
                return offered;
        return enumLanguage.en;
    }

    /// <summary>Loads the texts when the game starts. If no language is stored yet, selects that of the operating system.</summary>
    public static void InitializeFirst()
    {
        LoadLanguageSupport();
        if (FindLangInfo(Language_) == null)
            Language_ = GetDefaultLanguage(GetSystemLanguage());
        Initialize();
    }

    private static bool IsTraditional(CultureInfo device) =>
        device.Name.Contains("Hant", StringComparison.OrdinalIgnoreCase)
        || device.Name.EndsWith("-TW", StringComparison.Ordinal)
        || device.Name.EndsWith("-HK", StringComparison.Ordinal)
        || device.Name.EndsWith("-MO", StringComparison.Ordinal);
}
