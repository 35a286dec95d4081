/*
 * Builds one unit's skill list from its table row, then answers which skill can reach which target
 * and runs the abilities of the chosen one. Init fills the list and the dictionary through
 * AddSkill, and everything else relies on that having happened. In a typical attack FindTarget
 * supplies the target, GetAttackableSkillIndex picks a list index, SetUsingSkill marks it as
 * current, UseSkill_Internal applies the abilities and OnUsingSkillEnded cleans up. OnUpdate and
 * LateSkillUpdate advance the timers meanwhile. A reserved HR skill gets its turn before the
 * skills in the list.
 */
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The skills of one unit: creates them from the unit's row, counts down their cool times, finds out which skill can be used on which
/// target, and applies their abilities.
/// </summary>
public sealed class UnitSkillController
{
    /// <summary>
    /// A skill can trigger skills of other units, which can trigger further ones. So that this always ends, a skill has no effect if it is
    /// triggered inside this many others. The skills in the tables need fewer.
    /// </summary>
    private const int MaxSkillDepth = 4;

    /// <summary>
    /// A unit that arrives within the range of a skill may look for targets before it uses the skill. It is at most this far inside then.
    /// </summary>
    private const float DepthOfArrival = 0.2f;

    /// <summary>
    /// The same skills as in listSkill, by skill id. AddSkill fills both together and uses this one
    /// to refuse duplicates.
    /// </summary>
    private readonly Dictionary<int, UnitSkill> dicSkill = new(15);

    /// <summary>
    /// A skill's position here is its index, which the skill also stores. Between two calls of Init
    /// the list only grows at its end, so that indices stay valid.
    /// </summary>
    [SameEverywhere]
    private readonly List<UnitSkill> listSkill = new(15);

    /// <summary>
    /// Stays null for a unit whose row has no charge skill, so callers have to check it.
    /// </summary>
    [SameEverywhere]
    private SkillCharge? charge;
    /// <summary>
    /// Init doesn't clear this. LinkSkill creates a new one only if it is null, so a second Init
    /// keeps the existing transformation.
    /// </summary>
    private SkillTransform? tranformSkill;
    private Unit ownerUnit = null!;

    /// <summary>
    /// Index into listSkill, or -1 while no skill is in use.
    /// </summary>
    [SameEverywhere]
    private int currentUsingSkillIdx = -1;
    private Skill.SkillConditionRoot? condtionRoot;
    /// <summary>
    /// One entry per category: the union of the teams at which the skills of that category aim.
    /// </summary>
    private UnitSkill.TeamFilterFlag[] teamFlagCategory = new UnitSkill.TeamFilterFlag[(int)UnitSkill.Category.Max];

    /// <summary>
    /// Keeps its value when a skill ends, because SetUsingSkill doesn't store -1 here.
    /// </summary>
    public int LastUsedSkillIndex;

    public List<UnitSkill> ListSkill => listSkill;
    public SkillCharge? Charge => charge;
    public SkillTransform? TransformSkill => tranformSkill;
    public int CurrentUsingSkillIdx => currentUsingSkillIdx;
    public Skill.SkillConditionRoot? CondtionRoot => condtionRoot;

    /// <summary>
    /// The team that the unit supported when it last began or ended a skill. The skill in use keeps this team if a CONTROL ability makes
    /// the unit change sides meanwhile.
    /// </summary>
    public enumTeam AllyTeamWhenUseSkill { get; set; }

    public bool HasSkill { get; private set; }
    /// <summary>
    /// True if a skill from the unit's row needs a target. While it is false, the target searches
    /// return at once.
    /// </summary>
    public bool HasSkillToTarget { get; private set; }
    public UnitSkill? activeHrSkill { get; private set; }
    public UnitSkill? InstantHrSkill { get; private set; }

    /// <summary>
    /// While this is set, searches for the HrSkill category try the HR skill first. For a BT
    /// preview unit this holds for every category.
    /// </summary>
    [SameEverywhere]
    public bool Reserved_HrSkill { get; set; }
    public float Reserved_HrSkill_PositionX { get; set; }
    public float Reserved_HrSkill_PositionZ { get; set; }
    /// <summary>
    /// The shortest ATTACK_RANGE among the normal skills that need a target, combos included.
    /// Ranges 5 and 2 give 2. It stays at float.MaxValue if there is no such skill.
    /// </summary>
    public float SkillRange_min { get; private set; } = float.MaxValue;
    public float SkillRange_max { get; private set; }

