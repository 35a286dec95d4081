/*
 * Moves the Size of the camera on its object linearly between two values, starting from the
 * current size when run through Begin.
 */
using Gantry;

namespace Trellis;

/// <summary>Zooms the orthographic camera on its object.</summary>
public class OrthoSizeTween : ValueTween<float>
{
    public override float value
    {
        // Without a camera this reads 0 and the setter does nothing, but the tween still runs to
        // its end.
        get => Obj.Get<SceneCamera>()?.Size ?? 0;
        set
        {
            if (Obj.Get<SceneCamera>() is { } camera)
                camera.Size = value;
        }
    }

    public static OrthoSizeTween Begin(SceneObject obj, float duration, float size)
    {
        OrthoSizeTween tween = Begin<OrthoSizeTween>(obj, duration);
        tween.LeadTo(size);
        return tween;
    }

    protected override float Mix(float share) => float.Lerp(from, to, share);
}
