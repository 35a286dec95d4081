// Base classes of nodes in the scripts of tutorials, trainings and card previews. These nodes only raise an event of their tree. The
// listener does the rest, for example shows something to the player.
namespace K.Logic.BT;

public abstract class BT_ScreenNode(BT_ExportData data) : BT_StepNode(data)
{
    protected abstract void Raise(GameMain gameMain);
}

/// <summary>
/// Is done in the update in which the script reaches it. Raises its event after its state has become <see cref="RunState.Success"/>.
/// </summary>
public abstract class BT_InstantNode(BT_ExportData data) : BT_ScreenNode(data)
{
    protected override bool Work(float deltaTime, GameMain gameMain) => true;

    protected override void OnDone(GameMain gameMain) => Raise(gameMain);
}

/// <summary>
/// Like <see cref="BT_InstantNode"/>, but raises its event before its state becomes <see cref="RunState.Success"/>. No listener depends on
/// this order.
/// </summary>
public abstract class BT_HandledNode(BT_ExportData data) : BT_ScreenNode(data)
{
    protected override bool Work(float deltaTime, GameMain gameMain)
    {
        Raise(gameMain);
        return true;
    }
}

/// <summary>Ends a tutorial, a battle or a card preview. Its children never run.</summary>
public abstract class BT_EndNode(BT_ExportData data) : BT_InstantNode(data)
{
    protected sealed override void ProcessChildren(float deltaTime, GameMain gameMain) { }
}

/// <summary>Raises its event when the script reaches it, and waits until <see cref="EndBTProcess"/> is called.</summary>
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
