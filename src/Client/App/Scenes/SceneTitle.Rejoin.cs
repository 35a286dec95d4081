using System.Collections;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.App;

// Returns to a battle that is still running.
public sealed partial class SceneTitle
{
    /// <summary>Id of the battle to which the last attempt to connect failed, or 0.</summary>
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
            // The battle has ended since the player signed in. With `isExpired` the change to the lobby signs him in again, which brings
            // the rewards.
            if (error is { _retcode: (int)TcpResult.PVPERR_ROOM_REMOVED })
                MainSystem.userData.isExpired = true;
            OnPvpReJoinMatchingFailed();
        };
        UserData.GameRoomInfo room = MainSystem.userData.gameRoom;
        // Keep the id, because the room is cleared before OnConnectionFailed runs.
        long battleId = room.gameId;
        battle.ConnectToServer(
            room.pvpServerId,
            () =>
            {
                missedBattle = 0;
                battle.ReJoin(mode);
            },
            () => OnConnectionFailed(battleId)
        );
    }

    /// <summary>
    /// Called when the connection to the battle failed. The first time, the game restarts and tries again after the login, because the
    /// player can't return to the battle from the lobby. If the connection fails again, the player goes to the lobby.
    /// </summary>
    private static void OnConnectionFailed(long battleId)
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
