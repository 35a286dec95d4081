using Gantry;

namespace Trellis;

public enum ControlScheme
{
    Mouse,
    Touch,
    Controller,
}

/// <summary>Shows an interface and turns the pointer into events for its objects. The first live one delivers all of them.</summary>
[Order(frame: -100)]
public partial class UICamera : Component
{
    private static readonly List<UICamera> All = [];
    private static readonly UiTouch Mouse = new();
    private static SceneObject? chosen;

    private SceneCamera? eye;

    /// <summary>All live ones, in order of creation.</summary>
    public static IReadOnlyList<UICamera> list => All;

    /// <summary>That of the first one.</summary>
    public static SceneCamera? mainCamera => All.Count > 0 ? All[0].cachedCamera : null;

    /// <summary>Pixels from the bottom left; kept when no touch runs.</summary>
    public static Vec2 lastEventPosition { get; set; }

    /// <summary>None outside of a step of a touch.</summary>
    public static UiTouch? activeTouch { get; internal set; }

    public static UICamera? currentCamera { get; internal set; }

    /// <summary>Has the keyboard. Writing it tells the old object and the new one.</summary>
    public static SceneObject? selected
    {
        get => chosen.OrNone();
        set
        {
            SceneObject? former = chosen.OrNone();
            if (former == value)
                return;
            chosen = value;
            Deliver(former, "OnSelect", false);
            // The old one may have chosen somebody else by now.
            if (chosen == value)
                Deliver(value, "OnSelect", true);
        }
    }

    public static ControlScheme currentScheme { get; set; }

    /// <summary>Blocks the whole interface. Whoever sets it clears it when disabled or destroyed.</summary>
    public static bool eventsOff { get; set; }

    /// <summary>What the game adds to each delivery.</summary>
    public static IEventGate? Gate { get; set; }

    // All of these hear of touches on nothing too, as none.
    public static TouchListeners<Action<SceneObject?, bool>> onPress { get; } = new();

    public static TouchListeners<Action<SceneObject?>> onClick { get; } = new();

    public static TouchListeners<Action<SceneObject?>> onDragStart { get; } = new();

    public static TouchListeners<Action<SceneObject?, Vec2>> onDrag { get; } = new();

    public Key submitKey0 = Key.Return;
    public Key submitKey1 = Key.PadEnter;

    /// <summary>Layout units that a touch may move and still be a click.</summary>
    public float dragThreshold = 10;

    public SceneCamera cachedCamera => eye.OrNone() ?? (eye = Obj.Get<SceneCamera>() ?? Obj.Add<SceneCamera>());

    /// <summary>The last one that sees the layer.</summary>
    public static UICamera? Of(int layer)
    {
        // Asked for each touch area in each frame.
        for (int i = All.Count - 1; i >= 0; i--)
            if ((All[i].cachedCamera.Layers & 1 << layer) != 0)
                return All[i];
        return null;
    }

    /// <summary>Where the latest touch or the pointer is, for objects of that layer; z is 0.</summary>
    public static Vec3 PointerInWorld(int layer)
    {
        Vec2 place = activeTouch?.position ?? Pointer.Position;
        return (Of(layer)?.cachedCamera ?? mainCamera)?.FromScreen(new(place, 0)) is { } world ? world with { Z = 0 } : default;
    }

    /// <summary>Shows as much as the root wants, whatever the size of the window.</summary>
    internal static void FitAll()
    {
        foreach (UICamera camera in All)
            camera.Fit();
    }

    protected override void HookEnabled()
    {
        int place = All.FindIndex(other => other.ObjectId > ObjectId);
        All.Insert(place < 0 ? All.Count : place, this);
        cachedCamera.Orthographic = true;
        cachedCamera.ClearsColor = false;
        // The interface lies in the plane of the eye.
        cachedCamera.Near = -cachedCamera.Far;
        Fit();
    }

    protected override void HookDisabled()
    {
        if (All.IndexOf(this) == 0)
            Cancel(Mouse);
        All.Remove(this);
        if (All.Count == 0)
            clickedAt = Nowhere;
    }

    protected override void HookFrame()
    {
        if (All[0] == this)
            Step();
    }

    private void Fit()
    {
        if ((Obj.Above<UiRoot>() ?? (UiRoot.list.Count > 0 ? UiRoot.list[0] : null)) is { } root)
            cachedCamera.Size = root.activeHeight / 2;
    }
}
