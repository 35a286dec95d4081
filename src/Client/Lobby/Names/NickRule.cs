namespace RuneClash.Lobby;

/// <summary>How long a name may be, and what the player reads when it won't do.</summary>
internal static class NickRule
{
    public const int Least = 2;
    public const int Most = 14;

    /// <returns>Key of the text; empty when the name is fine.</returns>
    public static string ComplaintOf(NickInputResult result) =>
        result switch
        {
            NickInputResult.Fail_Length => "TXT_NICKNAME_FAIL_LEN",
            NickInputResult.Fail_Badword => "TXT_NICKNAME_FAIL_BADWORD",
            _ => "",
        };
}
