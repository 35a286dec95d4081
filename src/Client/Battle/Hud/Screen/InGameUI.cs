/*
 * Runs the battle screen as a state machine: each frame HookFrame looks at the phase and runs the
 * wait for the map, the slide-in of the bars or the clock. Init binds the match and creates the
 * two player panels, so it has to come before Preload, which does nothing for a panel that is
 * still null. In the running phases FollowClock derives the time left from the simulator, feeds
 * the countdown and calls BattleUIUpdate for the gauges and panels. Messages and alerts are
 * filtered while the battle catches up. Clear drops the match, after which the clock no longer
 * moves.
 */
namespace RuneClash.Battle;

/// <summary>
/// The interface of a battle, except the cards in the players' hands. <see cref="inGameUIProducePhase"/> tells what is shown: at first the
/// map alone, then the bars slide in, and then follow the battle, its last seconds and the result.
/// </summary>
public sealed partial class InGameUI : Component
{
    /// <summary>What the interface shows. Members that begin with `More` belong to the extra time.</summary>
    public enum ProducePhase
    {
        None = 0,
        HrInfoUIShow = 1,
        MapShow = 2,
        BattleUIShow = 3,
        BattleStartShow = 4,
        DuringBattle = 5,
        BattleLeftTimeCountDown = 6,
        /// <summary>
        /// The numeric order matters: StopClock takes every phase from this one upwards as extra
        /// time, so a phase of the normal time must stay below it.
        /// </summary>
        MoreBattleStartShow = 7,
        MoreDuringBattle = 8,
        MoreBattleLeftTimeCountDown = 9,
        EndBattle = 10,
        ResultShow = 11,
    }

    private const string LeftPanel = "ui/gameuser_top_left";
    private const string RightPanel = "ui/gameuser_top_right";
    /// <summary>
    /// Added to either panel path in the SCORE mode, which gives for example
    /// "ui/gameuser_top_left_TowerDestroy".
    /// </summary>
    private const string ScorePanel = "_TowerDestroy";

    // Any of these may be missing in the layout.
    public SceneObject? exitBtnRoot;
    public SceneObject? pauseBtnRoot;
    public TutorialCardPreview? cardPreview;
    public Transform? leftUserInfo_Root;
    public Transform? rightUserInfo_Root;
    public UILabel? timeText;
    public SceneObject? timeRedBG;
    public ClipPlayer? runeclashTimAnimation;

    /// <summary>Tells when the double mana begins, or that it has begun.</summary>
    public UILabel? nextText;

    public InGameManaGauge? topCostGauge;
    public InGameManaGauge? bottomCostGauge;
    public InGameDelayUIGroup? replayUIRoot;
    public ReplayInGameUI? replayInGameUI;
    public InGameCountdown? inGameCountdown;
    public InGameMessage? inGameMessage;
    public InGameAlert? inGameAlert;
    public InGameWarnning? inGameWarnning;
    public ZoomBtn? zoomBtn;
    public HUDRoot? hudRoot;
    public Tutorial.CardTrainingStarUI? cardTrainingStarUI;
    public GUIEmoticon? EmoticonIcons;
    public GUIEmoticonQuickSlot? Emoticon;
    public GUIEmoticonQuickSlot_Observer? Emoticon_Observer;

    /// <summary>Timing of the lines that show where a card is about to be played, in replays and for spectators.</summary>
    public KeyCurve? replayCardLineAniCurve;

    // The two halves of the map, set by the code that creates them.
    public SceneObject? blueMapObj;
    public SceneObject? redMapObj;

    private readonly AIEmoticonSystem aiEmoticonSystem = new();
    /// <summary>
    /// These two fields keep the created panels, so that a repeated Init binds the living ones to
    /// the new players instead of building a second pair.
    /// </summary>
    private SceneObject? leftUserInfo_Instance;
    private SceneObject? rightUserInfo_Instance;
    private GameUser? topUser;
    private GameUser? bottomUser;
    private BaseInGameUserInfo? topUserInfoUI;
    private BaseInGameUserInfo? bottomUserInfoUI;
    private enumGameMode gameMode;
    private List<Tweener>? runeclashTimeLabelTweens;
    /// <summary>
    /// Null before Init, after Clear, and when Init received no player, so each reader tests it
    /// first.
    /// </summary>
    private GameMain? match;
    /// <summary>
    /// The whole second last written to the clock, which saves building the same text every frame.
    /// -1 equals no time that can be shown, so it forces the next write.
    /// </summary>
    private int shownSeconds = -1;

