/*
 * Joins the conditions of one row by AND and controls when the row may succeed again. A passing
 * Check stores Success and, except for TickUpdateCheck, stops the list. OnSkillUsed then picks the
 * next state from CHECK_FREQUENCY. While the list is stopped, neither checks nor events reach its
 * conditions.
 */
using System.Collections.Generic;

namespace K.Logic.Skill;

/// <summary>A row of skill_condition.csv: up to three conditions that must all be fulfilled.</summary>
public sealed class SkillConditionList : SkillEventReceiver
{
    public SkillConditionProperty dataProp = null!;
    public readonly List<SkillCondition> conditionList = new(3);
    public int skillId;

    public RunState LastRunState { get; private set; }
    public Result ResultState { get; private set; }

    public bool IsSuccess => ResultState == Result.Success;
    public bool IsStopped => LastRunState == RunState.Stopped;
    public Frequence CHECK_FREQUENCY => dataProp.CHECK_FREQUENCY;

    public void Init(SkillConditionProperty row, int skillId)
    {
        // Must be set before the calls of Add, which read CONDITION_ID from it.
        dataProp = row;
        this.skillId = skillId;
        conditionList.Clear();
        Add(row.CONDITION1, row.TARGET_UNIT_TYPE1, row.UNIT_ID1, row.FACTION1, row.OPERATOR1, row.PARAM11, row.PARAM12, row.PARAM13);
        Add(row.CONDITION2, row.TARGET_UNIT_TYPE2, row.UNIT_ID2, row.FACTION2, row.OPERATOR2, row.PARAM21, row.PARAM22, row.PARAM23);
        Add(row.CONDITION3, row.TARGET_UNIT_TYPE3, row.UNIT_ID3, row.FACTION3, row.OPERATOR3, row.PARAM31, row.PARAM32, row.PARAM33);
        LastRunState = RunState.Running;
        ResultState = Result.None;
    }

    public bool Check(Unit self)
    {
        // Leaves ResultState alone, so the success that stopped the list can still be read.
        if (IsStopped)
            return false;
        // Stops at the first failure, so later conditions aren't evaluated in this call. A list
        // without conditions passes.
        for (int i = 0; i < conditionList.Count; i++)
        {
            if (!conditionList[i].Check(self))
            {
                OnConditionFail();
                return false;
            }
        }
        OnConditionSuccess();
        return true;
    }

    public void OnConditionSuccess()
    {
        // In CheckResetWhenFail a pass isn't stored, although Check returns true. The list must
        // fail once before it can succeed again.
        if (LastRunState != RunState.Running)
            return;
        ResultState = Result.Success;
        if (CHECK_FREQUENCY != Frequence.TickUpdateCheck)
            LastRunState = RunState.Stopped;
    }

    public void OnConditionFail()
    {
        if (LastRunState == RunState.CheckResetWhenFail)
            LastRunState = RunState.Running;
        ResultState = Result.Failure;
    }

    public void Reset_ConditionResultState()
    {
        for (int i = 0; i < conditionList.Count; i++)
            conditionList[i].Reset_ConditionResultState();
    }

    public void OnSkillUsed(UnitSkill skill)
    {
        // Only a use of this skill while the list is fulfilled counts. OnceAndResetWhenFail goes
        // from Stopped to CheckResetWhenFail, a failed check makes it Running, and the next pass
        // succeeds. Frequencies without their own case stay stopped until Init.
        if (skillId != skill.skillProp.SKILL_ID || !IsSuccess)
            return;
        (LastRunState, ResultState) = CHECK_FREQUENCY switch
        {
            Frequence.OnceAndResetWhenFail => (RunState.CheckResetWhenFail, Result.None),
            Frequence.AlwaysSuccess => (RunState.Stopped, Result.Success),
            Frequence.AlwaysCheck or Frequence.TickUpdateCheck => (RunState.Running, Result.None),
            _ => (RunState.Stopped, Result.None),
        };
    }

    internal override void Receive(in SkillEvent e)
    {
        if (IsStopped)
            return;
        for (int i = 0; i < conditionList.Count; i++)
            conditionList[i].Receive(e);
    }

    private void Add(
        Conditions kind,
        enumTargetUnitType targetUnitType,
        int unitId,
        enumApplyFaction faction,
        Operator operation,
        int param1,
        int param2,
        int param3
    )
    {
        // Such a slot of the row is skipped, so the list can hold fewer than three conditions.
        if (kind <= 0)
            return;
        SkillCondition condition = new();
        condition.InitCondition(dataProp.CONDITION_ID, kind, targetUnitType, unitId, faction, operation, param1, param2, param3);
        conditionList.Add(condition);
    }
}
