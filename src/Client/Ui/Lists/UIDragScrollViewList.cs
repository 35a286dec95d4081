/*
 * Relays input to the live views in list order; UIReuseScrollView gives rows with this component
 * no DragScroll, so their list has to be registered here.
 */
namespace RuneClash.Ui;

/// <summary>Sends presses, drags and wheel steps on its object to several scroll views.</summary>
public class UIDragScrollViewList : Component, IOnPress, IOnDrag, IOnScroll
{
    public List<ScrollView> scrollViews = [];

    /// <summary>
    /// Copies the views and drops earlier ones, so later changes to the caller's collection have no
    /// effect.
    /// </summary>
    public void RegistScrollView(IEnumerable<ScrollView> views) => scrollViews = [.. views];

    public void Add(ScrollView scrollView) => scrollViews.Add(scrollView);

    public void OnPress(bool pressed)
    {
        foreach (ScrollView view in scrollViews)
            if (view.IsAlive())
                view.Press(pressed);
    }

    public void OnDrag(Vec2 delta)
    {
        // Drag takes no distance, so delta stays here.
        foreach (ScrollView view in scrollViews)
            if (view.IsAlive())
                view.Drag();
    }

    public void OnScroll(float delta)
    {
        foreach (ScrollView view in scrollViews)
            if (view.IsAlive())
                view.Scroll(delta);
    }
}