    public ProducePhase inGameUIProducePhase { get; private set; }

    public Transform CachedTM => Transform;

    private GameRule? Rule => match?.Rule_;

    /// <summary>
    /// Whether the battle is running ahead to a later time, for example after a reconnect. Past events are not announced then.
    /// </summary>
    private bool IsCatchingUp => match is { Simulator_.DoingSkipAhead: true };

    /// <summary>Does nothing: there is nothing to prepare before the preload.</summary>
    public void ExcuteBeforePreload() { }

    /// <summary>
    /// Me is the player at the bottom and Enemy the one at the top, whichever team they are in. The
    /// result is also null before Init, or when the panel could not be loaded.
    /// </summary>
    public BaseInGameUserInfo? GetUserInfo(K.Logic.BT.BT_CardUseTarget whose) =>
        whose switch
        {
            K.Logic.BT.BT_CardUseTarget.Me => bottomUserInfoUI,
            K.Logic.BT.BT_CardUseTarget.Enemy => topUserInfoUI,
            _ => null,
        };

    /// <summary>Binds the interface to the match that is about to begin.</summary>
    public void Init(SceneGame? scene, enumGameMode mode, GameUser? top, GameUser? bottom)
    {
        // Must be set before the panels are created, because InstantiateUserInfoUI chooses the
        // template by it.
        gameMode = mode;
        topUser = top;
        bottomUser = bottom;
        // Either player leads to the match, so one of them is enough.
        match = (bottom ?? top)?.gameMain_;
        if (match?.UnitManager_ is { } units)
        {
            // Removing the handler first keeps it registered once when Init runs again for the
            // same match. Otherwise one death would be reported twice.
            units.onDieUnitDelegate -= OnUnitDieEvent;
            units.onDieUnitDelegate += OnUnitDieEvent;
        }
        // The bottom player gets the left panel and the top player the right one.
        bottomUserInfoUI = InstantiateUserInfoUI(LeftPanel, leftUserInfo_Root, ref leftUserInfo_Instance);
        topUserInfoUI = InstantiateUserInfoUI(RightPanel, rightUserInfo_Root, ref rightUserInfo_Instance);
        topUserInfoUI?.Init(mode, this, top);
        bottomUserInfoUI?.Init(mode, this, bottom);
        // Names appear for both players or for neither. One panel that is missing or can't show a
        // name hides the other's name too.
        bool hasNames = topUserInfoUI is { IsNickNameAble: true } && bottomUserInfoUI is { IsNickNameAble: true };
        topUserInfoUI?.ActiveNicknameRoot(hasNames);
        bottomUserInfoUI?.ActiveNicknameRoot(hasNames);
        topCostGauge.OrNone()?.Init(top);
        bottomCostGauge.OrNone()?.Init(bottom);
        // Forgets the second shown in an earlier match. Without this, a new match that starts with
        // the same second would skip the write. If there is no rule, the time is 0 and the label
        // keeps its text.
        shownSeconds = -1;
        SetTimeText(Rule?.BasicTimeMs ?? 0);
        SummonAlertManager.Instance?.OnInit(scene);
        topUserInfoUI?.InitDraw();
        bottomUserInfoUI?.InitDraw();
        inGameMessage.OrNone()?.Init(match);
        inGameAlert.OrNone()?.Init(match);
        inGameCountdown.OrNone()?.Init(match);
        inGameWarnning.OrNone()?.Init(match);
        // The pattern also fails without a match, so the emoticon system is set up just for a live
        // battle that is neither replayed, observed nor a training.
        if (match is { IsReplay: false, IsObserve: false, IsTraining: false })
            aiEmoticonSystem.Initialize(top, bottom);
        EmoticonIcons.OrNone()?.Initialize();
        Emoticon.OrNone()?.Initialize();
        Emoticon_Observer.OrNone()?.SetBtnActive(match is { IsObserve: true });
        Emoticon_Observer.OrNone()?.Initialize();
        hudRoot.Show(false);
        pauseBtnRoot.Show(match is { IsTraining: true } or { IsCardTraining: true });
        exitBtnRoot.Show(match is { IsCanTimePause: true, IsReplay: false, IsTutorial: false });
        Init_IntroUIProduce(false);
        InActiveRuneclashTimeTrigger();
    }

