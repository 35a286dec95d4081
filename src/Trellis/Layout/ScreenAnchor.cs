using Gantry;

namespace Trellis;

/// <summary>Pins its object to an edge or corner of what a camera sees.</summary>
public class ScreenAnchor : Component
{
    public UIWidget.Pivot side = UIWidget.Pivot.Center;

    /// <summary>Shares of the screen, then pixels.</summary>
    public Vec2 relativeOffset;
    public Vec2 pixelOffset;

    /// <summary>none = the hub's, else the one that sees this object's layer.</summary>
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
