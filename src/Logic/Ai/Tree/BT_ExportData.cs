using System;

namespace K.Logic.BT;

/// <summary>
/// The common part of all records in a tree file. Nodes without a record class of their own are stored in <see cref="BT_JsonData.data"/>.
/// </summary>
public class BT_ExportData
{
    public BT_NodeType nodeType;
    public int nodeId;
    public int[] parentIds = Array.Empty<int>();
    public bool isDebugMode;

    public virtual BT_Component CreateBT() =>
        nodeType switch
        {
            BT_NodeType.Selector => new BT_Selector(this),
            BT_NodeType.Sequence => new BT_Sequence(this),
            BT_NodeType.SuccessRoot => new BT_SuccessRoot(this),
            BT_NodeType.Start => new BT_Start(this),
            BT_NodeType.HrSkillUsable => new BT_HrSkillUseable(this),
            BT_NodeType.HrSkillBT => new BT_HrSkillBT(this),
            BT_NodeType.HrSkillUse => new BT_HrSkillUse(this),
            _ => throw new InvalidOperationException($"Invalid bt nodeType. type is = {nodeType}"),
        };
}
