/*
 * Sorts skill categories into normal and other ones, and translates a skill's target faction into
 * team flags, which UnitSkillController collects per category.
 */
namespace K.Logic;

public static class UnitSkillExtension
{
    /// <summary>Whether a unit uses the skill in its normal attacks.</summary>
    public static bool IsNormalSkill(this UnitSkill.Category category) =>
        category is UnitSkill.Category.Default or UnitSkill.Category.Combo;

    /// <summary>
    /// Adds to the flag and removes nothing, so repeated calls accumulate: ALLY followed by ENEMY
    /// gives Ally, Enemy and Netural.
    /// </summary>
    public static void MakeTeamFilterFlag_Faction(this enumTargetFaction faction, ref UnitSkill.TeamFilterFlag flag)
    {
        flag |= faction switch
        {
            enumTargetFaction.ALL => UnitSkill.TeamFilterFlag.All,
            enumTargetFaction.ALLY or enumTargetFaction.ALLY_NOT_SELF => UnitSkill.TeamFilterFlag.Ally,
            enumTargetFaction.ENEMY => UnitSkill.TeamFilterFlag.Enemy | UnitSkill.TeamFilterFlag.Netural,
            _ => UnitSkill.TeamFilterFlag.None,
        };
    }
}
