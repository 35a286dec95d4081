namespace RuneClash.Tutorial;

/// <summary>Follows an entry of a list, so that a lesson can point to it. When a list scrolls, its slots show other entries.</summary>
public sealed class ListSpot : Component
{
    private UIWidget? spot;
    private Func<SceneObject?>? find;

    /// <param name="find">Returns the object that shows the entry at present, or null.</param>
    /// <returns>The object to which the lesson points. It is hidden while the entry is not shown.</returns>
    public SceneObject Begin(Func<SceneObject?> find)
    {
        this.find = find;
        spot = UiTree.Add(Transform, "entry").Add<UIWidget>();
        spot.mExceptBound = true;
        Place();
        return spot.Obj;
    }

    /// <summary>
    /// Returns the list entry that an object from <see cref="Begin"/> follows. Returns <paramref name="named"/> itself if it does not come
    /// from there, or if the entry is not shown.
    /// </summary>
    public static SceneObject EntryAt(SceneObject named) => named.Above<ListSpot>()?.find?.Invoke() ?? named;

    protected override void HookLate() => Place();

    private void Place()
    {
        UIWidget? area = find?.Invoke()?.Below<UIWidget>();
        spot.Show(area != null);
        if (area == null || spot == null)
            return;
        Vec3[] corners = area.worldCorners;
        Vec3 low = Transform.ToLocal(corners[0]);
        Vec3 high = Transform.ToLocal(corners[2]);
        spot.Transform.LocalPosition = (low + high) / 2;
        spot.Resize((int)(high.X - low.X), (int)(high.Y - low.Y));
    }
}