    public UnitSkill? HR_SKILL => activeHrSkill ?? InstantHrSkill;
    public bool IsUsingSkill => currentUsingSkillIdx != -1;
    public int SkillCount => listSkill.Count;
    public UnitSkill? CurrentUsingSkill => GetAt(currentUsingSkillIdx);

    /// <summary>
    /// The owner has to be stored first, because the other Init hands it to each skill it creates.
    /// Without a UnitProp the unit gets no skills, just an error popup.
    /// </summary>
    public void Init(Unit unit, bool isPreview)
    {
        ownerUnit = unit;
        AllyTeamWhenUseSkill = unit.AllyTeamWithConfuse;
        if (unit.UnitProp != null)
            Init(unit.UnitProp, isPreview);
        else if (unit.CardProp == null)
            LogicMain.DebugLog_.ShowPopup(true, "[E] UnitProperty & CardProperty is null");
        else
            LogicMain.DebugLog_.ShowPopup(true, "[E] UnitProperty is null \n CardID({0})", unit.CardProp.CARD_ID);
    }

    /// <summary>
    /// Can be called again: lists, range and current index start afresh. All skills of the row are
    /// added before any is linked, so an id that is both in the row and a combo keeps the category
    /// from the row.
    /// </summary>
    public void Init(UnitProperty row, bool isPreview)
    {
        SkillRange_min = float.MaxValue;
        SkillRange_max = 0f;
        currentUsingSkillIdx = -1;
        dicSkill.Clear();
        listSkill.Clear();

        // Searches go through the list from its front, so the fourth skill is tried first.
        AddSkill(row.SKILL_ID4, UnitSkill.Category.Default);
        AddSkill(row.SKILL_ID3, UnitSkill.Category.Default);
        AddSkill(row.SKILL_ID2, UnitSkill.Category.Default);
        AddSkill(row.SKILL_ID1, UnitSkill.Category.Default);
        AddSkill(row.SKILL_ONCREATE, UnitSkill.Category.OnCreate);
        AddSkill(row.SKILL_ONDIE, UnitSkill.Category.OnDie);
        // AddSkill returns null for an id that is already in the list. An HR skill with the same
        // id as one of the skills above therefore leaves this property null.
        activeHrSkill = AddSkill(row.HR_SKILL_ID, UnitSkill.Category.HrSkill);
        InstantHrSkill = AddSkill(row.INSTANT_HR_SKILL_ID, UnitSkill.Category.HrSkill);
        HasSkill = listSkill.Count > 0;
        HasSkillToTarget = false;

        // The count is taken before the loop because LinkSkill appends combo skills. LinkSkill
        // follows a whole combo chain itself, so the appended skills need no turn here.
        int count = listSkill.Count;
        for (int i = 0; i < count; i++)
            LinkSkill(listSkill[i], isPreview);

        // Has to come after linking: the charge skill is looked up in the list, and it may be a
        // combo skill.
        if (row.HasChargeSkill)
        {
            charge = new SkillCharge();
            charge.Init(ownerUnit, row);
            GetUnitSkill(charge.SkillId)?.SetSkillCharge(charge);
        }
        // Comes last so that the flags include the combo skills.
        Cache_CategoryFlag();
    }

    /// <summary>
    /// Returns null without adding anything if the id is below 1, already present or not in the
    /// tables. LinkSkill relies on this to end a combo chain, even a circular one: with 10 leading
    /// to 11 and 11 back to 10, the second 10 gives null.
    /// </summary>
    public UnitSkill? AddSkill(int skillId, UnitSkill.Category category)
    {
        if (condtionRoot == null)
        {
            condtionRoot = new Skill.SkillConditionRoot();
            condtionRoot.Init();
        }
        if (skillId < 1 || dicSkill.ContainsKey(skillId))
            return null;
        SkillProperty? row = DB.Instance.FindSkillProperty(skillId);
        if (row == null)
            return null;

        // The count before the insertion is the position the skill is about to get. Nothing may be
        // added to the list between here and listSkill.Add, or SkillIndex would point to another
        // skill.
        UnitSkill skill = new(ownerUnit, row, category, listSkill.Count);
        if (category.IsNormalSkill() && row.NeedTarget() && row.ATTACK_RANGE < SkillRange_min)
            SkillRange_min = row.ATTACK_RANGE;
        if (row.CONDITION_GROUP_ID > 0)
            skill.SetSkillConditionGroup(condtionRoot.AddConditionGroup(row));
        dicSkill.Add(skillId, skill);
        listSkill.Add(skill);
        return skill;
    }

