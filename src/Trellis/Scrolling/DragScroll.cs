using Gantry;

namespace Trellis;

/// <summary>
/// Sends presses, drags and wheel steps on its object to a scroll view: to <see cref="scrollView"/> if it is set, else to the nearest one
/// above. The buttons below its object do the same if they lie in that scroll view.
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

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // Touches reach only the front object. So the list would stand still while the pointer is on a button of one of its rows.
        foreach (BoxArea area in Obj.All<BoxArea>(true))
            if (
                !area.Obj.Components.Any(static part => part is IOnDrag or IOnScroll)
                && area.Obj.Above<DragScroll>() == this
                && area.Obj.Above<ScrollView>() == Target
            )
                area.Obj.Add<DragScroll>().scrollView = Target;
        return null;
    }
}
