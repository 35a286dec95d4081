/*
 * Runs the timelines of one unit on three signal controllers: one for its action, one for common
 * tracks and one for a track played alongside the action. Each controller gets this object as its
 * listener, so signals are handled by the inherited OnSignal, and the ends of tracks by
 * OnTrackNextFrameWillEnd and OnTrackEnded. Starting an action selects its track, sets the speed
 * and stores two callbacks, which run when the track is about to end and when it ends, or earlier
 * if another action replaces it. While paused, OnUpdate advances nothing and no new action starts.
 * Init must have succeeded before anything is played.
 */
using System;

namespace K.Logic;

/// <summary>
/// Plays a unit's actions. An action is a timeline of signals, such as hits, shots and sounds. The client overrides the virtual methods to
/// play the visible animation. The overrides must not change the timeline.
/// </summary>
public class UnitAnimationController : SignalListener
{
    /// <summary>
    /// Init uses these two heights when the signal table gives no chest position above 0.
    /// </summary>
    private const float ChestHeightOnGround = 1f;
    private const float ChestHeightInAir = 3f;

    protected readonly SignalController signalController = new();
    protected readonly SignalController signalControllerCommon = new();
    protected readonly SignalController signalControllerAdditive = new();

    protected string curActionName = "";
    protected string curAniName = "";
    protected enumUnitAniCategory curAniCategory;
    protected Unit unit = null!;

    private Action? onNextFrameWillEnd;
    private Action? onEnded;
    /// <summary>
    /// The simulator frame at which an action was last selected, or -1 if updates were paused then.
    /// It lets PlayActionWithAniName recognise a repeated request in the same frame.
    /// </summary>
    private int animationPlayFrame;
    private bool isPaused;
    private bool isPlayingCommonEvent;

    public SignalController SignalController_ => signalController;
    public GameMain GameMain_ => unit.GameMain_;
    public string CurrentPlayingActionName => curActionName;
    public string CurrentPlayingAniName => curAniName;
    public float ChestPositionY { get; set; }

    public Action? OnNextFrameWillEnd
    {
        get => onNextFrameWillEnd;
        set => onNextFrameWillEnd = value;
    }

    public Action? OnEnded
    {
        get => onEnded;
        set => onEnded = value;
    }

    public override void Init(Unit unit)
    {
        // Returns before base.Init, so after a failed first Init there is no owner and the
        // inherited OnSignal ignores signals.
        if (unit.UnitProp == null)
        {
            if (unit.CardProp == null)
                LogicMain.DebugLog_.ShowPopup(true, "[E] UnitProperty & CardProperty is null");
            else
                LogicMain.DebugLog_.ShowPopup(true, "[E] UnitProperty is null \n CardID({0})", unit.CardProp.CARD_ID);
            return;
        }

        base.Init(unit);
        this.unit = unit;

        SignalAnimaitonTrackManager tracks = LogicMain.SignalTrackMgr;
        UnitAnimationTrackTable? table = tracks.Find(unit.UnitId, unit.UnitProp.MODEL);
        SignalTable? signals = table?.SignalTable_;
        // Units with the same table share the series list, and false keeps a list that was already
        // built.
        if (signals != null && DB.Instance.ConfigData.IsUseSeriesAction(unit.UnitProp.UNIT_TYPE))
            signals.InitSeriesActionListInfo(false);

        // The action and the additive track use the same table, so an additive track comes from
        // the unit's own model. Common tracks have a table of their own.
        signalController.Init(table, this, enumSignalControllerType.Unit);
        signalControllerCommon.Init(tracks.Find(SignalAnimaitonTrackManager.CommonTrackTableId, ""), this, enumSignalControllerType.Common);
        signalControllerAdditive.Init(table, this, enumSignalControllerType.Additive);

        ChestPositionY = signals?.chestPositionY ?? 0f;
        if (ChestPositionY <= 0f)
            ChestPositionY = unit.UnitProp.MOVETYPE == enumUnitMoveType.FLY ? ChestHeightInAir : ChestHeightOnGround;
    }

