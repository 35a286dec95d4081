/*
 * Blends a widget's colour from one value to another; without a widget, reading gives white and
 * writing does nothing.
 */
using Gantry;

namespace Trellis;

public class ColorTween : ValueTween<Color>
{
    private UIWidget? widget;

    public ColorTween() => from = to = Color.White;

    public override Color value
    {
        get => Widget?.color ?? Color.White;
        set
        {
            if (Widget is { } tinted)
                tinted.color = value;
        }
    }

    /// <summary>
    /// Keeps the widget it found, and searches again on the next access once that one is no longer
    /// alive.
    /// </summary>
    private UIWidget? Widget => widget.IsAlive() ? widget : widget = Obj.Below<UIWidget>(true);

    public static ColorTween Begin(SceneObject obj, float duration, Color color)
    {
        ColorTween tween = Begin<ColorTween>(obj, duration);
        tween.LeadTo(color);
        return tween;
    }

    protected override Color Mix(float share) => Color.Mix(from, to, share);
}
