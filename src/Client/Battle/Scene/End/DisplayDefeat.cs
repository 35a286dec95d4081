/*
 * Runs the end of a battle as a queue of phases. Play resets the state, fills the queue with
 * QueuePhases and starts its first phase with PlayPhase. A phase ends in a routine, in the end of
 * a unit's animation or in the camera's callback, and whichever of these comes last starts the
 * next phase. Meanwhile HookFrame counts down the time limit, watches for a click and keeps the
 * falling units moving. The phase ResultPopup, a click and the time limit lead to ShowResultPopup,
 * which empties the queue and calls the callback given to Play. Init has to come before Play,
 * because Clear drops the match.
 */
using System.Collections;
using K.Template;

namespace RuneClash.Battle;

/// <summary>
/// Shows how a battle ends, in phases that depend on the result. There can be a message, towers that fall in slow motion, and a movement of
/// the camera to the loser's side. If the loser's main tower falls, all his other units die, too. Each phase waits until the last
/// animations of the units have ended and the camera has arrived. After `waitUnitMaxTime` real seconds the result is shown in any case.
/// </summary>
public sealed class DisplayDefeat : SingletonInstance<DisplayDefeat>
{
    /// <summary>
    /// Real seconds, used when the configured limit is zero or negative.
    /// </summary>
    private const float LongestWait = 10;

    /// <summary>
    /// The running phase stays at the front until it has finished. An empty queue means that the
    /// result has been shown or that nothing is playing.
    /// </summary>
    private readonly List<DisplayDefeatPhase> leftDisplayDefeatPhase = [];
    private readonly List<Unit> updateUnitList = [];
    /// <summary>
    /// Units whose last animation is still running. While there are any, no further phase starts
    /// and a click does not skip.
    /// </summary>
    private readonly List<Unit> waitDieUnitList = [];
    private GameMain? match;
    private InGameUI? screen;
    private bool wasDown;
    private float waitUnitMaxTime = LongestWait;
    /// <summary>
    /// Real seconds left of waitUnitMaxTime. At 0 or below, HookFrame does nothing more.
    /// </summary>
    private float waitUnitMaxTick;
    private bool isPlayingBattleEndMessage;
    private bool isPlayingCameraAnimation;
    private enumGameResult gameResult;
    private DefeatType defeatType;
    private List<Unit> defeatUnitList = [];
    private Unit? lastDefeatUnit;
    private Action? resultPopup;
    private float bottomUI_delayTime = 1;
    private float bottomUI_Tick;
    private float prevGameSpeed = 1;

    /// <summary>
    /// Changes with each <see cref="Play"/> and <see cref="Clear"/>, so that callbacks of an earlier <see cref="Play"/> notice it and do
    /// nothing.
    /// </summary>
    private int run;

    /// <summary>
    /// The numbers matter: OnFinishedUnitAnimationWait takes the values from AllSubGuardian to
    /// MainGuardian, 10 to 21, for phases that wait for falling units. A new phase of that kind
    /// needs a value in this range, and other phases one outside it.
    /// </summary>
    public enum DisplayDefeatPhase
    {
        None = -1,
        BattleEndMessage = 0,
        DelayBattleEndMessage = 1,
        ScoreBoard = 2,
        ScoreBoard_Delay = 3,
        AllSubGuardian = 10,
        OneSubGuardian = 11,
        AllGuardian = 12,
        AllGuardianTimeOver = 13,
        AllGuardianTimeOverAndCamera = 14,
        MainGuardian = 21,
        OneSecondDelay = 30,
        ResultPopup = 40,
    }

    /// <summary>
    /// Stays true after the result has been shown, until Clear or Init.
    /// </summary>
    public bool IsPlaying { get; private set; }

    /// <summary>
    /// Set by Play and reset by Init only, so it is still true after Clear.
    /// </summary>
    public bool IsPlayed { get; private set; }

    private static GameConfigData Config => DB.Instance.ConfigData;

    /// <summary>True in tutorials, which end without a message and a camera movement.</summary>
    private bool IsLesson => match == null || match.IsTutorial;

