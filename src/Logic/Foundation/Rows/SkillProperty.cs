using System.Collections.Generic;
using System.Globalization;
using System.Text;

namespace K.Logic;

public enum enumJumpType
{
    None = 0,
    Jump = 1,
}

/// <summary>
/// The area that the board shows while the player drags the card of a unit or spell, or the card for the skill of a Herald.
/// </summary>
public enum enumGuideType
{
    None = 0,

    /// <summary>A circle with the range of the skill. For cards of units and spells.</summary>
    Range = 1,

    /// <summary>The area of the first ability. For cards of units and spells.</summary>
    Ability_ID1 = 2,

    /// <summary>The area of the first ability. For skills of Heralds.</summary>
    HR_Ability_ID1 = 3,

    /// <summary>A circle with radius 1. For cards of units and spells.</summary>
    NoReference = 4,

    /// <summary>The area of the second ability. For skills of Heralds.</summary>
    HR_Ability_ID2 = 5,
}

/// <summary>A skill of a unit: its targets, its cool time, and up to four abilities with their values.</summary>
public class SkillProperty : IProperty<int>
{
    private const float Unlimited = 999f;

    public int SKILL_ID;
    public string SKILL_NAME = "";
    public string HR_SKILL_NAME = "";
    public string SKILL_DESC = "";
    public string SKILL_TOOLTIP_DESC = "";
    public enumSkillType SKILL_TYPE;
    public float RANGE;
    public enumTargetUnitType TARGET_TYPE;
    public enumTargetMoveType TARGET_MOVETYPE;
    public enumTargetOrder TARGET_ORDER;
    public enumTargetFaction TARGET_FACTION;
    public int TARGET_ID;
    public float COOLTIME;
    public float FIRST_COOL_TIME;
    public int ABILITY_ID1;
    public int DURATION1;
    public int VALUE11;
    public int VALUE12;
    public int VALUE13;
    public int VALUE14;
    public int ABILITY_ID2;
    public int DURATION2;
    public int VALUE21;
    public int VALUE22;
    public int VALUE23;
    public int VALUE24;
    public int ABILITY_ID3;
    public int DURATION3;
    public int VALUE31;
    public int VALUE32;
    public int VALUE33;
    public int VALUE34;
    public int ABILITY_ID4;
    public int DURATION4;
    public int VALUE41;
    public int VALUE42;
    public int VALUE43;
    public int VALUE44;
    public string MOTION_ID = "";
    public string IN_ATLAS = "";
    public string IN_IMAGE = "";
    public string OUT_ATLAS = "";
    public string OUT_IMAGE = "";
    public int HRSKILL_COST;
    public float MUZZLE_ANGLE;
    public int COMBO_SKILL_ID;
    public int CONDITION_GROUP_ID;
    public int AURA_DURATION;
    public int AURA_TICK;
    public int AURA_REFRESH;
    public int COOLTIME_MOVABLE = 1;
    public enumJumpType JUMP_TYPE;
    public enumGuideType GUIDE_TYPE;
    public int GUIDE_PREFABINDEX;
    public int GUIDE_IS_TARGETCHECK;
    public int GUIDE_USEGUIDE_INDEX;
    public int GUIDE_USEGUIDE_ABILITY_ID;
    public int GUIDE_SEC_ABILITY_ID;
    public int GUIDE_SEC_PREFABINDEX;
    public int GUIDE_SEC_IS_TARGETCHECK;
    public int SUB_SKILL_ID;
    public int SUB_SKILL_USE_FRAME;

    /// <summary>The ids of the abilities, grouped by the area in which they are applied. Set while the tables are loaded.</summary>
    public OrderedDictionary<AbilityCollider, List<int>>? cache_AbilityColl;

    /// <summary>The four abilities with their values. Set while the tables are loaded.</summary>
    public AbilityParameter[]? cache_AbilityParameter;

    public enumTargetOrder TargetOrder => TARGET_ORDER;

    public float ATTACK_RANGE => RANGE <= 0f ? Unlimited : RANGE;

    public int GetKey() => SKILL_ID;

    public SkillProperty Clone() => (SkillProperty)MemberwiseClone();

    public float GetSkillRangeAsFlagNumber() => RANGE == 0f ? Unlimited : -1f;

    public bool HasMaxRange() => RANGE > 0f;

    public bool NeedTarget() => IsAttackSkillType();

    public bool IsAttackSkillType() =>
        SKILL_TYPE is enumSkillType.Attack or enumSkillType.HRAttack_UserInput_Dummy_Target or enumSkillType.HRAttack_Unit_Find_Target;

    public bool IsAuraSkillType() => SKILL_TYPE is enumSkillType.Aura or enumSkillType.HRAura_UserInput_Dummy_Target;

    public bool IsUserInputDummyTargetType() =>
        SKILL_TYPE is enumSkillType.HRAttack_UserInput_Dummy_Target or enumSkillType.HRAura_UserInput_Dummy_Target;

    public bool NeedMuzzleRotate() => MUZZLE_ANGLE > 0f;

    public int GetGuidePrefabIndex() => GUIDE_USEGUIDE_INDEX;

    public int GetGuideAbilityId() => GUIDE_USEGUIDE_ABILITY_ID;

    public bool IsDefinedUnitPivotAbilityGuide() => GUIDE_SEC_ABILITY_ID > 0;

