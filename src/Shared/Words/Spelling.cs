using System.Globalization;
using System.Text;

namespace RuneClash.Shared;

/// <summary>What people take for the same text, whatever keyboard it came from. The home server asks it, too.</summary>
public static class Spelling
{
    /// <summary>Wide letters, joined ones and odd blanks become the usual ones. The sign that no text may hold comes from changed games only.</summary>
    public static string Plain(string text) => text.Replace('\ufffe', '\ufffd').Normalize(NormalizationForm.FormKC);

    /// <summary>Whoever looks for something need not care for capitals and accents.</summary>
    public static bool Has(string text, string words) =>
        CultureInfo.InvariantCulture.CompareInfo.IndexOf(
            Plain(text),
            Plain(words),
            CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace
        ) >= 0;
}
