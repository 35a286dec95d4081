namespace RuneClash.Ui;

/// <summary>
/// Turns horizontal drags into steps. At each step a callback runs, and then the object jumps back. After the release the object moves on
/// for a while.
/// </summary>
public class ScrollLeftRight : Component
{
    public MonoEvent? monoEvent;
    public BoxArea? coll2D;

    /// <summary>Length of a step to the left, in layout units.</summary>
    public float cellWidth = 200;

    private Action? leftAction;
    private Action? rightAction;
    private int curIndex;
    private int previndex;
    private double pressTime;
    private float pulled;
    private float flingSpeed;

    public void Init(Action? _leftAction, Action? _rightAction)
    {
        (leftAction, rightAction) = (_leftAction, _rightAction);
        Transform.LocalPosition = Vec3.Zero;
        coll2D ??= Obj.Get<BoxArea>();
        curIndex = previndex = 0;
        if (!monoEvent.IsAlive())
            return;
        monoEvent.onPress = OnPress;
        monoEvent.onDrag = OnDrag;
    }

    [TrellisEventHandler]
    public void OnLeft() => leftAction?.Invoke();

    [TrellisEventHandler]
    public void OnRight() => rightAction?.Invoke();

    public void SetPos(Vec3 _Pos) => Transform.Position = _Pos;

    public void SetLocalPos(Vec3 _localPos) => Transform.LocalPosition = _localPos;

    public void OnPress(bool isPressed)
    {
        // The touch area is off while the object is held, so that the objects behind it get the event `OnDragOver`.
        if (coll2D.IsAlive())
            coll2D.Enabled = !isPressed;
        if (isPressed)
        {
            pressTime = Clock.Now;
            pulled = 0;
            flingSpeed = 0;
            return;
        }
        float held = (float)(Clock.Now - pressTime);
        if (held > 0)
            flingSpeed = -pulled * 0.5f / held;
    }

    public void OnDrag(Vec2 delta)
    {
        float units = delta.X * (Obj.Above<UiRoot>()?.pixelSizeFactor ?? 1);
        pulled += units;
        Move(units);
    }

    protected override void HookFrame()
    {
        if (MathF.Abs(flingSpeed) <= Clock.Delta)
            return;
        float step = flingSpeed * 0.1f;
        flingSpeed -= step;
        Move(-step);
    }

    private void Move(float units)
    {
        Transform.LocalPosition += new Vec3(units, 0, 0);
        CheckIndex();
    }

    /// <summary>
    /// Calls <see cref="OnLeft"/> as soon as the object is to the right of its place, but <see cref="OnRight"/> only when it is a whole
    /// cell to the left of it.
    /// </summary>
    private void CheckIndex()
    {
        int now = curIndex + (int)MathF.Floor(-Transform.LocalPosition.X / cellWidth);
        if (now == previndex)
            return;
        bool isRight = now > previndex;
        for (int left = Math.Abs(now - previndex); left > 0; left--)
        {
            curIndex += isRight ? 1 : -1;
            if (isRight)
                OnRight();
            else
                OnLeft();
        }
        previndex = now;
        Transform.LocalPosition = Vec3.Zero;
    }
}
