using Gantry;

namespace RuneClash.Battle;

/// <summary>An arc between two points of the ground that grows from its start or shrinks to its end.</summary>
public sealed class ArcLineRenderer : Component
{
    public KeyCurve? heightCurve;
    public LineStrip? lr;

    public void SetData(Vec3 start, Vec3 end, float maxHeight, float showTime)
    {
    }

    /// <returns>The tip, and the point that lies next to it on the line.</returns>
    public (Vec3 Tip, Vec3 Next) RenderArc(bool isForward, float ratio) => default;
}
