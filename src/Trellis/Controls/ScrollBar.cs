using Gantry;

namespace Trellis;

/// <summary>A slider whose thumb is as long as the visible share of a list.</summary>
public class ScrollBar : Slider, IOnScroll
{
    /// <summary>Minimum length of the thumb in layout units.</summary>
    public int shortestThumb = 60;

    /// <summary>The view that this bar scrolls. <see cref="ScrollView"/> sets it.</summary>
    internal ScrollView? view;

    private float visible = 1;

    /// <summary>Distance from the pointer to the middle of the thumb while the player drags it.</summary>
    private float grip;

    /// <summary>Visible share of the content. The bar is hidden when all of the content is visible.</summary>
    [Authored]
    public float barSize
    {
        get => visible;
        set
        {
            visible = float.Clamp(value, 0, 1);
            Show();
        }
    }

    public void OnScroll(float steps) => view.OrNone()?.Scroll(steps);

    protected override (float Start, float End) Way
    {
        get
        {
            (float start, float end) = base.Way;
            float half = Length(MathF.Abs(end - start)) / 2f;
            return start < end ? (start + half, end - half) : (start - half, end + half);
        }
    }

    /// <summary>
    /// Sets the thumb's length and position, which show what part of a scroll view's content is visible. Doesn't run
    /// <see cref="ProgressBar.onChange"/>.
    /// </summary>
    /// <param name="before">Length of the content before the visible part. Negative if the content was pulled beyond its beginning.</param>
    public void ShowPart(float before, float view, float content)
    {
        float rest = content - view;
        float beyond = MathF.Max(-before, before - rest);
        visible = content <= 0 || rest <= 0 ? 1 : (view - MathF.Max(0, beyond)) / content;
        Set(rest > 0 ? before / rest : 0, false);
    }

    protected override void Take(float place)
    {
        (float start, float end) = Way;
        float middle = float.Lerp(start, end, value);
        (float first, float last) = base.Way;
        // A press on the thumb doesn't move it. A press beside it moves it to the pointer.
        grip = MathF.Abs(place - middle) <= Length(MathF.Abs(last - first)) / 2f ? middle - place : 0;
        Follow(place);
    }

    protected override void Follow(float place) => base.Follow(place + grip);

    protected override void Show()
    {
        if (Obj.Get<UIWidget>() is { } track)
            track.alpha = visible < 1 ? 1 : 0;
        if (thumb.IsAlive())
        {
            thumb.Obj.SetActive(visible < 1);
            (float first, float last) = base.Way;
            int length = Length(MathF.Abs(last - first));
            if (IsUpright)
                thumb.height = length;
            else
                thumb.width = length;
        }
        base.Show();
        // Set the position across the bar to 0. Horizontal bars are copies of the template `scroll_bar`, whose thumb already has a position
        // in y, because the template is vertical.
        if (thumb.IsAlive())
            thumb.Transform.LocalPosition *= IsUpright ? Vec3.UnitY : Vec3.UnitX;
    }

    private int Length(float track) => (int)Math.Clamp(track * visible, Math.Min(shortestThumb, track), track);
}