    public void Init(GameMain gameMain)
    {
        match = gameMain;
        IsPlaying = IsPlayed = false;
        waitUnitMaxTick = 0;
        waitUnitMaxTime = Config.DISPLAY_DEFEAT_WAIT_MAXTIME > 0 ? Config.DISPLAY_DEFEAT_WAIT_MAXTIME : LongestWait;
    }

    public void Play(SceneGame? scene, enumGameResult result, DefeatType type, List<Unit> defeated, Unit? lastDefeated, Action? resultPopup)
    {
        // Comes first, so that a camera callback from an earlier call can no longer touch the
        // state that is set up below.
        run++;
        EndRoutines();
        AudioManager.StopBGM(false);
        screen = scene?.inGameUI.OrNone();
        if (scene?.GameEndBGM is { } music)
            AudioManager.PlayBGM(music, true);
        IsPlayed = IsPlaying = true;
        GameLevelManager.Instance?.PlaneComponent.OrNone()?.ResetColorObjectsContainor();
        // Must come before the first phase, because units may die as soon as PlayPhase runs.
        ListenToDeaths(true);

        leftDisplayDefeatPhase.Clear();
        waitDieUnitList.Clear();
        waitUnitMaxTick = waitUnitMaxTime;
        isPlayingBattleEndMessage = isPlayingCameraAnimation = false;
        gameResult = result;
        defeatType = type;
        // This is the caller's own list, not a copy. Clear therefore replaces it instead of
        // emptying it.
        defeatUnitList = defeated;
        lastDefeatUnit = lastDefeated;
        (match?.UnitManager_ as UnitManagerForGantry)?.SetVisible_UnitHudAll(false);
        bottomUI_delayTime = screen?.BattleUI_BottomUnShowDelayTime ?? 1;
        bottomUI_Tick = 0;
        // ShowResultPopup sets this speed again, so it must be read before the slow motion is set
        // below.
        prevGameSpeed = match == null || match.IsReplay || match.IsTutorial ? 1 : match.Simulator_.GameSpeed;
        scene?.RefreshObserve(false);
        scene?.RefreshLumenTv(false);
        scene?.RefreshLumenTvColorFilter(true);
        screen?.SetOffObserverEmoticonUI();

        this.resultPopup = resultPopup;
        // Reads the match, the result, the defeat type and the last defeated unit, so these must
        // be set by now. The choice of the game speed below in turn reads the finished queue.
        QueuePhases();
        // Towers fall in slow motion. When the time is up no tower falls, so the end is shown at normal speed.
        bool isTimeUp = leftDisplayDefeatPhase.Exists(static phase =>
            phase is DisplayDefeatPhase.AllGuardianTimeOver or DisplayDefeatPhase.AllGuardianTimeOverAndCamera
        );
        if (match != null)
            match.Simulator_.GameSpeed = isTimeUp ? 1 : Config.GUARDIAN_DIE_TIME_SCALE;
        // Phases that finish at once start the next one from within this call, so several may have
        // run when it returns.
        PlayPhase();
    }

    public void Clear()
    {
        // Needs the match to unsubscribe, so it must run before the match is dropped.
        ListenToDeaths(false);
        EndRoutines();
        run++;
        IsPlaying = false;
        match = null;
        screen = null;
        resultPopup = null;
        lastDefeatUnit = null;
        defeatUnitList = [];
        leftDisplayDefeatPhase.Clear();
        waitDieUnitList.Clear();
        updateUnitList.Clear();
    }

