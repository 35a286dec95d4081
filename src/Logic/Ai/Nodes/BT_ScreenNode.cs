// What a script shows to the player. The nodes only raise an event of their tree; whoever runs the script does the work.
namespace K.Logic.BT;

public abstract class BT_ScreenNode(BT_ExportData data) : BT_CompositeGroup(data)
{
    protected abstract void Raise(GameMain gameMain);
}

/// <summary>Done in the update in which it is entered. It has succeeded already when its event is raised.</summary>
public abstract class BT_InstantNode(BT_ExportData data) : BT_ScreenNode(data)
{
    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        if (!BeginStep(gameMain))
            return lastStatus;
        SuccessSelf();
        Raise(gameMain);
        ProcessChildren(deltaTime, gameMain);
        EndSequenceProcess();
        return lastStatus;
    }
}

/// <summary>Done in the update in which it is entered, but only succeeds once its event has been handled.</summary>
public abstract class BT_HandledNode(BT_ExportData data) : BT_ScreenNode(data)
{
    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        if (!BeginStep(gameMain))
            return lastStatus;
        Raise(gameMain);
        SuccessSelf();
        ProcessChildren(deltaTime, gameMain);
        EndSequenceProcess();
        return lastStatus;
    }
}

/// <summary>Ends the whole script; its children never run.</summary>
public abstract class BT_EndNode(BT_ExportData data) : BT_ScreenNode(data)
{
    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        if (!BeginStep(gameMain))
            return lastStatus;
        SuccessSelf();
        Raise(gameMain);
        EndSequenceProcess();
        return lastStatus;
    }
}

/// <summary>Raises its event when it is entered and waits until the host calls <see cref="EndBTProcess"/>.</summary>
public abstract class BT_WaitingNode(BT_ExportData data) : BT_ScreenNode(data)
{
    public bool btClear;

    public void EndBTProcess() => btClear = true;

    public override void OnEnterSequenceProcess(GameMain gameMain)
    {
        base.OnEnterSequenceProcess(gameMain);
        btClear = false;
        Raise(gameMain);
    }

    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        if (!BeginStep(gameMain))
            return lastStatus;
        if (btClear)
        {
            SuccessSelf();
            ProcessChildren(deltaTime, gameMain);
        }
        EndSequenceProcess();
        return lastStatus;
    }
}
