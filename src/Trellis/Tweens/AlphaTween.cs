using Gantry;

namespace Trellis;

/// <summary>Fades the panel or widget on its object, or else the first one below it.</summary>
public class AlphaTween : ValueTween<float>
{
    private UiRect? rect;

    public AlphaTween() => from = to = 1;

    public override float value
    {
        get => Rect?.alpha ?? 1;
        set
        {
            if (Rect is { } faded)
                faded.alpha = value;
        }
    }

    private UiRect? Rect => rect.IsAlive() ? rect : rect = Obj.Below<UiRect>(true);

    public static AlphaTween Begin(SceneObject obj, float duration, float alpha)
    {
        AlphaTween tween = Begin<AlphaTween>(obj, duration);
        tween.LeadTo(alpha);
        return tween;
    }

    protected override float Mix(float share) => float.Lerp(from, to, share);
}