    /// <summary>
    /// Call it after Init, which creates the panels. Before that both are null and nothing is
    /// preloaded.
    /// </summary>
    public void Preload()
    {
        bottomUserInfoUI?.Preload();
        topUserInfoUI?.Preload();
    }

    /// <summary>Hides the interface, and locks the zoom until the battle begins.</summary>
    public void Init_Produce()
    {
        // HookFrame has no case for None, so nothing moves or counts until the phase changes.
        inGameUIProducePhase = ProducePhase.None;
        LockCamera(true);
        SetActive(BattleUI_TopObj, false);
        SetActive(BattleUI_BottomObj, false);
        SetActive(BattleWarningObj, false);
        SetActive(BattleResultObj, false);
        UnShowInGameMessage();
        UnShowInGameAlert();
        UnShowInGameCountDown();
        // Hides the replay buttons in every kind of match. Only a replay goes on to show them
        // again below.
        replayUIRoot.OrNone()?.HideDone();
        if (match is not { IsReplay: true } || !replayUIRoot.IsAlive())
            return;
        // The buttons of a replay are transparent until `ReplayInGameUI_Init` ends this pause. Then they fade in.
        replayUIRoot.Show();
        replayUIRoot.isPause = true;
    }

    public void ReplayInGameUI_Init()
    {
        // Runs for every match, while the pause set by Init_Produce is lifted just for a replay.
        replayInGameUI.OrNone()?.InitGameSpeed();
        if (match is { IsReplay: true } && replayUIRoot.IsAlive())
            replayUIRoot.isPause = false;
    }

    public void UpdateEmoticonSystem() => aiEmoticonSystem.Update();

    /// <summary>Closes the lists of emoticons.</summary>
    public void SetOffObserverEmoticonUI()
    {
        Emoticon.OrNone()?.SetOff();
        Emoticon_Observer.OrNone()?.SetOff();
    }

    public void Clear()
    {
        ClearTargetCircle();
        if (match?.UnitManager_ is { } units)
            units.onDieUnitDelegate -= OnUnitDieEvent;
        // From here on FollowClock and StopClock return at once, and IsCatchingUp is false. The
        // handler has to be removed before this, while the match can still be reached.
        match = null;
    }

    public void ShowInGameMessage(InGameMessage.enumMessageType type)
    {
        if (!IsCatchingUp)
            inGameMessage.OrNone()?.AddInGameMessage(type);
    }

    public void UnShowInGameMessage() => inGameMessage.OrNone()?.CloseInGameMessage();

    public void ShowInGameAlert(InGameAlert.enumAlertType type)
    {
        // the end is announced in any case
        if (!IsCatchingUp || type == InGameAlert.enumAlertType.GameEnd)
            inGameAlert.OrNone()?.ShowInGameAlert(type);
    }

    public void UnShowInGameAlert() => inGameAlert.OrNone()?.CloseInGameAlert();

    public void ShowInGameCountDown(int number)
    {
        inGameCountdown.OrNone()?.ShowInGameCountdown(number);
        // The number 0 gets the closing sound, and each number above it the normal tick. Unlike
        // messages, the countdown is not held back while the battle catches up.
        CheckSoundEvent(number > 0 ? enumSoundEvent.CountDown : enumSoundEvent.LastCountDown);
    }

    public void UnShowInGameCountDown() => inGameCountdown.OrNone()?.UnShowInGameCountdown();