    public void OnUpdate(float deltaTime)
    {
        if (isPaused)
            return;
        signalController.OnUpdate(deltaTime);
        // The common controller needs no update here, because PlayTrackCommonEvent fires its
        // signals at once.
        if (signalControllerAdditive.HasTrackSignal)
            signalControllerAdditive.OnUpdate(deltaTime);
    }

    public void PlayAction(enumUnitAni action, Action? onNextFrameWillEnd, Action? onEnded, bool blend)
    {
        string name = unit.ChangeAni(action);
        enumUnitAniCategory category = enumUnitAniCategory.None;
        if (action is enumUnitAni.Dash or enumUnitAni.Walk)
        {
            // A dash or walk that is already playing goes on with its old callbacks, and the new
            // ones are dropped. Without this check, repeated move requests would restart the track
            // each time.
            if (IsPlayingAction(name))
                return;
            category = enumUnitAniCategory.Move;
        }
        // Actions other than dash and walk go on with category None and therefore speed 1. A
        // caller that wants the attack speed has to pass Skill to PlayActionWithAniName itself.
        PlayActionWithAniName(name, category, onNextFrameWillEnd, onEnded, blend);
    }

    /// <summary>
    /// Starts an action. The callbacks of the previous action run first. While paused, nothing happens and the new callbacks are ignored.
    /// </summary>
    public void PlayActionWithAniName(
        string actionName,
        enumUnitAniCategory category,
        Action? onNextFrameWillEnd,
        Action? onEnded,
        bool blend,
        int sacrificeNum = -1,
        bool isSacrificeHud = true
    )
    {
        if (isPaused)
            return;
        // Must run before the new callbacks are stored below, or it would call those at once. An
        // old callback may itself start an action, and this call then carries on over it.
        Callback_AnimationEnded();

        // If "attack" is requested twice in frame 120, the second call skips the selection and
        // only restarts the track. A request in frame 121 selects it again. During a paused update
        // each request gets -1, so repeats count as the same frame.
        int now = GameMain_.Simulator_.IsUpdatePaused ? -1 : GameMain_.Simulator_.CurrentFrameCount;
        // If this condition is false, the action is already playing. Then only its track starts anew, with the new callbacks.
        if (animationPlayFrame != now || !IsPlayingAction(actionName))
        {
            animationPlayFrame = now;
            // If SelectTrack returns null, the previous name, category and speed stay, but the new
            // callbacks are still stored.
            if (signalController.SelectTrack(actionName) is { } action)
            {
                // The speed is set first, because the next line reads the combined speed from the
                // same controller.
                signalController.SetSpeed(GetAnimationSpeed(category));
                PlayAni(action.GetAniName(), signalController.GetSpeedWithActionSpeed(), blend);
                curActionName = actionName;
                curAniCategory = category;
            }
        }

        unit.prevSacrificeNum = sacrificeNum;
        unit.isPrevSacrificeHud = isSacrificeHud;
        signalController.ResetCurrentTrack();
        this.onNextFrameWillEnd = onNextFrameWillEnd;
        this.onEnded = onEnded;
    }

    public bool IsPlayingAction(enumUnitAni action) => IsPlayingAction(action.ToAniString());

    /// <summary>A numbered variant such as idle_2 counts as the action idle.</summary>
    public bool IsPlayingAction(string actionName) =>
        curActionName == actionName || signalController.IsInSeriesActionName(actionName, curActionName);

    public bool HasAction(string aniName) => signalController.HasAction(aniName);

    public float GetAnimationTimeLength(string aniName) => signalController.GetAnimationTimeLength(aniName);

    // Each callback is cleared before it runs, because it may start an action with new callbacks.
    public void Callback_AnimationEnded()
    {
        // An action that is cut short thus still runs both callbacks in their usual order. If the
        // first one has already run, its field is null and it is not repeated.
        Callback_AnimationNextFrameWillEnd();
        Action? callback = onEnded;
        onEnded = null;
        callback?.Invoke();
    }