    /// <summary>
    /// Starts with a new array, so teams of skills that are no longer in the list don't linger. Has
    /// to run again after skills are added, or GetTeamFilterFlag returns old flags.
    /// </summary>
    public void Cache_CategoryFlag()
    {
        teamFlagCategory = new UnitSkill.TeamFilterFlag[(int)UnitSkill.Category.Max];
        for (int i = 0; i < listSkill.Count; i++)
        {
            UnitSkill skill = listSkill[i];
            skill.skillProp.TARGET_FACTION.MakeTeamFilterFlag_Faction(ref teamFlagCategory[(int)skill.Category_]);
        }
    }

    public UnitSkill.TeamFilterFlag GetTeamFilterFlag(UnitSkill.Category c) =>
        (uint)c < (uint)teamFlagCategory.Length ? teamFlagCategory[(int)c] : UnitSkill.TeamFilterFlag.None;

    public UnitSkill? GetUnitSkill(int skillId) => GetAt(GetSkillIndex(skillId));

    public UnitSkill? GetSkill(int skillId) => skillId < 1 ? null : dicSkill.GetValueOrDefault(skillId);

    /// <summary>
    /// The cast turns a negative index into a huge number, so one comparison covers both ends.
    /// GetAt(-1) gives null, which is how CurrentUsingSkill becomes null when idle.
    /// </summary>
    public UnitSkill? GetAt(int idx) => (uint)idx < (uint)listSkill.Count ? listSkill[idx] : null;

    public int GetSkillIndex(int skillId)
    {
        for (int i = 0; i < listSkill.Count; i++)
        {
            if (listSkill[i].skillProp.SKILL_ID == skillId)
                return i;
        }
        return -1;
    }

    public bool HasSkillId(int id) => GetSkillIndex(id) != -1;

    /// <summary>
    /// True also if there is nothing to wait for: no charge, no skill at this index, or a skill
    /// that isn't tied to the charge.
    /// </summary>
    public bool IsCharged(int skillIndex)
    {
        UnitSkill? skill = GetAt(skillIndex);
        return charge == null || skill == null || skill.skillCharge == null || charge.IsCharged;
    }

    /// <summary>
    /// A targeting id of 0 means that the target isn't bound to one skill, so every skill matches.
    /// </summary>
    public bool IsTargetingSkill(UnitSkill skill)
    {
        int targetingId = ownerUnit.targetCtrl.TargetingSkillID_;
        return targetingId == 0 || targetingId == skill.skillProp.SKILL_ID;
    }

    /// <summary>
    /// A target that uses no skill counts as well; a missing target doesn't.
    /// </summary>
    public bool IsTargetUseNormalSkill(Unit? target)
    {
        if (target == null)
            return false;
        UnitSkill? current = target.SkillCtrl.CurrentUsingSkill;
        return current == null || current.Category_.IsNormalSkill();
    }

    public bool IsOwnerUnitBTPreview() => ownerUnit != null && ownerUnit.IsBTPreview();

    /// <summary>Whether the unit has to stand still until one of its skills has cooled down.</summary>
    public bool IsWaitWhileSkillCoolTime()
    {
        // One such skill is enough, whatever its category. FsmStateCommon then chooses
        // WaitSkillCoolTime instead of MoveToTarget.
        for (int i = 0; i < listSkill.Count; i++)
        {
            UnitSkill skill = listSkill[i];
            if (skill.skillProp.COOLTIME_MOVABLE == 0 && skill.remainCoolTime > 0f)
                return true;
        }
        return false;
    }

    /// <summary>Whether the unit has a skill for targets of this kind. Range and cool times don't matter.</summary>
    public bool IsForTarget(Unit target)
    {
        for (int i = 0; i < listSkill.Count; i++)
        {
            SkillProperty row = listSkill[i].skillProp;
            if (
                row.NeedTarget()
                && UnitSkill.IsContainTargetType(row.TARGET_TYPE, row.TARGET_MOVETYPE, row.TARGET_FACTION, ownerUnit, target)
            )
                return true;
        }
        return false;
    }

