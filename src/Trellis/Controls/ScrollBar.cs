using Gantry;

namespace Trellis;

/// <summary>A slider whose thumb is as long as the visible share of a list.</summary>
public class ScrollBar : Slider
{
    /// <summary>The thumb gets no shorter.</summary>
    public int shortestThumb = 60;

    private float visible = 1;
    private float grip;

    /// <summary>Visible share of the content. The bar hides when all is seen.</summary>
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

    protected override (float Start, float End) Way
    {
        get
        {
            (float start, float end) = base.Way;
            float half = Length(MathF.Abs(end - start)) / 2f;
            return start < end ? (start + half, end - half) : (start - half, end + half);
        }
    }

    /// <summary>What a scroll view shows of its content; the handlers hear nothing of it.</summary>
    /// <param name="before">Content that lies before the view; below 0 when the content was pulled away from its end.</param>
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
        // Beside the thumb a press brings it there; on it, it stays under the finger.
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
        // a bar that lies took over the place of the upright one it was made from
        if (thumb.IsAlive())
            thumb.Transform.LocalPosition *= IsUpright ? Vec3.UnitY : Vec3.UnitX;
    }

    private int Length(float track) => (int)Math.Clamp(track * visible, Math.Min(shortestThumb, track), track);
}
