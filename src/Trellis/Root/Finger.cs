using Gantry;

namespace Trellis;

/// <summary>
/// Moves and presses the pointer for tests and demos. The events are stored like those of a real mouse, so objects get them in the next
/// frames.
/// </summary>
public static class Finger
{
    /// <summary>
    /// Centre of the object's touch area, or else of its widget, in pixels from the bottom left. Without both, the position of the object.
    /// </summary>
    public static Vec2 PlaceOf(SceneObject obj)
    {
        Vec3 middle =
            obj.Get<BoxArea>() is { } area ? obj.Transform.ToWorld(area.bounds.Center)
            : obj.Get<UIWidget>() is { } widget ? obj.Transform.ToWorld(UiBounds.Own(widget).Center)
            : obj.Transform.Position;
        Vec3 screen = (UICamera.Of(obj.Layer)?.cachedCamera ?? UICamera.mainCamera)?.ToScreen(middle) ?? default;
        return new(screen.X, screen.Y);
    }

    public static void Move(SceneObject to) => Feed.Move(PlaceOf(to));

    public static void Press(SceneObject on)
    {
        Move(on);
        Feed.Press();
    }

    /// <summary>Presses and releases. This takes two frames.</summary>
    public static void Tap(SceneObject on)
    {
        Press(on);
        Feed.Release();
    }
}
