using Gantry;

namespace Trellis;

/// <summary>Top of an interface: one in the hub, one in each scene. A world unit is a layout unit, the origin is the middle of the screen.</summary>
public class UiRoot : Component
{
    private static readonly List<UiRoot> All = [];

    /// <summary>In order of creation.</summary>
    public static IReadOnlyList<UiRoot> list => All;

    /// <summary>What the window shows at least: a wider one shows more at the sides, a narrower one more above and below.</summary>
    public int designWidth = 1600;
    public int designHeight = 900;

    public float activeWidth => MathF.Max(designWidth, designHeight * Display.Aspect);

    public float activeHeight => MathF.Max(designHeight, designWidth / Display.Aspect);

    /// <summary>Layout units for a pixel.</summary>
    public float pixelSizeFactor => activeHeight / Display.Height;

    /// <summary>An interface ready for widgets, with a root, a camera and a panel: for pictures, tests and scenes that stand alone.</summary>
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

    /// <summary>Enlarges the design so that all of it fits into the safe area.</summary>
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
