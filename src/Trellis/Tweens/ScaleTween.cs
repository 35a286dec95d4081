/*
 * Scales its object linearly, in Begin from its current local scale.
 */
using Gantry;

namespace Trellis;

public class ScaleTween : ValueTween<Vec3>
{
    /// <summary>
    /// Default vectors would be zero and collapse the object; LeadTo replaces both values.
    /// </summary>
    public ScaleTween() => from = to = Vec3.One;

    public override Vec3 value
    {
        get => Transform.LocalScale;
        set => Transform.LocalScale = value;
    }

    public static ScaleTween Begin(SceneObject obj, float duration, Vec3 scale)
    {
        ScaleTween tween = Begin<ScaleTween>(obj, duration);
        tween.LeadTo(scale);
        return tween;
    }

    protected override Vec3 Mix(float share) => Vec3.Lerp(from, to, share);
}