    public void Callback_AnimationNextFrameWillEnd()
    {
        Action? callback = onNextFrameWillEnd;
        onNextFrameWillEnd = null;
        callback?.Invoke();
    }

    public void ClearEnded() => onEnded = null;

    public override void OnTrackNextFrameWillEnd(enumSignalControllerType type)
    {
        // The end of a common or additive track must not run the callbacks of the action, so only
        // the Unit controller gets past this check, as in OnTrackEnded.
        if (type != enumSignalControllerType.Unit)
            return;
        Callback_AnimationNextFrameWillEnd();
        unit.OnCurrentActionWillEnd();
    }

    public override void OnTrackEnded(enumSignalControllerType type)
    {
        if (type == enumSignalControllerType.Unit)
            Callback_AnimationEnded();
    }

    public float GetAnimationSpeed(enumUnitAniCategory category) =>
        category switch
        {
            enumUnitAniCategory.Skill => unit.Status.AttackSpeedRate,
            enumUnitAniCategory.Move => unit.Status.WalkSpeedResultRatio,
            _ => 1f,
        };

    public void SetAnimationSpeed(float speed) => signalController.SetSpeed(speed);

    /// <summary>
    /// Uses the category stored when the action was selected. A running action does not pick up a
    /// changed attack or walk speed by itself, so call this after such a change.
    /// </summary>
    public void UpdateAnimationSpeed() => SetAnimationSpeed(GetAnimationSpeed(curAniCategory));

    public bool IsPaused() => isPaused;

    public void SetAnimationPause(bool isPause)
    {
        // OnUpdate checks this flag, so the timeline keeps its place during the pause. On
        // resuming, an override can bring the visible animation back in line with it.
        isPaused = isPause;
        if (isPause)
            Stop_GantryAnimation();
        else
            SyncAnimationBySignalControll();
    }

    /// <summary>Fires the signals of a track that any unit can play, such as the effect of an ability, all at once.</summary>
    public void PlayTrackCommonEvent(string name)
    {
        // A skill signal in such a track could call this method again before the other signals have fired.
        if (isPlayingCommonEvent)
            return;
        // While this is set, nested calls are dropped and not queued, even if they name another
        // track.
        isPlayingCommonEvent = true;
        StopTrackCommonEvent(name);
        signalControllerCommon.PlayImmediatelyAll(name);
        isPlayingCommonEvent = false;
    }

    public void StopTrackCommonEvent(string name) => signalControllerCommon.StopImmediatelyAll(name, true);

    /// <summary>Plays another track of the model at the same time as the unit's action.</summary>
    public void PlayTrackAdditiveEvent(string name)
    {
        StopTrackAdditiveEvent(name);
        // There is one additive controller, so it has one current track at a time. The reset below
        // starts it from the beginning, and OnUpdate then advances it along with the action.
        signalControllerAdditive.SelectTrack(name);
        signalControllerAdditive.ResetCurrentTrack();
    }

    public void StopTrackAdditiveEvent(string name) => signalControllerAdditive.StopImmediatelyAll(name, true);

    public void StopAllController_CurTrack()
    {
        // The common controller is not stopped here. Its tracks are stopped by name through
        // StopTrackCommonEvent.
        signalController.StopCurrentTrack();
        signalControllerAdditive.StopCurrentTrack();
    }

    /// <summary>
    /// The defaults from here on suit a unit that is not displayed. PlayAni returns true without
    /// showing anything, and PlayActionWithAniName ignores that result, so the timeline runs the
    /// same with or without a visible actor.
    /// </summary>
    public virtual bool HasAnimationActor => false;

    public virtual bool HasAni(string aniName) => HasAnimationActor;

    public virtual void SetCurrentAnimationTime(float time) { }

    public virtual bool PlayAni(string aniName, float aniSpeed, bool blend) => true;

    public virtual void SyncAnimationBySignalControll() { }

    public virtual bool ReversePlayAni_withoutSignal(string aniName) => true;

    public virtual void OnLateUpdate() { }

    public virtual void Stop_GantryAnimation() { }

    public virtual void OnATCSpeedChanged() { }
}
