namespace RuneClash.Lobby;

/// <summary>
/// Turns the parts of a figure, and turns them back to their first angles. Figures that belong to the same <see cref="DragRotateCollider"/>
/// need different names, because the collider finds them by name.
/// </summary>
public class DragRotateObjContainor : Component
{
    private const float MostStep = 90;

    public List<Transform> RotateObjList = [];

    private readonly List<DragRotateCollider> linkedDragRotateCollider = [];
    private Vec3[]? restAngles;

    public void OnLink(DragRotateCollider? collider)
    {
        if (!collider.IsAlive())
            return;
        linkedDragRotateCollider.Add(collider);
        collider.AddDragRotateObjContainor(this);
    }

    public void UnLink(DragRotateCollider? collider)
    {
        if (collider is not null && linkedDragRotateCollider.Remove(collider))
            collider.RemoveDragRotateObjContainor(this);
    }

    public void UnLinkAll()
    {
        foreach (DragRotateCollider collider in linkedDragRotateCollider)
            if (collider.IsAlive())
                collider.RemoveDragRotateObjContainor(this);
        linkedDragRotateCollider.Clear();
    }

    public void DragRotate(float step)
    {
        float turn = float.Clamp(step, -MostStep, MostStep);
        foreach (Transform part in RotateObjList)
            if (part.IsAlive())
                part.LocalEuler -= new Vec3(0, turn, 0);
    }

    public void RotateRevert()
    {
        for (int i = 0; i < restAngles?.Length; i++)
            if (RotateObjList[i].IsAlive())
                RotateObjList[i].LocalEuler = restAngles[i];
    }

    /// <param name="ratio">
    /// Progress of turning back, from 0 to 1. At 1 nothing changes, because the calls before have already turned the parts back.
    /// </param>
    public void RotateRevertRatio(float ratio)
    {
        if (ratio >= 1)
            return;
        for (int i = 0; i < restAngles?.Length; i++)
            if (RotateObjList[i].IsAlive())
                RotateObjList[i].LocalEuler = Vec3.Lerp(RotateObjList[i].LocalEuler, restAngles[i], ratio);
    }

    public void Touch()
    {
        foreach (Transform part in RotateObjList)
            if (part.IsAlive() && part.Obj.Active)
                part.Obj.Get<LobbyHRAniPlayer>()?.OnTouch(true);
    }

    public LobbyHRAniPlayer? GetActiveHRAniPlayer()
    {
        foreach (Transform part in RotateObjList)
            if (part.IsAlive() && part.Obj.Active && part.Obj.Get<LobbyHRAniPlayer>() is { } player)
                return player;
        return null;
    }

    protected override void HookCreated() =>
        restAngles = [.. RotateObjList.ConvertAll(static part => part.IsAlive() ? part.LocalEuler : default)];

    protected override void HookEnabled() => RotateRevert();

    protected override void HookDisabled() => RotateRevert();

    protected override void HookDestroyed() => UnLinkAll();
}