    [TrellisEventHandler]
    public void OnClick_Pause() => MainSystem.gameApplicatonPause.OnPause(true);

    /// <summary>Pauses the battle and asks the player whether to leave it.</summary>
    [TrellisEventHandler]
    public void OnClick_Exit() => OnClick_Pause();

    /// <summary>Shows minutes and seconds. With 0 or less, the last value stays.</summary>
    public void SetTimeText(long ms)
    {
        // Runs before the early return, so the red background goes off even when the text stays as
        // it is.
        timeRedBG.Show(false);
        // The division cuts off the fraction: 125900 ms gives 125 seconds and the text 02:05, and
        // the last 999 ms show as 00:00.
        int seconds = (int)(ms / 1000);
        if (ms <= 0 || seconds == shownSeconds || !timeText.IsAlive())
            return;
        shownSeconds = seconds;
        timeText.text = string.Create(null, stackalloc char[16], $"{seconds / 60:00}:{seconds % 60:00}");
    }

    protected override void HookFrame()
    {
        // Phases without a case, such as EndBattle and ResultShow, need no work per frame here.
        // The clock then keeps what StopClock wrote.
        switch (inGameUIProducePhase)
        {
            // During the map and slide-in phases the camera is moved from here. The later cases
            // leave it alone.
            case ProducePhase.MapShow:
                WaitForMap();
                MoveCamera();
                break;
            case ProducePhase.BattleUIShow:
                BattleUIUpdate();
                MoveCamera();
                Waiting_BattleUI_TimeLine();
                break;
            case ProducePhase.BattleStartShow:
            case ProducePhase.DuringBattle:
            case ProducePhase.BattleLeftTimeCountDown:
                FollowClock(isExtra: false);
                break;
            case ProducePhase.MoreBattleStartShow:
            case ProducePhase.MoreDuringBattle:
            case ProducePhase.MoreBattleLeftTimeCountDown:
                FollowClock(isExtra: true);
                break;
        }
    }

    protected override void HookDestroyed() => Clear();

    private void WaitForMap()
    {
        // 0 or less on entry means that no wait is running. OnBattleUIShow is therefore called
        // just in the frame in which the count crosses zero, not in each one after it.
        if (mapShowTick <= 0)
            return;
        mapShowTick -= Clock.Delta;
        if (mapShowTick <= 0)
            OnBattleUIShow();
    }

    private static void MoveCamera()
    {
        CameraManager.Instance.OnUpdate(Clock.Delta);
        GameCameraMover.Instance?.OnUpdate();
    }

    /// <summary>
    /// Handles one frame of the normal or the extra time. While the simulator is paused it returns
    /// before anything else, so the gauges and panels stand still together with the clock.
    /// </summary>
    private void FollowClock(bool isExtra)
    {
        if (match is not { Simulator_: { IsUpdatePaused: false } simulator, Rule_: { } rule })
            return;
        long left = TimeLeft(rule, simulator, isExtra);
        SetTimeText(left);
        int seconds = (int)(left / 1000);
        // The second at which the countdown starts, configured separately for normal and extra
        // time.
        int from = isExtra ? Config.INGAMECOUNTDOWN_EXTRATIME_SECONDAGO : Config.INGAMECOUNTDOWN_TIMEOVER_SECONDAGO;
        bool isCounting = inGameUIProducePhase is ProducePhase.BattleLeftTimeCountDown or ProducePhase.MoreBattleLeftTimeCountDown;
        // The frame that enters the countdown phase shows no number yet; the next one does. With a
        // start at 10, a rest of 10990 ms changes the phase, and 10960 ms in the next frame still
        // gives 10 and shows it. A configured start below 1 still changes the phase but shows no
        // numbers. The test of the milliseconds is needed besides that of the seconds, because
        // -500 ms is cut to 0 seconds and would pass as a last 0.
        if (!isCounting && seconds <= from)
        {
            inGameUIProducePhase = isExtra ? ProducePhase.MoreBattleLeftTimeCountDown : ProducePhase.BattleLeftTimeCountDown;
        }
        else if (isCounting && from >= 1 && seconds <= from && seconds >= 0 && left >= 0 && seconds != showCountTime)
        {
            // Remembers the number, since many frames fall into the same second and each would
            // start the display and its sound again.
            showCountTime = seconds;
            ShowInGameCountDown(seconds);
        }
        BattleUIUpdate();
        if (isExtra)
            ExtraScoreEffectWarnning();
        else
            DefaultScoreEffectWarnning();
    }

