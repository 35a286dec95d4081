using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>State of a page of the publisher's platform.</summary>
public enum UIViewState
{
    OPENED,
    CLOSED,
    FAILED,

    /// <summary>The player has got a reward on the page. It arrives in his mailbox in the game.</summary>
    REWARDED,
}

/// <summary>Opens pages of the platform by their numbers.</summary>
public static class UIView
{
    /// <summary>Gets the new state of a page.</summary>
    public delegate void UIViewDelegate(UIViewState state);

    private static readonly Kit Kit = new("UIView", "com.velmora.gantry.VLGUIViewGantry");

    public static void Show(int location, UIViewDelegate? callback) =>
        Kit.Do($"Show: {location}", "vlg_uiview_show", location, Await(callback));

    /// <summary>
    /// Registers a callback for the state of a page. Also used for pages that are not opened by <see cref="Show"/>, such as
    /// <see cref="CommonWebView"/>.
    /// </summary>
    internal static int Await(UIViewDelegate? callback) =>
        Kit.Await("UIViewCallback", callback, static (call, reply) => call((UIViewState)reply.GetInt("uiviewState")));
}
