using Gantry;

namespace Trellis;

/// <summary>Shows a value from 0 to 1 by the visible part of a widget.</summary>
public class ProgressBar : UIWidgetContainer
{
    public enum FillDirection
    {
        LeftToRight,
        RightToLeft,
        BottomToTop,
        TopToBottom,
    }

    public FillDirection fillDirection;

    /// <summary>Must be a sprite of kind <see cref="UISprite.Kind.Filled"/>. Other widgets don't show the value.</summary>
    public UIWidget? foregroundWidget;

    public HandlerList onChange = new();

    private float share;
    private int stepCount;

    [Authored]
    public float value
    {
        get => share;
        set => Set(value, IsCreated);
    }

    /// <summary>Number of values that the bar can have. With 3 these are 0, 0.5 and 1. Below 2 = any value.</summary>
    [Authored]
    public int steps
    {
        get => stepCount;
        set
        {
            stepCount = value;
            Set(share, false);
        }
    }

    protected bool IsUpright => fillDirection is FillDirection.BottomToTop or FillDirection.TopToBottom;

    protected bool IsReversed => fillDirection is FillDirection.RightToLeft or FillDirection.TopToBottom;

    /// <summary>Sets the value. Runs <see cref="onChange"/> only if the value has changed and <paramref name="notify"/> is set.</summary>
    public void Set(float to, bool notify)
    {
        float clamped = float.IsNaN(to) ? 0 : float.Clamp(to, 0, 1);
        if (steps > 1)
            clamped = MathF.Round(clamped * (steps - 1)) / (steps - 1);
        bool changes = clamped != share;
        share = clamped;
        Show();
        if (changes && notify)
            onChange.Run(this);
    }

    protected override void HookEnabled() => Show();

    protected virtual void Show()
    {
        if (foregroundWidget is UISprite { kind: UISprite.Kind.Filled } filled)
            filled.fillAmount = share;
    }
}
