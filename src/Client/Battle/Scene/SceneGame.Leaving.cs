using K.Network;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace RuneClash.Battle;

// Where the player goes after a battle, and what the battle leaves behind.
public sealed partial class SceneGame
{
    /// <summary>Whoever came past the title signs in first.</summary>
    private static SceneEnum Home => MainSystem.userData.IsLogined ? SceneEnum.Lobby : SceneEnum.Title;

    /// <summary>Back to where the battle was started from.</summary>
    public void EndToExit()
    {
        if (GameMain_.IsTutorial)
            inGameUI.OrNone()?.Init_Produce();
        // nobody has signed in who could go to the lobby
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
            // perhaps he had watched it before he saw it again
            User.LastReplay = null;
            GoObserve();
            return;
        }
        GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: OnReplayExitAfterShowUI);
    }

    /// <summary>What was watched must not decide where a later battle leads back to.</summary>
    public static void OnReplayExitAfterShowUI()
    {
        // the list stands at the battle that was watched, and then forgets it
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

    /// <summary>Back from a battle of others, to where one began to watch it.</summary>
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

    /// <param name="above">Opens a window above the main one.</param>
    /// <param name="instead">Opens another one in its place; else the main one would be seen for a moment before it.</param>
    public static void GoLobby(LoadingUI type, Action? above = null, Action? instead = null)
    {
        MainSystem.MainUINotLoad = instead != null;
        MainSystem.ChangeScene(Home, type, onProcessEnd: instead ?? above);
    }

    /// <summary>Back to the run that the battle belongs to.</summary>
    public static void GoArena() => GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: GUIOutgameModeSystem.OpenArena);

    /// <summary>Back to the team, where the battle was agreed.</summary>
    public static void GoTeam(UITeamMainStatus page) =>
        GoLobby(LoadingUI.FadeInOutAndSmallIcon, instead: () => GUITeam.Open(page, SceneLobby.ShowMainUI));

    /// <summary>The same scene shows another battle, which is already set up.</summary>
    /// <param name="preloaded">Everything that it shows is loaded.</param>
    public void OnReStart(bool preloaded)
    {
        HookCreated();
        inGameUI.OrNone()?.Reset();
        this.preloaded = preloaded;
        GameCameraAnimation.Instance?.Reset();
        // loading begins with a frame in which the board is bare already
        if (HasVersus && !MainSystem.IsLoadingActive())
            MainSystem.loadingScene?.ShowVersusBgFadeImmediately();
        loadingRoutine = RunRoutine(Load());
    }

    public override void OnClear(bool isDestroy)
    {
        loadingState = LoadingState.None;
        CameraManager.Instance.Reset();
        // the bare board is nothing to look at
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
            // a battle restarted in place goes on with what is loaded
            GameObjectPool.RootDestory();
            AudioClipCache.Clear();
            LogicMain.SignalTrackMgr.Clear();
        }
        EndRoutine(loadingRoutine);
        loadingRoutine = null;
    }
}
