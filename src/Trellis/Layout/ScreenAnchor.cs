using Gantry;

namespace Trellis;

/// <summary>Keeps its object at an edge, a corner or the centre of the screen.</summary>
public class ScreenAnchor : Component
{
    public UIWidget.Pivot side = UIWidget.Pivot.Center;

    /// <summary>Offset as a share of the screen's width and height.</summary>
    public Vec2 relativeOffset;

    /// <summary>Additional offset in pixels.</summary>
    public Vec2 pixelOffset;

    /// <summary>The camera that shows the object. null = <see cref="UICamera.mainCamera"/>.</summary>
    public SceneCamera? uiCamera;

    private (int, int) seenSize;

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        Pin();
        return null;
    }

    protected override void HookFrame()
    {
        if (seenSize != (Display.Width, Display.Height))
            Pin();
    }

    private void Pin()
    {
        if (!uiCamera.IsAlive())
            uiCamera = UICamera.mainCamera ?? UICamera.Of(Obj.Layer)?.cachedCamera;
        if (uiCamera == null)
            return;
        seenSize = (Display.Width, Display.Height);
        Vec2 place = (UIWidget.OffsetOf(side) + relativeOffset) * new Vec2(Display.Width, Display.Height) + pixelOffset;
        Vec3 world = uiCamera.FromScreen(new(place, 0));
        Transform.Position = new(world.X, world.Y, Transform.Position.Z);
    }
}
