using Gantry;

namespace Trellis;

/// <summary>
/// What the pointer does now: its position, and the objects that are under it, pressed and dragged. Handlers of touch events may change the
/// objects. For example, a listener of <see cref="UICamera.onPress"/> can set <see cref="pressed"/> to null. Then the object under the
/// pointer doesn't get the press.
/// </summary>
public sealed class UiTouch
{
    /// <summary>Always −1, which means the mouse.</summary>
    public int id = -1;

    /// <summary>Pixels from the bottom left.</summary>
    public Vec2 position;

    /// <summary>Position of the press.</summary>
    public Vec2 startPosition;

    /// <summary>Movement in this frame in pixels.</summary>
    public Vec2 moved;

    /// <summary>Movement since the press in pixels.</summary>
    public Vec2 totalMoved;

    /// <summary>Seconds since the press.</summary>
    public float held;

    /// <summary>The object under the pointer.</summary>
    public SceneObject? current;

    /// <summary>The pressed object. It gets the release, wherever the pointer is then.</summary>
    public SceneObject? pressed;

    /// <summary>The object that gets the drag events.</summary>
    public SceneObject? dragged;

    /// <summary>The object that was under the pointer before it moved to <see cref="current"/>.</summary>
    public SceneObject? last;

    /// <summary>Whether the release may be a click.</summary>
    public bool clicks;

    internal bool isDown;
}
