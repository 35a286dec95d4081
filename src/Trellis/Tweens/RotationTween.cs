/*
 * Turns its object locally, by mixing Euler angles per axis or by a Slerp between the two
 * rotations.
 */
using Gantry;

namespace Trellis;

/// <summary>Rotates its object. Interpolates the angles, so that full turns are possible, or takes the shortest way.</summary>
public class RotationTween : ValueTween<Vec3>
{
    /// <summary>
    /// If set, a three-quarter turn is made as a quarter turn the other way.
    /// </summary>
    public bool shortWay;

    public override Vec3 value
    {
        get => Transform.LocalEuler;
        set => Transform.LocalEuler = value;
    }

    public static RotationTween Begin(SceneObject obj, float duration, Quat rotation)
    {
        RotationTween tween = Begin<RotationTween>(obj, duration);
        // Set before LeadTo, because with a duration of 0 that call already applies the end
        // through OnUpdate, which reads this flag.
        tween.shortWay = true;
        tween.LeadTo(Turns.ToEuler(rotation));
        return tween;
    }

    protected override Vec3 Mix(float share) => Vec3.Lerp(from, to, share);

    protected override void OnUpdate(float easedFactor, bool isFinished)
    {
        if (shortWay)
            Transform.LocalRotation = Quat.Slerp(Turns.FromEuler(from), Turns.FromEuler(to), easedFactor);
        else
            base.OnUpdate(easedFactor, isFinished);
    }
}
