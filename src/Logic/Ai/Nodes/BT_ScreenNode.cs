// What a script shows to the player. The nodes only raise an event of their tree; whoever runs the script does the work.
namespace K.Logic.BT;

public abstract class BT_ScreenNode(BT_ExportData data) : BT_StepNode(data)
{
    protected abstract void Raise(GameMain gameMain);
}

/// <summary>Done in the update in which it is entered. It has succeeded already when its event is raised.</summary>
public abstract class BT_InstantNode(BT_ExportData data) : BT_ScreenNode(data)
{
    protected override bool Work(float deltaTime, GameMain gameMain) => true;

    protected override void OnDone(GameMain gameMain) => Raise(gameMain);
}

/// <summary>Done in the update in which it is entered, but only succeeds once its event has been handled.</summary>
public abstract class BT_HandledNode(BT_ExportData data) : BT_ScreenNode(data)
{
    protected override bool Work(float deltaTime, GameMain gameMain)
    {
        Raise(gameMain);
        return true;
    }
}

/// <summary>Ends the whole script; its children never run.</summary>
public abstract class BT_EndNode(BT_ExportData data) : BT_InstantNode(data)
{
    protected sealed override void ProcessChildren(float deltaTime, GameMain gameMain) { }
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

    protected override bool Work(float deltaTime, GameMain gameMain) => btClear;
}
