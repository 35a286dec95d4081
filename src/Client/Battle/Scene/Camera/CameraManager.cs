using K.Template;

namespace RuneClash.Battle;

/// <summary>
/// Shakes the battle camera, and changes between the default view and the top view. Only the shake with the highest priority runs. The same
/// instance serves all battles, and each new battle scene sets its own camera.
/// </summary>
public sealed class CameraManager : Singleton<CameraManager>
{
    private const float LeastZ = -10;
    private const float MostZ = 10;

    private readonly HashSet<SignalCamera.Priority> ignoreSignalList = [];
    private Vec3 originPos;
    private SceneCamera? mainCamera;
    private Lens? lens;
    private (float ChromaticAberration, float BlurredCorners, float BlurDistance) originLens;
    private Transform? mainCameraMoveTransform;
    private Transform? mainCameraPivotTransform;
    private float currentSignalFrame;
    private Unit? currentSignalOwner;
    private SignalCamera? currentSignal;
    private bool isLock;
    private KeyCurve? posDefaultCurve;
    private KeyCurve? rotDefaultCurve;
    private KeyCurve? posTopViewCurve;
    private KeyCurve? rotTopViewCurve;
    private (Vec3 Pos, float RotX, float RotZ) defaultView;
    private (Vec3 Pos, float RotX, float RotZ) topView;

    public enum Event
    {
        ExtraTime = 1,
        GameEnd = 2,
    }

    /// <summary>Seconds that a change of view takes, unless the caller passes another duration.</summary>
    public float TopViewTime { get; private set; } = 1;

    /// <summary>
    /// Distance by which the camera was moved along the board. It is always 0 at present, because <see cref="ZoomBtn"/> only resets it.
    /// </summary>
    public float OffsetZ { get; private set; }

    /// <summary>
    /// True mirrors the shakes along the board. Always false, because <see cref="GameUserManager.BottomTeam"/> and
    /// <see cref="GameUserManager.MyTeam"/> are the same.
    /// </summary>
    public bool InvertZ { get; set; }

    /// <summary>If true, the camera can't be moved along the board. Setting it to true also ends the running shake.</summary>
    public bool IsLock
    {
        get => isLock;
        set
        {
            isLock = value;
            if (!value)
                return;
            currentSignal = null;
            currentSignalOwner = null;
        }
    }

    public bool IsShaking => currentSignal != null;

    private static GameMain? Match => SceneGame.Instance?.GameMain_;

    public void OnInit(SceneCamera? camera, Transform? pivot)
    {
        mainCamera = camera;
        mainCameraMoveTransform = camera.OrNone()?.Transform.Parent;
        mainCameraPivotTransform = pivot;
        originPos = mainCameraMoveTransform?.LocalPosition ?? Vec3.Zero;
        lens = camera.OrNone()?.Obj.Below<Lens>(true);
        if (lens != null)
        {
            lens.Enabled = false;
            originLens = (lens.ChromaticAberration, lens.Blur, lens.BlurDistance);
        }
        InvertZ = Match?.UserManager_ is { } users && users.BottomTeam != users.MyTeam;
    }

    public void SetTopViewAniCurve(KeyCurve? posDefault, KeyCurve? rotDefault, KeyCurve? posTopView, KeyCurve? rotTopView)
    {
        posDefaultCurve = posDefault;
        rotDefaultCurve = rotDefault;
        posTopViewCurve = posTopView;
        rotTopViewCurve = rotTopView;
    }

    public void SetTopViewPosRot(Transform? topViewTarget, float topViewTime)
    {
        if (mainCameraPivotTransform.OrNone() is { } pivot)
            defaultView = ViewOf(pivot);
        if (topViewTarget.OrNone() is { } target)
            topView = ViewOf(target);
        TopViewTime = topViewTime;
    }

