using System.Text.RegularExpressions;

namespace RuneClash.Sdk;

/// <summary>Keeps data of the player's session and purchases out of reports and away from test programs.</summary>
internal static partial class Secrets
{
    private const int Shown = 6;

    /// <summary>Replaces secret values by stars, for example the word after `password=`.</summary>
    public static string Hide(string text) => Named().Replace(text, "${key}***");

    /// <summary>Shortens a player id for logs. The whole id is private, because the server finds the player's account by it.</summary>
    public static string Shorten(string playerId) => playerId.Length > Shown ? playerId[..Shown] + "…" : playerId;

    /// <summary>Whether a member with this name is secret.</summary>
    public static bool IsOne(string member) => Member().IsMatch(member);

    [GeneratedRegex(
        """(?<key>"?(?:token|password|receipt|signature|secret|sid|otp)\w*"?\s*[:=]\s*"?)[^\s",&}]+""",
        RegexOptions.IgnoreCase
    )]
    private static partial Regex Named();

    [GeneratedRegex("token|password|receipt|signature|secret|^sid$|otp$", RegexOptions.IgnoreCase)]
    private static partial Regex Member();
}
