using System.Globalization;
using System.Text;

namespace RuneClash.Shared;

/// <summary>Treats texts as the same that differ only in the way they were typed.</summary>
public static class Spelling
{
    /// <summary>
    /// Turns full-width letters, ligatures and unusual spaces into the usual characters. U+FFFE is replaced, because <see
    /// cref="string.Normalize()"/> throws on it. Only modified clients send it.
    /// </summary>
    public static string Plain(string text) => text.Replace('\ufffe', '\ufffd').Normalize(NormalizationForm.FormKC);

    /// <summary>Returns true if the text contains the words. Upper and lower case and accents make no difference.</summary>
    public static bool Has(string text, string words) =>
        CultureInfo.InvariantCulture.CompareInfo.IndexOf(
            Plain(text),
            Plain(words),
            CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace
        ) >= 0;
}