    protected override void HookFrame()
    {
        if (!IsPlaying || waitUnitMaxTick <= 0)
            return;
        // Unscaled time keeps the limit the same in slow motion.
        waitUnitMaxTick -= Clock.UnscaledDelta;
        // Outside of tutorials, a click skips to the result. But not during the last animations of the units, and not in the first second,
        // because the player may then still be trying to play a card.
        bool isDown = Pointer.IsDown;
        bool isClick = isDown && !wasDown;
        // With a limit of 10 seconds, skipping becomes possible when fewer than 9 are left.
        bool canSkip = !IsLesson && waitUnitMaxTick < waitUnitMaxTime - 1 && waitDieUnitList.Count == 0;
        if (isClick && canSkip && leftDisplayDefeatPhase.Count > 0)
        {
            ShowResultPopup();
            return;
        }
        wasDown = isDown;
        // ShowResultPopup empties the queue, so the check of its length keeps the limit from
        // showing the result a second time.
        if (waitUnitMaxTick <= 0 && leftDisplayDefeatPhase.Count > 0)
        {
            ShowResultPopup();
            return;
        }

        if (bottomUI_Tick < bottomUI_delayTime)
        {
            bottomUI_Tick += Clock.Delta;
            if (bottomUI_Tick >= bottomUI_delayTime)
                screen?.OnEndBattleBottomUI();
        }
        // The battle no longer runs, so the last animations of the units are updated here.
        updateUnitList.Clear();
        // Iterates over a copy, because an animation that ends during the update removes its unit
        // from waitDieUnitList.
        updateUnitList.AddRange(waitDieUnitList);
        foreach (Unit unit in updateUnitList)
            unit.OnUpdate_HighFrame(Clock.Delta);
        CameraManager.Instance.OnUpdate(Clock.Delta);
    }

    /// <summary>
    /// Chooses the phases by the way the battle ended. If a side tower decides it before time is
    /// over, these are BattleEndMessage, OneSubGuardian, OneSecondDelay and ResultPopup. A winner
    /// after time over gets ScoreBoard, DelayBattleEndMessage, AllGuardianTimeOverAndCamera and
    /// ResultPopup. Tutorials leave out the two message phases.
    /// </summary>
    private void QueuePhases()
    {
        void Add(DisplayDefeatPhase phase) => leftDisplayDefeatPhase.Add(phase);
        void AddOutsideLessons(DisplayDefeatPhase phase)
        {
            if (!IsLesson)
                Add(phase);
        }

        // Without a match the end is treated as time over, which needs no last defeated unit.
        bool isTimeOver = match == null || match.Rule_.IsTimeOver;
        if (!isTimeOver && gameResult != enumGameResult.Draw && lastDefeatUnit != null)
        {
            switch (defeatType)
            {
                case DefeatType.SubGuardian:
                    AddOutsideLessons(DisplayDefeatPhase.BattleEndMessage);
                    Add(DisplayDefeatPhase.OneSubGuardian);
                    Add(DisplayDefeatPhase.OneSecondDelay);
                    Add(DisplayDefeatPhase.ResultPopup);
                    return;
                case DefeatType.MainGuardian:
                    AddOutsideLessons(DisplayDefeatPhase.BattleEndMessage);
                    Add(DisplayDefeatPhase.AllGuardian);
                    Add(DisplayDefeatPhase.ResultPopup);
                    return;
                default:
                    // After logging, this case goes on to the phases for time over, so that the
                    // result still appears.
                    Debug.LogErrorFormat(
                        "[E] DisplayDefeat - IsTimeOver false. gameResult({0}). lastDefeatUnit({1} / {2}) defeatType({3})",
                        gameResult,
                        lastDefeatUnit.UnitProp.IsMainGuardian() ? "Main" : "Sub",
                        lastDefeatUnit.EntityId,
                        defeatType
                    );
                    break;
            }
        }

        Add(DisplayDefeatPhase.ScoreBoard);
        bool isDraw = gameResult == enumGameResult.Draw;
        if (isDraw && defeatType == DefeatType.MainGuardian)
        {
            AddOutsideLessons(DisplayDefeatPhase.BattleEndMessage);
            Add(DisplayDefeatPhase.AllGuardian);
        }
        else
        {
            AddOutsideLessons(DisplayDefeatPhase.DelayBattleEndMessage);
            Add(isDraw ? DisplayDefeatPhase.AllGuardianTimeOver : DisplayDefeatPhase.AllGuardianTimeOverAndCamera);
        }
        Add(DisplayDefeatPhase.ResultPopup);
    }

