using System.Collections;
using K.NetworkPackets;

namespace RuneClash.App;

/// <summary>
/// Goes from the start of the game to the lobby without any input, and searches for an opponent there. If a battle that the player left is
/// still running, or a new player has to play the first lesson, that comes instead.
/// </summary>
internal static class LiveStart
{
    /// <summary>Runs when the lobby is open. Tests replace it.</summary>
    internal static System.Action InLobby { get; set; } = Search;

    public static void Begin()
    {
        MainSystem.ChangeScene(SceneEnum.Logo, LoadingUI.None);
        MainSystem.Instance!.RunRoutine(GoThrough());
    }

    private static IEnumerator GoThrough()
    {
        while (MainSystem.SceneBase_ is not SceneTitle { IsReady: true })
            yield return null;
        ((SceneTitle)MainSystem.SceneBase_).OnLoginClick();
        while (MainSystem.SceneChanging || MainSystem.SceneBase_ is SceneTitle)
            yield return null;
        if (MainSystem.IsLobby)
            InLobby();
    }

    internal static void Search()
    {
        NetworkClientForMatch match = MainSystem.NetClientForMatch_;
        match.ConnectGameStart(
            GAME_TYPE.pvp,
            DB.Instance.ConfigData.GAME_MODE,
            MainSystem.userData.CurrentDeckIndex,
            () => match.Connect(() => match.RequestDefault(GAME_TYPE.pvp))
        );
    }
}
