namespace K.Logic;

/// <summary>The skill that a sacrifice of so many units fires.</summary>
public class SacrificeProperty : IProperty<int>
{
    public int SACRIFICE_GROUP_ID;
    public int SACRIFICE_NUM;
    public int SKILL_ID;
    public int SACRIFICE_HUD;

    public bool IsSacrificeHud => SACRIFICE_HUD == 1;

    public int GetKey() => SACRIFICE_GROUP_ID;
}

/// <summary>Units that a skill brings onto the field.</summary>
public class SummonProperty : IProperty<int>
{
    public int SUMMON_ID;
    public int SUMMON_GROUP_ID;
    public int UNIT_ID;
    public SkillSummon.TargetPosition TARGET_POSITION;
    public int FORMATION_ID;
    public int FACTION;
    public int MAP_DEPTH;
    public int MAP_WIDTH;

    /// <summary>Seconds before the unit acts.</summary>
    public float SUMMON_DELAY;

    public int GetKey() => SUMMON_GROUP_ID;
}
