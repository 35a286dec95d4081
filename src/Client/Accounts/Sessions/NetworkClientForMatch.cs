/*
 * Finds a battle in two stages. ConnectGameStart reports the deck over HTTP and then runs the
 * caller's action; Connect picks a match server, opens the shared Line and runs ConnectedAction,
 * after which one of the Request methods can be sent. Answers arrive in OnRecvPacket, which hands
 * a found match to NetworkClientForGame through EnterRoom, or to MainSystem when the player
 * watches Lumen TV. The search field ties these asynchronous steps together: each callback
 * compares it with the object it started with and gives up if they differ.
 */
using K.HTTP;
using K.MatchPackets;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// Searches for an opponent or for a battle to watch at the match server, and then connects to the battle server. Tells all visible <see
/// cref="IMatchingScreen"/>s about the search.
/// </summary>
public sealed class NetworkClientForMatch
{
    private const float ConnectTimeout = 5;
    private const float FoundToastSeconds = 1;

    /// <summary>Number by which <see cref="CloseWaitPopup"/> finds the popup that shows the search if no window does.</summary>
    private const int WaitPopupStack = 3;

    /// <summary>
    /// Read by ConnectionFailPopup to tell a search for a battle to watch from a search for an
    /// opponent. The Request methods set it before they look at the connection, and
    /// DisconnectToMatchServer leaves it as it is.
    /// </summary>
    private enumMatchRequest lastMatchRequest;

    /// <summary>Identifies the running search. null without one. Replies that belong to an earlier search are ignored.</summary>
    private object? search;

    /// <summary>
    /// Runs once the connection stands and is expected to send the request. Connect replaces it and
    /// Init clears it; if it is null at that moment, OnConnected reports a failure.
    /// </summary>
    private Action? ConnectedAction { get; set; }

    public enum enumMatchRequest
    {
        None = 0,
        Default = 1,
        Friendly = 2,
        LumenTv = 3,
    }

    public bool IsConnected => Line.IsConnectedSocket();

    private static TcpNetClientMatch Line => TcpClients.Instance.match;

    /// <summary>
    /// A lazy query: each loop over it looks up the visible windows again, so a loop body that
    /// opens or closes windows needs a copy, as in AskForDeck.
    /// </summary>
    private static IEnumerable<IMatchingScreen> Screens =>
        MainSystem
            .GUIMgr.Obj.All<GUIWindow>()
            .Where(static window => window.IsVisible())
            .SelectMany(static window => window.Obj.All<IMatchingScreen>());

    /// <summary>
    /// Tells the server with which deck the player fights next, and starts the search. If another battle is about to begin, ends any search
    /// instead. Without a login, starts a battle against an AI player.
    /// </summary>
    /// <param name="_ConnectGameStartAction">Connects to the match server and sends the request.</param>
    public void ConnectGameStart(GAME_TYPE modeType, enumGameMode _gameRule, int deckNo, Action _ConnectGameStartAction)
    {
        // Neither this exit nor the next one calls _ConnectGameStartAction, so a caller can't rely
        // on it being run.
        if (!MainSystem.userData.IsLogined)
        {
            AiBattle.Next();
            return;
        }
        if (MainSystem.IsBattleComing)
        {
            DisconnectToMatchServer(false);
            return;
        }
        lastMatchRequest = enumMatchRequest.None;
        // A fresh object serves as the token, since only its identity counts. If the player starts
        // search A, cancels and starts search B, the late reply to A still holds A's object,
        // differs from the field and is dropped.
        object thisSearch = search = new();
        ConnectWaitPopup(modeType);
        MainSystem.ReadLoadingAhead();
        GameStartRequest request = new()
        {
            modeId = (int)modeType,
            gameRule = (int)_gameRule,
            deckNo = deckNo,
            replayListStartTimestamp = MainSystem.userData.GetOlderReplayHeaderTimeStamp(),
        };
        MainSystem.HttpClient?.send<GameStartResponse>(
            request,
            reply =>
            {
                if (search != thisSearch)
                    return true;
                // Only this error stops the search here. Replies with other error values go on to
                // connect like a success.
                if (reply._error != (int)Result.CHANGE_MODE_DECK_POOL)
                {
                    _ConnectGameStartAction();
                    return true;
                }
                // Ends the search before the popup opens, so nothing continues behind it. The
                // screens hear of the deck reset only when the player confirms and AskForDeck
                // runs.
                CancelMatchingUI();
                MainSystem.ShowPopupOk(StringTable.Get("TXT_ARENA_DECK_RESET"), AskForDeck, StringTable.Get("TXT_NOTICE"));
                return true;
            },
            _ =>
            {
                // An earlier request that ends here must not close the display of a newer search.
                if (search == thisSearch)
                    CancelMatchingUI();
            }
        );
    }

