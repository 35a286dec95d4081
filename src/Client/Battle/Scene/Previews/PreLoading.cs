/*
 * Walks from a card to its units, from a unit to its skills and from a skill to its abilities, and
 * preloads the actor of each unit found on the way. PreLoadWithCardDataAsync does this one unit
 * per step, so that a caller can spread the work over frames; PreLoadWithCardData runs the same
 * steps in one go. Sacrifice abilities lead back to further skills, while summoned units end the
 * walk. Ids without a row are skipped, except for missing sacrifice or summon rows, which are
 * logged.
 */
using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// Loads units before they appear, together with those that they summon or turn into. Loading them later would interrupt the battle.
/// </summary>
public static class PreLoading
{
    private const string Idle = "idle";
    private const int MostUnitsOfCard = 3;

    /// <summary>
    /// The skills are followed even when PreLoadingActor returns false, as it does for an actor
    /// that was loaded before.
    /// </summary>
    public static void PreLoadingUnit(UnitProperty unitProp, string idleAni)
    {
        PreLoadingActor(idleAni, unitProp);
        PreLoadingUnitSkill(unitProp);
    }

    /// <summary>Returns false when the actor was loaded before or can't be loaded.</summary>
    public static bool PreLoadingActor(string idleAni, UnitProperty unitProp) => new UnitActorForGantry().Preload(idleAni, unitProp);

    public static void PreLoadingUnitSkill(UnitProperty unit)
    {
        PreLoadingWithSkillId(unit.HR_SKILL_ID);
        PreLoadingWithSkillId(unit.SKILL_ID1);
        PreLoadingWithSkillId(unit.SKILL_ID2);
        PreLoadingWithSkillId(unit.SKILL_ID3);
        PreLoadingWithSkillId(unit.SKILL_ID4);
        PreLoadingWithSkillId(unit.SKILL_ONCREATE);
        PreLoadingWithSkillId(unit.SKILL_ONDIE);
    }

    public static void PreLoadingWithSkillId(int skillId)
    {
        if (skillId < 1 || DB.Instance.FindSkillProperty(skillId) is not { } skill)
            return;
        // Stops at the first ability that fails: if the second returns false, the third and fourth
        // are not loaded. The ability logs its own details, and this line adds the skill.
        if (
            !PreLoadingWithAbility(skill.ABILITY_ID1, skill.VALUE11)
            || !PreLoadingWithAbility(skill.ABILITY_ID2, skill.VALUE21)
            || !PreLoadingWithAbility(skill.ABILITY_ID3, skill.VALUE31)
            || !PreLoadingWithAbility(skill.ABILITY_ID4, skill.VALUE41)
        )
            Debug.LogErrorFormat("[E] PreLoadingWithSkillId failed. skillId={0}", skillId);
    }

    /// <summary>Returns false when the ability needs rows about sacrifices or summons that don't exist.</summary>
    public static bool PreLoadingWithAbility(int abilityId, int value1)
    {
        // An empty place or an unknown ability counts as success, so the remaining abilities of
        // the skill are still loaded.
        if (abilityId <= 0 || DB.Instance.FindAbilityProperty(abilityId) is not { } ability)
            return true;
        switch (ability.ABILITY_TYPE)
        {
            // The meaning of value1 depends on the type: here it is a unit id, below it selects
            // the sacrifice or summon rows.
            case enumAbility.deprecated_SUMMON or enumAbility.TRANSFORM or enumAbility.DEATH_SUMMON:
                PreLoadUnit(value1);
                return true;
            case enumAbility.SACRIFICE:
                if (DB.Instance.FindSacrificePropertyList(value1) is not { Count: > 0 } sacrifices)
                {
                    Debug.LogErrorFormat("[E] Sacrifice data property error, abilityId={0}, value1={1}", abilityId, value1);
                    return false;
                }
                int last = 0;
                foreach (SacrificeProperty sacrifice in sacrifices)
                {
                    // Skips only repeats that follow each other. Rows with the skills 5, 5, 7 load
                    // 5 and 7 once each, but 5, 7, 5 would go through 5 twice.
                    if (sacrifice.SKILL_ID != last)
                        PreLoadingWithSkillId(sacrifice.SKILL_ID);
                    last = sacrifice.SKILL_ID;
                }
                return true;
            case enumAbility.SUMMON_TABLE:
                if (DB.Instance.FindSummonProperty(value1) is not { Count: > 0 } summons)
                {
                    Debug.LogErrorFormat("[E] Summon data property error, abilityId={0}, value1={1}", abilityId, value1);
                    return false;
                }
                foreach (SummonProperty summon in summons)
                    PreLoadUnit(summon.UNIT_ID);
                return true;
            default:
                return true;
        }
    }