    /// <summary>
    /// An HR skill aimed by user input gets a dummy entity at the reserved point, and range and
    /// team play no part. Other HR skills search for a target in the usual way.
    /// </summary>
    public Entity? FindHRSkillTarget(enumTeam team, float range, bool bJustQuery)
    {
        UnitSkill? skill = HR_SKILL;
        if (!HasSkillToTarget || skill == null)
            return null;
        if (!skill.skillProp.IsUserInputDummyTargetType())
            return skill.FindTarget(ownerUnit, team, range, false, bJustQuery);

        // The reservation holds just x and z, so the height comes from the ground level.
        Vector3 point = new(Reserved_HrSkill_PositionX, GameConfig.Instance.GroundY, Reserved_HrSkill_PositionZ);
        DummyTargetManager dummies = ownerUnit.GameMain_.DummyTargetManager_;
        return bJustQuery ? dummies.PeekDummy(point) : dummies.PopDummy(point);
    }

    /// <summary>
    /// The first usable skill in list order that finds a target decides; later skills aren't
    /// compared with it. If the reserved HR skill finds nothing, the search goes on with the list.
    /// </summary>
    public Entity? FindTarget(enumTeam team, UnitSkill.Category category, float range)
    {
        if (!HasSkillToTarget)
            return null;
        if (IsHrSkillTurn(category))
        {
            Entity? hrTarget = FindHRSkillTarget(team, range, false);
            if (hrTarget != null)
                return hrTarget;
        }

        for (int i = 0; i < listSkill.Count; i++)
        {
            UnitSkill skill = listSkill[i];
            if (skill.Category_ != category || !skill.CanUseSkill())
                continue;
            // Skills used on creation search within their own attack range and ignore the range of
            // the caller.
            float reach = category == UnitSkill.Category.OnCreate ? skill.skillProp.ATTACK_RANGE : range;
            Unit? found = skill.FindTarget(ownerUnit, team, reach, false, false);
            if (found != null)
                return IsOnWayToDistantTarget(skill.skillProp, reach) ? ownerUnit.targetCtrl.TargetUnit_ : found;
        }
        return null;
    }

    /// <summary>
    /// Whether the unit is on its way to a target that it chose as the farthest one. It keeps this target until the skill reaches it. On the
    /// way the target gets nearer, so another one would soon be the farthest, and the unit would turn to and fro between both.
    /// </summary>
    /// <param name="sight">The distance up to which the unit looks for targets.</param>
    private bool IsOnWayToDistantTarget(SkillProperty skill, float sight)
    {
        // A taunt ends the loyalty to the distant target, so that the newly found one is returned
        // instead.
        if (
            skill.TARGET_ORDER != enumTargetOrder.FAR
            || !ownerUnit.Fsm.IsState(enumUnitState.MoveToTarget)
            || ownerUnit.targetCtrl.TargetUnit_ is not { } target
            || ownerUnit.BuffCtrl.IsActiveBuff(enumAbility.TAUNT_NEW)
        )
            return false;
        // Measured to the edge of the target. With centres 10 apart and a radius of 1 it is 9; for
        // an ATTACK_RANGE of 5 and a sight of 12 the target is kept, since 9 lies between 4.8 and
        // 12. At 4.7 the skill reaches it, and the fresh search result counts again.
        float distance = (target.Position - ownerUnit.Position).magnitude - target.Radius;
        return distance > skill.ATTACK_RANGE - DepthOfArrival && distance <= sight && UnitSkill.CanUseTarget(ownerUnit, target, skill);
    }

    /// <summary>
    /// Follows the same order as FindTarget, HR skill first and then the list, but checks the given
    /// target instead of searching. Returns -1 if no skill can attack it.
    /// </summary>
    public int GetAttackableSkillIndex(TargetController target, UnitSkill.Category category)
    {
        if (!HasSkill)
            return -1;
        if (IsHrSkillTurn(category))
        {
            int hrIndex = GetUseHRTargetSkillIndex(target);
            if (hrIndex >= 0)
                return hrIndex;
        }

        for (int i = 0; i < listSkill.Count; i++)
        {
            UnitSkill skill = listSkill[i];
            if (skill.Category_ == category && skill.CanAttack(ownerUnit, target))
                return i;
        }
        return -1;
    }

