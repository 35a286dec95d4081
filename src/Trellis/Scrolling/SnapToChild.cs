using Gantry;

namespace Trellis;

/// <summary>Makes a scroll view come to rest with one child in the middle. Belongs on the parent of the children.</summary>
public class SnapToChild : Component
{
    /// <summary>Seconds for which the movement is predicted, so that a fast release chooses a child further on.</summary>
    private const float LookAhead = 0.2f;

    public float springStrength = 8;

    /// <summary>Runs when the chosen child has reached the middle.</summary>
    public HandlerList onFinished = new();

    private ScrollView? scrollView;

    /// <summary>Called with the chosen child when it is another one than before.</summary>
    public Action<SceneObject>? onCenter { get; set; }

    public SceneObject? centeredObject { get; private set; }

    /// <summary>
    /// Scrolls until a child is exactly in the middle. Chooses the child that would be nearest to the middle after <see cref="LookAhead"/>.
    /// </summary>
    public void Recenter()
    {
        if (!IsLive || scrollView?.panel is not { } panel)
            return;
        Vec3 middle = Middle(panel);
        Vec2 ahead = scrollView.momentum * LookAhead;
        Vec3 wanted = middle - new Vec3(ahead, 0);
        Transform? nearest = null;
        float least = float.MaxValue;
        for (int i = 0; i < Transform.Count; i++)
        {
            if (!Transform[i].Obj.Active)
                continue;
            float distance = Vec3.DistanceSquared(Transform[i].Position, wanted);
            if (distance >= least)
                continue;
            least = distance;
            nearest = Transform[i];
        }
        if (nearest is not null)
            CenterOn(nearest);
    }

    public void CenterOn(Transform child)
    {
        if (scrollView?.panel is not { } panel)
            return;
        Transform moved = scrollView.Transform;
        Vec3 move = moved.ToLocal(Middle(panel)) - moved.ToLocal(child.Position);
        if (!scrollView.canMoveHorizontally)
            move.X = 0;
        if (!scrollView.canMoveVertically)
            move.Y = 0;
        move.Z = 0;
        scrollView.momentum = default;
        SpringPanel.Begin(scrollView.Obj, moved.LocalPosition + move, springStrength, () => onFinished.Run(this));
        if (centeredObject == child.Obj)
            return;
        centeredObject = child.Obj;
        onCenter?.Invoke(child.Obj);
    }

    protected override void HookEnabled()
    {
        scrollView = Obj.Above<ScrollView>();
        if (scrollView == null)
            return;
        scrollView.snapper = this;
        scrollView.onDragDone.Set(Recenter);
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        Recenter();
        return null;
    }

    protected override void HookDisabled()
    {
        if (scrollView?.snapper != this)
            return;
        scrollView.snapper = null;
        scrollView.onDragDone.Remove(Recenter);
    }

    private static Vec3 Middle(Panel panel) =>
        panel.Transform.ToWorld(new(panel.clipRegion.X + panel.clipOffset.X, panel.clipRegion.Y + panel.clipOffset.Y, 0));
}
