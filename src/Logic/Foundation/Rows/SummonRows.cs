namespace K.Logic;

/// <summary>The skill that is used after <see cref="SACRIFICE_NUM"/> units were sacrificed.</summary>
public class SacrificeProperty : IProperty<int>
{
    public int SACRIFICE_GROUP_ID;
    public int SACRIFICE_NUM;
    public int SKILL_ID;
    public int SACRIFICE_HUD;

    public bool IsSacrificeHud => SACRIFICE_HUD == 1;

    public int GetKey() => SACRIFICE_GROUP_ID;
}

/// <summary>A unit that a skill summons, or several of them in a formation. Rows of the same group are summoned together.</summary>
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

    /// <summary>Seconds until the unit becomes active.</summary>
    public float SUMMON_DELAY;

    public int GetKey() => SUMMON_GROUP_ID;
}