    /// <summary>
    /// Starts the phase at the front without removing it. Removal is left to FinishPhase,
    /// GoOnUnlessWaiting or OnFinishedUnitAnimationWait, since many phases last longer than this
    /// call.
    /// </summary>
    private void PlayPhase()
    {
        if (leftDisplayDefeatPhase.Count == 0)
            return;
        DisplayDefeatPhase phase = leftDisplayDefeatPhase[0];
        switch (phase)
        {
            case DisplayDefeatPhase.BattleEndMessage:
                ShowEndMessage();
                FinishPhase(phase);
                break;
            case DisplayDefeatPhase.DelayBattleEndMessage:
                ShowEndMessage();
                isPlayingBattleEndMessage = true;
                // The message stays for its longest animation plus the configured delay. Without a
                // screen only the delay counts.
                float messageSeconds = screen?.inGameAlert.OrNone()?.GetMaxAniLength(InGameAlert.enumAlertType.GameEnd) ?? 0;
                RunRoutine(FinishLater(phase, messageSeconds + Config.TIMEOVER_TO_RESULT_DELAYTIME));
                break;
            case DisplayDefeatPhase.ScoreBoard:
                screen?.ActiveScoreBoard(true, false, true);
                FinishPhase(phase);
                break;
            // QueuePhases adds this phase only with a last defeated unit. Without one the chain
            // would stop here until a click or the time limit shows the result.
            case DisplayDefeatPhase.OneSubGuardian when lastDefeatUnit == null:
                Debug.LogError("[E] DisplayDefeat - OnOneSubGuardianDie. but lastDefeatUnit is null");
                break;
            case DisplayDefeatPhase.OneSubGuardian:
                LetFall(unit => unit.EntityId == lastDefeatUnit.EntityId, enumUnitAni.Die);
                GoOnUnlessWaiting(phase);
                break;
            case DisplayDefeatPhase.AllGuardian:
            case DisplayDefeatPhase.AllGuardianTimeOver:
            case DisplayDefeatPhase.AllGuardianTimeOverAndCamera:
                GameLevelManager.Instance?.PlanePlay(GamePlane.enumPlaneState.end, null);
                LetFall(static _ => true, phase == DisplayDefeatPhase.AllGuardian ? enumUnitAni.Die : enumUnitAni.timeover);
                if (!IsLesson && phase != DisplayDefeatPhase.AllGuardianTimeOver)
                    RunRoutine(MoveCamera(run));
                GoOnUnlessWaiting(phase);
                break;
            case DisplayDefeatPhase.OneSecondDelay:
                RunRoutine(FinishLater(phase, 1));
                break;
            case DisplayDefeatPhase.ResultPopup:
                ShowResultPopup();
                break;
        }
    }

    private void ShowEndMessage()
    {
        screen?.UnShowInGameMessage();
        screen?.UnShowInGameAlert();
        screen?.UnShowInGameCountDown();
        screen?.ShowInGameAlert(InGameAlert.enumAlertType.GameEnd);
    }

    private IEnumerator FinishLater(DisplayDefeatPhase phase, float seconds)
    {
        // real seconds, because towers fall in slow motion
        yield return Wait.RealSeconds(seconds);
        isPlayingBattleEndMessage = false;
        FinishPhase(phase);
    }

    /// <summary>
    /// Also does no harm when a routine ends after ShowResultPopup: the queue is empty then, so
    /// there is nothing to remove or to start. If units or the camera are still busy, the one that
    /// finishes last starts the next phase.
    /// </summary>
    private void FinishPhase(DisplayDefeatPhase phase)
    {
        leftDisplayDefeatPhase.Remove(phase);
        if (waitDieUnitList.Count == 0 && !isPlayingCameraAnimation)
            PlayPhase();
    }

    private void LetFall(Predicate<Unit> isMeant, enumUnitAni animation)
    {
        // Copies the list, so that it may change while units die.
        foreach (Unit unit in defeatUnitList.ToArray())
            if (unit != null && isMeant(unit))
                LetFall(unit, animation);
    }

