/*
 * Connects the player to the battle server and carries him from there into the battle's scene.
 * `ConnectToServer` registers `OnRecvPacket` and reports to `OnConnected`; after that, packets
 * drive everything. `OnRecvPacketProcess` sends each one on by its command: a player list goes to
 * `Begin`, data of a running battle to `Resume`, draft packets to `OnDraft`. Both `Begin` and
 * `Resume` set up the battle first and change the scene only behind the versus background.
 * Commands that come too early wait in `unusedPackets` until `ProcessUnusedPackets`. Derived
 * classes can replace the connection, the server lookup and the reactions to packets.
 */
using K.HTTP;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// The player's session with the battle server until the battle's scene takes over the connection. It leads into a new battle, or back into
/// one that the player has left.
/// </summary>
public partial class NetworkClientForGame
{
    /// <summary>Value of `aiMatchType` in the trial battles of a sealed arena.</summary>
    protected const int SealedDeckAi = 4;

    private const float ConnectTimeout = 5;
    private const float FoundToastSeconds = 1;
    private const float ComplaintSeconds = 2;

    /// <summary>Commands of the players (<see cref="CmdNo.move"/>) that arrive before the battle's scene can handle them.</summary>
    protected readonly List<RecvPacket> unusedPackets = [];

    /// <summary>Called when the battle was cancelled, is over, accepts no more spectators, or needs another version of the game.</summary>
    public Action<Error?>? onMatchingFail { get; set; }

    /// <summary>
    /// `ConnectToServer` overwrites this, so an action given to `SetSuccessFailAction` before that
    /// call is lost. `onMatchingFail` survives it.
    /// </summary>
    public Action? ConnectSuccessAction { get; set; }

    /// <summary>
    /// Runs only after the player has closed the error popup, when the room data is already
    /// cleared.
    /// </summary>
    public Action? ConnectFailAction { get; set; }

    public virtual string ServerTypeToString => Line.serverType.ToString();

    public virtual DebugLogger Logger_ => Line.Logger_;

    protected static UserData Player => MainSystem.userData;

    /// <summary>
    /// The connection that this session works on. Where the code compares it with
    /// `TcpClients.Instance.game`, it tells a player's own battle from a session on another
    /// connection.
    /// </summary>
    protected virtual TcpNetClientGame Line => TcpClients.Instance.game;

    private static LoadingUI LoadingTypeOf(GAME_TYPE gameType) =>
        UserData.IsArena(gameType) ? LoadingUI.LoadingVersus_Arena
        : gameType == GAME_TYPE.pvp ? LoadingUI.LoadingVersus_Pvp
        : LoadingUI.None;

    /// <summary>
    /// Must run before packets arrive. A list left in `earlyPackets` by an unfinished draft would
    /// make `OnDraft` store the packets of the next draft instead of handling them.
    /// </summary>
    public virtual void Init() => (earlyPackets, Line.on_RecvPacket) = (null, OnRecvPacket);

    /// <summary>
    /// Replaces both callbacks, also with null. `ConnectFailAction` stays as it is.
    /// </summary>
    public void SetSuccessFailAction(Action<Error?>? onFail, Action? onConnected) =>
        (onMatchingFail, ConnectSuccessAction) = (onFail, onConnected);

    /// <summary>
    /// Returns before the connection stands. The result reaches `OnConnected`, which then calls one
    /// of the two actions.
    /// </summary>
    public virtual void ConnectToServer(int serverId, Action? onConnected, Action? onFail)
    {
        // Commands left from an earlier battle would otherwise be handed to the scene of the next
        // one.
        unusedPackets.Clear();
        (ConnectSuccessAction, ConnectFailAction) = (onConnected, onFail);
        if (FindServer(serverId) is not { } server)
        {
            // An unknown server takes the same path as a failed connection, so the player sees the
            // same popup and `onFail` still runs.
            OnConnected(TcpResult.Fail_NotFoundPvpServer);
            return;
        }
        Init();
        Line.SetServer(server.host, server.port, server.name);
        // Without a timeout, the client would wait forever for a server that doesn't answer. In a battle, the scene watches the connection
        // instead.
        Line.SetPingTimeOut(MainSystem.Manifest_.match_pingtimeout_ms);
        Line.ConnectAsync(ConnectTimeout, OnConnected);
    }

