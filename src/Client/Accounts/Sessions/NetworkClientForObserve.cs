/*
 * Adapts the battle client to a spectator by replacing its connection, server list, room data and
 * packet handling. ObserveJoin sends the request, and the server's resume packet, with or without
 * an AI player, sets up GameMain and leads through Enter into the game scene. Player.observeRoom
 * is shared by all steps: whom to watch and whether it is Lumen TV are only read here, so they
 * must be filled in before the resume packet arrives. Commands and errors without special
 * treatment go to the base class.
 */
using K.HTTP;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>
/// Watches the battle of other players. The server sends all that was played so far. The view is that of one of the two players.
/// </summary>
public sealed class NetworkClientForObserve : NetworkClientForGame
{
    private const float FullToastSeconds = 2;

    protected override TcpNetClientGame Line => TcpClients.Instance.observe;

    private static UserData.ObserveRoomInfo Room => Player.observeRoom;

    private static enumPlayMode PlayMode => Room.isLumenTV ? enumPlayMode.LumenTV : enumPlayMode.Observe;

    /// <summary>
    /// Spectators enter with ObserveJoin. This and ReJoin send nothing and only log the wrong call.
    /// </summary>
    public override void Join(GAME_TYPE gameType) => Debug.LogError("[E] ObserveServe Not have Join");

    public override void ReJoin(GAME_TYPE gameType) => Debug.LogError("[E] ObserveServe Not have ReJoin");

    public static void ObserveJoin(GAME_TYPE gameType, long gameId, bool isLumenTv) =>
        TcpClients.Instance.observe.ObserveJoinRoom(gameType, gameId, isLumenTv);

    /// <summary>
    /// Looks in the list of observer servers, not in that for battles. The result is null if the id
    /// is unknown or no list has arrived.
    /// </summary>
    protected override TcpServer? FindServer(int serverId) => TcpServerSelector.Instance.FindObserverServer(serverId);

    protected override void ForgetRoom()
    {
        Player.ClearObserveRoomInfo();
        Player.ClearObserveList();
    }

    protected override void OnRecvPacketProcess(RecvPacket p)
    {
        switch ((CmdNo)p.cmdNo)
        {
            // These concern only the two players, so they are swallowed before the base class
            // could act on them. IsOnlyInGamePacket names the same five commands.
            case CmdNo.ready or CmdNo.start or CmdNo.gameover or CmdNo.emoticon or CmdNo.doneloading:
                break;
            // Must stand before the two resume cases, because the first matching case wins. The
            // player's own battle takes precedence, so the data is dropped and watching ends.
            case CmdNo.resumedata or CmdNo.resumedata_withai when MainSystem.IsBattleComing:
                Line.Disconnect();
                break;
            case CmdNo.resumedata:
                if (Read<ObserveData>(p) is { } running)
                {
                    running.PostProcess();
                    GoToObserveGameScene(running);
                }
                break;
            case CmdNo.resumedata_withai:
                if (Read<ObserveDataWithAI>(p) is { } againstAi)
                {
                    againstAi.PostProcess();
                    // Stored before the scene is prepared, so the AI player's data is in the room
                    // by then. Unreadable packets skip the whole block and leave the room
                    // unchanged.
                    Room.aidata = againstAi.matchai;
                    GoToObserveAiGameScene(againstAi, LeftPlayer(againstAi, p.cmdNo));
                }
                break;
            // A command that the client itself sends, so its return is unexpected and only logged.
            case CmdNo.joinObserver:
                Debug.LogWarningFormat("[W] NetworkClientForObserve.OnRecvPacketProcess : recive(cmdNo={0}) is n't have to", p.cmdNo);
                break;
            default:
                base.OnRecvPacketProcess(p);
                break;
        }
    }

