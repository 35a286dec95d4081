namespace K.HTTP;

/// <summary>
/// Shows messages about failed requests and notices of the server, and passes on the player's answers. Only one message is open at a time.
/// </summary>
public interface IFailureDialog
{
    bool IsOpen { get; }

    void Tell(string title, string message, string button, Action? done);

    /// <param name="isRefusalBright">Whether to highlight the button for "no". The Enter key presses the highlighted button.</param>
    void Ask(string title, string message, string yes, string no, Action? agreed, Action? refused, bool isRefusalBright = false);
}