    /// <summary>
    /// Considers activeHrSkill alone, while HR_SKILL falls back to InstantHrSkill.
    /// </summary>
    public int GetUseHRTargetSkillIndex(TargetController target) =>
        HasSkill && activeHrSkill != null && activeHrSkill.CanAttack(ownerUnit, target) ? activeHrSkill.SkillIndex : -1;

    /// <summary>
    /// Tells just where the skill is. Unlike the overload with a target, it doesn't check whether
    /// the skill can attack now.
    /// </summary>
    public int GetAttackableSkillIndex(int skillId)
    {
        if (!HasSkill)
            return -1;
        return activeHrSkill != null && activeHrSkill.skillProp.SKILL_ID == skillId ? activeHrSkill.SkillIndex : GetSkillIndex(skillId);
    }

    public int GetAttackableSkillIndex(TargetController target, int skillId)
    {
        int index = GetSkillIndex(skillId);
        return index >= 0 && listSkill[index].CanAttack(ownerUnit, target) ? index : -1;
    }

    /// <summary>
    /// An index of -1 means that no skill is in use any more. The index is stored before
    /// OnBeginSkill runs, so code called from there already sees the skill as current.
    /// </summary>
    public void SetUsingSkill(int idx)
    {
        AllyTeamWhenUseSkill = ownerUnit.AllyTeamWithConfuse;
        currentUsingSkillIdx = idx;
        GetAt(idx)?.OnBeginSkill(ownerUnit);
        if (idx >= 0)
            LastUsedSkillIndex = idx;
    }

    public void OnUsingSkillEnded()
    {
        UnitSkill? skill = CurrentUsingSkill;
        if (skill != null)
        {
            skill.OnEndSkill(ownerUnit, false);
            // Using a skill that isn't tied to the charge loses the charge.
            if (skill.skillCharge == null)
                charge?.CancelCharge(ownerUnit);
            // The target of an HR, creation or death skill isn't kept for normal attacks, unless
            // it is bound to a different skill.
            if (!skill.Category_.IsNormalSkill() && IsTargetingSkill(skill))
                ownerUnit.ClearTarget();
            if (Reserved_HrSkill && skill.skillProp.SKILL_ID == ownerUnit.UnitProp.HR_SKILL_ID)
                ClearHrSkillReserve();
        }
        // Has to be last, because CurrentUsingSkill is null afterwards. It also takes over the
        // team the unit supports now.
        SetUsingSkill(-1);
    }

    /// <summary>
    /// Does nothing and returns 0 unless the unit has a skill with this id. The current skill index
    /// isn't touched.
    /// </summary>
    public int UseSkillWithoutSignal(
        UnitSkill skill,
        Entity? target,
        Vector3 forceDir,
        enumTeam allyTeam,
        UnitTransform hitTransform,
        int sacrificeNum,
        bool isSacrificeHud,
        Entity? checkDuplicateEntity
    )
    {
        SkillProperty row = skill.skillProp;
        return HasSkillId(row.SKILL_ID)
            ? UseSkill_Internal(row, target, forceDir, allyTeam, hitTransform, sacrificeNum, isSacrificeHud, checkDuplicateEntity)
            : 0;
    }

    /// <summary>
    /// Doesn't check whether the unit has the skill, so a row from elsewhere can be used too. A
    /// null row gives 0.
    /// </summary>
    public int UseSkillWithoutSignal_WithSkillProperty(
        SkillProperty? row,
        Entity? target,
        Vector3 forceDir,
        enumTeam allyTeam,
        UnitTransform hitTransform,
        int sacrificeNum,
        bool isSacrificeHud,
        Entity? checkDuplicateEntity
    )
    {
        return row != null
            ? UseSkill_Internal(row, target, forceDir, allyTeam, hitTransform, sacrificeNum, isSacrificeHud, checkDuplicateEntity)
            : 0;
    }

