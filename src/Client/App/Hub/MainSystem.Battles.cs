using K.HTTP;

namespace RuneClash.App;

// Tells whether the player is in a battle or about to enter one.
public sealed partial class MainSystem
{
    /// <summary>
    /// Whether a battle is shown, loaded, drafted, found or downloaded for a replay, or scenes are changing. There is only one <see
    /// cref="GameMain"/>, and starting another battle would replace the data of the current one. So check this before you start a battle.
    /// </summary>
    public static bool IsBattleComing =>
        SceneChanging
        || IsGame
        || userData.gameRoom.IsExistRoom
        || MadeLoading is { LeadsOn: true }
        || HttpClient?.HasRequestInQueue(enumCmd.replaydownload) == true
        || (wasCreated && GUIMgr.IsShow<GUIWindow_Draft>());

    /// <summary>The player waits for an opponent in the lobby, in the arena or for a match with a friend or team member.</summary>
    public static bool IsSearching => TeamHelper.isMatching || (wasCreated && (IsLobbySearching || IsArenaSearching));

    private static bool IsLobbySearching => GUIMgr.GetUI<GUIWindow_MainUI>() is { } lobby && lobby.IsMatching();

    private static bool IsArenaSearching =>
        GUIMgr.GetUI<GUIWindow_OutgameModeSystem>() is { } arena && arena.IsVisible() && arena.IsMatching();
}
