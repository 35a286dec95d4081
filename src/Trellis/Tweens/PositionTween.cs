/*
 * Moves its object in a straight line, in world or local space.
 */
using Gantry;

namespace Trellis;

public class PositionTween : ValueTween<Vec3>
{
    public bool worldSpace;

    public override Vec3 value
    {
        get => worldSpace ? Transform.Position : Transform.LocalPosition;
        set
        {
            // An anchored rect gets only the difference from the current local position: going
            // from 10 to 12 moves it by 2.
            if (worldSpace)
                Transform.Position = value;
            else if (Obj.Get<UiRect>() is { hasAnchors: true } rect)
                rect.MoveBy(value - Transform.LocalPosition);
            else
                Transform.LocalPosition = value;
        }
    }

    public static PositionTween Begin(SceneObject obj, float duration, Vec3 position, bool worldSpace = false)
    {
        PositionTween tween = Begin<PositionTween>(obj, duration);
        // Must come before LeadTo, which reads the start through value in the chosen space. A
        // reused tween may still hold the other setting.
        tween.worldSpace = worldSpace;
        tween.LeadTo(position);
        return tween;
    }

    protected override Vec3 Mix(float share) => Vec3.Lerp(from, to, share);
}
