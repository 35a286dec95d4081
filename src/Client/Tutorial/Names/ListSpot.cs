namespace RuneClash.Tutorial;

/// <summary>Lies on an entry of a list, wherever it is shown now: decks, lists and roads show others in the same places.</summary>
public sealed class ListSpot : Component
{
    private UIWidget? spot;
    private Func<SceneObject?>? find;

    /// <param name="find">Where the entry is at the moment.</param>
    /// <returns>What a lesson points at; hidden while the entry is nowhere.</returns>
    public SceneObject Begin(Func<SceneObject?> find)
    {
        this.find = find;
        spot = UiTree.Add(Transform, "entry").Add<UIWidget>();
        spot.mExceptBound = true;
        Place();
        return spot.Obj;
    }

    /// <summary>What the player touches when he follows the hand.</summary>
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
