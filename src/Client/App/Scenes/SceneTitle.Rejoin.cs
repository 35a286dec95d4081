using System.Collections;
using K.NetworkPackets;

namespace RuneClash.App;

// A battle that ran when the game was last closed goes on.
public sealed partial class SceneTitle
{
    public static void OnPvpReJoinMatchingFailed()
    {
        MainSystem.MainUINotLoad = false;
        GoToLobby();
    }

    private IEnumerator Rejoin(GAME_TYPE mode)
    {
        while (isPending)
            yield return null;
        Debug.LogAndBreadCrumb("[Title] gameRoom Reconnect");
        if (mode == GAME_TYPE.pvp)
        {
            ConnectToRoom(mode);
            yield break;
        }
        MainSystem.MainUINotLoad = true;
        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.None, ["ui/lobby/MainUI"], () => ConnectToRoom(mode));
    }

    private static void ConnectToRoom(GAME_TYPE mode)
    {
        NetworkClientForGame battle = MainSystem.NetClientForGame_;
        battle.Init();
        battle.onMatchingFail = static _ => OnPvpReJoinMatchingFailed();
        // the battle goes on, and who signs in once more finds it: in the lobby he would have lost it
        battle.ConnectToServer(MainSystem.userData.gameRoom.pvpServerId, () => battle.ReJoin(mode), MainSystem.Restart);
    }
}
