namespace K.HTTP;

/// <summary>Tells the player what went wrong with a request, and hears what he wants. One message at a time.</summary>
public interface IFailureDialog
{
    bool IsOpen { get; }

    void Tell(string title, string message, string button, Action? done);

    /// <param name="isRefusalBright">Whoever presses Enter in haste refuses, as with the back key.</param>
    void Ask(string title, string message, string yes, string no, Action? agreed, Action? refused, bool isRefusalBright = false);
}
