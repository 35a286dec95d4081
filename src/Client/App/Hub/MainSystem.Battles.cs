using K.HTTP;

namespace RuneClash.App;

// Which battle the player is in, or on his way to.
public sealed partial class MainSystem
{
    /// <summary>
    /// One is on the screen or on its way there: found, fetched to be seen again, drafted or loaded. There is only one match, and whoever set up
    /// another would take this one from under its scene, so every way into a battle asks here before it touches anything.
    /// </summary>
    public static bool IsBattleComing =>
        SceneChanging
        || IsGame
        || userData.gameRoom.IsExistRoom
        || MadeLoading is { LeadsOn: true }
        || HttpClient?.HasRequestInQueue(enumCmd.replaydownload) == true
        || (wasCreated && GUIMgr.IsShow<GUIWindow_Draft>());

    /// <summary>An opponent is sought, from the lobby, the arena or the team's tables.</summary>
    public static bool IsSearching =>
        TeamHelper.isMatching
        || (
            wasCreated
            && (
                GUIMgr.GetUI<GUIWindow_MainUI>() is { } lobby && lobby.IsMatching()
                || GUIMgr.GetUI<GUIWindow_OutgameModeSystem>() is { } arena && arena.IsVisible() && arena.IsMatching()
            )
        );
}
