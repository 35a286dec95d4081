using Gantry;

namespace Trellis;

/// <summary>
/// Sends presses, drags and wheel steps on its object to a scroll view: to <see cref="scrollView"/> if it is set, else to the nearest one
/// above.
/// </summary>
public class DragScroll : Component, IOnPress, IOnDrag, IOnScroll
{
    public ScrollView? scrollView;

    private ScrollView? Target => scrollView.IsAlive() ? scrollView : scrollView = Obj.Above<ScrollView>();

    public void OnPress(bool pressed)
    {
        // Send the release even if this component was disabled after the press.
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
