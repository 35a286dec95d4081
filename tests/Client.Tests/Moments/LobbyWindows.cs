namespace RuneClash.Tests.Moments;

/// <summary>The demos in the namespace of the lobby, and the windows that some tests don't try to leave.</summary>
internal static class LobbyWindows
{
    /// <summary>
    /// Windows that the back button doesn't always close at once, for example because the player must choose something first. `HasteTests`
    /// and `CoveredTests` don't try to leave them.
    /// </summary>
    public static Type[] Held { get; } =
    [
        typeof(GUIWindow_Draft),
        typeof(GUIWindow_PopupFullscreenVideo),
        typeof(GUIWindow_PopupSelectRewardList),
        typeof(GUIWindow_SealedDeckEditor),
        typeof(GUIWindow_RankSeasonReward),
        typeof(GUIWindow_TeamMissionRewardPopup),
    ];

    public static KeyValuePair<string, Action>[] All { get; } =
    [.. Demos.All.Where(static demo => demo.Value.Method.DeclaringType!.Namespace == typeof(LobbyDemos).Namespace)];
}