    public virtual void Join(GAME_TYPE gameType) => Line.JoinRoom(gameType);

    public virtual void ReJoin(GAME_TYPE gameType) => Line.ReJoinRoom(gameType);

    /// <summary>
    /// Success goes straight on to the callback. On a failure nothing continues until the player
    /// confirms the popup.
    /// </summary>
    public virtual void OnConnected(TcpResult result)
    {
        if (result == TcpResult.OK)
        {
            Line.SetDisconnectAction(OnDisconnectAction);
            ConnectSuccessAction?.Invoke();
            return;
        }
        Logger_.LogErrorFormat("not connected: {0}", result);
        MainSystem.ShowPopupOk(
            StringTable.Get("ERR_CONNECT_FAIL"),
            () =>
            {
                ForgetRoom();
                ConnectFailAction?.Invoke();
            },
            StringTable.Get("TXT_TITLE_ERROR")
        );
    }

    public void OnRecvPacket(TcpResult result, RecvPacket? p)
    {
        // The packet is touched only if the result was OK, which is why `p` may be null for a
        // failed one.
        if (!OnRecvPacketPostProcess(result))
            OnRecvPacketProcess(p!);
    }

    /// <summary>Hands over the commands that arrived too early. The battle's scene calls this before it handles new packets.</summary>
    public void ProcessUnusedPackets(Action<TcpResult, RecvPacket?> receiver)
    {
        // Copy and clear before the loop. The receiver may then add to `unusedPackets` without
        // breaking the enumeration, and no command is handed over twice. If three commands wait
        // and the receiver stores one of them again, that one stays for the next call.
        RecvPacket[] early = [.. unusedPackets];
        unusedPackets.Clear();
        foreach (RecvPacket packet in early)
            receiver(TcpResult.OK, packet);
    }

