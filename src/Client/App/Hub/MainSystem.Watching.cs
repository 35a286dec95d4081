using K.ChatPackets;
using K.NetworkPackets;

namespace RuneClash.App;

// Lets the player watch battles of other players.
public sealed partial class MainSystem
{
    /// <summary>Watches a battle of a player whose status is known, such as a friend.</summary>
    /// <param name="_observePrevUI">The window from which the player starts to watch.</param>
    public static void ConnectToGame_ByObserve(UserData.enumPrevUIType _observePrevUI, UserIngameStatus? _ingame, Action? _onConnectFail)
    {
        if (_ingame == null)
        {
            Debug.LogError("Entrance Observer Error");
            return;
        }
        Watch(_observePrevUI, _ingame.serverId, (GAME_TYPE)_ingame.modeId, _ingame.gameId, false, _onConnectFail, SetRoom);

        void SetRoom() =>
            userData.SetObserverRoomInfo(
                _ingame.uid,
                _ingame.fuid,
                _ingame.serverId,
                _ingame.gameId,
                _ingame.friendly != 0,
                resumePlayTimeMs: 0,
                (GAME_TYPE)_ingame.modeId
            );
    }

    /// <summary>Watches a battle that was found by Lumen TV, the game's channel for live battles.</summary>
    public static void ConnectToGame_ByLumenTV(
        UserData.enumPrevUIType _observePrevUI,
        long gameId,
        int serveId,
        long allyUid,
        long enemyUid,
        int modeId,
        int _expandPriorityID,
        int _p1Ranking,
        int _p2Ranking,
        int _p1Rank,
        int _p2Rank,
        Action? _onConnectFail
    )
    {
        Watch(_observePrevUI, serveId, (GAME_TYPE)modeId, gameId, true, _onConnectFail, SetRoom);

        void SetRoom() =>
            userData.SetObserverRoomInfo(
                allyUid,
                enemyUid,
                serveId,
                gameId,
                isFriendlyMatch: false,
                resumePlayTimeMs: 0,
                (GAME_TYPE)modeId,
                isLumenTv: true,
                _expandPriorityID,
                _p1Ranking,
                _p2Ranking,
                _p1Rank,
                _p2Rank
            );
    }

    /// <summary>Ends the search of Lumen TV for a battle.</summary>
    public static void LumenTvBgOff(bool isSuccessMatching)
    {
        if (
            GUIMgr.GetUI<GUIWindow_MatchingLumenTvBg>() is not { } window
            || !window.IsVisible()
            || window.GetUI<MatchingLumenTvBg>() is not { } search
        )
            return;
        if (isSuccessMatching)
        {
            UserData.ObserveRoomInfo room = userData.observeRoom;
            LogManager.SendLog_LumenTVSearchSuccess(room.expandPriorityID, room.p1Ranking, room.p2Ranking, room.p1Rank, room.p2Rank);
            search.MatchingDone(true);
        }
        else
            search.Exit(false);
    }

    private static void Watch(
        UserData.enumPrevUIType from,
        int serverId,
        GAME_TYPE mode,
        long gameId,
        bool isLumenTv,
        Action? onFail,
        Action setRoom
    )
    {
        // This method runs after a reply from the server. With a slow connection the player may be entering another battle by now.
        if (IsBattleComing)
            return;
        userData.observePrevUI = from;
        AllBlockUI(true);
        NetClientForObserve_.onMatchingFail = error =>
        {
            bool isOver = error?._retcode == (int)K.Network.TcpResult.PVPERR_ROOM_REMOVED;
            // lists may still show the battle that is over
            if (isOver)
                TcpUserInfoManager.Instance.ForgetBattle(gameId);
            if (isLumenTv)
                GoOnSearching(isOver);
            else if (isOver)
                ShowCenterToast(StringTable.Get("TXT_SPECTATE_FAIL_OVER"));
            onFail?.Invoke();
        };
        NetClientForObserve_.ConnectToServer(
            serverId,
            () =>
            {
                setRoom();
                NetworkClientForObserve.ObserveJoin(mode, gameId, isLumenTv);
                AllBlockUI(false);
            },
            () =>
            {
                AllBlockUI(false);
                if (isLumenTv)
                    LumenTvBgOff(false);
                onFail?.Invoke();
            }
        );
    }

    /// <summary>Lumen TV searches on if the battle ended before the player could watch it, and stops after other errors.</summary>
    private static void GoOnSearching(bool isOver)
    {
        if (isOver)
            GUIMgr.GetUI<GUIWindow_MatchingLumenTvBg>()?.GetUI<MatchingLumenTvBg>()?.LookOn();
        else
            LumenTvBgOff(false);
    }
}