    /// <summary>Shows the time that was left when the battle ended, if there was any.</summary>
    public void StopClock()
    {
        if (match is not { Simulator_: { } simulator, Rule_: { } rule })
            return;
        // EndBattle and ResultShow also lie above MoreBattleStartShow. Call this while the phase
        // still tells normal from extra time, or the rest is counted from the total time.
        SetTimeText(TimeLeft(rule, simulator, inGameUIProducePhase >= ProducePhase.MoreBattleStartShow));
        ShowNext();
    }

    /// <summary>
    /// Both limits count from the start of the battle. With 180000 ms of basic and 240000 ms of
    /// total time, 200000 ms played leave 40000 ms of extra time. The result is negative once the
    /// limit has passed.
    /// </summary>
    private static long TimeLeft(GameRule rule, GameSimulator simulator, bool isExtra) =>
        (isExtra ? rule.TotalTimeMs : rule.BasicTimeMs) - simulator.CurrentPlayTimeMs;

    private static GameConfigData Config => DB.Instance.ConfigData;

    private void BattleUIUpdate()
    {
        topCostGauge.OrNone()?.UpdateGauge(topUser);
        bottomCostGauge.OrNone()?.UpdateGauge(bottomUser);
        ShowNext();
        // Until the delay and the slide-in are over, the panels get a ratio instead of a refresh.
        // With a delay of 0.5 and a time of 1, a tick of 0.25 gives 0 and a tick of 1 gives 0.5.
        // The last step overshoots the end and is clamped to 1. A time of 0 gives 1 directly and
        // avoids the division.
        if (userInitProduceTick < BattleUI_UserInitProduceDelay + BattleUI_UserInitProduceTime)
        {
            userInitProduceTick += Clock.Delta;
            float ratio =
                BattleUI_UserInitProduceTime > 0
                    ? Math.Clamp((userInitProduceTick - BattleUI_UserInitProduceDelay) / BattleUI_UserInitProduceTime, 0, 1)
                    : 1;
            topUserInfoUI?.Init_Produce(ratio);
            bottomUserInfoUI?.Init_Produce(ratio);
        }
        else
        {
            topUserInfoUI?.Refresh();
            bottomUserInfoUI?.Refresh();
        }
        BattleInGameMessageRefresh();
    }

    /// <summary>
    /// Returns the living panel or creates it. The mode counts only at creation. If the template
    /// can't be loaded, this logs an error and returns null, and the battle goes on without that
    /// panel.
    /// </summary>
    private BaseInGameUserInfo? InstantiateUserInfoUI(string path, Transform? root, ref SceneObject? instance)
    {
        if (!instance.IsAlive())
        {
            if (gameMode == enumGameMode.SCORE)
                path += ScorePanel;
            if (K.ResourceManager.Load<Blueprint>(path) is not { } template)
            {
                Debug.LogErrorFormat("[E] InGameUI.InstantiateUserInfoUI : loadRes is null. Path({0})", path);
                return null;
            }
            // Without a root in the layout, the panel hangs directly under this component.
            instance = UiTree.Add(root.OrNone() ?? Transform, template);
        }
        return instance.Get<BaseInGameUserInfo>();
    }

    /// <summary>
    /// Locks the zoom button and dragging together, and skips whichever of the two does not exist.
    /// </summary>
    private void LockCamera(bool isLocked)
    {
        if (zoomBtn.IsAlive())
            zoomBtn.IsLock = isLocked;
        if (GameCameraMover.Instance is { } mover)
            mover.isDragLock = isLocked;
    }

    private static void SetActive(SceneObject?[] objects, bool isOn)
    {
        foreach (SceneObject? each in objects)
            each.Show(isOn);
    }
}