    protected override void OnRecvPacketErrorProcess(Error error)
    {
        switch ((TcpResult)error._retcode)
        {
            // The battle is gone, so the player is taken to the lobby with a message. A full
            // battle, below, only shows a toast.
            case TcpResult.PVPERR_GAME_STOPPED:
                Logger_.LogErrorFormat("error_code:{0}", error._retcode);
                GiveUp(error);
                GoToLobbyWithPopup(StringTable.Get("TXT_SPECTATE_FAIL_GAME_DROP"));
                break;
            case TcpResult.PVPERR_GAME_FULL:
                Logger_.LogErrorFormat("error_code:{0}", error._retcode);
                GiveUp(error);
                MainSystem.ShowCenterToast(StringTable.Get("TXT_SPECTATE_FAIL_USER_FULL"), false, FullToastSeconds);
                break;
            default:
                base.OnRecvPacketErrorProcess(error);
                break;
        }
    }

    public void GoToObserveGameScene(ObserveData running)
    {
        // The time already played is stored before the game is initialized, together with the
        // queue of inputs so far that is passed below.
        Room.resumePlayTimeMs = running.playtime_msec;
        WatchedBattle.Forget();
        MainSystem.SetGameMode(running.gameRule);
        MainSystem.GameMain.InitializeGameMain(
            GameMain.Platform.Client,
            PlayMode,
            running.randomseed,
            running.players,
            running.replayInputQueue,
            Room.observeTargetUserId,
            (GAME_TYPE)running.modeId
        );
        Enter((GAME_TYPE)running.modeId);
    }

    /// <param name="left">The player who fights against the AI player.</param>
    public void GoToObserveAiGameScene(ObserveDataWithAI running, PlayerList.Player? left)
    {
        // Without data for the AI player there is nothing to set up, and the scene does not
        // change.
        if (running.matchai is not { } ai)
            return;
        // In a sealed deck battle the AI player bears the name of its hero card. If that card is
        // not found, its own name is used.
        string nick =
            running.aiMatchType == SealedDeckAi && DB.Instance.FindCardProperty(ai.deck?.hrId ?? 0) is { } herald
                ? herald.GetCARD_NAME()
                : ai.name;
        Room.resumedata_ai.SetUserAISkipTimeMs(running);
        Room.resumePlayTimeMs = running.playtime_msec;
        // Derived from the kind of AI match, while GoToObserveGameScene takes the modeId of the
        // packet.
        GAME_TYPE gameType = running.aiMatchType == SealedDeckAi ? GAME_TYPE.Arena_sealed_trial : GAME_TYPE.pvp;
        WatchedBattle.Forget();
        TrainingAI.InitializeGameMain(
            left,
            running.gameRule,
            PlayMode,
            ai.randomseed,
            running.replayInputQueue,
            ai.uid,
            nick,
            ai.deck.ConvertDeckWithLevelSkin(),
            ai.rank,
            ai.iconId,
            ai.teamName,
            ai.point,
            aiRanking: 0,
            gameType
        );
        Enter(gameType);
    }

    /// <summary>
    /// Picks the human side. With players 7 and 9 and target 9, a sealed deck battle yields 9,
    /// other battles yield the first, 7. The result is null if the list is null or empty, or if the
    /// target is missing from a sealed deck battle.
    /// </summary>
    private static PlayerList.Player? LeftPlayer(ObserveDataWithAI running, int cmdNo)
    {
        if (running.players is not { Length: > 0 } players)
        {
            Debug.LogErrorFormat(
                "[E] NetworkClientForObserve.OnRecvPacketProcess : recive(cmdNo={0}). but players({1})",
                cmdNo,
                running.players == null ? "null" : 0
            );
            return null;
        }
        return running.aiMatchType == SealedDeckAi
            ? players.FirstOrDefault(static player => player.uid == Room.observeTargetUserId)
            : players[0];
    }

    private void Enter(GAME_TYPE gameType)
    {
        if (Room.isLumenTV)
            MainSystem.LumenTvBgOff(true);
        MainSystem.loadingScene?.ShowMessage(false);
        // The scene is changed by the callback of the versus display, so the game must be fully
        // initialized before Enter is called.
        ShowVersus(() => GoToGameScene(Line, Room.isFriendlyMatch, false, gameType));
    }
}