    public void Connect(Action _ConnectedAction)
    {
        ConnectedAction = _ConnectedAction;
        // Keeps the token that ConnectGameStart created, or makes one if Connect is called on its
        // own. Without one, thisSearch would be null, and a server found after a cancel, which
        // also leaves null, would pass the check below.
        object thisSearch = search ??= new();
        // Calls back at once if a server is already selected, otherwise only after the ping test.
        TcpServerSelector.Instance.GetSelectedMatchingServer(
            (success, server) =>
            {
                // CancelMatchingUI does not stop the ping test, so its result can still arrive
                // after the player gave up.
                if (search != thisSearch)
                    return;
                if (!success)
                {
                    // The search stays active until the player confirms this message, because
                    // CancelMatchingUI runs as the action of the button.
                    MainSystem.ShowPopupOk(StringTable.Get("TXT_MATCH_SVR_NOTFOUND"), CancelMatchingUI);
                    return;
                }
                // Handler, address and ping limit are set before ConnectAsync, so they are in
                // place when the first packet comes. The server is not null here, because success
                // is reported only with a server that answered.
                Line.on_RecvPacket = OnRecvPacket;
                Line.SetServer(server!.host, server.port, server.name);
                Line.SetPingTimeOut(MainSystem.Manifest_.match_pingtimeout_ms);
                Line.ConnectAsync(ConnectTimeout, OnConnected);
            }
        );
    }

    public void RequestDefault(GAME_TYPE gameType)
    {
        lastMatchRequest = enumMatchRequest.Default;
        if (IsConnected)
            Line.Request(gameType);
        else
            ConnectionFailPopup(TcpResult.Fail_NotConnected);
    }

    public void RequestFriendly(long fuid, bool isHost)
    {
        // A missing connection gets its own code, Fail_NotConnected2, which sets this case apart
        // from the other two requests in the log. Players see the same text as after
        // RequestDefault.
        lastMatchRequest = enumMatchRequest.Friendly;
        if (IsConnected)
            Line.Request_Friendly(fuid, isHost);
        else
            ConnectionFailPopup(TcpResult.Fail_NotConnected2);
    }

    public void RequestLumenTv(enumCardColor hrColor)
    {
        // Has to come before the connection check: with this value ConnectionFailPopup shows the
        // text for watching and leaves the screens alone until the player confirms.
        lastMatchRequest = enumMatchRequest.LumenTv;
        if (IsConnected)
            Line.Request_LumenTv(hrColor);
        else
            ConnectionFailPopup(TcpResult.Fail_NotConnected);
    }

    /// <param name="ignoreMatchingUI">True leaves the screens as they are, for example because a battle begins.</param>
    public void DisconnectToMatchServer(bool ignoreMatchingUI)
    {
        // Clearing the token first makes HTTP and ping replies that are still under way fail their
        // comparison.
        search = null;
        if (!ignoreMatchingUI)
            CancelMatchingUI();
        // The handler is removed before Disconnect, so that closing the line on purpose is not
        // taken for a lost connection and shown as an error.
        Line.on_RecvPacket = null;
        Line.Disconnect();
        // Drops the callers waiting for a ping test. If one was running, no server is selected
        // yet, and the next Connect starts a new test.
        TcpServerSelector.StopSelectedMatchingServer();
    }

    /// <summary>
    /// Ends a running search, for example because another battle begins. A match that was found now would replace that battle.
    /// </summary>
    public void GiveWay()
    {
        // Once a match was found, the token is already null, so this does not disturb the battle
        // that is being entered.
        if (search != null)
            DisconnectToMatchServer(false);
    }

    /// <summary>
    /// Resets the display and invalidates pending replies, but leaves the connection open. Use
    /// DisconnectToMatchServer to close that as well.
    /// </summary>
    public void CancelMatchingUI()
    {
        search = null;
        CloseWaitPopup();
        foreach (IMatchingScreen screen in Screens)
            screen.AllUnsetMatchingUI();
        FriendlyMatchManager.IsMaster = false;
    }

    /// <summary>Forgets an earlier search.</summary>
    public void Init() => (ConnectedAction, search) = (null, null);

