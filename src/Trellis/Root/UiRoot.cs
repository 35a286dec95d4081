using Gantry;

namespace Trellis;

/// <summary>
/// The top object of an interface. The hub (`MainSystem`) has one, and so have most scenes and two effects of the battle. One unit in world
/// space is one layout unit, and the origin is the centre of the screen.
/// </summary>
public class UiRoot : Component
{
    private static readonly List<UiRoot> All = [];

    /// <summary>All roots, in the order in which they first became active.</summary>
    public static IReadOnlyList<UiRoot> list => All;

    /// <summary>
    /// Size in layout units that is always visible. A wider window shows more at the sides, a narrower one more at the top and bottom.
    /// </summary>
    public int designWidth = 1600;
    public int designHeight = 900;

    public float activeWidth => MathF.Max(designWidth, designHeight * Display.Aspect);

    public float activeHeight => MathF.Max(designHeight, designWidth / Display.Aspect);

    /// <summary>Layout units per pixel.</summary>
    public float pixelSizeFactor => activeHeight / Display.Height;

    /// <summary>
    /// Creates an interface with a root, a camera and a panel, for demos, tests and scenes without an interface of their own.
    /// </summary>
    public static Transform NewStage(string name = "interface")
    {
        SceneObject stage = Engine.New(name);
        stage.Layer = Layers.Find("UI");
        stage.Add<UiRoot>();
        stage.Add<Panel>();
        SceneObject eye = Engine.New("camera", stage.Transform);
        SceneCamera camera = eye.Add<SceneCamera>();
        camera.Order = 30;
        camera.Layers = Layers.Mask("UI", "InGameUI", "UI_Popup");
        eye.Add<UICamera>();
        return stage.Transform;
    }

    /// <summary>
    /// Increases the design size, so that all of the original one fits into the safe area. Does nothing if the safe area is as wide as the
    /// screen.
    /// </summary>
    public void ApplySafeArea()
    {
        Area safe = Display.SafeArea;
        if (Display.Width <= safe.Width)
            return;
        designWidth = (int)MathF.Round(designWidth * Display.Width / safe.Width);
        designHeight = (int)MathF.Round(designHeight * Display.Height / safe.Height);
    }

    protected override void HookCreated()
    {
        All.Add(this);
        Display.Resized += Follow;
        ApplySafeArea();
        UICamera.FitAll();
    }

    protected override void HookEnabled() => Stage.Enter(this);

    protected override void HookDisabled() => Stage.Leave(this);

    protected override void HookDestroyed()
    {
        All.Remove(this);
        Display.Resized -= Follow;
    }

    private void Follow()
    {
        UICamera.FitAll();
        UiRect.AnchorAll(Transform);
    }
}