    public void AddSignal(Unit? owner, SignalCamera signal)
    {
        if (ignoreSignalList.Contains(signal.Priority_) || (currentSignal != null && currentSignal.ComparePriority(signal) > 0))
            return;
        if (currentSignal != null)
            EndSignal();
        currentSignal = signal;
        currentSignalOwner = owner;
        currentSignalFrame = 0;
    }

    /// <summary>Ends the running shake if it is <paramref name="signal"/>. Does nothing after the end of the battle.</summary>
    public void RemoveSignal(Unit? owner, SignalCamera? signal)
    {
        if (Match is { IsGameOver: true } || signal == null || signal != currentSignal)
            return;
        EndSignal();
    }

    public void OwnerRemoveRequest(Unit unit)
    {
        if (currentSignalOwner == unit)
            RemoveSignal(unit, currentSignal);
    }

    public void AddSignalWithCurveName(string name, SignalCamera.Priority priority)
    {
        if (MainSystem.ConfigAsset?.GetStaticAnimationCurve(name) is not { } set)
            return;
        SignalCamera signal = new()
        {
            aniName = name,
            curve_StaticName = name,
            curveX = set.animationCurveX,
            curveY = set.animationCurveY,
            curveZ = set.animationCurveZ,
            useChromaticAberration = set.useChromaticAberration,
            curveChromaticAberration = set.animationCurveChromaticAberration,
            usecurveBlurredCorners = set.useBlurredCorners,
            curveBlurredCorners = set.animationCurveBlurredCorners,
            useBlurDistance = set.useBlurDistance,
            curveBlurDistance = set.animationCurveBlurDistance,
            endFrame = set.frameCount,
        };
        signal.SetPriority(priority);
        signal.Init();
        AddSignal(null, signal);
    }

    public void OnEventCamera(Event e)
    {
        switch (e)
        {
            case Event.GameEnd:
                AddSignalWithCurveName("gameover", SignalCamera.Priority.ByTimeEvent);
                break;
            case Event.ExtraTime:
                AddSignalWithCurveName("suddendeath", SignalCamera.Priority.ByTimeEvent);
                break;
        }
    }

    /// <summary>Ignores new shakes, except those with the priority <see cref="SignalCamera.Priority.ByGameOver"/>.</summary>
    public void AddIgnoreSignalAll()
    {
        ignoreSignalList.Clear();
        ignoreSignalList.UnionWith([SignalCamera.Priority.ByUnit, SignalCamera.Priority.ByTimeEvent, SignalCamera.Priority.Test]);
    }

    public void AddIgnoreSignal(SignalCamera.Priority priority) => ignoreSignalList.Add(priority);

    public void RemoveIgnoreSignal(SignalCamera.Priority priority) => ignoreSignalList.Remove(priority);

    public void RemoveIgnoreSignalAll() => ignoreSignalList.Clear();

    /// <summary>
    /// Advances the running shake by <see cref="Clock.Pictures"/>. <paramref name="deltaTime"/> is not used, because it depends on the
    /// battle's speed.
    /// </summary>
    public void OnUpdate(float deltaTime)
    {
        if (!mainCamera.IsAlive() || mainCameraMoveTransform.OrNone() is not { } mover)
            return;
        if (currentSignal is not { } signal)
        {
            mover.LocalPosition = Rest;
            ResetLens();
            return;
        }

        int length = signal.EndFrameOnGame - signal.FrameOnGame;
        float ratio = length > 0 ? currentSignalFrame / length : 0;
        if (ratio > 1)
            return;
        Vec3 shake = Vec3.Zero;
        if (signal.GetCurveX() is { } x && signal.GetCurveY() is { } y && signal.GetCurveZ() is { } z)
            shake = new Vec3(x.AtRatio(ratio), y.AtRatio(ratio), z.AtRatio(ratio) * (InvertZ ? -1 : 1));
        // moves half of the remaining way in each sixtieth of a second
        mover.LocalPosition = Vec3.Lerp(mover.LocalPosition, Rest + shake, 1 - MathF.Pow(0.5f, Clock.Pictures));
        BendLens(signal, ratio);
        // `RemoveSignal` ends the shake when `currentSignalFrame` reaches `length`. After the end of the battle it does nothing. Then one
        // more frame shows the end of the curves and sets `length + 1`. This makes `ratio` larger than 1, and the camera stands still.
        currentSignalFrame = currentSignalFrame < length ? MathF.Min(currentSignalFrame + Clock.Pictures, length) : length + 1;
        if (currentSignalFrame >= length)
            RemoveSignal(currentSignalOwner, signal);
    }

