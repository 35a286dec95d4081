using Gantry;

namespace Trellis;

public enum ControlScheme
{
    Mouse,
    Touch,
    Controller,
}

/// <summary>
/// Shows an interface and turns the pointer into events for its objects. If there are several cameras, only the first live one handles the
/// pointer, for the objects of all of them.
/// </summary>
[Order(frame: -100)]
public partial class UICamera : Component
{
    private static readonly List<UICamera> All = [];
    private static readonly UiTouch Mouse = new();
    private static SceneObject? chosen;

    private SceneCamera? eye;

    /// <summary>All live cameras in order of creation.</summary>
    public static IReadOnlyList<UICamera> list => All;

    /// <summary>The <see cref="SceneCamera"/> of the first live <see cref="UICamera"/>.</summary>
    public static SceneCamera? mainCamera => All.Count > 0 ? All[0].cachedCamera : null;

    /// <summary>Last position of the pointer in pixels from the bottom left.</summary>
    public static Vec2 lastEventPosition { get; set; }

    /// <summary>The touch whose events are being delivered. null at all other times.</summary>
    public static UiTouch? activeTouch { get; internal set; }

    public static UICamera? currentCamera { get; internal set; }

    /// <summary>
    /// The object that was last pressed with the pointer, or that code has selected. null after a press on nothing. Setting it sends
    /// OnSelect to the old and the new object. A text field has the keyboard while it is selected.
    /// </summary>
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
            // The handler of the old object may have selected something else.
            if (chosen == value)
                Deliver(value, "OnSelect", true);
        }
    }

    /// <summary>Always <see cref="ControlScheme.Mouse"/>, because nothing sets it.</summary>
    public static ControlScheme currentScheme { get; set; }

    /// <summary>Blocks all touches. A component that sets it must clear it when it is disabled or destroyed.</summary>
    public static bool eventsOff { get; set; }

    /// <summary>Lets the game watch and block events.</summary>
    public static IEventGate? Gate { get; set; }

    // These listeners also hear of touches that hit no object. They get null then.
    public static TouchListeners<Action<SceneObject?, bool>> onPress { get; } = new();

    public static TouchListeners<Action<SceneObject?>> onClick { get; } = new();

    public static TouchListeners<Action<SceneObject?>> onDragStart { get; } = new();

    public static TouchListeners<Action<SceneObject?, Vec2>> onDrag { get; } = new();

    /// <summary>The player turns the mouse wheel.</summary>
    public static TouchListeners<Action> onScroll { get; } = new();

    public Key submitKey0 = Key.Return;
    public Key submitKey1 = Key.PadEnter;

    /// <summary>
    /// Layout units that the pointer may move after a press before it is a drag. Also the maximum distance between the two clicks of a
    /// double-click.
    /// </summary>
    public float dragThreshold = 10;

    public SceneCamera cachedCamera => eye.OrNone() ?? (eye = Obj.Get<SceneCamera>() ?? Obj.Add<SceneCamera>());

    /// <summary>The newest live camera that shows the layer. null = there is none.</summary>
    public static UICamera? Of(int layer)
    {
        // No LINQ, because this is called for each touch area in each frame.
        for (int i = All.Count - 1; i >= 0; i--)
            if ((All[i].cachedCamera.Layers & 1 << layer) != 0)
                return All[i];
        return null;
    }

    /// <summary>Position of the active touch, or else of the pointer, in world space. z is 0.</summary>
    public static Vec3 PointerInWorld(int layer)
    {
        Vec2 place = activeTouch?.position ?? Pointer.Position;
        SceneCamera? camera = Of(layer)?.cachedCamera ?? mainCamera;
        return camera == null ? default : camera.FromScreen(new(place, 0)) with { Z = 0 };
    }

    /// <summary>Sets the size of all cameras, so that they show <see cref="UiRoot.activeHeight"/> from top to bottom.</summary>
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
        // The interface lies in the same plane as the camera.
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
        UiRoot? firstRoot = UiRoot.list.Count > 0 ? UiRoot.list[0] : null;
        if ((Obj.Above<UiRoot>() ?? firstRoot) is { } root)
            cachedCamera.Size = root.activeHeight / 2;
    }
}
