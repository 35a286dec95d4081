using Gantry;

namespace Trellis;

/// <summary>
/// A bar that the player sets by pressing any point of it or by dragging the thumb. It is as long as the widget on its object.
/// </summary>
public class Slider : ProgressBar, IOnPress, IOnDrag
{
    public UIWidget? thumb;

    /// <summary>Sprite of the thumb while it is held.</summary>
    public string pressedThumb = "";

    /// <summary>Runs when the player releases the bar.</summary>
    public HandlerList onDragDone = new();

    private string restingThumb = "";
    private bool isHeld;

    /// <summary>Position of the thumb's middle at the values 0 and 1, along the bar in the space of this object.</summary>
    protected virtual (float Start, float End) Way
    {
        get
        {
            if (Obj.Get<UIWidget>() is not { } track)
                return (0, 0);
            Box box = UiBounds.Own(track);
            (float start, float end) = IsUpright ? (box.Min.Y, box.Max.Y) : (box.Min.X, box.Max.X);
            return IsReversed ? (end, start) : (start, end);
        }
    }

    public void OnPress(bool pressed)
    {
        if (pressed == isHeld || pressed && !IsLive)
            return;
        isHeld = pressed;
        ShowHeld();
        if (pressed)
            Take(Pointer());
        else
            onDragDone.Run(this);
    }

    public void OnDrag(Vec2 delta)
    {
        if (isHeld)
            Follow(Pointer());
    }

    /// <summary>Called when the player presses the bar at this position.</summary>
    protected virtual void Take(float place) => Follow(place);

    protected virtual void Follow(float place)
    {
        (float start, float end) = Way;
        if (start != end)
            value = (place - start) / (end - start);
    }

    /// <summary>Hidden objects are not told that the pointer releases them.</summary>
    protected override void HookDisabled()
    {
        if (!isHeld)
            return;
        isHeld = false;
        ShowHeld();
    }

    protected override void Show()
    {
        base.Show();
        if (!thumb.IsAlive())
            return;
        (float start, float end) = Way;
        float place = float.Lerp(start, end, value);
        Vec3 at = thumb.Transform.LocalPosition;
        thumb.Transform.LocalPosition = IsUpright ? new(at.X, place, at.Z) : new(place, at.Y, at.Z);
    }

    private float Pointer()
    {
        Vec3 place = Transform.ToLocal(UICamera.PointerInWorld(Obj.Layer));
        return IsUpright ? place.Y : place.X;
    }

    private void ShowHeld()
    {
        if (pressedThumb == "" || thumb is not UISprite sprite || !sprite.IsAlive())
            return;
        if (isHeld)
            restingThumb = sprite.spriteName;
        sprite.spriteName = isHeld ? pressedThumb : restingThumb;
    }
}
