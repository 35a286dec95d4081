/*
 * Forwards what happens to units and cards to those who react to it. Deaths and played cards go to
 * the skill conditions of the living units, and deaths and ended death animations also go to the
 * delegates through Watchers. Events of a Herald all pass through HrEvent, which calls the
 * matching method for each player's hand, not just the owner's.
 */
namespace K.Logic;

// Passes events of the battle on to skill conditions, to the players' cards and to other listeners.
public partial class UnitManager
{
    public void OnEvent_UnitDead(Unit deadUnit)
    {
        // The count is read before the loop, so a unit that a condition appends to the list is not
        // asked about this death.
        for (int i = 0, count = unitList.Count; i < count; i++)
        {
            if (!unitList[i].IsDead)
                unitList[i].SkillCondtionRoot_?.Check_Die(unitList[i], deadUnit);
        }

        if (deadUnit.IsHerald)
            HrEvent(deadUnit, enumHrUnitEventType.Die);
        // The number rises with each death, and GetLastDestroyedGuardian compares it to find the
        // latest one. It is set before the delegates run, so they can read it, but after the
        // Herald's Die event.
        deadUnit.DeadIndex = deadCount++;
        Watchers.Tell(() => onDieUnitDelegate?.Invoke(deadUnit));
    }

    public void OnEvent_UnitDidAniEnd(Unit unit)
    {
        Watchers.Tell(() => onDieAniEndUnitDelegate?.Invoke(unit));
        if (unit.IsHerald)
            HrEvent(unit, enumHrUnitEventType.Remove);
    }

    public void OnEvent_UnitCreateDone(Unit unit)
    {
        // CreateUnit calls this as its last step, when the owner's HrUnit has already been set.
        if (unit.IsHerald)
            HrEvent(unit, enumHrUnitEventType.CreateDone);
    }

    public void OnEvent_UnitDamaged(Unit unit)
    {
        if (unit.IsHerald)
            HrEvent(unit, enumHrUnitEventType.Damaged);
    }

    /// <summary>Called when a unit was healed. Nothing reacts to it at present.</summary>
    public void OnEvent_UnitHealed(Unit unit) { }

    public void OnEvent_UnitUseSkill(Unit unit, SkillProperty? skillProp)
    {
        // Other skills that a Herald uses are not reported, only the one named by its HR_SKILL_ID.
        if (unit.IsHerald && skillProp is not null && skillProp.SKILL_ID == unit.UnitProp.HR_SKILL_ID)
            HrEvent(unit, enumHrUnitEventType.UseSkill);
    }

    public void OnEvent_UnitTransform(Unit oldUnit, Unit? newUnit)
    {
        // One Herald of the two is enough, so changes into and out of a Herald both count. The
        // hands receive the new unit.
        if (newUnit is not null && oldUnit.UnitProp is not null && (oldUnit.IsHerald || newUnit.IsHerald))
            HrEvent(newUnit, enumHrUnitEventType.Transform);
    }

    public void OnEvent_UseCard(CardProperty usedCardProp, enumTeam ownerTeam)
    {
        for (int i = 0, count = unitList.Count; i < count; i++)
        {
            if (!unitList[i].IsDead)
                unitList[i].SkillCondtionRoot_?.Check_UseCard(unitList[i], usedCardProp, ownerTeam);
        }
    }

    /// <summary>
    /// Goes only to the card data of the given owner, unlike Herald events.
    /// </summary>
    public void OnEvent_SummonAlert(CardProperty usedCardProp, BaseUpGradeProperty? usedUpgradeProp, long ownerUid) =>
        gameMain_.GetGameCardDataMgr(ownerUid)?.OnSummonAlert(usedCardProp, usedUpgradeProp);

    /// <summary>Reports an event of a Herald to the <see cref="GameCardDataManager"/> of each player.</summary>
    public void HrEvent(Unit unit, enumHrUnitEventType eventType)
    {
        if (gameMain_.GetGameCardDataMgrs() is not { } hands)
            return;

        foreach (GameCardDataManager? hand in hands)
        {
            switch (eventType)
            {
                case enumHrUnitEventType.CreateDone:
                    hand?.onHrSummon(unit);
                    break;
                case enumHrUnitEventType.Damaged:
                    hand?.onHrDamage(unit);
                    break;
                case enumHrUnitEventType.UseSkill:
                    hand?.onHrSkill(unit);
                    break;
                case enumHrUnitEventType.Die:
                    hand?.onHrDie(unit);
                    break;
                case enumHrUnitEventType.Remove:
                    hand?.onHrRemove(unit);
                    break;
                case enumHrUnitEventType.Transform:
                    hand?.onHrTransform(unit);
                    break;
            }
        }
    }
}
