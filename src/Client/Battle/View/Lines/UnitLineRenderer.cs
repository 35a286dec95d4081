namespace RuneClash.Battle;

/// <summary>A line between a unit and its target. It belongs to the owner's view, which moves it and uses it again.</summary>
public sealed class UnitLineRenderer : Component
{
    public LineStrip? lineR;
    public List<UVAnimation?> uvAnimation = [];

    /// <summary>Moved onto the two ends.</summary>
    public Transform? startObj;
    public Transform? endObj;

    private Unit? ownerUnit;
    private Entity? target;
    private Transform? startNode;
    private Transform? endNode;
    private bool isReverse;

    /// <summary>As authored; what is asked for counts as a factor, so that a cord stays a cord.</summary>
    private Vec2 ownWidth;

    /// <summary>In use.</summary>
    public bool bInit { get; private set; }

    /// <summary>Made of it; lines of other templates look different and are left alone.</summary>
    private SceneObject? Template { get; set; }

    /// <param name="isNeeded">Whether a failure is told.</param>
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

    /// <summary>One more line that the view has.</summary>
    internal static UnitLineRenderer? Make(SceneObject template, UnitActor actor)
    {
        if (Engine.Copy(template, actor.Transform).Get<UnitLineRenderer>() is not { } made)
            return null;
        made.Template = template;
        actor.unitLineRenderer.Add(made);
        return made;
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
        ownWidth = ownWidth == default ? new Vec2(lineR.StartWidth, lineR.EndWidth) : ownWidth;
        (lineR.StartWidth, lineR.EndWidth) = (ownWidth.X * startWidth, ownWidth.Y * endWidth);
        this.ownerUnit = ownerUnit;
        this.target = target;
        this.isReverse = isReverse;
        startNode = NodeOf(ownerUnit, nodeName);
        endNode = NodeOf(target as Unit, targetNodeName);
        if (isReverse)
            (startNode, endNode) = (endNode, startNode);
        // the first picture shows it in its place
        UpdateJoint(0);
        Obj.SetActive(true);
    }

    public void UpdateUV(float deltaTime)
    {
        foreach (UVAnimation? animation in uvAnimation)
            animation.OrNone()?.UpdateUV(deltaTime);
    }

    /// <returns>false when the owner or the target is gone, and the line with them.</returns>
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

    /// <summary>Hidden until its next use.</summary>
    public void Return()
    {
        if (!bInit)
            return;
        OnReset();
        Obj.SetActive(false);
    }

    /// <summary>Made ahead of use.</summary>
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

    /// <summary>Where one sees it: in a crowd figures stand a little beside their places.</summary>
    private static Vec3 ChestOf(Entity entity)
    {
        Vec3 chest = entity.PositionChest.ToVector3_Gantry();
        return (entity as Unit).GetActor() is { } view ? view.ModelRootTM.Position with { Y = chest.Y } : chest;
    }

    private static Transform? NodeOf(Unit? unit, string name) => name == "" ? null : unit.GetActor()?.GetNode(name);
}
