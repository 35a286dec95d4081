using System.Text.RegularExpressions;

namespace RuneClash.Sdk;

/// <summary>What neither a report nor a tester may learn of a player's session and purchases.</summary>
internal static partial class Secrets
{
    private const int Shown = 6;

    /// <summary>Values that stand behind such a name become stars.</summary>
    public static string Hide(string text) => Named().Replace(text, "${key}***");

    /// <summary>Enough to tell players apart. Whoever knows the whole id plays as that player.</summary>
    public static string Shorten(string playerId) => playerId.Length > Shown ? playerId[..Shown] + "…" : playerId;

    public static bool IsOne(string member) => Member().IsMatch(member);

    [GeneratedRegex(
        """(?<key>"?(?:token|password|receipt|signature|secret|sid|otp)\w*"?\s*[:=]\s*"?)[^\s",&}]+""",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex Named();

    [GeneratedRegex("token|password|receipt|signature|secret|^sid$|otp$", RegexOptions.IgnoreCase)]
    private static partial Regex Member();
}
