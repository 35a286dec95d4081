namespace RuneClash.Ui;

/// <summary>
/// Moves and zooms the camera that shows the figures in the lobby, from a first place (`From_…`) to a second one (`To_…`) or back. The
/// background is scaled with it. In the layout both places have the same position, so the camera only zooms.
/// </summary>
public class UICustomCameraTween : Component
{
    private const float Distance = -2000;

    public PositionTween? Tween_Pos;
    public OrthoSizeTween? Tween_Size;
    public ScaleTween? Tween_BGSize;
    public SceneCamera? TargetCamera;
    public int From_X;
    public int From_Y;
    public int To_X;
    public int To_Y;

    /// <summary>Half the height that the camera shows at the first place, if the window is 16:9 or wider.</summary>
    public float From_Size;

    /// <summary>The same at the second place.</summary>
    public float To_Size;

    public float Duration;

    // Scale of the background at the first and at the second place.
    public float From_BG_Size;
    public float To_BG_Size;

    private bool isAtFrom = true;

    /// <summary>Factor for the height that the camera shows, because a narrower window shows more at the top and bottom.</summary>
    private float Share => Obj.Above<UiRoot>() is { } root ? root.activeHeight / root.designHeight : 1;

    /// <param name="toFrom">Whether to move to the first place. Otherwise the camera moves to the second one.</param>
    public void Begin(bool toFrom, bool isImmediately)
    {
        isAtFrom = toFrom;
        Vec3 place = toFrom ? new(From_X, From_Y, Distance) : new(To_X, To_Y, Distance);
        (float size, float room) = toFrom ? (From_Size, From_BG_Size) : (To_Size, To_BG_Size);
        size *= Share;
        Start(Tween_Pos, isImmediately ? place : Transform.LocalPosition, place, isImmediately);
        if (TargetCamera.IsAlive())
            Start(Tween_Size, isImmediately ? size : TargetCamera.Size, size, isImmediately);
        if (Tween_BGSize.IsAlive())
            Start(Tween_BGSize, isImmediately ? new(room) : Tween_BGSize.value, new(room), isImmediately);
    }

    protected override void HookEnabled()
    {
        Display.Resized += Fit;
        Fit();
    }

    protected override void HookDisabled() => Display.Resized -= Fit;

    private void Fit() => Begin(isAtFrom, true);

    private void Start<T>(ValueTween<T>? tween, T from, T to, bool isImmediately)
        where T : struct
    {
        if (!tween.IsAlive())
            return;
        tween.from = from;
        tween.to = to;
        tween.duration = isImmediately ? 0 : Duration;
        tween.Restart();
    }
}
