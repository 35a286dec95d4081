namespace RuneClash.ContentTool.Tables;

/// <summary>What the battle shows and tells of a skill follows from what the skill does.</summary>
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

    /// <summary>Where it is shown how far a skill reaches, those whom it would reach light up.</summary>
    private static void AddHighlights(Sheet skills)
    {
        const string column = "GUIDE_IS_TARGETCHECK";
        skills.Add(column, "0");
        foreach (Sheet.Row skill in skills.Rows)
            if (skill.Int("GUIDE_TYPE") != (int)enumGuideType.None)
                skill[column] = "1";
    }

    /// <summary>As long as an aura lasts, the ground shows how far it reaches, and whose it is. The ring of one that reaches over half the board would lie over all the others.</summary>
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
            skill[shape] = ability.Int("APPLY_SHAPE") == (int)enumApplyShape.Sector ? "1" : "0";
        }
    }

    /// <summary>A Herald's skill lies in the hand as a card, and tells there what his page tells.</summary>
    private static void AddTexts(Sheet skills)
    {
        string[] descriptions = ["SKILL_DESC", "SKILL_TOOLTIP_DESC"];
        foreach (string column in (string[])["SKILL_NAME", .. descriptions])
            skills.Add(column, "");
        foreach (Sheet.Row skill in skills.Rows)
        {
            if (skill.Int("HRSKILL_COST") == 0)
                continue;
            skill["SKILL_NAME"] = "HERALD_SKILL_" + skill["SKILL_ID"];
            foreach (string column in descriptions)
                skill[column] = "HERALD_SKILL_DESC_" + skill["SKILL_ID"];
        }
    }

    /// <summary>Over who does something every so many seconds, whoever stands before him, a gauge shows how long it takes.</summary>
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
