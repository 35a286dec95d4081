namespace RuneClash.Battle;

/// <summary>
/// A line between a unit and its target. The view of the unit moves the line in each frame, and can use it again for another target.
/// </summary>
public sealed class UnitLineRenderer : Component
{
    public LineStrip? lineR;
    public List<UVAnimation?> uvAnimation = [];

    /// <summary>Moved to the start of the line.</summary>
    public Transform? startObj;

    /// <summary>Moved to the end of the line.</summary>
    public Transform? endObj;

    private Unit? ownerUnit;
    private Entity? target;
    private Transform? startNode;
    private Transform? endNode;
    private bool isReverse;

    /// <summary>Authored widths at both ends. <see cref="OnInit"/> multiplies them by the requested widths.</summary>
    private Vec2 ownWidth;

    /// <summary>True while the line is in use.</summary>
    public bool bInit { get; private set; }

    /// <summary>The template of this line. The line is only used again for the same template, because others look different.</summary>
    private SceneObject? Template { get; set; }

    /// <param name="isNeeded">True logs an error when the unit, its view or the template is missing.</param>
    public static UnitLineRenderer? CreateUnitLineRenderer(Unit? ownerUnit, SceneObject? template, bool isNeeded)
    {
        if (ownerUnit == null)
            return Fail("[E] LineRenderer  create failed. Unit is null");
        if (ownerUnit.GetActor() is not { } actor)
            return Fail("[E] LineRenderer  create failed. UnitActor is null");
        if (!template.IsAlive())
            return Fail($"[E] LineRenderer create failed. OriginObj is null. UnitActor({actor.Obj.Name})");
        UnitLineRenderer? free = actor.unitLineRenderer.FindLast(line => line.IsAlive() && !line.bInit && line.Template == template);
        return free ?? Make(template, actor);

        UnitLineRenderer? Fail(string reason)
        {
            if (isNeeded)
                Debug.LogError(reason);
            return null;
        }
    }

    internal static UnitLineRenderer? Make(SceneObject template, UnitActor actor)
    {
        if (Engine.Copy(template, actor.Transform).Get<UnitLineRenderer>() is not { } line)
            return null;
        line.Template = template;
        actor.unitLineRenderer.Add(line);
        return line;
    }

    public void OnInit(
        string nodeName,
        string targetNodeName,
        Unit ownerUnit,
        Entity target,
        Vec3 ownerOffset,
        Vec3 targetOffset,
        float startWidth,
        float endWidth,
        bool isReverse
    )
    {
        bInit = true;
        lineR = lineR.OrNone() ?? Obj.Get<LineStrip>() ?? Obj.Add<LineStrip>();
        lineR.Count = 2;
        if (ownWidth == default)
            ownWidth = new Vec2(lineR.StartWidth, lineR.EndWidth);
        lineR.StartWidth = ownWidth.X * startWidth;
        lineR.EndWidth = ownWidth.Y * endWidth;
        this.ownerUnit = ownerUnit;
        this.target = target;
        this.isReverse = isReverse;
        startNode = NodeOf(ownerUnit, nodeName);
        endNode = NodeOf(target as Unit, targetNodeName);
        if (isReverse)
            (startNode, endNode) = (endNode, startNode);
        // place the line before it is shown
        UpdateJoint(0);
        Obj.SetActive(true);
    }

    public void UpdateUV(float deltaTime)
    {
        foreach (UVAnimation? animation in uvAnimation)
            animation.OrNone()?.UpdateUV(deltaTime);
    }

    /// <returns>False when the owner is dead or the line isn't in use. The line is hidden then.</returns>
    public bool UpdateJoint(float deltaTime)
    {
        if (ownerUnit is not { IsDead: false } owner || target == null || lineR == null)
        {
            Return();
            return false;
        }
        Vec3 from = ChestOf(owner);
        Vec3 to = ChestOf(target);
        if (isReverse)
            (from, to) = (to, from);
        from = startNode.OrNone()?.Position ?? from;
        to = endNode.OrNone()?.Position ?? to;
        if (startObj.IsAlive())
            startObj.Position = from;
        if (endObj.IsAlive())
            endObj.Position = to;
        lineR[0] = from;
        lineR[1] = to;
        return true;
    }

    public bool IsTargetUnit(Unit? unit) => unit != null && target == unit;

    /// <summary>Hides the line. It can be used again then.</summary>
    public void Return()
    {
        if (!bInit)
            return;
        OnReset();
        Obj.SetActive(false);
    }

    /// <summary>Hides a line that was created before it is needed.</summary>
    public void Preload()
    {
        OnReset();
        Obj.SetActive(false);
    }

    public void OnOwnerUnitDestroyed() => Return();

    private void OnReset()
    {
        bInit = false;
        ownerUnit = null;
        target = null;
        startNode = endNode = null;
    }

    /// <summary>Chest of the visible figure. In a crowd figures stand a little beside their units' positions.</summary>
    private static Vec3 ChestOf(Entity entity)
    {
        Vec3 chest = entity.PositionChest.ToVector3_Gantry();
        return (entity as Unit).GetActor() is { } view ? view.ModelRootTM.Position with { Y = chest.Y } : chest;
    }

    private static Transform? NodeOf(Unit? unit, string name) => name == "" ? null : unit.GetActor()?.GetNode(name);
}
