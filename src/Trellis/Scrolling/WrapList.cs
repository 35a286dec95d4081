using Gantry;

namespace Trellis;

/// <summary>
/// Shows a long list with a few groups of widgets. A group that scrolls out of the panel moves to the other end and gets a new index. With
/// an <see cref="itemSize"/> of 0, scrolling moves no groups.
/// </summary>
public class WrapList : Component
{
    /// <summary>Distance between neighbouring groups in layout units.</summary>
    public int itemSize = 100;

    /// <summary>Whether to deactivate groups outside of the panel.</summary>
    public bool cullContent;

    /// <summary>Whether to ignore inactive children.</summary>
    public bool skipInactive;

    /// <summary>The lowest and the highest index. If both are the same, there are no limits.</summary>
    public int minIndex;
    public int maxIndex;

    private readonly List<Transform> groups = [];
    private Panel? watched;
    private ScrollView? scrollView;

    /// <summary>
    /// Fills a group. Gets its object, its place in <see cref="children"/> and the index that it shows now. The index is the position
    /// divided by <see cref="itemSize"/>, so it is 0, -1, -2 and so on in vertical lists.
    /// </summary>
    public Action<SceneObject, int, int>? onInitializeItem { get; set; }

    /// <summary>Called at the end of <see cref="WrapContent"/>.</summary>
    public Action<WrapList>? onMove { get; set; }

    public bool isHorizontal { get; set; }

    /// <summary>The groups, sorted by the positions that they had when they were collected.</summary>
    public IReadOnlyList<Transform> children => groups;

    private bool HasLimits => minIndex != maxIndex;

    /// <summary>Sorts the children by position, places them one after the other from the origin, and fills each.</summary>
    public void SortByPosition()
    {
        Collect();
        groups.Sort(ByPlace);
        PlaceSideBySide();
    }

    /// <summary>Looks for children again and fills each. Moves none.</summary>
    public void RefreshData()
    {
        Collect();
        groups.Sort(ByPlace);
        for (int i = 0; i < groups.Count; i++)
            Report(i);
    }

    /// <summary>Moves groups that are too far away to the other end of the list.</summary>
    public virtual void WrapContent()
    {
        if (itemSize > 0 && watched.IsAlive())
            Wrap(watched);
        else
            scrollView?.InvalidateBounds();
        onMove?.Invoke(this);
    }

    /// <summary>Extends the bounds of the groups to those of the whole list.</summary>
    internal Box Extend(Box seen)
    {
        if (itemSize <= 0 || !HasLimits)
            return seen;
        int first = int.MaxValue;
        int last = int.MinValue;
        foreach (Transform group in groups)
        {
            if (!group.IsAlive() || !group.Obj.OwnActive)
                continue;
            int index = IndexAt(PlaceOf(group));
            first = Math.Min(first, index);
            last = Math.Max(last, index);
        }
        if (first > last)
            return seen;
        // Without `cullContent`, an inactive group beyond the active ones means that the list ends there, whatever the limits are.
        bool startsHere = !cullContent && groups.Exists(group => !group.Obj.OwnActive && IndexAt(PlaceOf(group)) < first);
        bool endsHere = !cullContent && groups.Exists(group => !group.Obj.OwnActive && IndexAt(PlaceOf(group)) > last);
        int itemsBefore = startsHere ? 0 : Math.Max(0, first - minIndex);
        int itemsBehind = endsHere ? 0 : Math.Max(0, maxIndex - last);
        Vec3 along = isHorizontal ? Vec3.UnitX : Vec3.UnitY;
        return new(seen.Min - along * (itemsBefore * itemSize), seen.Max + along * (itemsBehind * itemSize));
    }

    protected override void HookEnabled()
    {
        scrollView = Obj.Above<ScrollView>();
        watched = Obj.Above<Panel>();
        if (scrollView is not null)
        {
            scrollView.Wrapped = this;
            isHorizontal = scrollView.movement == ScrollMovement.Horizontal;
        }
        if (watched is not null)
            watched.onClipMove += OnClipMove;
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // Not needed if code has filled the list before the first frame.
        if (itemSize > 0 && groups.Count == 0)
            SortByPosition();
        WrapContent();
        return null;
    }

    protected override void HookDisabled()
    {
        if (watched is not null)
            watched.onClipMove -= OnClipMove;
    }

    private void OnClipMove(Panel panel) => WrapContent();

    private void Wrap(Panel panel)
    {
        int lengthOfAll = itemSize * groups.Count;
        if (lengthOfAll == 0)
            return;
        Vec3 middle = Transform.ToLocal(
            panel.Transform.ToWorld(new(panel.clipRegion.X + panel.clipOffset.X, panel.clipRegion.Y + panel.clipOffset.Y, 0))
        );
        float centre = isHorizontal ? middle.X : middle.Y;
        for (int i = 0; i < groups.Count; i++)
        {
            Transform group = groups[i];
            if (!group.IsAlive())
                continue;
            float place = PlaceOf(group);
            float jumps = MathF.Round((place - centre) / lengthOfAll);
            float wanted = place - jumps * lengthOfAll;
            if (jumps != 0 && Allows(IndexAt(wanted)))
            {
                Put(group, wanted);
                Report(i);
                scrollView?.InvalidateBounds();
            }
            if (cullContent)
                Cull(group, centre, panel.viewSize);
        }
        if (!HasLimits && scrollView is not null)
            scrollView.restrictToPanel = false;
    }

    private void Cull(Transform group, float centre, Vec2 view)
    {
        bool isNear = MathF.Abs(PlaceOf(group) - centre) < (isHorizontal ? view.X : view.Y) / 2 + itemSize;
        if (isNear != group.Obj.OwnActive)
            group.Obj.SetActive(isNear);
    }

    private void Collect()
    {
        groups.Clear();
        for (int i = 0; i < Transform.Count; i++)
            if (!skipInactive || Transform[i].Obj.OwnActive)
                groups.Add(Transform[i]);
    }

    private void PlaceSideBySide()
    {
        for (int i = 0; i < groups.Count; i++)
        {
            groups[i].LocalPosition = isHorizontal ? new(i * itemSize, 0, 0) : new(0, -i * itemSize, 0);
            Report(i);
        }
        scrollView?.InvalidateBounds();
    }

    private void Report(int group) => onInitializeItem?.Invoke(groups[group].Obj, group, IndexAt(PlaceOf(groups[group])));

    private bool Allows(int index) => !HasLimits || index >= minIndex && index <= maxIndex;

    private int IndexAt(float place) => itemSize > 0 ? (int)MathF.Round(place / itemSize) : 0;

    private float PlaceOf(Transform group) => isHorizontal ? group.LocalPosition.X : group.LocalPosition.Y;

    private void Put(Transform group, float place)
    {
        Vec3 at = group.LocalPosition;
        if (isHorizontal)
            at.X = place;
        else
            at.Y = place;
        group.LocalPosition = at;
    }

    private int ByPlace(Transform a, Transform b) =>
        isHorizontal ? a.LocalPosition.X.CompareTo(b.LocalPosition.X) : b.LocalPosition.Y.CompareTo(a.LocalPosition.Y);
}
