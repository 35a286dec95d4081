using System;
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.ContentTool.Checks;

/// <summary>A column whose cells name rows of another table. 0 names none, which only some columns allow.</summary>
public sealed record Reference(string Table, string Column, string Target, bool Needed = false, string? TargetColumn = null);

/// <summary>What the checked tables look like. Whoever builds a feature adds the tables that it reads.</summary>
public static class TableRules
{
    /// <summary>The row each table is read into: its public fields are the columns.</summary>
    public static readonly Dictionary<string, Type> Rows = new()
    {
        ["card"] = typeof(CardProperty),
        ["unit"] = typeof(UnitProperty),
        ["skill"] = typeof(SkillProperty),
        ["ability"] = typeof(AbilityProperty),
        ["formation"] = typeof(FormationProperty),
        ["upgrade"] = typeof(UpGradeProperty),
        ["upgrade_guardian"] = typeof(UpGradeProperty),
        ["upgrade_hr"] = typeof(UpGradeHRProperty),
        ["summon"] = typeof(SummonProperty),
        ["sacrifice"] = typeof(SacrificeProperty),
        ["skill_charge"] = typeof(SkillChargeProperty),
        ["skill_condition"] = typeof(SkillConditionProperty),
        ["map"] = typeof(MapProperty),
        ["tier"] = typeof(TierProperty),
        ["tier_rank"] = typeof(TierRankProperty),
        ["json_curve"] = typeof(JsonCurveProperty),
        ["deck_default"] = typeof(DeckDefaultProperty),
        ["ai_info_training"] = typeof(AI_INFO_TRAINING),
    };

    /// <summary>The columns that tell the rows of a table apart.</summary>
    public static readonly Dictionary<string, string[]> Keys = new()
    {
        ["card"] = ["CARD_ID"],
        ["unit"] = ["UNIT_ID"],
        ["skill"] = ["SKILL_ID"],
        ["ability"] = ["ABILITY_ID"],
        ["formation"] = ["FORMATION_ID"],
        ["skill_charge"] = ["CHARGE_ID"],
        ["map"] = ["LEVEL_ID"],
        ["tier"] = ["ID"],
        ["tier_rank"] = ["ID"],
        ["json_curve"] = ["ID"],
        ["deck_default"] = ["NO"],
        ["game_config"] = ["KEY"],
        ["upgrade"] = ["CARD_ID", "LEVEL", "X_MANA_COST"],
        ["upgrade_hr"] = ["CARD_ID", "LEVEL"],
        ["upgrade_guardian"] = ["CARD_ID", "LEVEL"],
    };

    public static readonly Reference[] References =
    [
        new("card", "CARD_BASE_ID", "card", true), new("card", "KICKER_CARD_ID", "card"),
        .. Tables.CardLevels.SkillColumns.Select(column => new Reference("unit", column, "skill")), new("unit", "CHARGE_ID", "skill_charge"),
        .. Enumerable.Range(1, 4).Select(n => new Reference("skill", $"ABILITY_ID{n}", "ability")),
        new("skill", "COMBO_SKILL_ID", "skill"), new("skill", "SUB_SKILL_ID", "skill"),
        new("skill", "CONDITION_GROUP_ID", "skill_condition", TargetColumn: "CONDITION_GROUP_ID"),
        new("upgrade", "CARD_ID", "card", true), new("upgrade", "UNIT_ID", "unit", true), new("upgrade", "UNIT_ID2", "unit"),
        new("upgrade", "UNIT_ID3", "unit"), new("upgrade", "FORMATION_ID", "formation"),
        new("upgrade_hr", "CARD_ID", "card", true), new("upgrade_hr", "UNIT_ID", "unit", true),
        new("upgrade_guardian", "CARD_ID", "card", true), new("upgrade_guardian", "UNIT_ID", "unit", true),
        new("summon", "UNIT_ID", "unit", true), new("summon", "FORMATION_ID", "formation"),
        new("sacrifice", "SKILL_ID", "skill", true), new("skill_charge", "SKILL_ID", "skill", true),
        new("map", "MAIN_GUARDIAN_CARD_ID", "card", true), new("map", "SUB_GUARDIAN_CARD_ID", "card", true), new("tier_rank", "TIER_ID", "tier", true),
        new("deck_default", "MAP_ID", "map", true), new("deck_default", "MAP_COLOR", "map", true, "MAP_COLOR"), new("ai_info_training", "MAP_COLOR", "map", true, "MAP_COLOR"),
        new("deck_default", "HR_ID", "card", true), .. Enumerable.Range(1, 7).Select(n => new Reference("deck_default", $"CARD_ID_{n}", "card", true)),
        new("ai_info_training", "HR_ID", "card", true), .. Enumerable.Range(1, 9).Select(n => new Reference("ai_info_training", $"CARD_{n}", "card", n <= 7)),
    ];

    /// <summary>Columns that name a picture, and those with the folder it lies in.</summary>
    public static readonly (string Table, string Atlas, string Picture)[] Pictures = [("card", "CARD_ATLAS", "CARD_IMAGE"), ("skill", "IN_ATLAS", "IN_IMAGE")];

    /// <summary>Columns that hold a key of the string table.</summary>
    public static readonly (string Table, string Column)[] TextKeys =
    [
        ("card", "CARD_NAME_ID"), ("card", "CARD_TOOLTIP"), ("card", "CARD_DESC"), ("card", "CARD_FLAVOR_TEXT"), ("unit", "UNIT_NAME"),
        ("map", "MAP_NAME"), ("map", "MAP_DESC"), ("skill", "SKILL_NAME"), ("skill", "HR_SKILL_NAME"), ("skill", "SKILL_DESC"),
    ];
}
