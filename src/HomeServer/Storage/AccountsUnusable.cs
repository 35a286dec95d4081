/*
 * Turns the kind of trouble with the accounts into a message for whoever runs the server.
 * `Explain` runs before the base constructor, so the message is complete from the start, and
 * `reason` is also kept as the inner exception.
 */
namespace RuneClash.HomeServer;

/// <summary>The accounts can't be opened. The message names the file and the reason.</summary>
public sealed class AccountsUnusable(AccountsTrouble trouble, string path, Exception? reason = null)
    : Exception(Explain(trouble, path, reason), reason)
{
    public AccountsTrouble Trouble => trouble;

    /// <summary>
    /// Only `Damaged` and the last case quote `reason`. The last one takes every value without a
    /// case of its own, so a new kind of trouble would be reported as a failed write.
    /// </summary>
    private static string Explain(AccountsTrouble trouble, string path, Exception? reason) =>
        trouble switch
        {
            AccountsTrouble.Held => $"Another server uses the accounts in {path}. End it first, or set \"accounts\" to another folder.",
            AccountsTrouble.Damaged =>
                $"The accounts in {path} can't be read: {reason?.Message} Move the file away to start without accounts, or "
                    + "replace it with a copy.",
            AccountsTrouble.Newer =>
                $"The accounts in {path} belong to a newer version of the game. Start that version, or restore the copy that "
                    + "it has saved beside them.",
            AccountsTrouble.Missing =>
                $"The folder of {path} is missing. Connect its disk, create the folder, or set \"accounts\" to the right one.",
            _ => $"The accounts in {path} can't be written: {reason?.Message}",
        };
}
