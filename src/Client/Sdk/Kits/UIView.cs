using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>What becomes of a page.</summary>
public enum UIViewState
{
    OPENED,
    CLOSED,
    FAILED,

    /// <summary>It brought something that waits at the game's server.</summary>
    REWARDED,
}

/// <summary>Opens the platform's own pages over the game, by their numbers.</summary>
public static class UIView
{
    /// <summary>Called once for each state.</summary>
    public delegate void UIViewDelegate(UIViewState state);

    private static readonly Kit Kit = new("UIView", "com.velmora.gantry.VLGUIViewGantry");

    public static void Show(int location, UIViewDelegate? callback) =>
        Kit.Do($"Show: {location}", "vlg_uiview_show", location, Await(callback));

    /// <summary>For kits that open their pages themselves.</summary>
    internal static int Await(UIViewDelegate? callback) =>
        Kit.Await("UIViewCallback", callback, static (call, reply) => call((UIViewState)reply.GetInt("uiviewState")));
}
