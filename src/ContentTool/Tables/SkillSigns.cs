namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Adds the columns that say what players see of a skill in a battle, such as its range. Their values are derived from other columns.
/// </summary>
internal static class SkillSigns
{
    public static void AddTo(TableSet tables)
    {
        Sheet skills = tables["skill"];
        AddHighlights(skills);
        AddReaches(skills, tables["ability"]);
        AddTexts(skills);
        AddClocks(tables["unit"], skills);
    }

    /// <summary>If the game shows how far a skill reaches, it also highlights the units that the skill would affect.</summary>
    private static void AddHighlights(Sheet skills)
    {
        const string column = "GUIDE_IS_TARGETCHECK";
        skills.Add(column, "0");
        foreach (Sheet.Row skill in skills.Rows)
            if (skill.Int("GUIDE_TYPE") != (int)enumGuideType.None)
                skill[column] = "1";
    }

    /// <summary>
    /// While an aura lasts, the ground shows how far it reaches and which side it belongs to. Very wide auras are left out, because they
    /// would cover all others.
    /// </summary>
    private static void AddReaches(Sheet skills, Sheet abilities)
    {
        const float widest = 5;
        const string shown = "GUIDE_USEGUIDE_ABILITY_ID";
        const string shape = "GUIDE_USEGUIDE_INDEX";
        skills.Add(shown, "0");
        skills.Add(shape, "0");
        foreach (Sheet.Row skill in skills.Rows)
        {
            if (
                skill.Int("AURA_DURATION") == 0
                || abilities.Find(skill.Int("ABILITY_ID1")) is not { } ability
                || ability.Number("APPLY_RADIUS") > widest
            )
                continue;
            skill[shown] = skill["ABILITY_ID1"];
            // The only aura with a sector is Brask's breath, so the game shows fire in it.
            skill[shape] = ability.Int("APPLY_SHAPE") == (int)enumApplyShape.Sector ? "2" : "0";
        }
    }

    /// <summary>Whether this is the skill of a Herald that players use.</summary>
    public static bool HasTexts(Sheet.Row skill) => skill.Int("HRSKILL_COST") != 0;

    /// <summary>The keys of the name and the description of a Herald's skill.</summary>
    public static string[] TextsOf(Sheet.Row skill) => ["HERALD_SKILL_" + skill["SKILL_ID"], "HERALD_SKILL_DESC_" + skill["SKILL_ID"]];

    /// <summary>Sets the texts of a Herald's skill, which is a card in the hand. They are the same as on the Herald's page.</summary>
    private static void AddTexts(Sheet skills)
    {
        string[] descriptions = ["SKILL_DESC", "SKILL_TOOLTIP_DESC"];
        foreach (string column in (string[])["SKILL_NAME", .. descriptions])
            skills.Add(column, "");
        foreach (Sheet.Row skill in skills.Rows)
        {
            if (!HasTexts(skill))
                continue;
            string[] texts = TextsOf(skill);
            skill["SKILL_NAME"] = texts[0];
            foreach (string column in descriptions)
                skill[column] = texts[1];
        }
    }

    /// <summary>
    /// A unit that plays an action at regular intervals, even without an enemy, gets a gauge that shows the time until the next action.
    /// Intervals of more than a minute get none. If several skills of the unit have such actions, the gauge is for the first of them.
    /// </summary>
    private static void AddClocks(Sheet units, Sheet skills)
    {
        const float longest = 60;
        units.Add("TIMER_SKILL", "0");
        units.Add("TIMER_TYPE", "0");
        foreach (Sheet.Row unit in units.Rows)
            for (enumTimerSkill place = enumTimerSkill.SKILL_ID4; place >= enumTimerSkill.SKILL_ID1; place--)
                if (
                    skills.Find(unit.Int(place.ToString())) is { } skill
                    && skill.Int("SKILL_TYPE") == (int)enumSkillType.Passive
                    && skill["MOTION_ID"] != ""
                    && skill.Int("CONDITION_GROUP_ID") == 0
                    && skill.Number("COOLTIME") is > 0 and <= longest
                )
                {
                    unit.Set("TIMER_SKILL", (int)place);
                    unit.Set("TIMER_TYPE", (int)enumTimerType.COOLTIME);
                }
    }
}
