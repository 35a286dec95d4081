using Gantry;

namespace Trellis;

/// <summary>Takes touches. Without a size it is as large as the widget on its object.</summary>
public class BoxArea : Component
{
    [Authored] public Vec2 size { get; set; }

    [Authored] public Vec2 offset { get; set; }
}
