/*
 * Reacts to what the battle server sends while a battle loads and runs. Init registers
 * OnRecvPacket with the connection; it sends failed results to OnLineLost and the rest to
 * OnRecord, which picks a case by command number and passes the content to the input queue, the
 * scene or a stored callback. Failures lead to the lobby, to the next watched battle or to a
 * restart, depending on the error, the play mode and whether the client observes. These paths
 * share the game-over state kept in TcpClients: once it is set, a lost line brings no further
 * message.
 */
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Battle;

// Handles the packets of the battle server, from the loading of the battle on.
public sealed partial class GameUserInput
{
    private const float ToastSeconds = 2;

    /// <summary>Name of the connection in log messages.</summary>
    private static string SvrType => Match.IsObserve ? "observe" : "pvp";

    /// <summary>
    /// Tests wasCreated first, so that Instance is read only after the end screen has been created.
    /// </summary>
    private static bool IsEndShown => DisplayDefeat.wasCreated && DisplayDefeat.Instance.IsPlayed;

    /// <summary>
    /// Relies on a packet being present whenever the result is OK. With another result it may be
    /// null, which OnLineLost allows for in its log text.
    /// </summary>
    public void OnRecvPacket(TcpResult result, RecvPacket? packet)
    {
        if (result != TcpResult.OK)
            OnLineLost(result, packet);
        else
            OnRecord(packet!);
    }

    private static void OnLineLost(TcpResult result, RecvPacket? packet)
    {
        TcpClients clients = TcpClients.Instance;
        string details = packet?.ToDebugString() ?? "packet is null";
        if (Match.IsObserve)
        {
            Debug.LogErrorFormat(
                "[E][NET][{0}] result={1}, packet={2}, IsLoadingActive={3}, isShownGameOver={4}",
                SvrType,
                result,
                details,
                MainSystem.IsLoadingActive(),
                IsEndShown
            );
            // A spectator who already sees the end is left there: the loss is only logged, and the
            // connection isn't touched. While something loads, the loss is handled in full even if
            // an end is shown.
            if (IsEndShown && !MainSystem.IsLoadingActive())
                return;
            // Read before OnDisconnnect, so that the answer can't depend on what disconnecting
            // does to this state. The branch for players below keeps the same order.
            bool wasOver = clients.GetIsRecvGameOver(true);
            clients.OnDisconnnect(true);
            if (wasOver)
                return;
            if (Match.PlayMode_ == enumPlayMode.LumenTV)
                ReMatchingWithCenterToast(StringTable.Get("LUMENTV_INGAME_DISCONNECTED_RESEARCHING"));
            else
                GoToLobbyWithPopup(StringTable.Get("SPECTATE_INGAME_DISCONNECTED"), true);
            return;
        }
        Debug.LogErrorFormat("[E][NET][{0}] result={1}, packet={2}", SvrType, result, details);
        bool isOver = clients.GetIsRecvGameOver(false);
        clients.OnDisconnnect(false);
        if (!isOver)
            NetworkClientForGame.RestartGameWithPopup(StringTable.Get("DISCONNECTED_SVR"));
    }

    /// <summary>
    /// Cases with a `when` guard take only content that could be read and has the parts they need.
    /// Otherwise no case matches and the packet is dropped silently, such as a playerlist whose
    /// _retcode isn't 0.
    /// </summary>
    private void OnRecord(RecvPacket packet)
    {
        bool isObserve = Match.IsObserve;
        TcpClients clients = TcpClients.Instance;
        switch ((CmdNo)packet.cmdNo)
        {
            case CmdNo.error:
                // An error packet whose content reads as null is still logged, with code 0.
                OnError(Read<Error>(packet)?._retcode ?? 0, isObserve);
                break;
            case CmdNo.ping:
                clients.OnSendAck(isObserve);
                break;
            case CmdNo.playerlist when Read<PlayerList>(packet) is { _retcode: 0 } list:
                CompareUsers(list);
                break;
            case CmdNo.move when Read<Move>(packet) is { gamePacket: { } command } move:
                // The same queue that Send fills directly in a battle without a server, so
                // commands are executed the same way in both.
                Match.InputQueue_.Push(command);
                TcpNetClientGame.OnRecvPlayingGameTime(move.playtime_msec);
                break;
            case CmdNo.start:
                // The field is cleared before the call. A second start packet therefore does
                // nothing, and a callback that stores a new one doesn't have it erased afterwards.
                // The case doneloading works the same way.
                System.Action? play = playGameFunc;
                playGameFunc = null;
                play?.Invoke();
                break;
            case CmdNo.gameover when Read<GameOver>(packet) is { } over:
                clients.OnReceiveGameOver(isObserve);
                SceneGame.Instance?.OnRecvGameOver(isObserve, over);
                break;
            case CmdNo.emoticon when Read<Emoticon>(packet) is { _emoticon: { } shown }:
                Match.InputQueue_.PushEmoticon(shown);
                break;
            case CmdNo.doneloading:
                System.Action? begin = doneLoadingFunc;
                doneLoadingFunc = null;
                begin?.Invoke();
                break;
            case CmdNo.gamePing when Read<GamePing>(packet) is { } ping:
                clients.OnRecvGamePint(isObserve, ping);
                clients.OnSendGameAck(isObserve, ping);
                break;
            case CmdNo.observerList when Read<ObserverList>(packet) is { } watchers:
                OnWatchers(watchers, isObserve);
                break;
        }
    }

