namespace K.Logic.BT;

/// <summary>A step of a script: does its work in every update until that succeeds, then starts its children.</summary>
public abstract class BT_StepNode(BT_ExportData data) : BT_CompositeGroup(data)
{
    protected abstract bool Work(float deltaTime, GameMain gameMain);

    /// <summary>The step has succeeded; its children have not started yet.</summary>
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

/// <summary>A step that waits for an event of the match. It listens from its entry until its tree is cleared.</summary>
public abstract class BT_ListeningNode(BT_ExportData data) : BT_StepNode(data)
{
    /// <summary>The match that is listened to; handlers get no match of their own.</summary>
    protected GameMain? match;

    /// <summary>Adds the handler that the node's type needs, if any, or takes it away.</summary>
    public abstract void RegistTriggerCallback(GameMain gameMain, bool unRegsist);

    public override void OnEnterSequenceProcess(GameMain gameMain)
    {
        base.OnEnterSequenceProcess(gameMain);
        match = gameMain;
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

/// <summary>Asks a question and starts one of two children by the answer.</summary>
public abstract class BT_BranchNode(BT_ExportData data, int yesChildId, int noChildId) : BT_CompositeGroup(data)
{
    /// <summary>Whether to ask again in the next update when the chosen child is missing; else the node ends.</summary>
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
