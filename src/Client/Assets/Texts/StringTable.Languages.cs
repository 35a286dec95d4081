/*
 * Links each language of the game to the number the publisher uses for it and to its .NET culture.
 * The table is filled once, during static initialization, and the lookups only read it:
 * GetLanguageCulture asks FindLangInfo, which asks the table. A language without an entry, such as
 * none, gives null and not an exception.
 */
using System.Collections.Generic;
using System.Globalization;

namespace RuneClash.Media;

public static partial class StringTable
{
    /// <summary>The names are also those of the string files.</summary>
    public enum enumLanguage { none, kr, en, ja, tw, it, fr, es, de, pt, ru, tr, th, id, cn }

    /// <param name="velmoraLang">The publisher's number of the language.</param>
    public sealed record LanguageInfo(int velmoraLang, CultureInfo culture);

    /// <summary>
    /// The numbers don't follow the order of the enum, so a cast can't replace the table: en is 2
    /// in the enum but 3 here.
    /// </summary>
    private static readonly Dictionary<enumLanguage, LanguageInfo> langInfoTable = new()
    {
        [enumLanguage.kr] = Info(1, "ko-KR"),
        [enumLanguage.en] = Info(3, "en-US"),
        [enumLanguage.ja] = Info(2, "ja-JP"),
        [enumLanguage.tw] = Info(6, "zh-TW"),
        [enumLanguage.it] = Info(10, "it-IT"),
        [enumLanguage.fr] = Info(9, "fr-FR"),
        [enumLanguage.es] = Info(12, "es-ES"),
        [enumLanguage.de] = Info(11, "de-DE"),
        [enumLanguage.pt] = Info(13, "pt-PT"),
        [enumLanguage.ru] = Info(15, "ru-RU"),
        [enumLanguage.tr] = Info(7, "tr-TR"),
        [enumLanguage.th] = Info(4, "th-TH"),
        [enumLanguage.id] = Info(14, "id-ID"),
        [enumLanguage.cn] = Info(5, "zh-CN"),
    };

    public static LanguageInfo? FindLangInfo(enumLanguage language) => langInfoTable.GetValueOrDefault(language);

    public static CultureInfo? GetLanguageCulture(enumLanguage language) => FindLangInfo(language)?.culture;

    /// <summary>
    /// GetCultureInfo returns a cached, read-only culture. A name that it rejects throws during
    /// static initialization, which makes the whole class unusable.
    /// </summary>
    private static LanguageInfo Info(int velmoraLang, string culture) => new(velmoraLang, CultureInfo.GetCultureInfo(culture));
}
