using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Kills units that have a SACRIFICE buff, then uses a skill of the attacker. The <see cref="SacrificeProperty"/> for the number of these
/// units says how many die, and which skill it is. The others lose the buff.
/// </summary>
public static class SkillSacrifice
{
    public static void Sacrifice(Unit? attacker, enumTargetOrder order, int sacrificeGroupId, List<Unit>? marked)
    {
        if (attacker == null)
            return;

        int count = marked?.Count ?? 0;
        SacrificeProperty? row = DB.Instance.FindSacrificeProperty(sacrificeGroupId, count);
        if (row == null)
        {
            DropMarks(marked);
            if (count > 0)
            {
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] Not found sacrifice property. groupid={0}, sacriCount={1}",
                    sacrificeGroupId,
                    count
                );
            }
            return;
        }

        if (marked != null)
        {
            List<Unit> victims = marked;
            int kills = count;
            if (row.SACRIFICE_NUM < count)
            {
                victims = attacker.GameMain_.UnitManager_.TargetOrder(order, marked, attacker, attacker.Position, false, row.SKILL_ID);
                kills = Math.Min(row.SACRIFICE_NUM, victims.Count);
            }
            for (int i = 0; i < kills; i++)
            {
                // The death of an earlier unit can already have killed this one.
                if (!victims[i].IsDead)
                    victims[i].OnDie();
            }
            DropMarks(marked);
        }

        UnitSkillController skills = attacker.SkillCtrl;
        UnitSkill? skill = skills.GetUnitSkill(row.SKILL_ID) ?? skills.AddSkill(row.SKILL_ID, UnitSkill.Category.Etc);
        if (skill != null)
            attacker.UseSkill(skill.SkillIndex, false, null, row.SACRIFICE_NUM, row.IsSacrificeHud, 0);
    }

    private static void DropMarks(List<Unit>? marked)
    {
        for (int i = 0; i < (marked?.Count ?? 0); i++)
        {
            if (!marked![i].IsDead)
                marked[i].BuffCtrl.RemoveBuff(enumAbility.SACRIFICE);
        }
    }
}
