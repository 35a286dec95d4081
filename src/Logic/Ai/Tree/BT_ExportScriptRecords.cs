// Each class holds the values of one type of node in the scripts of tutorials, trainings and card previews. These nodes wait for an event,
// check a condition, or change something.
using System;

namespace K.Logic.BT;

/// <summary>
/// The numbered parameters are shared by all values of action, so the meaning of one has to be
/// looked up where that action is handled. The strings start empty rather than null.
/// </summary>
public sealed class BT_ExportActionData : BT_ExportData
{
    public BT_ActionTypes action;
    public int intParam1;
    public int intParam2;
    public int intParam3;
    public int intParam4;
    public int intParam5;
    public int intParam6;
    public int intParam7;
    public string stringParam1 = "";
    public string stringParam2 = "";
    public string stringParam3 = "";
    public float floatParam1;
    public float floatParam2;
    public float floatParam3;

    /// <summary>
    /// Builds a new node at each call and hands it the whole record. BT_JsonData calls this once
    /// for each record and files the node under the record's nodeId.
    /// </summary>
    public override BT_Component CreateBT() => new BT_Action(this);
}

public sealed class BT_ExportTriggerData : BT_ExportData
{
    public BT_TriggerTypes type;
    /// <summary>
    /// Starts with Me, so a record that doesn't set a target still has a definite one.
    /// </summary>
    public BT_CardUseTarget useTarget = BT_CardUseTarget.Me;
    public string objectName = "";
    public int param1;
    public int param2;
    public int param3;
    public string stringParam1 = "";
    public string stringParam2 = "";
    public float floatParam1;
    public float floatParam2;
    public BT_Operator operator_;

    public override BT_Component CreateBT() => new BT_Trigger(this);
}

public sealed class BT_ExportActiveUnitData : BT_ExportData
{
    public BT_ActiveNodeUnitTypes targetType;
    /// <summary>
    /// The ids of nodes, not positions in a list. BT_BranchNode looks up such ids among the node's
    /// own children only, so the chosen node must also name this one as a parent.
    /// </summary>
    public int yes_ChildId;
    public int no_ChildId;

    public override BT_Component CreateBT() => new BT_ActiveUnit(this);
}

public sealed class BT_ExportSetValueData : BT_ExportData
{
    public BT_ValueTypes valueType;
    /// <summary>
    /// The key alone doesn't identify a value. BT_Root keeps bool, int and float values in separate
    /// tables, so valueType has to match too.
    /// </summary>
    public string value_key = "";
    public bool value_bool;
    public int value_int;
    public float value_float;

    public override BT_Component CreateBT() => new BT_SetValue(this);
}

/// <summary>
/// Has the same value fields as the record that sets a value, and adds an operator for the
/// comparison and the ids of two branches.
/// </summary>
public sealed class BT_ExportCheckValueData : BT_ExportData
{
    public BT_ValueTypes valueType;
    public string value_key = "";
    public bool value_bool;
    public int value_int;
    public float value_float;
    public BT_Operator operator_;
    public int yes_ChildId;
    public int no_ChildId;

    public override BT_Component CreateBT() => new BT_CheckValue(this);
}

public sealed class BT_ExportCheckUnitCountData : BT_ExportData
{
    /// <summary>
    /// Starts with Blue, unlike the target of BT_ExportAbilityData, which has no initial value and
    /// so starts with the enum's zero value.
    /// </summary>
    public enumTeam team = enumTeam.Blue;
    public int value_int;
    public BT_Operator operator_;
    public int yes_ChildId;
    public int no_ChildId;

    public override BT_Component CreateBT() => new BT_CheckUnitCount(this);
}

public sealed class BT_ExportTriggerSceneData : BT_ExportData
{
    public BT_TriggerSceneTypes scene;

    public override BT_Component CreateBT() => new BT_TriggerScene(this);
}

public sealed class BT_ExportTriggerUIData : BT_ExportData
{
    public BT_TriggerUITypes type;

    public override BT_Component CreateBT() => new BT_TriggerUI(this);
}

public sealed class BT_ExportCheckUIData : BT_ExportData
{
    public BT_CheckUITypes ui;
    public BT_CheckActionTypes action;
    public int yes_ChildId;
    public int no_ChildId;

    public override BT_Component CreateBT() => new BT_CheckUI(this);
}

public sealed class BT_ExportChagneValueData : BT_ExportData
{
    /// <summary>
    /// The operand can be written here as a constant, in the param fields, or be named by
    /// changeValueName with its own type in changeValueType.
    /// </summary>
    public BT_OperatorCalculate operatorCalculate;
    public BT_ValueTypes valueType;
    public int param_int;
    public float param_float;
    public bool param_bool;
    public string value_Name = "";
    public BT_ValueTypes changeValueType;
    public string changeValueName = "";

    public override BT_Component CreateBT() => new BT_ChangeValue(this);
}

public sealed class BT_ExportChagneValueTypeData : BT_ExportData
{
    public string valueName = "";
    /// <summary>
    /// Two types belong to one name here, because values of different types are in different tables
    /// of BT_Root.
    /// </summary>
    public BT_ValueTypes valueType;
    public BT_ValueTypes changeValueType;

    public override BT_Component CreateBT() => new BT_ChangeValueType(this);
}

public sealed class BT_ExportAbilityData : BT_ExportData
{
    public int duration;
    public int value1;
    public int value2;
    public int value3;
    public int value4;
    public enumTeam target;
    public enumAbility ability;
    public string targetKey = "";
    public bool isApply;
    public int unitID;

    public override BT_Component CreateBT() => new BT_Ability(this);
}

public sealed class BT_ExportCheckDataData : BT_ExportData
{
    public BT_CheckDataTypes type;
    /// <summary>
    /// Starts as an empty array, so its length can be read even if the record sets no values.
    /// </summary>
    public int[] values = Array.Empty<int>();
    public int yes_ChildId;
    public int no_ChildId;

    public override BT_Component CreateBT() => new BT_CheckData(this);
}
