using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// Chooses one of the six parts of the board, and runs the child node if a part meets the condition. For the trees of AI players.
/// </summary>
public sealed class BT_FieldCheck(BT_ExportFieldCheckData data) : BT_Composite(data)
{
    public readonly BT_ExportFieldCheckData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.FieldCheck;

    public int GetKey() => btData.key;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        if (gameUser?.UserAI_ == null)
            return lastStatus;
        FieldAnalysis.Result result = gameUser.UserAI_.JudgeAgent.FieldAnalysis.Analysis(gameMain, btData, gameUser, this);
        return result.SelectedFieldIndex != -1 ? Pass(deltaTime, gameMain) : lastStatus;
    }
}

/// <summary>Chooses the card that an AI player plays next, and runs the child node if a card was chosen.</summary>
public sealed class BT_GetRecommandedCard(BT_ExportGetRecommandedCardData data) : BT_Composite(data)
{
    public readonly BT_ExportGetRecommandedCardData exportData = data;

    public override BT_NodeType BT_Type => BT_NodeType.GetRecommandedCard;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        UserAi? userAi = gameUser?.UserAI_;
        // The cards are scored against the units in one part of the board, so a FieldCheck node has to choose this part first.
        FieldAnalysis.Result? field = userAi?.JudgeAgent.FieldAnalysis.LastResult;
        if (userAi == null || field == null)
            return lastStatus;

        RecommandCardAnalysis recommand = userAi.JudgeAgent.RecommandCardAnalysis;
        recommand.Analysis(gameMain, userAi, field, this);
        if (recommand.BestRecommand != null)
        {
            if (recommand.BestRecommand.GetIndex == RecommandCardAnalysis.HrSummonIndex)
                recommand.ResetHRCardUseLimit();
            SuccessSelf();
        }
        recommand.HRCardUseLimitIncrease(this, lastStatus);
        if (lastStatus == RunState.Success && child != null)
            lastStatus = child.Tick(deltaTime, gameMain);
        return lastStatus;
    }
}

/// <summary>Compares the hit points of a Herald or tower with a threshold in percent.</summary>
public sealed class BT_UnitCondition(BT_ExportUnitConditionData data) : BT_Composite(data)
{
    public readonly BT_ExportUnitConditionData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.UnitCondition;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        return Check(gameMain) ? Pass(deltaTime, gameMain) : lastStatus;
    }

    public bool Check(GameMain gameMain)
    {
        if (btData.condition != BT_UnitConditionTypes.HP)
            return false;
        Unit? unit = FindUnit(gameMain);
        return unit != null && Compare(unit.Status.HpPercent, btData.param1);
    }

    public Unit? FindUnit(GameMain gameMain)
    {
        bool enemy =
            btData.target
            is BT_UnitConditionTarget.EnemyHr
                or BT_UnitConditionTarget.EnemyMainGuardian
                or BT_UnitConditionTarget.EnemySubGuardian;
        GameUser? owner = enemy ? GetEnemyUser() : gameUser;
        if (owner == null)
            return null;
        switch (btData.target)
        {
            case BT_UnitConditionTarget.MyHr:
            case BT_UnitConditionTarget.EnemyHr:
                return owner.IsHrActive ? owner.HrUnit : null;
            case BT_UnitConditionTarget.MainGuardian:
            case BT_UnitConditionTarget.EnemyMainGuardian:
                return FindTower(gameMain, owner.Team, true);
            case BT_UnitConditionTarget.SubGuardian:
            case BT_UnitConditionTarget.EnemySubGuardian:
                return FindTower(gameMain, owner.Team, false);
            default:
                return null;
        }
    }

    private static Unit? FindTower(GameMain gameMain, enumTeam team, bool main)
    {
        List<Unit> units = gameMain.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            if (unit.Team == team && (main ? unit.UnitProp.IsMainGuardian() : unit.UnitProp.IsSubGuardian()))
                return unit;
        }
        return null;
    }

    public bool Compare(int value, int threshold) =>
        btData.operator_ is >= BT_Operator.Greater and <= BT_Operator.Less
            ? BT_Helper.CompareValue(btData.operator_, value, threshold)
            : BT_Helper.Undefined("[E] bt conditon error. Not defined operator. {0}", btData.operator_);
}

/// <summary>
/// Starts one of two branches, depending on the number of a team's living units. <c>value_int</c> from the tree file is the left operand of
/// the comparison, and the number of units the right one.
/// </summary>
public sealed class BT_CheckUnitCount(BT_ExportCheckUnitCountData data) : BT_BranchNode(data, data.yes_ChildId, data.no_ChildId)
{
    public readonly BT_ExportCheckUnitCountData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.CheckUnitCount;

    protected override bool WaitsForBranch => true;

    public override bool Check(GameMain gameMain) =>
        BT_Helper.CompareValue(btData.operator_, btData.value_int, gameMain.UnitManager_.GetUnitCount(btData.team));
}