    public void OnRecvPacket(TcpResult result, RecvPacket? p)
    {
        if (result != TcpResult.OK)
        {
            // Only Fail_Unknown and the values from Fail_DisconnectedFromServer upwards end the
            // search with a message. Other failures are just logged, and the search goes on.
            if (result is TcpResult.Fail_Unknown or >= TcpResult.Fail_DisconnectedFromServer)
                ConnectionFailPopup(result);
            Debug.LogWarningFormat("[E] [Match] result = {0}, packet={1}", result, p?.ToDebugString() ?? "packet is null");
            return;
        }
        // Each case needs both the command and a readable packet with the expected _retcode. For
        // example, Made with _retcode 7 matches no case and ends in default, where it is parsed
        // again as a plain Command; that works, so it is dropped without a log entry.
        switch ((MatchCmdNo)p!.cmdNo)
        {
            case MatchCmdNo.Error when Read<MatchError>(p) is { _retcode: not 0 } error:
                OnError(error);
                break;
            case MatchCmdNo.Ping when Read<MatchPing>(p) is { _retcode: 0 }:
                Line.SendAck();
                break;
            case MatchCmdNo.Made when Read<MatchMade>(p) is { _retcode: 0 } made:
                MeetPlayer(made);
                break;
            case MatchCmdNo.MadeAI when Read<MatchMadeAI>(p) is { _retcode: 0 } made:
                MeetComputer(made);
                break;
            case MatchCmdNo.WaitTime when Read<MatchWaitTime>(p) is { _retcode: 0 } wait:
                foreach (IMatchingScreen screen in Screens)
                    screen.SetBattleEntryWaitTime(wait.t);
                MainSystem.LogManager.TellMatchingServer(wait.population);
                break;
            case MatchCmdNo.LumenTvMade when Read<LumenTvMatchMade>(p) is { _retcode: 0 } made:
                SetBattleCancelBtnToGray();
                MainSystem.ConnectToGame_ByLumenTV(
                    UserData.enumPrevUIType.lumenTV,
                    made.gameId,
                    made.serverId,
                    made.uid,
                    made.opponentUid,
                    made.modeId,
                    made.expandPriorityId,
                    made.player1Ranking,
                    made.player2Ranking,
                    made.player1Rank,
                    made.player2Rank,
                    _onConnectFail: null
                );
                // True keeps the cancel buttons gray, since the player is on the way into the
                // battle and only the match connection has to go.
                DisconnectToMatchServer(true);
                break;
            default:
                if (Read<K.MatchPackets.Command>(p) == null)
                    Debug.LogError("[E] [Match] OnRecvPacket : Packet json parsing error");
                break;
        }
    }

    private static T? Read<T>(RecvPacket p)
        where T : class => JsonFields.FromJson<T>(p.json!);

    private static void AskForDeck()
    {
        // The copy lets OnDeckReset open or close windows without disturbing the loop.
        foreach (IMatchingScreen screen in Screens.ToArray())
            screen.OnDeckReset();
    }

    private static void SetBattleCancelBtnToGray()
    {
        CloseWaitPopup();
        foreach (IMatchingScreen screen in Screens)
            screen.SetMatchingCancelBtnToGray();
    }

    /// <summary>Tells all visible matching screens that the search begins. If there are none, a popup shows it.</summary>
    private void ConnectWaitPopup(GAME_TYPE modeType)
    {
        bool isShown = false;
        foreach (IMatchingScreen screen in Screens)
        {
            isShown = true;
            screen.OnSetBattleButton(modeType, true);
            screen.SetProduceStart();
        }
        // The button ends the whole search with its connection, not only the popup.
        if (!isShown)
            ShowPopup(StringTable.Get("TXT_MATCHING_MSG"), () => DisconnectToMatchServer(false), "BTN_CANCEL", stackId: WaitPopupStack);
    }

