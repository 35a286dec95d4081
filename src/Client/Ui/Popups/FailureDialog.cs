using K.HTTP;

namespace RuneClash.Ui;

/// <summary>
/// Shows the errors and questions of the HTTP client. Their windows have a stack id of their own, by which <see cref="IsOpen"/> finds them.
/// A click outside doesn't close them.
/// </summary>
internal sealed class FailureDialog(GUIMgr windows) : IFailureDialog
{
    private const int StackId = 1;

    /// <summary>Also true while the message waits to open, for example because the screen fades out.</summary>
    public bool IsOpen =>
        windows.IsAlive()
        && (windows.IsInUse(windows.GetUI<GUIWindow_PopupOkCancel>(StackId)) || windows.IsInUse(windows.GetUI<GUIWindow_PopupOk>(StackId)));

    public void Tell(string title, string message, string button, Action? done) =>
        windows.ShowUI<GUIWindow_PopupOk>(
            window =>
            {
                (window.m_IsBackHighPriority, window.IsOutSideClose) = (true, false);
                window.GetUI<PopupOk>()?.Show(message, done, button, title);
            },
            StackId
        );

    public void Ask(string title, string message, string yes, string no, Action? agreed, Action? refused, bool isRefusalBright) =>
        windows.ShowUI<GUIWindow_PopupOkCancel>(
            window =>
            {
                (window.m_IsBackHighPriority, window.IsOutSideClose) = (true, false);
                window.GetUI<PopupOkCancel>()?.Show(title, message, agreed, refused, yes, no, _isCancelBright: isRefusalBright);
            },
            StackId
        );
}