    /// <summary>
    /// Can return null, which is why each caller checks the result with a pattern or `?.`.
    /// </summary>
    private static T? Read<T>(RecvPacket packet)
        where T : class => JsonFields.FromJson<T>(packet.json!);

    /// <summary>
    /// Every code is logged, but only the cases below act on it.
    /// </summary>
    private static void OnError(int code, bool isObserve)
    {
        TcpClients.Instance.GetLogger(isObserve).LogErrorFormat("[E][{0}] error_code:{1}", SvrType, code);
        switch ((TcpResult)code)
        {
            case TcpResult.PVPERR_GAME_FULL:
                GoToLobbyWithPopup(StringTable.Get("TXT_SPECTATE_FAIL_USER_FULL"), isObserve);
                break;
            // The exact opposite of the early return in OnLineLost: a stopped battle is ignored
            // only when its end is shown and nothing loads.
            case TcpResult.PVPERR_GAME_STOPPED when MainSystem.IsLoadingActive() || !IsEndShown:
                if (Match.PlayMode_ == enumPlayMode.LumenTV)
                    ReMatchingWithCenterToast(StringTable.Get("LUMENTV_INGAME_PLAYER_LEAVE"));
                else
                    GoToLobbyWithPopup(StringTable.Get("TXT_SPECTATE_FAIL_GAME_DROP"), isObserve);
                break;
            case TcpResult.PVPERR_NO_SESSION:
                TcpClients.Instance.OnDisconnnect(isObserve);
                NetworkClientForGame.RestartGameWithPopup(StringTable.Get("PLAYED_ELSEWHERE"));
                break;
            case TcpResult.PVPERR_GAME_CANCELED:
                GoToLobbyWithPopup(StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT"), isObserve);
                break;
        }
    }

    /// <summary>
    /// Only reports differences between the server's list and the users of the battle. A newcomer
    /// is just logged, while a missing user brings a toast unless the game is over.
    /// </summary>
    private static void CompareUsers(PlayerList list)
    {
        if (Match.UserManager_.GetNewUserIdList(list).Count > 0)
            Debug.LogError("[E] Join user while playing game...");
        if (Match.UserManager_.GetLeaveUserIdList(list).Count > 0 && !Match.IsGameOver)
            MainSystem.ShowTopToast(StringTable.Get("Leave user..."), false, ToastSeconds);
    }

    private static void OnWatchers(ObserverList watchers, bool isObserve)
    {
        MainSystem.userData.SetObserverList(watchers);
        SceneGame.Instance?.RefreshObserveUserCount();
        // For a player, `isLumenTV` means that his battle is shown on Lumen TV, the channel with live battles. For a spectator it means
        // that he watches this channel, so it doesn't change during the battle.
        UserData.BaseRoomInfo room = MainSystem.userData.gameRoom;
        // Lists can arrive with an unchanged flag. If it goes from false to true, the scene is
        // refreshed once, and further lists with true stop here.
        if (isObserve || room.isLumenTV == watchers.isLumenTv)
            return;
        room.isLumenTV = watchers.isLumenTv;
        SceneGame.Instance?.RefreshLumenTv(watchers.isLumenTv);
    }

    /// <summary>
    /// Shows the text, then leaves the battle. The connection is marked as finished first, so that losing it shows no second message.
    /// </summary>
    private static void GoToLobbyWithPopup(string text, bool isObserve)
    {
        TcpClients.Instance.OnReceiveGameOver(isObserve);
        // the battle that may be loading won't start
        MainSystem.HideLoading();
        MainSystem.ShowPopupOk(
            text,
            () =>
            {
                // The scene is looked up when this callback runs, not when the popup opens. A
                // spectator without a scene, for example because the battle was still loading,
                // goes to the lobby like a player.
                if (isObserve && SceneGame.Instance is { } scene)
                {
                    scene.EndToExit();
                    return;
                }
                MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOutAndSmallIcon);
            },
            StringTable.Get("TXT_NOTICE")
        );
    }

    private static void ReMatchingWithCenterToast(string text)
    {
        TcpClients.Instance.OnReceiveGameOver(true);
        // The player may leave during the toast and be in a battle of his own when it ends.
        SceneGame? watched = SceneGame.Instance;
        // If the remembered scene is gone when the toast ends, OrNone gives null and no search
        // starts.
        MainSystem.ShowCenterToast(text, false, ToastSeconds, () => watched.OrNone()?.SearchNextLumenTv());
    }
}
