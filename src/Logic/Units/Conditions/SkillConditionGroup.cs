/*
 * Holds the alternative condition lists of one skill and tells whether one of them is fulfilled.
 * Init builds a list for each data row, Receive passes events to all lists, and Check evaluates
 * them in order until one passes. IsSuccess just reads stored results, so it depends on earlier
 * calls of Check and OnSkillUsed.
 */
using System.Collections.Generic;

namespace K.Logic.Skill;

/// <summary>The conditions of one skill, as lists. One fulfilled list is enough to use the skill.</summary>
public sealed class SkillConditionGroup : SkillEventReceiver
{
    public int skillId;
    public readonly List<SkillConditionList> conditionList = new();

    public void Init(SkillProperty skill)
    {
        skillId = skill.SKILL_ID;
        conditionList.Clear();
        List<SkillConditionProperty>? rows = DB.Instance.FindSkillConditionProperty(skill.CONDITION_GROUP_ID);
        // If rows is null, the comparison is false and the group stays empty, so IsSuccess returns
        // false.
        for (int i = 0; i < rows?.Count; i++)
        {
            SkillConditionList list = new();
            list.Init(rows[i], skillId);
            conditionList.Add(list);
        }
    }

    public void Check(Unit self)
    {
        int count = conditionList.Count;
        for (int i = 0; i < count; i++)
        {
            SkillConditionList list = conditionList[i];
            if ((list.CHECK_FREQUENCY != Frequence.TickUpdateCheck && list.IsSuccess) || list.Check(self))
                return;
        }
    }

    public bool IsSuccess()
    {
        for (int i = 0; i < conditionList.Count; i++)
        {
            if (conditionList[i].IsSuccess)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Clears the conditions inside the lists, but not the ResultState or LastRunState of the lists
    /// themselves.
    /// </summary>
    public void ResetResultState()
    {
        for (int i = 0; i < conditionList.Count; i++)
            conditionList[i].Reset_ConditionResultState();
    }

    public void OnSkillUsed(UnitSkill skill)
    {
        for (int i = 0; i < conditionList.Count; i++)
            conditionList[i].OnSkillUsed(skill);
    }

    internal override void Receive(in SkillEvent e)
    {
        for (int i = 0; i < conditionList.Count; i++)
            conditionList[i].Receive(e);
    }
}
