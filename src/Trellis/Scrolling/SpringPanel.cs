using Gantry;

namespace Trellis;

/// <summary>
/// Moves the object of a scroll view smoothly to a position, while the clip region keeps its place on the screen. An object has at most one
/// SpringPanel.
/// </summary>
public class SpringPanel : Component
{
    private const float Near = 0.1f;

    public Vec3 target;
    public float strength = 10;

    /// <summary>Runs once, on arrival.</summary>
    public Action? onFinished;

    private Panel? panel;
    private ScrollView? scrollView;
    private bool isReady;

    /// <summary>The spring whose <see cref="onFinished"/> is running.</summary>
    public static SpringPanel? current { get; private set; }

    public Action? GetOnFinished => onFinished;

    /// <summary>
    /// Starts a movement. A movement that is already running gets the new target and the new callback. Its former callback is not called.
    /// </summary>
    public static SpringPanel Begin(SceneObject obj, Vec3 position, float strength, Action? onFinished = null)
    {
        SpringPanel spring = obj.Get<SpringPanel>() ?? obj.Add<SpringPanel>();
        spring.target = position;
        spring.strength = strength;
        spring.onFinished = onFinished;
        spring.Enabled = true;
        return spring;
    }

    /// <summary>Moves an object to a position at once. Does nothing if the object never had a spring.</summary>
    public static void MoveImmediate(SceneObject obj, Vec3 position) => obj.Get<SpringPanel>()?.JumpTo(position);

    public static void MoveImmediateWithInitialize(SceneObject obj, Vec3 position)
    {
        SpringPanel spring = obj.Get<SpringPanel>() ?? obj.Add<SpringPanel>();
        spring.Init();
        spring.JumpTo(position);
    }

    /// <summary>Moves to <see cref="target"/> at once. If the spring is enabled, its callback runs at the next update.</summary>
    public void MoveImmediate()
    {
        if (!isReady)
            Init();
        Go(target);
    }

    public void Init()
    {
        panel = Obj.Get<Panel>();
        scrollView = Obj.Get<ScrollView>();
        isReady = true;
    }

    protected override void HookFrame()
    {
        if (!isReady)
            Init();
        Vec3 next = Springs.Step(Transform.LocalPosition, target, strength, Clock.UnscaledDelta);
        bool arrives = Vec3.DistanceSquared(next, target) < Near * Near;
        if (arrives)
        {
            next = target;
            Enabled = false;
        }
        Go(next);
        scrollView?.OnUpdateBySpringPanel();
        if (!arrives || onFinished is not { } finished)
            return;
        onFinished = null;
        current = this;
        try
        {
            finished();
        }
        finally
        {
            current = null;
        }
    }

    private void JumpTo(Vec3 position)
    {
        target = position;
        onFinished = null;
        Enabled = false;
        MoveImmediate();
    }

    private void Go(Vec3 place)
    {
        Vec3 move = place - Transform.LocalPosition;
        Transform.LocalPosition = place;
        if (panel is not null)
            panel.clipOffset -= new Vec2(move.X, move.Y);
        scrollView?.UpdateScrollBars(false);
    }
}
