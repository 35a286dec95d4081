namespace RuneClash.Battle;

/// <summary>
/// Keeps the visible animation of a unit in step with the track that the rules play, and passes on the signals that players can see or
/// hear, such as effects, sounds and shakes of the camera.
/// </summary>
public sealed class UnitAnimationControllerForGantry : UnitAnimationController
{
    private const float UnknownBlendTime = 0.3f;
    private const float LongestEffectOfUnit = 3;

    /// <summary>Offset between the idle animations of two units with successive entity ids, as a share of the clip.</summary>
    private const float OutOfStep = 0.37f;

    private readonly Dictionary<ClipState, WrapMode> originalWrapModeDic = [];
    private ClipPlayer? ani;
    private List<ClipState> noLoopAnimationList = [];

    public ClipPlayer? Animation => ani.OrNone();

    public ClipState? CurrentPlayingAniState { get; private set; }

    public override bool HasAnimationActor => ani.IsAlive();

    /// <summary>Uses the animations of this view, and shows its first pose.</summary>
    public void SetGantryAnimation(UnitActor view)
    {
        CurrentPlayingAniState = null;
        originalWrapModeDic.Clear();
        ani = view.Obj.Below<ClipPlayer>(true);
        if (ani == null)
            return;
        foreach (ClipState state in ani.States)
        {
            state.Wrap = GetDefaultAniWrapMode(state.Name.ToLowerInvariant());
            originalWrapModeDic[state] = state.Wrap;
        }
        noLoopAnimationList = view.GetNoLoopAniList(ani);
        ShowFirstPose();
    }

    /// <summary>Shows the first pose of the unit's arrival, or of its idle animation if it has no arrival.</summary>
    public void ShowFirstPose()
    {
        ActionBase? action =
            signalController.GetAction(ownerUnit!.GetSummonAni().ToAniString())
            ?? signalController.GetAction(enumUnitAni.Idle.ToAniString());
        if (action == null || ani?[action.GetAniName()] is not { } first)
            return;
        ani.Default = first.Name;
        ani.Play();
        first.Time = 0;
        ani.Sample();
        ani.Stop();
    }

    public override bool HasAni(string aniName) => GetAnimationState(aniName) != null;

    public ClipState? GetAnimationState(string aniName) => Animation?[aniName];

    public bool IsPlayingAni(string aniName) => CurrentPlayingAniState is { Enabled: true } current && current.Name == aniName;

    public override void SetCurrentAnimationTime(float time)
    {
        if (CurrentPlayingAniState is not { } current || Animation is not { } player)
            return;
        current.Time = time;
        player.Sample();
    }

    public override bool PlayAni(string aniName, float aniSpeed, bool blend)
    {
        if (string.IsNullOrEmpty(aniName) || GetAnimationState(aniName) is not { } state)
            return false;
        ClipPlayer player = ani!;
        bool isPlayingAlready = IsPlayingAni(aniName);
        ClipState? before = CurrentPlayingAniState;
        curAniName = aniName;
        StopSoundSignal();
        CurrentPlayingAniState = state;
        state.Speed = aniSpeed;

        if (blend && !isPlayingAlready)
        {
            if (before != null && originalWrapModeDic.TryGetValue(before, out WrapMode wrap))
            {
                // A repeated attack loops, so its time can be beyond the end of the clip. Keep only the time within the current repetition.
                // Otherwise the clip would jump to its last pose when the loop is switched off.
                if (before.Wrap == WrapMode.Loop && wrap != WrapMode.Loop)
                    before.Share %= 1;
                before.Wrap = wrap;
            }
            state.Time = 0;
            float? knownBlendTime = before == null ? null : MainSystem.ConfigAsset?.AnimationConfig.GetBlendTime(before.Name, aniName);
            float blendTime = knownBlendTime ?? UnknownBlendTime;
            player.CrossFade(aniName, aniSpeed > 0 ? blendTime / aniSpeed : blendTime);
        }
        else if (!player.Playing() || before == null)
        {
            player.Play(aniName);
        }
        else if (!noLoopAnimationList.Contains(state))
        {
            state.Wrap = WrapMode.Loop;
            player.Play(aniName);
        }
        else
        {
            if (isPlayingAlready)
                player.Rewind(aniName);
            player.Play(aniName);
        }
        return true;
    }

    public override void SyncAnimationBySignalControll()
    {
        // A frozen figure keeps its pose, also when the speed of its unit changes. A new view still needs the pose.
        if (!HasAnimationActor || (IsPaused() && CurrentPlayingAniState != null))
            return;
        string name = curAniName;
        if (string.IsNullOrEmpty(name))
            name = signalController.GetAction(curActionName)?.GetAniName() ?? "";
        if (!PlayAni(name, signalController.GetSpeedWithActionSpeed(), true))
            return;
        ClipState current = CurrentPlayingAniState!;
        // PlayAni may have made the clip loop, so restore its own mode. The clip doesn't start again, but goes on at the time that the
        // signals have reached.
        current.Wrap = originalWrapModeDic[current];
        bool hasEnded = signalController.IsOver && current.Wrap != WrapMode.Loop;
        current.Share = hasEnded ? 1 : signalController.CurrentAnimationNormalizedTime;
        current.Speed = signalController.GetSpeedWithActionSpeed();
        if (!IsPaused())
            return;
        Animation!.Sample();
        Stop_GantryAnimation();
    }

