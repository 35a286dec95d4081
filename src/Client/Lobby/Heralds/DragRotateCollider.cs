namespace RuneClash.Lobby;

/// <summary>The area in which a figure is turned by dragging and greeted by a touch. Left alone, it turns back.</summary>
public class DragRotateCollider : Component, IOnDrag, IOnClick
{
    private const float MostForce = 360;
    private const float Rest = 0.1f;

    /// <summary>Degrees for each pixel.</summary>
    public float sensitivity = 2;

    /// <summary>Share of the swing that goes each second.</summary>
    public float accSpeed = 5.5f;

    /// <summary>Seconds of rest before it turns back.</summary>
    public float waitTime = 3;

    private readonly Dictionary<string, DragRotateObjContainor> linked = [];
    private float force;
    private float waitTick;

    public event Action<float>? onDragRotate;

    public event Action? onTouch;

    /// <summary>0 to 1 while it turns back.</summary>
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
        // the hand goes farther from one picture to the next when there are few of them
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
            force =
                force > 0
                    ? rest < Rest
                        ? 0
                        : rest
                    : rest > -Rest
                        ? 0
                        : rest;
            return;
        }
        waitTick += Clock.Delta;
        if (waitTick > waitTime)
            onWaitDrag?.Invoke(MathF.Min(waitTick - waitTime, 1));
    }

    protected override void HookDisabled() => force = waitTick = 0;
}