    private static void CloseWaitPopup() => MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>(WaitPopupStack));

    private void OnConnected(TcpResult result)
    {
        // A connection without an action counts as a failure, because no request would be sent and
        // the player would wait for nothing.
        if (result == TcpResult.OK && ConnectedAction != null)
            ConnectedAction();
        else
            ConnectionFailPopup(result == TcpResult.OK ? TcpResult.Fail_UnRegistConnectCallback : result);
    }

    /// <summary>
    /// Handles an error of the match server. Usually ends the search before it shows a message: the end of a search for Lumen TV can change
    /// the scene, which would close the message.
    /// </summary>
    private void OnError(MatchError error)
    {
        switch ((TcpResult)error._retcode)
        {
            case TcpResult.MATCHERR_INVALID_BUNDLE_VERSION:
                // The search is not ended first, as the restart follows when the player confirms.
                // An expired session, below, restarts at once without a message.
                ShowPopup(StringTable.Get("BUNDLE_UPDATE_REQUIRED"), MainSystem.Restart);
                break;
            case TcpResult.PVPERR_SOME_WRONG_VERSIONS:
                DisconnectToMatchServer(false);
                ShowPopup(StringTable.Get("PVPERR_SOME_WRONG_VERSIONS"));
                break;
            case TcpResult.MATCHERR_FRIENDLY_CANCELED:
                DisconnectToMatchServer(false);
                ShowPopup(StringTable.Get("TEAM_MSG_SERVER_FRIENDLY_MATCH_CHALLENGE_FAIL"));
                break;
            case TcpResult.MATCHERR_NO_SESSION:
                DisconnectToMatchServer(false);
                ShowPopup(StringTable.Get("PLAYED_ELSEWHERE"), MainSystem.Restart);
                break;
            case TcpResult.MATCHERR_SESSION_EXPIRED:
                MainSystem.Restart();
                break;
            case TcpResult.MATCHERR_LUMENTV_TIMEOUT:
                DisconnectToMatchServer(false);
                ShowPopup(StringTable.Get("LUMENTV_SEARCHING_FAILED"));
                break;
            default:
                DisconnectToMatchServer(false);
                ShowPopup($"{StringTable.Get("TXT_MATCHING_FAIL")}\n{error.GetErrorMsg()}");
                break;
        }
    }

    private void MeetPlayer(MatchMade made)
    {
        MainSystem.LogManager.LogAIType = Orvick.VelmoraSDK.LogManager.AIType.NONE;
        // Must precede EnterRoom, because the join packet takes its gameId and gameKey from the
        // stored game room.
        MainSystem.userData.SetGameRoomInfo(made);
        SetBattleCancelBtnToGray();
        EnterRoom(made);
        DisconnectToMatchServer(true);
    }

    private void MeetComputer(MatchMadeAI made)
    {
        made.PostProcess();
        // Closed before the toast appears, unlike in MeetPlayer, so that no further packet can
        // replace this match while the toast delays the entry.
        DisconnectToMatchServer(true);
        MainSystem.userData.judgeScore = made.judgeScore;
        MainSystem.userData.SetGameRoomInfoWithAI(made);
        MainSystem.LogManager.SetLogAIType(made.aiMatchType);
        SetBattleCancelBtnToGray();
        if (UserData.Option_Vibrate_Match)
            MainSystem.Vibrate();
        OnPlayMatchingSound();
        // The toast's callback enters the room, so the battle connection does not start in this
        // method itself.
        MainSystem.ShowCenterToast(StringTable.Get("ENTRY_PROCESS_FIND_ENEMY_MSG"), false, FoundToastSeconds, () => EnterRoom(made));
    }

    private void EnterRoom(MatchMade made)
    {
        NetworkClientForGame battle = MainSystem.NetClientForGame_;
        // Assigned anew for each match and before connecting, so a refused join finds the handler.
        // The error can be null; then the screens are reset without a message.
        battle.onMatchingFail = error =>
        {
            CancelMatchingUI();
            // The player came too late, for example because his computer slept, and the room no longer exists.
            if (error is { _retcode: (int)TcpResult.PVPERR_ROOM_REMOVED })
                ShowPopup(StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT"));
        };
        battle.ConnectSuccessAction = null;
        // Join is only sent by the callback after the connection stands. If connecting fails,
        // CancelMatchingUI makes the screens usable again.
        battle.ConnectToServer(made.serverId, () => battle.Join(made.modeId), CancelMatchingUI);
    }

    internal static void OnPlayMatchingSound() => AudioManager.PlayWhole(OutGameConfigration.configData.SOUND_BATTLE_START);

    private void ConnectionFailPopup(TcpResult reason)
    {
        bool isWatching = lastMatchRequest == enumMatchRequest.LumenTv;
        // When watching, the screens stay as they are and are reset by the OK button below,
        // because that reset can change the scene and close the message. In a search for an
        // opponent they are reset right away and the button has no action.
        DisconnectToMatchServer(isWatching);
        // Players get a plain message. The log has the error code.
        Debug.LogWarningFormat("[NET] The search for a battle failed: {0}", reason);
        ShowPopup(
            StringTable.Get(isWatching ? "LUMENTV_SEARCHING_DISCONNECTED" : "TXT_MATCHING_FAIL"),
            isWatching ? CancelMatchingUI : null,
            isWatching ? "BTN_OK" : "BTN_CANCEL"
        );
    }

    /// <summary>
    /// Messages use stack 0 by default, so CloseWaitPopup, which looks in stack 3, leaves them
    /// open. The button parameter is a key of the string table, not the text itself.
    /// </summary>
    private static void ShowPopup(string msg, Action? onOk = null, string button = "BTN_OK", int stackId = 0) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOk>(window => window.GetUI<PopupOk>()?.Show(msg, onOk, StringTable.Get(button)), stackId);
}
