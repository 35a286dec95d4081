namespace K.Logic;

/// <summary>Helpers for table values, for example to convert milliseconds into seconds.</summary>
public static class AbilityExtention
{
    public static float ConvertTimeSec(int ms) => ms * 0.001f;

    public static int ConvertMiliSec(float s) => (int)(s * 1000f);

    public static float ConvertFullRatio(int v) => v * 0.0001f;

    public static float ConvertRadius(int v) => v * 0.1f;

    public static int ConvertSkillId(UnitProperty row, int slot) => row.GetSkillId(slot);

    /// <summary>Abilities that send a unit to another unit and keep it from fighting on the way.</summary>
    public static bool IsMoveTargetAbility(enumAbility k) => k is enumAbility.TOSUBJECT_MOVE or enumAbility.TOSUMMONER_MOVE;

    /// <summary>The ability in one of a skill's four slots, 1 to 4.</summary>
    public static int GetAbilityId(this SkillProperty row, int slot) =>
        slot switch
        {
            1 => row.ABILITY_ID1,
            2 => row.ABILITY_ID2,
            3 => row.ABILITY_ID3,
            4 => row.ABILITY_ID4,
            _ => 0,
        };
}
