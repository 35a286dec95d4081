namespace RuneClash.Lobby;

/// <summary>
/// The area in which the player drags a figure to turn it, or clicks it to be greeted. When the figure has not turned for
/// <see cref="waitTime"/>, it turns back.
/// </summary>
public class DragRotateCollider : Component, IOnDrag, IOnClick
{
    private const float MostForce = 360;

    /// <summary>The figure stops when fewer degrees than this are left.</summary>
    private const float Rest = 0.1f;

    /// <summary>Higher values turn the figure farther for the same drag.</summary>
    public float sensitivity = 2;

    /// <summary>Higher values turn the figure faster. Its speed in degrees per second is this number times the remaining degrees.</summary>
    public float accSpeed = 5.5f;

    /// <summary>Seconds that the figure stands still before it turns back.</summary>
    public float waitTime = 3;

    private readonly Dictionary<string, DragRotateObjContainor> linked = [];
    private float force;
    private float waitTick;

    public event Action<float>? onDragRotate;

    public event Action? onTouch;

    /// <summary>
    /// Called in each frame after <see cref="waitTime"/>. The argument rises from 0 to 1 while the figure turns back, and then stays 1.
    /// </summary>
    public event Action<float>? onWaitDrag;

    public bool HasDragRotateObjContainor(DragRotateObjContainor? container) =>
        container is not null && linked.ContainsKey(container.Obj.Name);

    public void AddDragRotateObjContainor(DragRotateObjContainor container)
    {
        linked[container.Obj.Name] = container;
        onDragRotate += container.DragRotate;
        onWaitDrag += container.RotateRevertRatio;
        onTouch += container.Touch;
    }

    public void RemoveDragRotateObjContainor(DragRotateObjContainor container)
    {
        linked.Remove(container.Obj.Name);
        onDragRotate -= container.DragRotate;
        onWaitDrag -= container.RotateRevertRatio;
        onTouch -= container.Touch;
    }

    public void OnDrag(Vec2 delta)
    {
        // With a low frame rate, the pointer moves farther in each frame. So its distance is divided by `Pictures`, the length of the frame
        // in sixtieths of a second.
        force = float.Clamp(delta.X * sensitivity / MathF.Max(Clock.Pictures, 0.25f), -MostForce, MostForce);
        waitTick = 0;
    }

    public void OnClick() => onTouch?.Invoke();

    protected override void HookFrame()
    {
        if (force != 0)
        {
            float step = Clock.Delta * force * accSpeed;
            onDragRotate?.Invoke(step);
            float rest = force - step;
            bool hasStopped = force > 0 ? rest < Rest : rest > -Rest;
            force = hasStopped ? 0 : rest;
            return;
        }
        waitTick += Clock.Delta;
        if (waitTick > waitTime)
            onWaitDrag?.Invoke(MathF.Min(waitTick - waitTime, 1));
    }

    protected override void HookDisabled() => force = waitTick = 0;
}
