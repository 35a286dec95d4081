namespace RuneClash.Tests.Moments;

/// <summary>Whatever the lobby can show alone, each in one state, by the name of its demo.</summary>
internal static class LobbyWindows
{
    /// <summary>Nobody walks away from these, or only when the server has answered.</summary>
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
