using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>A node with one child. If several nodes name it as their parent, the last one becomes its child.</summary>
public abstract class BT_Composite : BT_Component
{
    public BT_Component? child;

    protected BT_Composite(BT_ExportData data)
        : base(data) { }

    public override BT_NodeType BT_Type => BT_NodeType.Composite;

    public override void AddChild(BT_Component node) => child = node;

    public void SetChild(BT_Component node) => child = node;

    /// <summary>Sets the node to success and runs its child, if there is one. The child's result then replaces that of the node.</summary>
    protected RunState Pass(float deltaTime, GameMain gameMain)
    {
        SuccessSelf();
        if (child != null)
            lastStatus = child.Tick(deltaTime, gameMain);
        return lastStatus;
    }
}

/// <summary>A node with any number of children.</summary>
public abstract class BT_CompositeGroup : BT_Component
{
    public readonly List<BT_Component> children = new();

    protected BT_CompositeGroup(BT_ExportData data)
        : base(data) { }

    public override void AddChild(BT_Component node) => children.Add(node);

    protected virtual void ProcessChildren(float deltaTime, GameMain gameMain)
    {
        int count = children.Count;
        for (int i = 0; i < count; i++)
            EnterAndProcess(children[i], deltaTime, gameMain);
    }
}
