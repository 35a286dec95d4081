using System.Collections;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.App;

// A battle that ran when the game was last closed goes on.
public sealed partial class SceneTitle
{
    /// <summary>The battle to which the player didn't get through the last time.</summary>
    private static long missedBattle;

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
        battle.onMatchingFail = static error =>
        {
            // it has ended since he signed in, and what it brought him comes only with the next time
            if (error is { _retcode: (int)TcpResult.PVPERR_ROOM_REMOVED })
                MainSystem.userData.isExpired = true;
            OnPvpReJoinMatchingFailed();
        };
        UserData.GameRoomInfo room = MainSystem.userData.gameRoom;
        // by the time that he has read of it the room is forgotten
        long battleId = room.gameId;
        battle.ConnectToServer(
            room.pvpServerId,
            () =>
            {
                missedBattle = 0;
                battle.ReJoin(mode);
            },
            () => Miss(battleId)
        );
    }

    /// <summary>The battle goes on, and who signs in once more finds it: in the lobby he would have lost it. But when he misses it again, only that leads on.</summary>
    private static void Miss(long battleId)
    {
        if (missedBattle == battleId)
        {
            OnPvpReJoinMatchingFailed();
            return;
        }
        missedBattle = battleId;
        MainSystem.Restart();
    }
}
