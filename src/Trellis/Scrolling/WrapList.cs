using Gantry;

namespace Trellis;

/// <summary>
/// Shows a long list with a few groups: whichever scrolls out of the panel is put to the other end and told its new index.
/// It listens to the clip region of the panel above it. With an item size of 0 it moves nothing and only tells of moves.
/// </summary>
public class WrapList : Component
{
    /// <summary>Distance between neighbours.</summary>
    public int itemSize = 100;

    /// <summary>Switches groups off that the panel doesn't show.</summary>
    public bool cullContent;

    /// <summary>Inactive children don't take part.</summary>
    public bool skipInactive;

    /// <summary>Limits of the real index, both included; equal = none.</summary>
    public int minIndex;
    public int maxIndex;

    private readonly List<Transform> groups = [];
    private Panel? watched;
    private ScrollView? scrollView;

    /// <summary>Gets a group, its place in the list of groups, and the index it now stands for: position ÷ item size.</summary>
    public Action<SceneObject, int, int>? onInitializeItem { get; set; }

    /// <summary>The last thing of each pass.</summary>
    public Action<WrapList>? onMove { get; set; }

    public bool isHorizontal { get; set; }

    /// <summary>In order.</summary>
    public IReadOnlyList<Transform> children => groups;

    private bool HasLimits => minIndex != maxIndex;

    /// <summary>Sorts by place along the axis, then sets the groups side by side from the origin and reports each.</summary>
    public void SortByPosition()
    {
        Collect();
        groups.Sort(ByPlace);
        Line();
    }

    /// <summary>Looks for children anew and reports each; none is moved.</summary>
    public void RefreshData()
    {
        Collect();
        groups.Sort(ByPlace);
        for (int i = 0; i < groups.Count; i++)
            Report(i);
    }

    /// <summary>Brings every group into range, however far the content went.</summary>
    public virtual void WrapContent()
    {
        if (itemSize > 0 && watched.IsAlive())
            Wrap(watched);
        else
            scrollView?.InvalidateBounds();
        onMove?.Invoke(this);
    }

    /// <summary>From the groups that are there to all that they stand for.</summary>
    internal Box Extend(Box seen)
    {
        if (itemSize <= 0 || !HasLimits)
            return seen;
        int first = int.MaxValue;
        int last = int.MinValue;
        foreach (Transform group in groups)
            if (group.IsAlive() && group.Obj.OwnActive)
                (first, last) = (Math.Min(first, IndexAt(PlaceOf(group))), Math.Max(last, IndexAt(PlaceOf(group))));
        if (first > last)
            return seen;
        // A group that was switched off beyond the last one says that the list ends there, whatever the limits.
        bool startsHere = !cullContent && groups.Exists(group => !group.Obj.OwnActive && IndexAt(PlaceOf(group)) < first);
        bool endsHere = !cullContent && groups.Exists(group => !group.Obj.OwnActive && IndexAt(PlaceOf(group)) > last);
        Vec3 along = isHorizontal ? Vec3.UnitX : Vec3.UnitY;
        return new(
            seen.Min - along * (startsHere ? 0 : Math.Max(0, first - minIndex) * itemSize),
            seen.Max + along * (endsHere ? 0 : Math.Max(0, maxIndex - last) * itemSize)
        );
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
            watched.onClipMove += Hear;
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        // Whoever filled the list before its first frame has sorted it his way.
        if (itemSize > 0 && groups.Count == 0)
            SortByPosition();
        WrapContent();
        return null;
    }

    protected override void HookDisabled()
    {
        if (watched is not null)
            watched.onClipMove -= Hear;
    }

    private void Hear(Panel panel) => WrapContent();

    private void Wrap(Panel panel)
    {
        int round = itemSize * groups.Count;
        if (round == 0)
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
            float rounds = MathF.Round((place - centre) / round);
            float wanted = place - rounds * round;
            if (rounds != 0 && Allows(IndexAt(wanted)))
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

    private void Line()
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