    /// <summary>
    /// Starts the last animation of a unit that is not yet destroyed. Dying units are always waited
    /// for. With timeover only towers and buildings change their state, and only those with an
    /// animation for it are waited for, since otherwise no callback would end the wait.
    /// </summary>
    private void LetFall(Unit unit, enumUnitAni animation)
    {
        if (unit.IsDestroyed)
            return;
        unit.AniCtrl.SetAnimationPause(false);
        unit.AniCtrl.ClearEnded();
        unit.Fsm.ClearState();
        if (animation == enumUnitAni.Die)
        {
            // Added before OnDie, because OnFinishedUnitAnimationWait ignores units that are not
            // in this list.
            waitDieUnitList.Add(unit);
            unit.OnDie();
        }
        else if (
            unit.UnitProp.UNIT_TYPE is enumUnitType.TOWER or enumUnitType.BUILDING
            && unit.Fsm.TransitionState<UnitState_TimeOver>(enumUnitState.TimeOver, false) is { } state
            && UnitState_TimeOver.HasTimeOverAnimation(unit)
        )
        {
            // Units that stay alive report the end of their animation here, dying ones through
            // onDieAniEndUnitDelegate. Both reach the same method.
            state.SetAnimationEndCallback(OnFinishedUnitAnimationWait);
            waitDieUnitList.Add(unit);
        }
    }

    private void GoOnUnlessWaiting(DisplayDefeatPhase phase)
    {
        // While units are falling the phase stays queued, and OnFinishedUnitAnimationWait removes
        // it after the last one.
        if (waitDieUnitList.Count > 0)
            return;
        leftDisplayDefeatPhase.Remove(phase);
        // Otherwise MoveCamera starts the next phase when the camera has arrived.
        if (!isPlayingCameraAnimation)
            PlayPhase();
    }

    /// <summary>
    /// Called once for each unit, but only the last awaited one gets past the first check. Deaths
    /// of units that nobody waits for end there too.
    /// </summary>
    private void OnFinishedUnitAnimationWait(Unit unit)
    {
        if (!waitDieUnitList.Remove(unit) || waitDieUnitList.Count > 0)
            return;
        match?.UnitManager_.LateUpdate_DestoryUnitList();
        int phase = leftDisplayDefeatPhase.FindIndex(static queued =>
            queued is >= DisplayDefeatPhase.AllSubGuardian and <= DisplayDefeatPhase.MainGuardian
        );
        if (phase >= 0)
            leftDisplayDefeatPhase.RemoveAt(phase);
        if (!isPlayingCameraAnimation && !isPlayingBattleEndMessage)
            PlayPhase();
    }

    private IEnumerator MoveCamera(int ofRun)
    {
        // Set before the delay, so that the next phase is held back during the delay as well as
        // during the movement.
        isPlayingCameraAnimation = true;
        yield return Wait.Seconds(Config.GAMEOVER_CAMERA_DEALYTIME);
        Engine.Find<GameCameraZoom>()?.Leave();
        GameCameraAnimation.Instance?.PlayAnimation(
            GameCameraAnimation.AniTypes.GameOver,
            () =>
            {
                // The camera animation makes this call, not the routine, so ending the routines
                // does not prevent it. Comparing the runs does.
                if (ofRun != run)
                    return;
                isPlayingCameraAnimation = false;
                // If units are still falling, OnFinishedUnitAnimationWait starts the next phase
                // instead.
                if (waitDieUnitList.Count == 0 && !isPlayingBattleEndMessage)
                    PlayPhase();
            }
        );
    }

    private void ShowResultPopup()
    {
        leftDisplayDefeatPhase.Clear();
        if (match is { IsTutorial: false })
            match.Simulator_.GameSpeed = prevGameSpeed;
        ListenToDeaths(false);
        Action? callback = resultPopup;
        // Forgotten before the call, so that the callback runs once at most, even if it leads back
        // into this class.
        resultPopup = null;
        callback?.Invoke();
    }

    private void ListenToDeaths(bool on)
    {
        if (match?.UnitManager_ is not { } units)
            return;
        // Removing first keeps the handler from being added twice. Removing one that is absent has
        // no effect.
        units.onDieAniEndUnitDelegate -= OnFinishedUnitAnimationWait;
        if (on)
            units.onDieAniEndUnitDelegate += OnFinishedUnitAnimationWait;
    }
}
