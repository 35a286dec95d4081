using K.Network;
using K.NetworkPackets;
using RuneClash.Ui;

namespace RuneClash.Battle;

// The opening, the start of play, the updates in each frame, and the reactions to each phase of the battle.
public sealed partial class SceneGame
{
    private const int DoubleManaAreas = (int)GameLevel.enumDragableType.ActiveWhenRuneclash;
    private const int ExtraTimeAreas = (int)GameLevel.enumDragableType.ActiveWhenExtraTime;

    private const string OwnScoreSound = "sound/UI/score_own";
    private const string EnemyScoreSound = "sound/UI/score_enemy";

    /// <summary>Called when everything is loaded, before the loading screen disappears.</summary>
    public void InitInGameTimeLine()
    {
        MainSystem.RevertFrameRate();
        if (!isSkipInGameIntro)
            inGameUI!.InitTimeLine();
    }

    /// <summary>
    /// Called when the loading screen begins to disappear. For spectators it is called although the loading screen stays, because their
    /// board is empty until play begins.
    /// </summary>
    public void StartInGameTimeLine()
    {
        PlayBgAudio();
        if (!isSkipInGameIntro)
        {
            mapFxPlayer.OrNone()?.OnEvent(MapFxPlayer.Events.StartIntro);
            inGameUI!.StartTimeLine();
            inGameUI.StartProduce(() =>
            {
                inGameUI.OnDuringBattle();
                OnEnded_Intro();
            });
            return;
        }
        inGameUI!.OnDuringBattle();
        // For spectators and players who reconnect, the battle may already be running. Then play begins without the server's start message.
        if (GameMain_.IsMulti && Room.IsReconnectPlay)
            MainSystem.LoadingWhenPlayGame(PlayGame);
        else
            OnEnded_Intro();
    }

    public void OnEnded_Intro()
    {
        if (GameMain_.IsMulti)
            SendReady();
        else
            MainSystem.LoadingWhenPlayGame(PlayGame);
    }

    public void SendReady() => TcpClients.Instance.GetSvr(GameMain_.IsObserve).SendReady(new Ready());

    public void SendDoneLoading(string? gameOverChat) => TcpClients.Instance.GetSvr(GameMain_.IsObserve).SendDoneLoading(gameOverChat);

    public void PlayGame()
    {
        // A spectator's battle starts with a delay, and the spectator may have left meanwhile.
        if (loadingState != LoadingState.LoadCompleted)
            return;
        if (GameUserInput.Instance is { } input)
            input.playGameFunc = null;
        GameLevelManager.Instance?.PlanePlay(GamePlane.enumPlaneState.idle, null);
        topCardMgr!.PlayGame();
        bottomCardMgr!.PlayGame();
        TouchZoom.SetEnableMultiTouch(true);
        loadingState = LoadingState.PlayGame;
        inGameUI!.OnStartPlayGame();
        Lessons.Teacher?.Begin();
        Trainer?.Begin();
        if (WatchedBattle.Current is { } watched)
            watched.Play();
        else
            BeginPlay();
        AiBattle.OnPlay();
        inGameUI.ReplayInGameUI_Init();
        LoadAliveActors();
    }

    private void BeginPlay()
    {
        bool playsAi = GameMain_.IsWithAiOfClient && !User.gameRoom.useServerAI;
        if (playsAi)
            GameMain_.UserAiMgr_?.RegistUserActionProcessor(SendAiCommand);
        float speed = GameMain_.Simulator_.GameSpeed;
        GameMain_.PlayGame(StartTimeOfRoom(), StartTimeOfAi());
        // The player may have chosen another speed for the replay before it began. A lesson stands still if he has minimised the window.
        if (GameMain_.IsReplay || GameMain_.IsTutorial)
            GameMain_.Simulator_.GameSpeed = speed;
        if (playsAi)
            SendAiCommandsOfCatchUp();
        AskForEnd();
    }

    public void LoadAliveActors()
    {
        GameMain_.UnitManager_.LoadAliveActors();
        GameMain_.ProjectileManager_.LoadAliveActors();
        if (GameMain_.IsGameOver)
            (GameMain_.UnitManager_ as UnitManagerForGantry)?.SetVisible_UnitHudAll(false);
    }

