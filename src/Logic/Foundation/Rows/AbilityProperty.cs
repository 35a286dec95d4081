namespace K.Logic;

/// <summary>An ability of a skill: what it does, which units it affects, and which active buff it can replace.</summary>
public class AbilityProperty : IProperty<int>
{
    public int ABILITY_ID;
    public enumAbilityBuffType ABILITY_BUFFTYPE;
    public enumAbility ABILITY_TYPE;
    public enumApplyTarget APPLY_TARGET;
    public enumApplyShape APPLY_SHAPE;
    public int ABILITY_SHAPE_INDEX;
    public enumApplyFaction APPLY_FACTION;
    public enumRangeType RANGE_TYPE;
    public float APPLY_RADIUS;
    public float APPLY_DEPTH;
    public float APPLY_PIVOTZ;
    public string ABILITY_MOTION_ID = "";
    public int ABILITY_ORDER;
    public int ABILITY_GROUP_ID;
    public enumCompareValue COMPARE_VALUE;
    public string FREQUENCY_MOTION_ID = "";
    public int TO_DEFAULT_STATE;

    public bool ToDefaultState => TO_DEFAULT_STATE == 1;

    public int GetKey() => ABILITY_ID;

    public AbilityProperty Clone() => (AbilityProperty)MemberwiseClone();

    /// <summary>Returns true for summons. They are the only abilities that can be applied to a dead unit.</summary>
    public bool CanUseableWhenDie() => ABILITY_TYPE is enumAbility.SUMMON_TABLE or enumAbility.DEATH_SUMMON;

    public bool HasApplyShape() => APPLY_SHAPE != enumApplyShape.None && APPLY_RADIUS > 0f;

    public bool HasFrequencyEffect() => !string.IsNullOrEmpty(FREQUENCY_MOTION_ID);
}
