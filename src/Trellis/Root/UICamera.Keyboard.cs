using Gantry;

namespace Trellis;

// Touches of a player who uses the keyboard: they go where a pointer's would.
public partial class UICamera
{
    /// <summary>For those who hear keys themselves: one that is pressed now is not meant for what has just come.</summary>
    public static bool IsHasty => IsSoon && hasChanged;

    /// <summary>Whether a click at its middle would reach that object.</summary>
    public static bool IsWithinReach(SceneObject target)
    {
        if (target.Get<BoxArea>() is not { Enabled: true } area || Of(target.Layer) is not { } camera)
            return false;
        Vec3 pixel = camera.cachedCamera.ToScreen(Vec3.Transform(area.bounds.Center, target.Transform.Matrix));
        return Pick(new(pixel.X, pixel.Y)) == target;
    }

    /// <summary>The pointer seems to come there, or to leave.</summary>
    public static void PointAt(SceneObject? target, bool isThere) => Deliver(target, "OnOver", isThere);

    public static void ClickAt(SceneObject target)
    {
        // many press Enter twice, as they click twice
        if (IsMeantForLast(target) || !Deliver(target, "OnPress", true))
            return;
        Deliver(target, "OnPress", false, true);
        NoteClick(target, Nowhere);
        Deliver(target, "OnClick");
    }
}
