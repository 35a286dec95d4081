using System.Text.RegularExpressions;

namespace RuneClash.Sdk;

/// <summary>What neither a report nor a tester may learn of a player's session and purchases.</summary>
internal static partial class Secrets
{
    /// <summary>Values that stand behind such a name become stars.</summary>
    public static string Hide(string text) => Named().Replace(text, "${key}***");

    public static bool IsOne(string member) => Member().IsMatch(member);

    [GeneratedRegex("""(?<key>"?(?:token|password|receipt|signature|secret|sid|otp)\w*"?\s*[:=]\s*"?)[^\s",&}]+""", RegexOptions.IgnoreCase)]
    private static partial Regex Named();

    [GeneratedRegex("token|password|receipt|signature|secret|^sid$|otp$", RegexOptions.IgnoreCase)]
    private static partial Regex Member();
}