    public void OnTimeEvent(enumGameTimeEvent timeEvent)
    {
        switch (timeEvent)
        {
            case enumGameTimeEvent.ManaDoubleTime:
                GameMain_.SpawnArea_?.RefreshInitDragableMapOnGameEventByDynamicDragInfo(DoubleManaAreas);
                inGameUI.OrNone()?.OnManaDoubleTime();
                RefreshRoyalty();
                PlayBgAudio();
                inGameUI.OrNone()?.OnRuneclash();
                GameLevelManager.Instance?.PlanePlay(
                    GamePlane.enumPlaneState.runeclashStart,
                    static () => GameLevelManager.Instance?.PlanePlay(GamePlane.enumPlaneState.runeclashIdle, null)
                );
                RuneclashColorContainor();
                break;
            case enumGameTimeEvent.ExtraTime:
                GameMain_.SpawnArea_?.RefreshInitDragableMapOnGameEventByDynamicDragInfo(ExtraTimeAreas);
                if (!GameMain_.Simulator_.DoingSkipAhead)
                    CameraManager.Instance.OnEventCamera(CameraManager.Event.ExtraTime);
                PlayBgAudio();
                inGameUI.OrNone()?.OnMoreBattleStartShow();
                RefreshRoyalty();
                ExtraColorContainor();
                break;
            case enumGameTimeEvent.ManaDoubleTimeAgo:
                inGameUI.OrNone()?.OnManaDoubleTimeAgo();
                break;
            case enumGameTimeEvent.BaseTimeOverAgo:
                inGameUI.OrNone()?.OnBaseTimeOverAgo();
                break;
            // Without an extra time, this event comes together with BaseTimeOverAgo, and one message is enough.
            case enumGameTimeEvent.ExtraTimeOverAgo when GameMain_.Rule_.extraTimeMs > 0:
                inGameUI.OrNone()?.OnExtraTimeOverAgo();
                break;
        }
    }

    public void OnGameEvent(enumGameEvent gameEvent, GameUser? user)
    {
        if (gameEvent != enumGameEvent.EnemySubGuardianDeatroyed || user == null)
            return;
        RefreshRoyalty(GetGameCardMgr(user.Team));
        if (!GameMain_.Simulator_.DoingSkipAhead)
            // play as a one-shot, so that it doesn't interrupt other sounds of this channel, such as that of the full mana gauge
            AudioManager.PlayEtc2D(
                AudioClipCache.GetAudioClip(
                    user.Team == GameMain_.UserManager_.BottomTeam ? OwnScoreSound : EnemyScoreSound,
                    AudioClipCache.Type.Etc
                ),
                isLoop: false,
                volumeScale: 1,
                oneShot: true
            );
    }

    public void RefreshRoyalty()
    {
        RefreshRoyalty(bottomCardMgr);
        RefreshRoyalty(topCardMgr);
    }

    public void RefreshRoyalty(GameCardManager? hand)
    {
        if (!hand.IsAlive())
            return;
        hand.ActiveHrCard(true);
        hand.heraldCardUI.OrNone()?.RefreshRoyaltyPoint();
        hand.heraldSkillCardUI.OrNone()?.RefreshSkillPoint();
    }

    public void StartCheckLatency()
    {
        TcpClients.Instance.GetSvr(GameMain_.IsObserve).SetPingTimeOut(0);
        latency.OrNone()?.StartCheckLatency();
    }

    public void LatencyObserverInit()
    {
        topleftTable.Show(true);
        StartCheckLatency();
        latency.OrNone()?.Init(topleftTable);
        observeUI.OrNone()?.Init(topleftTable, (GAME_TYPE)GameMain_.ModeId, Room.isFriendlyMatch);
        RefreshLumenTv(!GameMain_.IsObserve && GameMain_.IsMulti && Room.isLumenTV);
        RefreshLumenTvColorFilter(false);
        RefreshObserveUserCount();
        topleftTable.OrNone()?.Reposition();
    }

    public void IngameGuide_UseCard(enumCardType type)
    {
        if (ingameGuide.OrNone() is not { } guide)
            return;
        guide.UseCard(type);
        guide.StopGuideTimerByType(type);
    }

    protected override void HookFrame()
    {
        base.HookFrame();
        float passed = Clock.Delta;
        CameraManager.Instance.OnUpdate(passed);
        GameCameraMover.Instance?.OnUpdate();
        topCardMgr.OrNone()?.Update_SceneGame(passed);
        bottomCardMgr.OrNone()?.Update_SceneGame(passed);
        GameObjectPool.OnUpdate_AutoReturn(passed);
        GameMain_.OnUpdateEmoticon();
        Trainer?.Tick();
        // Also update after the end, so that the alert for the last card disappears while the towers fall.
        SummonAlertManager.Instance?.OnUpdate(passed);
        bool isOn = IsPlayingGame && !GameMain_.Rule_.IsGameOver;
        // Let the display turn off when the battle is paused or over, because the player may be away.
        Display.StaysAwake = isOn && GameMain_.Simulator_.GameSpeed > 0;
        if (!isOn)
            return;
        GameMain_.OnUpdate();
        if (WatchedBattle.Current != null || GameMain_.Simulator_.GameSpeed > 1)
            WatchedBattle.CatchUp();
        inGameUI.OrNone()?.UpdateEmoticonSystem();
    }
}
