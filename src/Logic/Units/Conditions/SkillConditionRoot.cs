/*
 * Collects the condition groups of a unit's skills and passes each event on to all of them. Init
 * empties the collection, so it has to run before groups are added.
 */
using System.Collections.Generic;

namespace K.Logic.Skill;

/// <summary>All conditions of one unit's skills.</summary>
public sealed class SkillConditionRoot : SkillEventReceiver
{
    public readonly List<SkillConditionGroup> conditionGroup = new();

    public void Init() => conditionGroup.Clear();

    public SkillConditionGroup? AddConditionGroup(SkillProperty skill)
    {
        // Without a condition group nothing is registered, and the caller must handle null.
        if (skill.CONDITION_GROUP_ID < 1)
            return null;
        SkillConditionGroup group = new();
        group.Init(skill);
        conditionGroup.Add(group);
        return group;
    }

    internal override void Receive(in SkillEvent e)
    {
        for (int i = 0; i < conditionGroup.Count; i++)
            conditionGroup[i].Receive(e);
    }
}
