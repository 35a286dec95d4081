using K.ChatPackets;
using K.NetworkPackets;

namespace RuneClash.App;

// Into the battles of others.
public sealed partial class MainSystem
{
    /// <summary>A battle of somebody whom the player knows.</summary>
    /// <param name="_observePrevUI">Where the viewer goes afterwards.</param>
    public static void ConnectToGame_ByObserve(UserData.enumPrevUIType _observePrevUI, UserIngameStatus? _ingame, Action? _onConnectFail)
    {
        if (_ingame == null)
        {
            Debug.LogError("Entrance Observer Error");
            return;
        }
        Watch(
            _observePrevUI,
            _ingame.serverId,
            (GAME_TYPE)_ingame.modeId,
            _ingame.gameId,
            false,
            _onConnectFail,
            () =>
                userData.SetObserverRoomInfo(
                    _ingame.uid,
                    _ingame.fuid,
                    _ingame.serverId,
                    _ingame.gameId,
                    _ingame.friendly != 0,
                    0,
                    (GAME_TYPE)_ingame.modeId
                )
        );
    }

    /// <summary>The battle that the channel proposes.</summary>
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
    ) =>
        Watch(
            _observePrevUI,
            serveId,
            (GAME_TYPE)modeId,
            gameId,
            true,
            _onConnectFail,
            () =>
                userData.SetObserverRoomInfo(
                    allyUid,
                    enemyUid,
                    serveId,
                    gameId,
                    false,
                    0,
                    (GAME_TYPE)modeId,
                    true,
                    _expandPriorityID,
                    _p1Ranking,
                    _p2Ranking,
                    _p1Rank,
                    _p2Rank
                )
        );

    /// <summary>The search for a battle to watch has ended.</summary>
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
        // on a slow line an answer may come when the player is on his way already
        if (IsBattleComing)
            return;
        userData.observePrevUI = from;
        AllBlockUI(true);
        NetClientForObserve_.onMatchingFail = error =>
        {
            bool isOver = error?._retcode == (int)K.Network.TcpResult.PVPERR_ROOM_REMOVED;
            // the lists in which it stands may not know it yet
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

    /// <summary>A battle that ended before anybody came to see it is no reason to stop looking.</summary>
    private static void GoOnSearching(bool isOver)
    {
        if (isOver)
            GUIMgr.GetUI<GUIWindow_MatchingLumenTvBg>()?.GetUI<MatchingLumenTvBg>()?.LookOn();
        else
            LumenTvBgOff(false);
    }
}