    /// <summary>Loads the scene of a battle that is already set up.</summary>
    public static void GoToGameScene(TcpNetClientGame client, bool isFriendly, bool isReconnect, GAME_TYPE gameType)
    {
        // The toast and the fade take time, and the connection can break meanwhile. Without this
        // check, the battle would load with no server behind it.
        if (!client.IsConnectedSocket())
        {
            RestartGameWithPopup(StringTable.Get("DISCONNECTED_SVR"));
            return;
        }
        GameUserInput.Instance?.Init();
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingTypeOf(gameType));
        ShowReconnect(isReconnect);
    }

    public static void RestartGameWithPopup(string message)
    {
        // Drop the callback of the message that an opponent was found. It would try to enter the battle, and report the lost connection a
        // second time.
        MainSystem.Instance?.toast.OrNone()?.Forget();
        ShowMessage(message, MainSystem.Restart);
    }

    public static void GoToLobbyWithPopup(string message) =>
        ShowMessage(message, static () => MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOutAndSmallIcon));

    /// <summary>
    /// If this returns null, `ConnectToServer` reports a failure without trying to connect.
    /// </summary>
    protected virtual TcpServer? FindServer(int serverId) => TcpServerSelector.Instance.FindPvpServer(serverId);

    /// <summary>
    /// Runs after a failed connection and in `GiveUp`, so that no data of a lost battle is left for
    /// the next search.
    /// </summary>
    protected virtual void ForgetRoom()
    {
        Player.ClearGameRoomInfo();
        Player.ClearObserveList();
    }

    /// <returns>True if the connection has failed. There is no packet to handle then.</returns>
    protected bool OnRecvPacketPostProcess(TcpResult result) => IsResultErrorProcess(result);

    /// <summary>
    /// Any result but OK ends the session: it disconnects, and the popup leads to a restart.
    /// Returns true then, so that `OnRecvPacket` drops the packet.
    /// </summary>
    protected virtual bool IsResultErrorProcess(TcpResult result)
    {
        if (result == TcpResult.OK)
            return false;
        Line.Disconnect();
        Debug.LogWarningFormat("Network error. {0},\n{1}", ServerTypeToString, result);
        RestartGameWithPopup(StringTable.Get(Line == TcpClients.Instance.game ? "DISCONNECTED_SVR" : "TXT_SPECTATE_FAIL_NETWORK"));
        return true;
    }

    /// <summary>
    /// Most packets that can't be read are dropped without a message. Commands without a case of
    /// their own go to `OnRecvPacketDefaultProcess`, which shows a popup.
    /// </summary>
    protected virtual void OnRecvPacketProcess(RecvPacket p)
    {
        switch ((CmdNo)p.cmdNo)
        {
            case CmdNo.error:
                // An unreadable error still counts as an error, with the default values of
                // `Error`.
                OnRecvPacketErrorProcess(Read<Error>(p) ?? new Error());
                break;
            case CmdNo.ping:
                OnRecvPacketPingProcess();
                break;
            // Nothing to do for these, but without this case they would reach the default and show
            // a popup.
            case CmdNo.ack or CmdNo.ready or CmdNo.draftHrPick or CmdNo.draftMapPick:
                break;
            case CmdNo.playerlist:
                // The pattern lets only a readable list with return code 0 start a battle.
                if (Read<PlayerList>(p) is { _retcode: 0 } list)
                    Begin(list);
                break;
            case CmdNo.move:
                // The order of arrival is kept, because the commands must be played in that order.
                unusedPackets.Add(p);
                break;
            case CmdNo.resumedata:
                if (Read<ResumeData>(p) is { } running)
                    Resume(running);
                break;
            case CmdNo.resumedata_withai:
                // `ResumeDataWithAI` is a `ResumeData`, so the same `Resume` takes it and tells
                // the two apart by type.
                if (Read<ResumeDataWithAI>(p) is { } againstAi)
                    Resume(againstAi);
                break;
            case CmdNo.draftHrList
            or CmdNo.draftHrChoiceAnnounce
            or CmdNo.draftCardList
            or CmdNo.draftCardChoiceAnnounce
            or CmdNo.draftDone
            or CmdNo.resumeDraft:
                OnDraft(p);
                break;
            case CmdNo.gamePing:
                if (Read<GamePing>(p) is { } ping)
                    OnRecvPacketGamePingProcess(ping);
                break;
            // The guard belongs to the case: a list that can't be read falls through to the
            // default.
            case CmdNo.observerList when Read<ObserverList>(p) is { } watchers:
                Player.SetObserverList(watchers);
                // For players, `isLumenTv` means that their battle is on Lumen TV. For spectators, it means that they watch Lumen TV.
                if (Line == TcpClients.Instance.game)
                    Player.gameRoom.isLumenTV = watchers.isLumenTv;
                SceneGame.Instance?.RefreshObserveUserCount();
                break;
            default:
                OnRecvPacketDefaultProcess(p);
                break;
        }
    }

    protected virtual void OnRecvPacketPingProcess() => Line.SendAck();

    protected virtual void OnRecvPacketGamePingProcess(GamePing ping)
    {
        // `ShowOffer` uses this time to correct an offer that had to wait. If the offer says 10000
        // and a ping with 12000 came meanwhile, the countdown starts from 12000.
        lastPingTime = ping._now;
        Line.OnRecvGamePing(ping);
        Line.SendGameAck(ping);
    }

    protected virtual void OnRecvPacketDefaultProcess(RecvPacket p) => MainSystem.ShowPopupOk(p.GetErrorMsg());

    /// <summary>
    /// Codes without a case are only logged, and the connection stays open.
    /// </summary>
    protected virtual void OnRecvPacketErrorProcess(Error error)
    {
        Logger_.LogErrorFormat("error_code:{0}", error._retcode);
        switch ((TcpResult)error._retcode)
        {
            case TcpResult.PVPERR_GAME_CANCELED:
                GiveUp(error);
                GoToLobbyWithPopup(StringTable.Get("NULLITY_GAME_NOTICE_POPUP_TEXT"));
                break;
            case TcpResult.PVPERR_SOME_WRONG_VERSIONS:
                GiveUp(error);
                GoToLobbyWithPopup(StringTable.Get("PVPERR_SOME_WRONG_VERSIONS"));
                break;
            // Unlike the other cases, this one doesn't call `onMatchingFail` or clear the room,
            // since the popup leads to a restart.
            case TcpResult.PVPERR_NO_SESSION:
                Line.Disconnect();
                RestartGameWithPopup(StringTable.Get("PLAYED_ELSEWHERE"));
                break;
            // Shows no popup of its own. Only `onMatchingFail` tells the rest of the game.
            case TcpResult.PVPERR_ROOM_REMOVED:
                GiveUp(error);
                Debug.LogAndBreadCrumb("[NET] pvp room not exists. need to disconnect. (2007)");
                break;
        }
    }

    /// <summary>
    /// The callback comes last, so it finds the connection closed and the room data cleared.
    /// </summary>
    protected void GiveUp(Error error)
    {
        Line.Disconnect();
        ForgetRoom();
        onMatchingFail?.Invoke(error);
    }

    /// <summary>
    /// Callers take null as an unreadable packet and have to check for it.
    /// </summary>
    protected static T? Read<T>(RecvPacket p)
        where T : class => JsonFields.FromJson<T>(p.json!);

    /// <summary>Enters a replay or a battle against an AI player, which is already set up.</summary>
    internal static void EnterBattle(GAME_TYPE mode)
    {
        // Blocks input until the background covers the screen, so that the player can't start
        // anything else during the fade.
        MainSystem.AllBlockUI(true);
        ShowVersus(() =>
        {
            MainSystem.AllBlockUI(false);
            MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingTypeOf(mode));
        });
    }

    /// <summary>Fades in the versus background of the coming battle, then runs <paramref name="then"/>, which loads the battle.</summary>
    protected static void ShowVersus(Action then)
    {
        // Without a loading screen there is no fade, but `then` must still run, or the battle
        // would never load.
        if (MainSystem.loadingScene is not { } screen)
        {
            then();
            return;
        }
        screen.SetLoadingBg();
        screen.SetLumenTv(Player.GetRoom(MainSystem.GameMain.IsObserve).isLumenTV);
        screen.ShowVersusBgFade(true, then);
    }

    protected static void ShowReconnect(bool isReconnect)
    {
        if (isReconnect)
            MainSystem.loadingScene?.ShowMessage(StringTable.Get("RECONNECT_LOADING_TITLE"));
        else
            MainSystem.loadingScene?.ShowMessage(false);
    }

    /// <summary>Shows a message. Also hides the loading screen, in case a battle was loading.</summary>
    private static void ShowMessage(string message, Action then)
    {
        MainSystem.HideLoading();
        MainSystem.ShowPopupOk(message, then, StringTable.Get("TXT_NOTICE"));
    }

    /// <summary>
    /// Before the battle's scene exists there is nothing to stop. In a battle, this ends the
    /// waiting and turns off the emoticons, which need the connection.
    /// </summary>
    private static void OnDisconnectAction()
    {
        if (SceneGame.Instance is not { } scene)
            return;
        scene.StopWaiting();
        scene.EmoticionBtnActive(false);
        scene.inGameUI.OrNone()?.SetOffObserverEmoticonUI();
    }

    /// <summary>
    /// Starts a new battle. The mode decides who sets it up: `SetUp` for battles between players,
    /// `trainingAI` for those against an AI player.
    /// </summary>
    private void Begin(PlayerList list)
    {
        list.PostProcess();
        Player.Parse_ResponseRanking(list.players);
        GAME_TYPE mode = (GAME_TYPE)list.modeId;
        MainSystem.LogManager.MatchGameType = mode;
        // The AI player's id comes first, then the first player who isn't the user, then 0. With
        // user 7 and players 7 and 9, the result is 9.
        long opponent =
            Player.gameRoom.aidata?.uid ?? list.players?.FirstOrDefault(static player => player.uid != MainSystem.userId)?.uid ?? 0;
        MainSystem.LogManager.SendLog_MatchingSuccess(opponent);
        switch (mode)
        {
            // `OnDraft` sets up the battle after the draft
            case GAME_TYPE.Arena_draft:
                break;
            case GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard:
                // `Announce` reads this flag only when its toast ends, and it decides whether the
                // loading screen speaks of a reconnect.
                Player.gameRoom.isReconnect = false;
                SetUp(
                    mode == GAME_TYPE.Arena_sealed ? enumPlayMode.ArenaSealed : enumPlayMode.ArenaStandard,
                    list.gameRule,
                    list.randomseed,
                    list.players,
                    commands: null,
                    mode
                );
                Announce(StringTable.Get("ENTRY_PROCESS_FIND_ENEMY_MSG"), mode);
                break;
            case GAME_TYPE.Arena_sealed_trial:
                Player.gameRoom.isReconnect = false;
                MainSystem.SetGameMode(list.gameRule);
                MainSystem.trainingAI.PlayMultiWithAiWithArenaSealedTrial(
                    myModeElo: 0,
                    aiRanking: 0,
                    aiModeElo: 0,
                    resumeData: null,
                    Own(list.players),
                    Player.gameRoom.aidata
                );
                break;
            default:
                // The server's game id decides whether this is the battle against the AI player in
                // `aidata` or one against another player.
                if (Player.gameRoom.IsPlayWithAI(list.gameid))
                    MainSystem.trainingAI.PlayMultiWithAI(
                        myModeElo: 0,
                        aiRanking: 0,
                        aiModeElo: 0,
                        resumeData: null,
                        Player.gameRoom.aidata
                    );
                else
                    BeginAgainstPlayer(list);
                break;
        }
    }

    private static void BeginAgainstPlayer(PlayerList list)
    {
        SetUp(enumPlayMode.Multi, list.gameRule, list.randomseed, list.players, null, GAME_TYPE.pvp);
        int count = MainSystem.GameMain.UserManager_.UserCount;
        // A battle needs exactly two users. With any other count, the method stops before the
        // scene changes and before it leaves the match server.
        if (count != 2)
        {
            string complaint = $"User count error. {count}";
            Debug.LogError(complaint);
            MainSystem.ShowTopToast(complaint, false, ComplaintSeconds);
            return;
        }
        MainSystem.NetClientForMatch_.DisconnectToMatchServer(true);
        // Stays null outside friendly matches, and also if the opponent has no nick. The general
        // message is shown then.
        string? friend = Player.gameRoom.isFriendlyMatch
            ? list.players?.FirstOrDefault(static player => player.uid != MainSystem.userId)?.nick
            : null;
        Announce(
            friend == null
                ? StringTable.Get("ENTRY_PROCESS_FIND_ENEMY_MSG")
                : StringTable.GetFormat("TEAM_MSG_FRIENDLY_MATCH_READY", friend),
            GAME_TYPE.pvp
        );
    }

    /// <summary>
    /// Runs in steps: the toast, the fade, then `GoToGameScene`. Input stays blocked until the fade
    /// has finished.
    /// </summary>
    private static void Announce(string message, GAME_TYPE gameType)
    {
        MainSystem.AllBlockUI(true);
        if (UserData.Option_Vibrate_Match)
            MainSystem.Vibrate();
        NetworkClientForMatch.OnPlayMatchingSound();
        MainSystem.ShowCenterToast(
            message,
            attachMouseY: false,
            FoundToastSeconds,
            () =>
                ShowVersus(() =>
                {
                    MainSystem.AllBlockUI(false);
                    // The room's flags are read here, after the toast and the fade, not when
                    // `Announce` was called.
                    GoToGameScene(TcpClients.Instance.game, Player.gameRoom.isFriendlyMatch, Player.gameRoom.isReconnect, gameType);
                })
        );
    }

    private void Resume(ResumeData running)
    {
        running.PostProcess();
        Player.Reconnected = true;
        Player.Parse_ResponseRanking(running.players);
        GAME_TYPE mode = (GAME_TYPE)running.modeId;
        if (UserData.IsArena(mode))
            RememberArenaCounts();
        // Must come before the choice of the play mode, because `trainingAI` sets up these battles
        // and `SetUp` must not run for them.
        if (running is ResumeDataWithAI againstAi)
        {
            ResumeAgainstAi(againstAi);
            return;
        }
        enumPlayMode playMode = mode switch
        {
            GAME_TYPE.Arena_draft => enumPlayMode.ArenaDraft,
            GAME_TYPE.Arena_sealed => enumPlayMode.ArenaSealed,
            GAME_TYPE.Arena_standard => enumPlayMode.ArenaStandard,
            GAME_TYPE.Arena_sealed_trial => enumPlayMode.ArenaSealedTrial,
            _ => enumPlayMode.Multi,
        };
        // The commands given so far go into the setup, so that the battle can catch up to its
        // present state.
        SetUp(playMode, running.gameRule, running.randomseed, running.players, running.replayInputQueue, mode);
        Player.gameRoom.resumePlayTimeMs = running.playtime_msec;
        ShowVersus(() => GoToGameScene(Line, Player.gameRoom.isFriendlyMatch, Player.gameRoom.isReconnect, mode));
    }

    private static void ResumeAgainstAi(ResumeDataWithAI running)
    {
        MainSystem.LogManager.SetLogAIType(running.aiMatchType);
        Player.gameRoom.aidata = running.matchai;
        Player.judgeScore = running.judgeScore;
        // A sealed trial also needs the player's own entry from the list, the other battles only
        // the AI player's data.
        if (running.aiMatchType == SealedDeckAi)
            MainSystem.trainingAI.PlayMultiWithAiWithArenaSealedTrial(
                myModeElo: 0,
                aiRanking: 0,
                aiModeElo: 0,
                running.replayInputQueue,
                Own(running.players),
                running.matchai
            );
        else
            MainSystem.trainingAI.PlayMultiWithAI(
                myModeElo: 0,
                aiRanking: 0,
                aiModeElo: 0,
                resumeData: running.replayInputQueue,
                running.matchai
            );
        Player.gameRoom.resumedata_ai.SetUserAISkipTimeMs(running);
        Player.gameRoom.resumePlayTimeMs = running.playtime_msec;
        // This path doesn't pass through `GoToGameScene`, so it has to set the reconnect message
        // itself.
        ShowReconnect(Player.gameRoom.IsReconnectPlay);
    }

    /// <summary>
    /// `commands` is null for a new battle and holds the earlier commands for a resumed one. The
    /// rule is set before `InitializeGameMain` builds the battle.
    /// </summary>
    private static void SetUp(
        enumPlayMode playMode,
        enumGameMode rule,
        int seed,
        PlayerList.Player[]? players,
        GamePacket[]? commands,
        GAME_TYPE gameType
    )
    {
        WatchedBattle.Forget();
        MainSystem.SetGameMode(rule);
        MainSystem.GameMain.InitializeGameMain(GameMain.Platform.Client, playMode, seed, players, commands, MainSystem.userId, gameType);
    }

    /// <summary>Stores wins and losses, so that the arena can show the change after the battle.</summary>
    private static void RememberArenaCounts()
    {
        // Without a current arena mode, or without counts for it, the values stored before stay
        // unchanged.
        if (
            Player.ArenaCurModeData?.m_Table is { } current
            && Array.Find(Player.modes ?? [], mode => mode.id == current.MODE_ID) is { } counts
        )
            Player.m_LastModeInfo.SetCount(counts.id, counts.win, counts.lose);
    }

    /// <summary>
    /// Returns null if the list is null or doesn't contain the user, so callers must allow for
    /// that.
    /// </summary>
    private static PlayerList.Player? Own(PlayerList.Player[]? players) =>
        players?.FirstOrDefault(static player => player.uid == MainSystem.userId);
}
