using K.HTTP;

namespace RuneClash.App;

// Tells whether the player is in a battle or about to enter one.
public sealed partial class MainSystem
{
    /// <summary>
    /// Whether a battle is running or about to start, or scenes are changing. Check this before you start a battle: there is only one
    /// <see cref="GameMain"/>, so a new battle would replace the data of the current one.
    /// </summary>
    public static bool IsBattleComing =>
        SceneChanging
        || IsGame
        || userData.gameRoom.IsExistRoom
        // The loading screen fades in before a battle or a draft.
        || MadeLoading is { LeadsOn: true }
        || HttpClient?.HasRequestInQueue(enumCmd.replaydownload) == true
        || (wasCreated && GUIMgr.IsShow<GUIWindow_Draft>());

    /// <summary>The player waits for an opponent in the lobby, in the arena or from his team.</summary>
    public static bool IsSearching => TeamHelper.isMatching || (wasCreated && (IsLobbySearching || IsArenaSearching));

    /// <summary>
    /// Whether a battle may soon replace the lobby and close its messages: the player has a battle, searches for an opponent or for a battle
    /// to watch, or watches the replay of a draft, which the replay of its battle follows.
    /// </summary>
    public static bool IsBattleNear =>
        IsSearching
        || userData.gameRoom.IsExistRoom
        || (wasCreated && (GUIMgr.IsShow<GUIWindow_Draft>() || GUIMgr.IsShow<GUIWindow_MatchingLumenTvBg>()));

    private static bool IsLobbySearching => GUIMgr.GetUI<GUIWindow_MainUI>() is { } lobby && lobby.IsMatching();

    private static bool IsArenaSearching =>
        GUIMgr.GetUI<GUIWindow_OutgameModeSystem>() is { } arena && arena.IsVisible() && arena.IsMatching();
}
