/*
 * Creates, updates and removes the lines that start at this unit. Lines from a signal and lines
 * from AttachLineRenderer both come from CreateUnitLineRenderer, but only the former are also kept
 * in signalLineRenderer, so a signal can clear its own lines and leave the others. HookLate moves
 * the lines through UpdateUnitLineRenderer. Init calls DestroyUnitLineRenderer, so that a pooled
 * view doesn't keep lines of its previous unit.
 */
namespace RuneClash.Battle;

// Lines between the unit and its targets.
public sealed partial class UnitActor
{
    /// <summary>The lines that a signal has drawn.</summary>
    private readonly List<UnitLineRenderer> signalLineRenderer = [];

    /// <summary>The lines that this view shows, and hidden ones that it can use again.</summary>
    public List<UnitLineRenderer> unitLineRenderer { get; } = [];

    public void OnSignal_Create_LineRenderer(SignalBase signal)
    {
        // Runs before the signal is checked, so even a signal that draws nothing removes the lines
        // of the previous one.
        OnSignal_Clear_LineRenderer();
        if (
            Unit_ is not { } unit
            || signal is not SignalLineRenderer { PrefabPath.Length: > 0 } line
            || K.ResourceManager.Load<SceneObject>(line.PrefabPath) is not { } template
        )
            return;
        if (line.IsMultiTarget)
        {
            unit.ForEachMultiTarget(
                line,
                skillProp: null,
                (target, _) =>
                {
                    Draw(target);
                    return true;
                }
            );
        }
        else
        {
            // Without a current target, Draw gets null: CreateUnitLineRenderer logs an error and
            // no line is added.
            Draw(unit.targetCtrl.Target_);
        }

        void Draw(Entity? target)
        {
            UnitLineRenderer? drawn = CreateUnitLineRenderer(
                line.nodeName,
                line.tagetNodeName,
                template,
                target,
                line.startOffset.ToVector3_Gantry(),
                line.endOffset.ToVector3_Gantry(),
                line.startWidth,
                line.isReverse,
                checkHaveToUse: true
            );
            if (drawn != null)
                signalLineRenderer.Add(drawn);
        }
    }

    public void OnSignal_Clear_LineRenderer()
    {
        // Lines that were destroyed in the meantime are skipped. The list is emptied afterwards,
        // so that a second call doesn't return the same lines again.
        foreach (UnitLineRenderer line in signalLineRenderer)
            line.OrNone()?.Return();
        signalLineRenderer.Clear();
    }

    /// <param name="returnCallback">Removes the line. null when there is none.</param>
    public void AttachLineRenderer(
        string startNode,
        Unit? targetUnit,
        string endNode,
        float width,
        out Action? returnCallback,
        Vec3 ownerOffset,
        Vec3 targetOffset,
        bool isReverse,
        bool checkHaveToUse
    )
    {
        returnCallback = null;
        // A missing target ends here without a logged error, whatever checkHaveToUse says.
        if (targetUnit == null)
            return;
        UnitLineRenderer? line = CreateUnitLineRenderer(
            startNode,
            endNode,
            unitLineRendererTemplate,
            targetUnit,
            ownerOffset,
            targetOffset,
            width,
            isReverse,
            checkHaveToUse
        );
        // The callback belongs to this one line. The caller has to keep it, because
        // OnSignal_Clear_LineRenderer doesn't know the line.
        if (line != null)
            returnCallback = line.Return;
    }

    public void ReturnUnitLineRenderer()
    {
        // Return must not add or remove entries of this list, because that would break the running
        // foreach.
        foreach (UnitLineRenderer line in unitLineRenderer)
            line.OrNone()?.Return();
        unitLineRenderer.Clear();
    }

    /// <param name="checkHaveToUse">Whether a missing target, view or template is logged as an error.</param>
    private UnitLineRenderer? CreateUnitLineRenderer(
        string nodeName,
        string targetNodeName,
        SceneObject? template,
        Entity? target,
        Vec3 ownerOffset,
        Vec3 targetOffset,
        float width,
        bool isReverse,
        bool checkHaveToUse
    )
    {
        if (target == null)
        {
            if (checkHaveToUse)
                Debug.LogError("[E] UnitActor.CreateUnitLineRenderer : _target is null");
            return null;
        }
        UnitLineRenderer? line = UnitLineRenderer.CreateUnitLineRenderer(Unit_, template, checkHaveToUse);
        // The same width is passed for both ends. If no line was created, OnInit is skipped and
        // the caller gets null.
        line?.OnInit(nodeName, targetNodeName, Unit_!, target, ownerOffset, targetOffset, width, width, isReverse);
        return line;
    }

    private void UpdateUnitLineRenderer(float deltaTime)
    {
        for (int i = 0; i < unitLineRenderer.Count; i++)
        {
            // Skips destroyed lines and those that aren't initialised, which have no nodes to
            // follow yet.
            if (unitLineRenderer[i].OrNone() is not { bInit: true } line)
                continue;
            line.UpdateUV(deltaTime);
            line.UpdateJoint(deltaTime);
        }
    }

    private void DestroyUnitLineRenderer()
    {
        // These lines are only forgotten here, not returned, because the view's lines are
        // destroyed below instead of being kept for later use.
        signalLineRenderer.Clear();
        foreach (UnitLineRenderer line in unitLineRenderer)
        {
            if (!line.IsAlive())
                continue;
            // Has to come before DestroyNow, while the line still exists.
            line.OnOwnerUnitDestroyed();
            Engine.DestroyNow(line.Obj);
        }
        unitLineRenderer.Clear();
    }
}
