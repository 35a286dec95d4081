namespace K.Logic.BT;

/// <summary>A step of a script. It does its work in every update until it succeeds, and then starts its children.</summary>
public abstract class BT_StepNode(BT_ExportData data) : BT_CompositeGroup(data)
{
    protected abstract bool Work(float deltaTime, GameMain gameMain);

    /// <summary>Called when the step has succeeded, before its children start.</summary>
    protected virtual void OnDone(GameMain gameMain) { }

    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        if (!BeginStep(gameMain))
            return lastStatus;
        if (Work(deltaTime, gameMain))
        {
            SuccessSelf();
            OnDone(gameMain);
            ProcessChildren(deltaTime, gameMain);
        }
        EndSequenceProcess();
        return lastStatus;
    }
}

/// <summary>
/// A step that waits for an event of the match or of a window. It starts to listen when the script reaches it, and stops at the latest when
/// the tree is cleared.
/// </summary>
public abstract class BT_ListeningNode(BT_ExportData data) : BT_StepNode(data)
{
    /// <summary>
    /// The match whose events the node waits for. It is stored, because the event handlers and <see cref="Clear"/> don't get it as a
    /// parameter.
    /// </summary>
    protected GameMain? match;

    /// <summary>
    /// Adds the event handler that this type of node needs, or removes it if <paramref name="unRegsist"/> is true. Some types need none.
    /// </summary>
    public abstract void RegistTriggerCallback(GameMain gameMain, bool unRegsist);

    public override void OnEnterSequenceProcess(GameMain gameMain)
    {
        base.OnEnterSequenceProcess(gameMain);
        match = gameMain;
        // The script may have reached this node before. Remove the handler first, so that it isn't added twice.
        RegistTriggerCallback(gameMain, true);
        RegistTriggerCallback(gameMain, false);
    }

    public override void Clear()
    {
        base.Clear();
        if (match != null)
            RegistTriggerCallback(match, true);
        match = null;
    }
}

/// <summary>Checks a condition and starts one of two children.</summary>
public abstract class BT_BranchNode(BT_ExportData data, int yesChildId, int noChildId) : BT_CompositeGroup(data)
{
    /// <summary>
    /// What happens if the chosen child doesn't exist: true checks the condition again in the next update, false ends the node.
    /// </summary>
    protected virtual bool WaitsForBranch => false;

    public abstract bool Check(GameMain gameMain);

    public BT_Component? GetYesNode() => FindChild(yesChildId);

    public BT_Component? GetNoNode() => FindChild(noChildId);

    private BT_Component? FindChild(int nodeId)
    {
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].NodeId == nodeId)
                return children[i];
        }
        return null;
    }

    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        if (!BeginStep(gameMain))
            return lastStatus;
        SuccessSelf();
        BT_Component? branch = Check(gameMain) ? GetYesNode() : GetNoNode();
        if (branch != null)
            EnterAndProcess(branch, deltaTime, gameMain);
        else if (WaitsForBranch)
            lastStatus = RunState.Stopped;
        EndSequenceProcess();
        return lastStatus;
    }
}
