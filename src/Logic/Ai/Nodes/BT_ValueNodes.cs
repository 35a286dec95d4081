using System;

namespace K.Logic.BT;

/// <summary>Stores a value in the tree under a name. Later nodes can check or change it.</summary>
public sealed class BT_SetValue(BT_ExportSetValueData data) : BT_StepNode(data)
{
    public readonly BT_ExportSetValueData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.SetValue;

    public override void SetBTRoot(BT_Root root)
    {
        base.SetBTRoot(root);
        if (btData.valueType is not (BT_ValueTypes._bool or BT_ValueTypes._int or BT_ValueTypes._float))
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] BT_SetValue. Value type has no effect. node={0}, type={1}, {2}",
                NodeId,
                btData.valueType,
                root.BTFileName
            );
    }

    protected override bool Work(float deltaTime, GameMain gameMain)
    {
        switch (btData.valueType)
        {
            case BT_ValueTypes._bool:
                btRoot?.SetValue_bool(btData.value_key, btData.value_bool);
                break;
            case BT_ValueTypes._int:
                btRoot?.SetValue_int(btData.value_key, btData.value_int);
                break;
            case BT_ValueTypes._float:
                btRoot?.SetValue_Float(btData.value_key, btData.value_float);
                break;
        }
        return true;
    }
}

/// <summary>
/// Starts one of two branches, depending on a value of the tree. The value from the tree file is the left operand of the comparison, and
/// the present value the right one.
/// </summary>
public sealed class BT_CheckValue(BT_ExportCheckValueData data) : BT_BranchNode(data, data.yes_ChildId, data.no_ChildId)
{
    public readonly BT_ExportCheckValueData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.CheckValue;

    protected override bool WaitsForBranch => true;

    public override bool Check(GameMain gameMain) =>
        btRoot != null
        && btData.valueType switch
        {
            BT_ValueTypes._bool => btRoot.GetValue_bool(btData.value_key) == btData.value_bool,
            BT_ValueTypes._int => BT_Helper.CompareValue(btData.operator_, btData.value_int, btRoot.GetValue_int(btData.value_key)),
            BT_ValueTypes._float => BT_Helper.CompareValue(btData.operator_, btData.value_float, btRoot.GetValue_Float(btData.value_key)),
            _ => false,
        };
}

/// <summary>Adds a number to a value of the tree, or multiplies it.</summary>
public sealed class BT_ChangeValue(BT_ExportChagneValueData data) : BT_StepNode(data)
{
    public readonly BT_ExportChagneValueData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.ChangeValue;

    protected override bool Work(float deltaTime, GameMain gameMain) => Execute(gameMain);

    public bool Execute(GameMain gameMain)
    {
        if (btRoot == null || btData.valueType != btData.changeValueType)
            return false;
        string key = btData.value_Name;
        string other = btData.changeValueName;
        if (btData.valueType == BT_ValueTypes._int)
        {
            int operand = other.Length == 0 ? btData.param_int : btRoot.GetValue_int(other);
            if (btData.operatorCalculate == BT_OperatorCalculate.Sum)
                btRoot.SetValue_int(key, unchecked(btRoot.GetValue_int(key) + operand));
            else if (btData.operatorCalculate == BT_OperatorCalculate.Multiply)
                btRoot.SetValue_int(key, unchecked(btRoot.GetValue_int(key) * operand));
        }
        else if (btData.valueType == BT_ValueTypes._float)
        {
            float operand = other.Length == 0 ? btData.param_float : btRoot.GetValue_Float(other);
            if (btData.operatorCalculate == BT_OperatorCalculate.Sum)
                btRoot.SetValue_Float(key, btRoot.GetValue_Float(key) + operand);
            else if (btData.operatorCalculate == BT_OperatorCalculate.Multiply)
                btRoot.SetValue_Float(key, btRoot.GetValue_Float(key) * operand);
        }
        return true;
    }
}

/// <summary>Converts a value of the tree to another type and stores it under the same name.</summary>
public sealed class BT_ChangeValueType(BT_ExportChagneValueTypeData data) : BT_StepNode(data)
{
    public readonly BT_ExportChagneValueTypeData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.ChangeValueType;

    protected override bool Work(float deltaTime, GameMain gameMain) => Execute(gameMain);

    public bool Execute(GameMain gameMain)
    {
        string key = btData.valueName;
        // A double can store every bool, int and float exactly, so every conversion goes through it.
        double? value = btData.valueType switch
        {
            BT_ValueTypes._bool => btRoot!.GetValue_bool(key) ? 1 : 0,
            BT_ValueTypes._int => btRoot!.GetValue_int(key),
            BT_ValueTypes._float => btRoot!.GetValue_Float(key),
            _ => null,
        };
        if (value == null)
            return true;
        switch (btData.changeValueType)
        {
            case BT_ValueTypes._bool:
                btRoot!.SetValue_bool(key, value != 0);
                break;
            case BT_ValueTypes._int:
                btRoot!.SetValue_int(key, ToInt(value.Value));
                break;
            case BT_ValueTypes._float:
                btRoot!.SetValue_Float(key, (float)value);
                break;
        }
        return true;
    }

    private static int ToInt(double value) =>
        double.IsNaN(value) ? 0 : (int)Math.Clamp(Math.Round(value, MidpointRounding.ToEven), int.MinValue, int.MaxValue);
}

/// <summary>
/// Starts one of two branches, depending on the player's account, for example on whether he has a certain card. The client checks that.
/// </summary>
public sealed class BT_CheckData(BT_ExportCheckDataData data) : BT_BranchNode(data, data.yes_ChildId, data.no_ChildId)
{
    public readonly BT_ExportCheckDataData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.CheckData;

    public override bool Check(GameMain gameMain) => gameMain.Trigger_.UiEvent_.onCheckData?.Invoke(this) ?? false;
}