    public bool IncludeAbility(int abilityId, enumAbility abil) => DB.Instance.FindAbilityProperty(abilityId)?.ABILITY_TYPE == abil;

    public bool HasAbility(enumAbility abil) =>
        IncludeAbility(ABILITY_ID1, abil)
        || IncludeAbility(ABILITY_ID2, abil)
        || IncludeAbility(ABILITY_ID3, abil)
        || IncludeAbility(ABILITY_ID4, abil);

    public void Cache_AbilityParams()
    {
        cache_AbilityParameter =
        [
            MakeParameter(ABILITY_ID1, DURATION1, VALUE11, VALUE12, VALUE13, VALUE14),
            MakeParameter(ABILITY_ID2, DURATION2, VALUE21, VALUE22, VALUE23, VALUE24),
            MakeParameter(ABILITY_ID3, DURATION3, VALUE31, VALUE32, VALUE33, VALUE34),
            MakeParameter(ABILITY_ID4, DURATION4, VALUE41, VALUE42, VALUE43, VALUE44),
        ];
    }

    public void Cache_AbilityCollDic(DB? db)
    {
        cache_AbilityColl = new OrderedDictionary<AbilityCollider, List<int>>(SameArea.Instance);
        if (db == null)
            return;
        AddToCollider(db, ABILITY_ID1);
        AddToCollider(db, ABILITY_ID2);
        AddToCollider(db, ABILITY_ID3);
        AddToCollider(db, ABILITY_ID4);
    }

    /// <summary>
    /// Returns the values of the first slot with this ability: the shared object if <paramref name="isRef"/> is set, else a copy that can
    /// be changed.
    /// </summary>
    public AbilityParameter? GetAbilityParamByAbilityID(int abilityID, bool isRef)
    {
        for (int i = 0; cache_AbilityParameter is not null && i < cache_AbilityParameter.Length; i++)
        {
            AbilityParameter parameter = cache_AbilityParameter[i];
            if (parameter.abilityID == abilityID)
                return isRef ? parameter : parameter.Clone();
        }
        return null;
    }

    public AbilityParameter[] GetAbilityParams()
    {
        if (cache_AbilityParameter == null)
            Cache_AbilityParams();
        AbilityParameter[] copies = new AbilityParameter[cache_AbilityParameter!.Length];
        for (int i = 0; i < copies.Length; i++)
            copies[i] = cache_AbilityParameter[i].Clone();
        return copies;
    }

    /// <summary>The largest radius of the skill's abilities, but at least 1.</summary>
    public float MinRadius()
    {
        float radius = 1f;
        for (int i = 0; cache_AbilityColl is not null && i < cache_AbilityColl.Count; i++)
        {
            float reach = cache_AbilityColl.GetAt(i).Key.applyRaidus;
            radius = reach > radius ? reach : radius;
        }
        return radius;
    }

    public string GetDebugStringSimple()
    {
        StringBuilder sb = new();
        Add(nameof(SKILL_ID), SKILL_ID);
        Add(nameof(SKILL_TYPE), SKILL_TYPE);
        Add(nameof(RANGE), RANGE);
        Add(nameof(COOLTIME), COOLTIME);
        Add(nameof(MOTION_ID), MOTION_ID);
        Add(nameof(TARGET_TYPE), TARGET_TYPE);
        Add(nameof(TARGET_MOVETYPE), TARGET_MOVETYPE);
        Add(nameof(TARGET_ORDER), TARGET_ORDER);
        Add(nameof(TARGET_FACTION), TARGET_FACTION);
        Add(nameof(ABILITY_ID1), ABILITY_ID1);
        Add(nameof(ABILITY_ID2), ABILITY_ID2);
        Add(nameof(ABILITY_ID3), ABILITY_ID3);
        Add(nameof(ABILITY_ID4), ABILITY_ID4);
        Add(nameof(AURA_DURATION), AURA_DURATION);
        Add(nameof(AURA_TICK), AURA_TICK);
        return sb.ToString();

        void Add(string name, object value) =>
            sb.Append(sb.Length > 0 ? "," : "").Append(name).Append('=').AppendFormat(CultureInfo.InvariantCulture, "{0}", value);
    }

    private static AbilityParameter MakeParameter(int abilityId, int duration, int value1, int value2, int value3, int value4) =>
        new()
        {
            abilityID = abilityId,
            duration = duration,
            value1 = value1,
            value2 = value2,
            value3 = value3,
            value4 = value4,
        };

    private void AddToCollider(DB db, int abilityId)
    {
        if (db.FindAbilityProperty(abilityId) is not { } ability)
            return;
        AbilityCollider area = new()
        {
            applyTarget = ability.APPLY_TARGET,
            applyShape = ability.APPLY_SHAPE,
            applyFaction = ability.APPLY_FACTION,
            applyRaidus = ability.APPLY_RADIUS,
            applyDepth = ability.APPLY_DEPTH,
            applyPiviotZ = ability.APPLY_PIVOTZ,
        };
        cache_AbilityColl!.GroupOf(area).Add(abilityId);
    }

    private sealed class SameArea : IEqualityComparer<AbilityCollider>
    {
        public static readonly SameArea Instance = new();

        public bool Equals(AbilityCollider? a, AbilityCollider? b) => a?.GetCombineKey() == b?.GetCombineKey();

        public int GetHashCode(AbilityCollider area) => area.GetCombineKey().GetHashCode();
    }
}
