using Gantry;

namespace Trellis;

/// <summary>
/// Short movements that tell the player something. The object returns to its place, even if a movement starts again before its end.
/// </summary>
public static class Motion
{
    // Each key has a time, a share of the way, and the slopes of the curve before and after the key.
    private static readonly KeyCurve Shakes = new(
        new(0, 0, 0, 18),
        new(1 / 12f, 1),
        new(3 / 12f, -1),
        new(5 / 12f, 1),
        new(7 / 12f, -1),
        new(9 / 12f, 0.7f),
        new(11 / 12f, -0.4f),
        new(1, 0)
    );

    private static readonly KeyCurve Once = new(new(0, 0, 0, 5), new(0.35f, 1), new(0.75f, -0.12f), new(1, 0));

    /// <summary>Shakes the object three times to show that something is not possible.</summary>
    public static void Refuse(SceneObject obj) => Move(obj, new(8, 0, 0), 0.24f, Shakes);

    /// <summary>Moves the object up and back.</summary>
    public static void Hop(SceneObject obj, float height = 12) => Move(obj, new(0, height, 0), 0.18f, Once);

    /// <summary>Makes the object larger for a moment, or smaller with a size below 1.</summary>
    public static void Jump(SceneObject obj, float size = 1.15f)
    {
        if (obj.Get<ScaleTween>() is { IsLive: true } running && running.curve == Once)
            running.value = running.from;
        ScaleTween.Begin(obj, 0.16f, obj.Transform.LocalScale * size).curve = Once;
    }

    private static void Move(SceneObject obj, Vec3 reach, float seconds, KeyCurve curve)
    {
        if (obj.Get<PositionTween>() is { IsLive: true } running && (running.curve == Shakes || running.curve == Once))
            running.value = running.from;
        PositionTween.Begin(obj, seconds, obj.Transform.LocalPosition + reach).curve = curve;
    }
}
