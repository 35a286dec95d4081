namespace RuneClash.HomeServer;

/// <summary>The accounts can't be opened. The message names the file and what to do.</summary>
public sealed class AccountsUnusable(AccountsTrouble trouble, string path, Exception? reason = null)
    : Exception(Explain(trouble, path, reason), reason)
{
    public AccountsTrouble Trouble => trouble;

    private static string Explain(AccountsTrouble trouble, string path, Exception? reason) =>
        trouble switch
        {
            AccountsTrouble.Held =>
                $"Another server holds the accounts in {path}. End it first, or set \"accounts\" to a folder of its own.",
            AccountsTrouble.Damaged =>
                $"The accounts in {path} can't be read: {reason?.Message} Put the file aside to begin anew, or put a copy in its place.",
            AccountsTrouble.Newer =>
                $"The accounts in {path} belong to a newer version of the game. Start that one, or put the copy in its place that it has kept beside them.",
            AccountsTrouble.Missing =>
                $"The folder of {path} is missing. Connect its disk, make the folder, or set \"accounts\" to the right one.",
            _ => $"The accounts in {path} can't be written: {reason?.Message}",
        };
}
