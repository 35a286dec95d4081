using K.Network;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace RuneClash.Battle;

// Decides where the player goes after a battle, and clears what the battle leaves behind.
public sealed partial class SceneGame
{
    /// <summary>The lobby, or the title screen before the login.</summary>
    private static SceneEnum Home => MainSystem.userData.IsLogined ? SceneEnum.Lobby : SceneEnum.Title;

    /// <summary>
    /// Returns to <see cref="Home"/>. After some battles it opens the window from which they were started. After a
    /// <see cref="WatchedBattle"/> it quits the game.
    /// </summary>
    public void EndToExit()
    {
        if (GameMain_.IsTutorial)
            inGameUI.OrNone()?.Init_Produce();
        // A watched battle is started from the command line, and the game ends with it.
        if (WatchedBattle.Current != null)
            Engine.Quit();
        else if (User.IsExistPrevReplay)
            GoReplay();
        else if (GameMain_.IsObserve)
            GoObserve();
        else if (GameMain_.IsTraining)
            GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: MainSystem.trainingAI.Back);
        else if (GameMain_.IsArena && User.gameRoom.IsExistRoom)
            GoArena();
        else if (User.gameRoom.isFriendlyMatch && User.GetIsMyTeamMember(GameMain_.UserManager_.TopUser?.UserId ?? 0))
            GoTeam(UITeamMainStatus.FriendlyMatch);
        else
            GoLobby(
                GameMain_.IsTutorial && LoadingTutorialBg.IsInSequence(User.GetNextHaveToPlayTutorial())
                    ? LoadingUI.LoadingTutorialWithFake
                    : LoadingUI.FadeInOutAndSmallIcon
            );
    }

    public void GoReplay()
    {
        if (User.ReplayPlayPosition == ReplayPlayPosition.None)
        {
            // The replay was usually opened in the result screen of a battle that the player had watched live. Return to the same window as
            // after that battle.
            User.LastReplay = null;
            GoObserve();
            return;
        }
        GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: OnReplayExitAfterShowUI);
    }

    /// <summary>
    /// Opens the window from which the replay was started. Clears the replay, so that it has no effect on where a later battle returns to.
    /// </summary>
    public static void OnReplayExitAfterShowUI()
    {
        // the list of replays scrolls to LastReplay and clears it itself
        if (User.ReplayPlayPosition == ReplayPlayPosition.ReplayUI)
        {
            SceneLobby.ShowReplayUI();
        }
        else
        {
            User.LastReplay = null;
            GUITeam.Open(UITeamMainStatus.Chat, SceneLobby.ShowMainUI);
        }
        User.ReplayPlayPosition = ReplayPlayPosition.None;
    }

    /// <summary>
    /// Returns to the lobby. Opens the window of the friends if the player began to watch there. The cases `teamInfo` and `teamChat` don't
    /// occur, because no window sets these values.
    /// </summary>
    public void GoObserve()
    {
        switch (User.observePrevUI)
        {
            case UserData.enumPrevUIType.teamInfo:
                GoTeam(UITeamMainStatus.Info);
                break;
            case UserData.enumPrevUIType.teamChat:
                GoTeam(UITeamMainStatus.Chat);
                break;
            case UserData.enumPrevUIType.userInfoFriend:
                GoLobby(LoadingUI.FadeInOutAndSmallIcon, SceneLobby.ShowFriends);
                break;
            default:
                GoLobby(LoadingUI.FadeInOutAndSmallIcon);
                break;
        }
    }

    /// <param name="above">Opens a window above the main window of the lobby.</param>
    /// <param name="instead">Opens another window instead of the main one, which would otherwise be visible for a moment.</param>
    public static void GoLobby(LoadingUI type, Action? above = null, Action? instead = null)
    {
        MainSystem.MainUINotLoad = instead != null;
        MainSystem.ChangeScene(Home, type, onProcessEnd: instead ?? above);
    }

    /// <summary>Returns to the arena run to which the battle belongs.</summary>
    public static void GoArena() => GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: GUIOutgameModeSystem.OpenArena);

    /// <summary>Returns to a page of the team window.</summary>
    public static void GoTeam(UITeamMainStatus page) =>
        GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: () => GUITeam.Open(page, SceneLobby.ShowMainUI));

    /// <summary>Shows another battle, which is already set up, in the same scene.</summary>
    /// <param name="preloaded">True when everything that the battle shows is already loaded.</param>
    public void OnReStart(bool preloaded)
    {
        HookCreated();
        inGameUI.OrNone()?.Reset();
        this.preloaded = preloaded;
        GameCameraAnimation.Instance?.Reset();
        // The camera of the board is off until everything is loaded. Cover the screen at once.
        if (HasVersus && !MainSystem.IsLoadingActive())
            MainSystem.loadingScene?.ShowVersusBgFadeImmediately();
        loadingRoutine = RunRoutine(Load());
    }

    public override void OnClear(bool isDestroy)
    {
        loadingState = LoadingState.None;
        CameraManager.Instance.Reset();
        // the board is empty from here on, so don't draw it
        if (mainCamera.IsAlive())
            mainCamera.Enabled = false;
        latency.OrNone()?.StopCheckLatency();
        topleftTable.Show(false);
        GameMainForGantry match = GameMain_;
        if (match.PlayMode_ != enumPlayMode.Max)
        {
            match.Simulator_.GameSpeed = 1;
            inGameUI.OrNone()?.ReplayInGameUI_Init();
            match.Rule_.onGameTimeEvent -= OnTimeEvent;
            match.Rule_.onGameEvent -= OnGameEvent;
            if (match.IsMulti)
                TcpClients.Instance.GetSvr(match.IsObserve).Disconnect();
            match.Clear(isDestroy, true);
            match.Release();
        }
        TouchZoom.SetEnableMultiTouch(false);
        CancelLater(ShowAgreedEnd);
        CancelLater(TellOpponentLoads);
        StopWaiting();
        CloseColorFilter();
        User.ClearGameRoomInfo();
        User.ClearObserveRoomInfo();
        User.ClearObserveList();
        Clock.Scale = 1;
        MainSystem.gameApplicatonPause.Forget();
        AudioManager.Clear();
        SkillGuideManager.Instance?.Clear();
        GameObjectPool.Clear(isDestroy);
        inGameUI.OrNone()?.Init_Produce();
        inGameUI.OrNone()?.Clear();
        topCardMgr.OrNone()?.Clear();
        bottomCardMgr.OrNone()?.Clear();
        GameCommonResource.Instance.Clear();
        EmoticonManager.Instance.Clear();
        RankEffectManager.Instance.Clear();
        DisplayDefeat.Instance.Clear();
        if (isDestroy)
        {
            // Without `isDestroy`, another battle follows in the same scene and uses these again.
            GameObjectPool.RootDestory();
            AudioClipCache.Clear();
            LogicMain.SignalTrackMgr.Clear();
        }
        EndRoutine(loadingRoutine);
        loadingRoutine = null;
    }
}
