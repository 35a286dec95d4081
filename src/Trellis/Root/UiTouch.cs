using Gantry;

namespace Trellis;

/// <summary>One finger or the left mouse button. Handlers may write the objects: whoever clears <see cref="pressed"/> keeps the touch from what lies beneath.</summary>
public sealed class UiTouch
{
    /// <summary>−1 = the mouse, 0 = the first finger.</summary>
    public int id = -1;

    /// <summary>Pixels from the bottom left.</summary>
    public Vec2 position;
    public Vec2 startPosition;

    /// <summary>Pixels in this frame.</summary>
    public Vec2 moved;

    /// <summary>Pixels since the press.</summary>
    public Vec2 totalMoved;

    /// <summary>Seconds since the press.</summary>
    public float held;

    /// <summary>What lies under the touch now.</summary>
    public SceneObject? current;

    /// <summary>What was pressed: it gets the release, wherever that happens.</summary>
    public SceneObject? pressed;

    /// <summary>What gets the drags.</summary>
    public SceneObject? dragged;

    /// <summary>What lay under the touch before.</summary>
    public SceneObject? last;

    /// <summary>Whether the release may be a click.</summary>
    public bool clicks;

    internal bool isDown;
}
