namespace RuneClash.Lobby;

/// <summary>
/// Permitted lengths of a player's name, as `BannedWords.Validate` counts them, and the messages about names that are not allowed.
/// </summary>
internal static class NickRule
{
    public const int Least = 2;
    public const int Most = 14;

    /// <returns>Key of the message. Empty if the name is allowed.</returns>
    public static string ComplaintOf(NickInputResult result) =>
        result switch
        {
            NickInputResult.Fail_Length => "TXT_NICKNAME_FAIL_LEN",
            NickInputResult.Fail_Badword => "TXT_NICKNAME_FAIL_BADWORD",
            _ => "",
        };
}
