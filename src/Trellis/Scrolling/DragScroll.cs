using Gantry;

namespace Trellis;

/// <summary>Hands press, drag and wheel of its object to a scroll view: the one that is named, else the nearest above.</summary>
public class DragScroll : Component, IOnPress, IOnDrag, IOnScroll
{
    public ScrollView? scrollView;

    private ScrollView? Target => scrollView.IsAlive() ? scrollView : scrollView = Obj.Above<ScrollView>();

    public void OnPress(bool pressed)
    {
        // A release ends what the press began, also when this was switched off in between.
        if (IsLive || !pressed)
            Target?.Press(pressed);
    }

    public void OnDrag(Vec2 delta)
    {
        if (IsLive)
            Target?.Drag();
    }

    public void OnScroll(float delta)
    {
        if (IsLive)
            Target?.Scroll(delta);
    }
}
