/*
 * Reaches from a unit of the rules to its view, and turns a unit's state into text for developers.
 * The text is built from top to bottom in one buffer: status, target, buffs, auras, table data,
 * then skills.
 */
using System.Globalization;
using System.Text;

namespace RuneClash.Battle;

public static class UnitExtensionForGantry
{
    /// <summary>Returns the view of the unit, or null if it has none.</summary>
    public static UnitActor? GetActor(this Unit? unit) => (unit?.Actor as UnitActorForGantry)?.Actor;

    /// <summary>Describes the state of the unit, for developers.</summary>
    public static string GetDebugString(this Unit unit)
    {
        StringBuilder text = new();
        // The FormattableString parameter delays formatting, so numbers get a decimal point in
        // every system language. Plain strings don't convert to it and are appended directly.
        void Add(FormattableString line) => text.Append(line.ToString(CultureInfo.InvariantCulture));

        UnitStatus status = unit.Status;
        text.Append("[Unit Info] \n");
        Add($"eid={unit.EntityId}, uid={unit.UnitId}, hp={status.Hp}/{status.MaxHp}, ");
        Add($"state={unit.Fsm.GetCurrentStateEnum()}, stateDuration={unit.Fsm.CurState?.StateDoingTime ?? 0}\n");
        Add($"positionIndex={unit.FieldIndex}\n");
        Add($"mass={status.Mass}, team={unit.Team}, sight={status.Sight}, NeutralSight={status.NeutralSight}, Atk={status.AttackPower}\n");
        Add($"WalkSpeed={status.WalkSpeed}, RotationSpeed={status.RotationSpeed}, ReadyCoolTime={status.ReadyCoolTime}\n");
        text.Append("EnemyTeam=").Append(unit.EnemyTeam).Append('\n');
        text.Append("ModelPath=").Append(unit.UnitProp?.GetModelPath()).Append("\n\n");

        if (unit.targetCtrl.HasTarget())
        {
            Add($"[Target]={unit.TargetEntityId}");
            // The target's id is printed even if this part is left out, which happens when the
            // target has no unit or its unit has no view.
            if (unit.targetCtrl.TargetUnit_ is { Actor: not null } target)
                Add($", name={target.UnitId}");
        }
        else
            text.Append("[Target] is null");

        text.Append("\n\n[Unit CC List] \n").Append(unit.BuffCtrl.GetDebugString());
        text.Append("\n\n[Unit Aura List] \n").Append(unit.AuraCtrl.GetDebugString());
        text.Append("\n\n[Unit CSV Info] \n").Append(unit.UnitProp?.GetDebugString()).Append("\n\n");

        UnitSkillController skills = unit.SkillCtrl;
        Add($"[Skill Info] skillCount={skills.SkillCount}, last useds skill: index={skills.LastUsedSkillIndex}, ");
        // The id is 0 when GetAt finds no skill at that index.
        Add($"skill id={skills.GetAt(skills.LastUsedSkillIndex)?.skillProp.SKILL_ID ?? 0}");
        // Headings count from 1 but the list from 0, so ListSkill[0] appears under [1].
        for (int i = 0; i < skills.SkillCount; i++)
            Add($"\n[{i + 1}]\n{skills.ListSkill[i].GetDebugString()}\n{skills.ListSkill[i].skillProp.GetDebugString()}");
        return text.ToString();
    }
}