    /// <summary>Applies the abilities of a skill. Returns how often an ability was applied to a unit.</summary>
    public int UseSkill_Internal(
        SkillProperty row,
        Entity? target,
        Vector3 forceDir,
        enumTeam allyTeam,
        UnitTransform hitTransform,
        int sacrificeNum,
        bool isSacrificeHud,
        Entity? checkDuplicateEntity
    )
    {
        GameMain game = ownerUnit.GameMain_;
        UnitAbilityManager abilities = game.AbilityManager_;
        // The depth is shared by all units of the game, so it counts chains across units. Four
        // nested skills run at depths 0 to 3; a fifth finds 4 and returns 0 before any event is
        // raised or use counted.
        if (abilities.skillDepth >= MaxSkillDepth)
            return 0;
        int applied = 0;
        abilities.skillDepth++;
        // The finally block lowers the depth even after an exception. Otherwise it would stay too
        // high, and later skills would be refused.
        try
        {
            // Raised inside the depth count, so that skills triggered by this event are limited as
            // well.
            game.UnitManager_.OnEvent_UnitUseSkill(ownerUnit, row);
            condtionRoot?.Cumulative_SkillCount(row.SKILL_ID);
            for (int slot = 1; slot <= 4; slot++)
            {
                int abilityId = row.GetAbilityId(slot);
                if (abilityId >= 1)
                {
                    applied += abilities.ApplyAbility(
                        ownerUnit,
                        forceDir,
                        target,
                        row,
                        abilityId,
                        row.GetAbilityParamByAbilityID(abilityId, true),
                        allyTeam,
                        hitTransform,
                        UnitAbilityManager.delegateType.ApplyAbility,
                        sacrificeNum,
                        isSacrificeHud,
                        checkDuplicateEntity
                    );
                }
            }
        }
        finally
        {
            abilities.skillDepth--;
        }

        // Told even if no ability was applied; the number is the sum over all four slots.
        Watchers.Tell(game.Trigger_.UnitEvent_.onSkillHitted, ownerUnit, row, applied);
        return applied;
    }

    public void OnUpdate(float deltaTime)
    {
        for (int i = 0; i < listSkill.Count; i++)
            listSkill[i].OnUpdate(deltaTime, ownerUnit);
        charge?.OnUpdate(ownerUnit, deltaTime);
    }

    /// <summary>
    /// The transformation is updated in any case, the skills only if at least one condition group
    /// exists.
    /// </summary>
    public void LateSkillUpdate(float deltaTime)
    {
        tranformSkill?.LateUpdate(deltaTime);
        if (condtionRoot is not { conditionGroup.Count: > 0 })
            return;
        for (int i = 0; i < listSkill.Count; i++)
            listSkill[i].OnLateUpdate(deltaTime, ownerUnit);
    }

    public void OnReady() => charge?.StartCharge();

    public void ResetCoolTime(UnitSkill.CoolTimeResetType type)
    {
        for (int i = 0; i < listSkill.Count; i++)
            listSkill[i].Reset(ownerUnit, type);
    }

    public void SetLink_TransformSkill(SkillTransform t) => tranformSkill = t;

    public void Reset_TransformSkill() => tranformSkill = null;

    /// <summary>
    /// Creates what a skill needs: its combo skills, and the unit into which it transforms its owner. If it transforms other units, creates
    /// their new form only to load its files.
    /// </summary>
    private void LinkSkill(UnitSkill skill, bool isPreview)
    {
        SkillProperty row = skill.skillProp;
        // Combo skills don't count here, because LinkSkill isn't called for them.
        HasSkillToTarget |= row.NeedTarget();

        UnitSkill? combo = skill;
        while (combo != null)
            combo = AddSkill(combo.skillProp.COMBO_SKILL_ID, UnitSkill.Category.Combo);

        // Looks at the first ability slot alone. The first skill in list order that transforms the
        // owner wins.
        if (tranformSkill == null && row.IncludeAbility(row.ABILITY_ID1, enumAbility.TRANSFORM))
        {
            tranformSkill = new SkillTransform();
            tranformSkill.InitTransform(ownerUnit.transformOriginUnit, ownerUnit, skill, isPreview);
        }
        if (row.HasAbility(enumAbility.deprecated_TARGET_TRANSFORM) && !isPreview)
        {
            ownerUnit.GameMain_.UnitManager_.AddPreloadTransformByOtherUnitList(ownerUnit, DB.Instance.FindUnitProperty(row.VALUE11));
        }
    }

    private bool IsHrSkillTurn(UnitSkill.Category category) =>
        Reserved_HrSkill && (category == UnitSkill.Category.HrSkill || IsOwnerUnitBTPreview());

    /// <summary>
    /// If the unit has an owning user, the reservation is cleared through that user instead of
    /// directly on this unit.
    /// </summary>
    private void ClearHrSkillReserve()
    {
        GameUser? user = ownerUnit.GetOwnerUser();
        if (user != null)
            user.SetHrSkillReserve(false, null);
        else
            Reserved_HrSkill = false;
    }
}
