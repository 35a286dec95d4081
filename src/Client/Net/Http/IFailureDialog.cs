namespace K.HTTP;

/// <summary>Tells the player what went wrong with a request, and hears what he wants. One message at a time.</summary>
public interface IFailureDialog
{
    bool IsOpen { get; }

    void Tell(string title, string message, string button, Action? done);

    void Ask(string title, string message, string yes, string no, Action? agreed, Action? refused);
}