    public void SetCameraPositionZ(float posZ)
    {
        if (isLock || currentSignal != null)
            return;
        float least = LeastZ;
        float most = MostZ;
        if (GameCameraMover.Instance is { } bounds)
        {
            least = bounds.boundZ1;
            most = bounds.boundZ2;
        }
        OffsetZ = MathF.Min(MathF.Max(posZ, least), most);
    }

    public void SetCameraTopView(bool immediatly, float time) => GoTo(topView, immediatly, time, posTopViewCurve, rotTopViewCurve);

    public void SetCameraDefaultView(bool immediatly, float time) => GoTo(defaultView, immediatly, time, posDefaultCurve, rotDefaultCurve);

    public void Reset()
    {
        OffsetZ = 0;
        if (currentSignal != null)
            EndSignal();
        ignoreSignalList.Clear();
    }

    private Vec3 Rest => originPos + new Vec3(0, 0, OffsetZ);

    private static (Vec3 Pos, float RotX, float RotZ) ViewOf(Transform from) => (from.LocalPosition, from.LocalEuler.X, from.LocalEuler.Z);

    private void BendLens(SignalCamera signal, float ratio)
    {
        if (!lens.IsAlive())
            return;
        if (signal.useChromaticAberration || signal.usecurveBlurredCorners || signal.useBlurDistance)
            lens.Enabled = true;
        lens.ChromaticAberration = signal is { useChromaticAberration: true, curveChromaticAberration: { } drift }
            ? drift.AtRatio(ratio)
            : originLens.ChromaticAberration;
        lens.Blur = signal is { usecurveBlurredCorners: true, curveBlurredCorners: { } blur }
            ? blur.AtRatio(ratio)
            : originLens.BlurredCorners;
        lens.BlurDistance = signal is { useBlurDistance: true, curveBlurDistance: { } reach }
            ? reach.AtRatio(ratio)
            : originLens.BlurDistance;
    }

    private void ResetLens()
    {
        if (!lens.IsAlive() || !lens.Enabled)
            return;
        lens.Enabled = false;
        (lens.ChromaticAberration, lens.Blur, lens.BlurDistance) = originLens;
    }

    private void EndSignal()
    {
        ResetLens();
        currentSignalFrame = 0;
        if (mainCameraMoveTransform.OrNone() is { } mover)
            mover.LocalPosition = Rest;
        currentSignal = null;
        currentSignalOwner = null;
    }

    private void GoTo((Vec3 Pos, float RotX, float RotZ) view, bool immediatly, float time, KeyCurve? posCurve, KeyCurve? rotCurve)
    {
        if (mainCameraPivotTransform.OrNone() is not { } pivot)
            return;
        // keep the rotation around Y, because it decides from which side the player looks
        Vec3 turn = new(view.RotX, pivot.LocalEuler.Y, view.RotZ);
        if (immediatly)
        {
            pivot.LocalPosition = view.Pos;
            pivot.LocalEuler = turn;
            return;
        }
        float seconds = time == 0 ? TopViewTime : time;
        PositionTween move = PositionTween.Begin(pivot.Obj, seconds, view.Pos);
        move.curve = posCurve;
        RotationTween rotate = RotationTween.Begin(pivot.Obj, seconds, Turns.FromEuler(turn));
        rotate.curve = rotCurve;
    }
}
