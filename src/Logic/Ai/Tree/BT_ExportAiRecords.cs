// Each class holds the values of one type of node in the behaviour trees of AI players. Tutorials, trainings and card previews use
// BT_ExportWaitData, too.
using System;

namespace K.Logic.BT;

public sealed class BT_ExportConditionData : BT_ExportData
{
    public BT_ConditionType condition_;
    public BT_Operator operator_;
    public int param1;

    public override BT_Component CreateBT() => new BT_Condition(this);
}

public sealed class BT_ExportCardTargetData : BT_ExportData
{
    public enumTargetUnitType targetType;
    public BT_CardUseTargetTeam targetTeam;
    public int positionDistanceX_min;
    public int positionDistanceX_max;
    public int positionDistanceZ_min;
    public int positionDistanceZ_max;
    public BT_CardUseTargetCondition targetCondition;
    public float conditionParam1;

    public override BT_Component CreateBT() => new BT_CardTarget(this);
}

public sealed class BT_ExportWaitData : BT_ExportData
{
    public int waitTimeMs;
    public int waitTimeMsMax;
    public int resetDelayTimeMs;
    public bool isLoop;
    public bool isStartTimer;
    public int waitStartDurationMs;

    public override BT_Component CreateBT() => new BT_Wait(this);
}

public sealed class BT_ExportProbabilityData : BT_ExportData
{
    public int probability;

    public override BT_Component CreateBT() => new BT_Probability(this);
}

public sealed class BT_ExportOneOfChildrenData : BT_ExportData
{
    public int[] probabilities = Array.Empty<int>();

    public int GetTotalProbability()
    {
        int total = 0;
        foreach (int weight in probabilities)
            total += weight;
        return total;
    }

    /// <summary>
    /// The sum of the weights up to and including this child. The first child whose sum is greater than a random number is chosen.
    /// </summary>
    public int GetProbability(int index)
    {
        int sum = 0;
        for (int i = 0; i < probabilities.Length && i <= index; i++)
            sum += probabilities[i];
        return sum;
    }

    public override BT_Component CreateBT() => new BT_OneOfChildren(this);
}

public sealed class BT_ExportParallel : BT_ExportData
{
    public BT_ParallelPolicy policy;

    public override BT_Component CreateBT() => new BT_Parallel(this);
}

public sealed class BT_ExportFieldCheckData : BT_ExportData
{
    public enumTargetUnitType targetType;
    public enumTargetFaction targetFaction;
    public BT_FieldCheckCondition condition;
    public int key;

    /// <summary>Milliseconds for which an enemy has to be on the board before the AI player notices that it attacks.</summary>
    public int noticeMs;

    public override BT_Component CreateBT() => new BT_FieldCheck(this);
}

public sealed class BT_ExportGetRecommandedCardData : BT_ExportData
{
    public int param1;
    public int param2;
    public int param3;

    public override BT_Component CreateBT() => new BT_GetRecommandedCard(this);
}

public sealed class BT_ExportUnitConditionData : BT_ExportData
{
    public BT_UnitConditionTypes condition;
    public BT_UnitConditionTarget target;
    public BT_Operator operator_;
    public int param1;

    public override BT_Component CreateBT() => new BT_UnitCondition(this);
}

public sealed class BT_ExportHrSkillFindTargetData : BT_ExportData
{
    public BT_HrSkillCondition condition;
    public int baseProbability;
    public int ObjectProbability;
    public int intParam1;
    public int intParam2;
    public float param1;

    public override BT_Component CreateBT() => new BT_HrSkillFindTarget(this);
}