    public override bool ReversePlayAni_withoutSignal(string aniName)
    {
        if (GetAnimationState(aniName) is not { } state)
            return false;
        state.Speed = -1;
        state.Time = state.Length;
        ani!.CrossFade(aniName);
        return true;
    }

    public override void Stop_GantryAnimation() => Animation?.Stop();

    public override void OnATCSpeedChanged()
    {
        if (CurrentPlayingAniState is { } current)
            current.Speed = signalController.GetSpeedWithActionSpeed();
    }

    public override void OnLateUpdate()
    {
        base.OnLateUpdate();
        UpdateAdjustAdoptiveAniPlaySpeed();
    }

    public override bool OnSignal(int trackFrame, SignalBase signal, bool isEndFrame, enumSignalControllerType controllerType)
    {
        if (!isEndFrame && (signal.SignalType == enumAnimationSignal.Projectile || signal is SignalEffect { StaysWhereItBegan: true }))
            PoseForShot(signal);
        if (base.OnSignal(trackFrame, signal, isEndFrame, controllerType))
            return true;
        if (!GameConfig.Instance.LoadActors || (ownerUnit?.Actor as UnitActorForGantry)?.Actor is not { } view)
            return false;
        try
        {
            return Show(view, signal, isEndFrame, controllerType);
        }
        catch (Exception e)
        {
            // an error in the view must not stop the battle
            Log.Exception(e, $"signal {signal.SignalType} of {signal.aniName}, model {ownerUnit.UnitProp.MODEL}");
            return true;
        }
    }

    /// <summary>Only these clips loop by default. All others stop at their end.</summary>
    private static WrapMode GetDefaultAniWrapMode(string name) =>
        name is "idle" or "battle_idle" or "run" or "dash" or "stun" ? WrapMode.Loop : WrapMode.ClampForever;

    /// <summary>
    /// Shows the pose of the moment in which a shot or its smoke begins. The hand moves fast, and the rules can be a frame ahead of the
    /// animation, so both could otherwise begin beside the hand.
    /// </summary>
    private void PoseForShot(SignalBase signal)
    {
        if (CurrentPlayingAniState is not { Enabled: true, Wrap: not WrapMode.Loop } current)
            return;
        float letsGo = ActionBase.FrameToTime(signal.frame);
        SetCurrentAnimationTime(letsGo);
        // the clip advances once more before it is drawn
        current.Time = letsGo - Clock.Delta * current.Speed;
    }

    private bool Show(UnitActor view, SignalBase signal, bool isEndFrame, enumSignalControllerType controllerType)
    {
        switch (signal.SignalType)
        {
            case enumAnimationSignal.Effect:
                float longest = controllerType == enumSignalControllerType.Unit ? LongestEffectOfUnit : 0;
                view.EffectCtrl.OnSignal(signal, signalController.GetSpeedWithActionSpeed(), !isEndFrame, longest);
                return true;
            case enumAnimationSignal.Sound:
                if (!isEndFrame || signal is not SignalSound { soundLeftWhenDie: true })
                    view.SoundCtrl.OnSignal(signal, !isEndFrame);
                return true;
            case enumAnimationSignal.Camera:
                if (ownerUnit!.GameMain_.PlayMode_ == enumPlayMode.PreviewSimulator || signal is not SignalCamera shake)
                    return false;
                if (isEndFrame)
                    CameraManager.Instance.RemoveSignal(ownerUnit, shake);
                else
                    CameraManager.Instance.AddSignal(ownerUnit, shake);
                return false;
            case enumAnimationSignal.Material:
                view.MaterialCtrl.OnSignal(signal, !isEndFrame, controllerType);
                return true;
            case enumAnimationSignal.LineRenderer when signal is SignalLineRenderer { isClear: false }:
                view.OnSignal_Create_LineRenderer(signal);
                return true;
            case enumAnimationSignal.LineRenderer:
                view.OnSignal_Clear_LineRenderer();
                return signal is SignalLineRenderer;
            default:
                return false;
        }
    }

    private void StopSoundSignal()
    {
        if (ownerUnit.GetActor()?.SoundCtrl is { lastSoundSignal: SignalSound { soundStopWhenChanged: true } } sounds)
            sounds.Stop();
    }

    /// <summary>
    /// Changes the speed of a looping clip that is out of step with its track, until both are in step again. The clip catches up or falls
    /// back, whichever is shorter.
    /// </summary>
    private void UpdateAdjustAdoptiveAniPlaySpeed()
    {
        if (!signalController.HasTrackSignal || CurrentPlayingAniState is not { Enabled: true, Wrap: WrapMode.Loop, Share: > 1 } current)
            return;
        float engineTime = (current.Share - MathF.Floor(current.Share)) * current.Length;
        float logicTime = signalController._BeforeFrameCount / GameConfig.Instance.FramePerSec_HighFrame;
        // Don't let all units idle in step, because a group of them would look like machines.
        if (current.Name is "idle" or "battle_idle")
            logicTime = (logicTime + ownerUnit!.EntityId * OutOfStep % 1 * current.Length) % current.Length;
        float forwards = logicTime - engineTime;
        float backwards = engineTime - logicTime;
        if (forwards < 0)
            forwards += current.Length;
        if (backwards < 0)
            backwards += current.Length;
        float correction = MathF.Abs(backwards) < MathF.Abs(forwards) ? -backwards : forwards;
        current.Speed = (correction + 1) * signalController.GetSpeedWithActionSpeed();
    }
}
