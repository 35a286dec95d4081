using Gantry;

namespace Trellis;

// Touch events for players who use the keyboard.
public partial class UICamera
{
    /// <summary>
    /// Whether to ignore a key or click now. <see cref="ExpectDoubleClick"/> was called a moment ago, so the key or click was probably
    /// meant for what the screen showed before. For code that reads <see cref="Keys"/> or <see cref="Pointer"/> itself.
    /// </summary>
    public static bool IsHasty => IsSoon && hasChanged;

    /// <summary>Whether a click on the centre of the object's <see cref="BoxArea"/> would reach the object.</summary>
    public static bool IsWithinReach(SceneObject target)
    {
        if (target.Get<BoxArea>() is not { Enabled: true } area || Of(target.Layer) is not { } camera)
            return false;
        Vec3 pixel = camera.cachedCamera.ToScreen(Vec3.Transform(area.bounds.Center, target.Transform.Matrix));
        return Pick(new(pixel.X, pixel.Y)) == target;
    }

    /// <summary>Tells an object that the pointer comes to it or leaves it.</summary>
    public static void PointAt(SceneObject? target, bool isThere) => Deliver(target, "OnOver", isThere);

    public static void ClickAt(SceneObject target)
    {
        // Many players press Enter twice. The second press must not click what the first one has opened.
        if (IsMeantForLast(target))
            return;
        // Open lists and menus close with the next press or click.
        onPress.Run(listener => listener(target, true));
        if (!Deliver(target, "OnPress", true))
            return;
        onPress.Run(listener => listener(target, false));
        Deliver(target, "OnPress", false, true);
        NoteClick(target, Nowhere);
        onClick.Run(listener => listener(target));
        Deliver(target, "OnClick");
    }
}
