using K.Template;

namespace RuneClash.Media;

/// <summary>Creates and parses the links with which players invite each other.</summary>
public sealed class ShareLink : Singleton<ShareLink>
{
    public enum LinkType
    {
        None,
        FriendInvite,
        TeamInvite,
    }

    public abstract record ParseData(LinkType linkType, string tag, string token);

    public sealed record ParseFriendInvite(string tag, string token) : ParseData(LinkType.FriendInvite, tag, token);

    public sealed record ParseFriendTeam(string tag, string token) : ParseData(LinkType.TeamInvite, tag, token);

    /// <param name="baseAddress">Address at which the links of this game begin.</param>
    public static string FriendInvite(string baseAddress, string tag, string token) =>
        $"{StringTable.Get("TXT_LINK_FRIEND")}\n{baseAddress}/friend?cmd=friend&{ArgumentsOf(tag, token)}";

    /// <summary>A text with a link to a team. One player can join with the link even if the team is private.</summary>
    public static string TeamInvite(string baseAddress, string tag, string token) =>
        $"{StringTable.Get("TXT_LINK_TEAM")}\n{baseAddress}/team?cmd=team&{ArgumentsOf(tag, token)}";

    /// <returns>null for any other link.</returns>
    public static ParseData? ParseLink(string url)
    {
        string tag = Uri.UnescapeDataString(QueryParam(url, "tag="));
        string token = Uri.UnescapeDataString(QueryParam(url, "token="));
        if (url.Contains("cmd=friend", StringComparison.Ordinal))
            return new ParseFriendInvite(tag, token);
        return url.Contains("cmd=team", StringComparison.Ordinal) ? new ParseFriendTeam(tag, token) : null;
    }

    /// <summary>The text after the key, up to the next "&amp;" or the end. Empty without the key.</summary>
    public static string QueryParam(string argsString, string key)
    {
        int start = argsString.IndexOf(key, StringComparison.Ordinal);
        if (start < 0)
            return "";
        int end = argsString.IndexOf('&', start);
        start += key.Length;
        return end < 0 ? argsString[start..] : argsString[start..Math.Max(start, end)];
    }

    public static string GetLanguage() =>
        StringTable.Language_ switch
        {
            StringTable.enumLanguage.kr => "ko",
            StringTable.enumLanguage.none => "en",
            var language => Enum.IsDefined(language) ? language.ToString() : "en",
        };

    private static string ArgumentsOf(string tag, string token) =>
        $"tag={Uri.EscapeDataString(tag)}&token={Uri.EscapeDataString(token)}&ln={GetLanguage()}";
}