    /// <summary>
    /// Loads the units of a card step by step. This switches the card to all its variants, and back to the original one at the end.
    /// </summary>
    public static IEnumerator PreLoadWithCardDataAsync(UnitCardData card, string idleAni)
    {
        if (card.isCanXMana)
        {
            // The units of such a card can depend on the mana spent, so each cost from 1 to
            // MAX_MANA is set in turn. The card then goes back to cost 0, and the kicker part
            // below is not reached.
            for (int cost = 1; cost <= DB.Instance.ConfigData.MAX_MANA; cost++)
            {
                card.SetXManaCostnLevel(cost, card.Level);
                foreach (UnitProperty unit in UnitsOf(card))
                {
                    PreLoadingUnit(unit, idleAni);
                    yield return null;
                }
            }
            card.SetXManaCostnLevel(0, card.Level);
            yield break;
        }
        if (card.isCanKicker)
        {
            // Loads the kicker variant first; KickerPrev then undoes the switch, so that the last
            // part sees the normal units.
            card.KickerTarget();
            card.SetXManaCostnLevel(0, card.Level);
            foreach (UnitProperty unit in UnitsOf(card))
            {
                PreLoadingUnit(unit, idleAni);
                yield return null;
            }
            card.KickerPrev();
        }
        card.SetXManaCostnLevel(0, card.Level);
        foreach (UnitProperty unit in UnitsOf(card))
        {
            PreLoadingUnit(unit, idleAni);
            yield return null;
        }
    }

    public static void PreLoadWithCardData(UnitCardData card, string idleAni)
    {
        IEnumerator steps = PreLoadWithCardDataAsync(card, idleAni);
        // An iterator does nothing until it is advanced, so this loop performs the loading and
        // blocks until all units are done.
        while (steps.MoveNext()) { }
    }

    /// <summary>
    /// Loads the units of a card that the script of a lesson or of a card's preview plays. Heralds get their default skin.
    /// </summary>
    public static void PreLoadCard(int cardId, GameUser? owner = null)
    {
        if (DB.Instance.FindCardProperty(cardId) is not { } row)
            return;
        UnitCardData card = new();
        card.SetWithCardId(owner, cardId, row.CARD_TYPE == enumCardType.HERALD ? DB.Instance.GetDefaultHrSkinId(cardId) : 0);
        PreLoadWithCardData(card, Idle);
    }

    /// <summary>
    /// Unit numbers start at 1, and numbers without a unit are skipped. The card is read while the
    /// caller iterates, so its variant must not change before the loop ends.
    /// </summary>
    private static IEnumerable<UnitProperty> UnitsOf(UnitCardData card)
    {
        for (int i = 1; i <= MostUnitsOfCard; i++)
            if (card.GetUnitPropertyWithIndex(i) is { } unit)
                yield return unit;
    }

    /// <summary>
    /// Loads just the actor and not its skills. This also ends the walk for units that summon each
    /// other or themselves, which would otherwise go round without end.
    /// </summary>
    private static void PreLoadUnit(int unitId)
    {
        if (DB.Instance.FindUnitProperty(unitId) is { } unit)
            PreLoadingActor(Idle, unit);
    }
}
