namespace RuneClash.ContentTool.Checks;

/// <summary>A column whose cells name rows of a table.</summary>
/// <param name="Needed">Whether each cell must name a row. If not, a cell can be 0.</param>
/// <param name="TargetColumn">The column that the cells are compared with. null for the row's id.</param>
public sealed record Reference(string Table, string Column, string Target, bool Needed = false, string? TargetColumn = null);

/// <summary>Rules for the tables. Add a table here when a new feature reads it.</summary>
public static class TableRules
{
    /// <summary>
    /// The class that the rows of a table are read into. Each column has the name of a public field or property of this class.
    /// </summary>
    public static readonly Dictionary<string, Type> Rows = new(GoodsRules.Rows)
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
        ["slot_info"] = typeof(SlotInfoProperty),
        ["slot_layout"] = typeof(SlotLayoutProperty),
        ["map"] = typeof(MapProperty),
        ["tier"] = typeof(TierProperty),
        ["tier_rank"] = typeof(TierRankProperty),
        ["json_curve"] = typeof(JsonCurveProperty),
        ["deck_default"] = typeof(DeckDefaultProperty),
        ["ai_info_training"] = typeof(AI_INFO_TRAINING),
        ["tutorial"] = typeof(TutorialProperty),
        ["tutorial_config_data"] = typeof(TutorialConfigData),
        ["tutorial_script"] = typeof(TutorialScriptProperty),
        ["training"] = typeof(TrainingData),
        ["training_config_data"] = typeof(TrainingConfigData),
    };

    /// <summary>All names that a table can have.</summary>
    public static readonly string[] Known = [.. Enum.GetNames<TableType>(), .. Rows.Keys, .. GoodsRules.Settings.Keys];

    /// <summary>Tables that can be missing: the tool generates them, or the game does without them.</summary>
    public static readonly string[] Spare =
    [
        nameof(TableType.None),
        "ai_destroy_score",
        "ai_survive_score",
        "ai_etc",
        "card_preview",
        "tutorial_dialogue",
        "experience_mode_config",
        "game_level",
    ];

    /// <summary>The columns that tell the rows of a table apart.</summary>
    public static readonly Dictionary<string, string[]> Keys = new(GoodsRules.Keys)
    {
        ["card"] = ["CARD_ID"],
        ["unit"] = ["UNIT_ID"],
        ["skill"] = ["SKILL_ID"],
        ["ability"] = ["ABILITY_ID"],
        ["formation"] = ["FORMATION_ID"],
        ["skill_charge"] = ["CHARGE_ID"],
        ["slot_info"] = ["ID"],
        ["slot_layout"] = ["ID"],
        ["map"] = ["LEVEL_ID"],
        ["tier"] = ["ID"],
        ["tier_rank"] = ["ID"],
        ["json_curve"] = ["ID"],
        ["deck_default"] = ["NO"],
        ["tutorial"] = ["ID"],
        ["tutorial_config_data"] = ["ID"],
        ["tutorial_script"] = ["ID"],
        ["training"] = ["ID"],
        ["training_config_data"] = ["ID"],
        ["game_config"] = ["KEY"],
        ["upgrade"] = ["CARD_ID", "LEVEL", "X_MANA_COST"],
        ["upgrade_hr"] = ["CARD_ID", "LEVEL"],
        ["upgrade_guardian"] = ["CARD_ID", "LEVEL"],
    };

    public static readonly Reference[] References =
    [
        .. GoodsRules.References,
        new("card", "CARD_BASE_ID", "card", true),
        new("card", "KICKER_CARD_ID", "card"),
        new("card", "CARD_COLOR", "color_sort", TargetColumn: "COLOR"),
        .. Tables.CardLevels.SkillColumns.Select(column => new Reference("unit", column, "skill")),
        new("unit", "CHARGE_ID", "skill_charge"),
        .. Enumerable.Range(1, 4).Select(n => new Reference("skill", $"ABILITY_ID{n}", "ability")),
        new("skill", "COMBO_SKILL_ID", "skill"),
        new("skill", "SUB_SKILL_ID", "skill"),
        new("skill", "CONDITION_GROUP_ID", "skill_condition", TargetColumn: "CONDITION_GROUP_ID"),
        new("upgrade", "CARD_ID", "card", true),
        new("upgrade", "UNIT_ID", "unit", true),
        new("upgrade", "UNIT_ID2", "unit"),
        new("upgrade", "UNIT_ID3", "unit"),
        new("upgrade", "FORMATION_ID", "formation"),
        new("upgrade_hr", "CARD_ID", "card", true),
        new("upgrade_hr", "UNIT_ID", "unit", true),
        new("upgrade_guardian", "CARD_ID", "card", true),
        new("upgrade_guardian", "UNIT_ID", "unit", true),
        new("summon", "UNIT_ID", "unit", true),
        new("summon", "FORMATION_ID", "formation"),
        .. Enumerable.Range(1, 12).Select(static n => new Reference("slot_layout", $"SLOT_{n:D2}", "slot_info")),
        new("slot_info", "SLOT_LAYOUT_ID", "slot_layout"),
        new("sacrifice", "SKILL_ID", "skill", true),
        new("skill_charge", "SKILL_ID", "skill", true),
        new("map", "MAIN_GUARDIAN_CARD_ID", "card", true),
        new("map", "SUB_GUARDIAN_CARD_ID", "card", true),
        new("tier_rank", "TIER_ID", "tier", true),
        new("tier", "PLANE_TYPE", "map", true, "PLANE_TYPE"),
        new("deck_default", "MAP_ID", "map", true),
        new("deck_default", "MAP_COLOR", "map", true, "MAP_COLOR"),
        new("ai_info_training", "MAP_COLOR", "map", true, "MAP_COLOR"),
        new("deck_default", "HR_ID", "card", true),
        .. Enumerable.Range(1, 7).Select(n => new Reference("deck_default", $"CARD_ID_{n}", "card", true)),
        new("ai_info_training", "HR_ID", "card", true),
        .. Enumerable.Range(1, 9).Select(n => new Reference("ai_info_training", $"CARD_{n}", "card", n <= 7)),
        new("ai_info_training", "HR_SKIN_ID", "card"),
        new("tutorial", "CLEARED_TUTORIAL", "tutorial"),
        new("tutorial", "SKIP_ORDER", "tutorial"),
        new("tutorial", "TUTORIAL_EVENT_PARAM", "tutorial_config_data"),
        new("tutorial_reward", "TUTORIAL_ID", "tutorial", true),
        new("tutorial_config_data", "RANK", "tier_rank"),
        new("tutorial_config_data", "TIER", "tier"),
        new("training", "CARD_ID", "card", true),
        new("training", "STAGE_ID", "training_config_data", true),
        // The decks, Heralds and maps of both players in the battles of tutorials and card trainings. A deck can have empty places.
        .. new[] { "tutorial_config_data", "training_config_data" }.SelectMany(table =>
            Enumerable
                .Range(1, 7)
                .SelectMany(n => new[] { "MY", "ENEMY" }.Select(side => new Reference(table, $"{side}_DECK_{n}", "card")))
                .Concat([
                    new(table, "MY_HR", "card", true),
                    new(table, "ENEMY_HR", "card", true),
                    new(table, "MY_MAP_ID", "map", true),
                    new(table, "ENEMY_MAP_ID", "map", true),
                ])
        ),
    ];

    /// <summary>
    /// The smallest and the largest value that is allowed in a column. WEEK in mode_timetable, for example, counts only to 4, so a row with
    /// 5 would never be used.
    /// </summary>
    public static readonly (string Table, string Column, double Least, double Most)[] Limits =
    [
        ("card", "COST", 0, 10),
        ("card", "DELAY", 0, 60),
        ("card", "RADIUS", 0, 10),
        ("card", "UNLOCK_RANK", 0, 100),
        ("unit", "MAX_HP", 1, 1_000_000),
        ("unit", "ATK", 0, 1_000_000),
        ("unit", "RADIUS", 0, 10),
        ("unit", "SIGHT", 0, 100),
        ("unit", "MOVESPEED", 0, 20),
        ("unit", "MASS", 0, 1_000_000),
        ("unit", "OVERLAP_RADIUS", 0, 10),
        ("unit", "LIFETIME", 0, 600),
        ("skill", "RANGE", -1, 100),
        ("skill", "COOLTIME", 0, 9999),
        ("skill", "FIRST_COOL_TIME", 0, 9999),
        ("skill", "TARGET_TYPE", 1, 10),
        ("skill", "TARGET_FACTION", 1, 4),
        ("skill", "AURA_DURATION", 0, 600_000),
        ("skill", "AURA_TICK", 0, 600_000),
        ("ability", "APPLY_RADIUS", 0, 100),
        ("ability", "APPLY_DEPTH", 0, 360),
        ("formation", "CREATE_DELAYTIME", 0, 60),
        ("formation", "INTERVAL", 0, 10),
        ("skill_charge", "CHARGE_TIME", 1, 600_000),
        ("summon", "FACTION", 1, 3),
        ("skill_condition", "OPERATOR1", 1, 5),
        ("ai_info_training", "HR_LEVEL", 1, 100),
        .. Enumerable.Range(1, 7).Select(n => ("ai_info_training", $"CARDLV_{n}", 1.0, 20.0)),
        ("ai_info_training", "AI_TYPE", 1, 2),
        ("shop_daily", "CARD_RARITY", 0, 3),
        ("random_box_info", "ITEM_DIVIDED_COUNT", 1, 10),
        ("random_box_composition", "COMMON_BONUS_RATIO", 0, 10_000),
        ("random_box_composition", "RARE_BONUS_RATIO", 0, 10_000),
        ("random_box_composition", "MYTHIC_BONUS_RATIO", 0, 10_000),
        ("pass_season", "id", 1, 13),
        ("pass_reward", "REWARD_TYPE", 1, 2),
        ("tier_rank", "RANK_COLOR_PRESET", 1, 4),
        ("event_calendar", "WEEK", 0, 5),
        ("t_push", "ID", 1, 5),
        ("deck_default", "SLOT_ID", 1, 5),
        ("loading_tip", "USER_TYPE", 1, 2),
        ("tier_title", "COLOR_PRESET", 1, 4),
        ("mode_config", "GAME_RULE", 1, 2),
        ("mode_config", "MODE_LOSE", 0, 3),
        ("mode_config", "DISPOSITION_ORDER", 1, 4),
        ("mode_timetable", "WEEK", 1, 4),
        ("mode_timetable", "FIRST_DAY", 1, 7),
        ("mode_timetable", "DAYS", 1, 7),
        ("team_mission", "MISSION_TYPE", 1, 3),
        ("house_player", "HOUR_FROM", 0, 23),
        ("house_player", "HOUR_TO", 1, 24),
        ("house_player", "EMOTICON_CHANCE", 0, 100),
    ];

    /// <summary>
    /// Most numbers are amounts and can't be negative. Changes and positions can, and <see cref="Limits"/> decides for the columns that it
    /// contains.
    /// </summary>
    public static bool MayBeNegative(string table, string column) =>
        column.StartsWith("VALUE", StringComparison.Ordinal)
        || column.EndsWith("_POINT", StringComparison.Ordinal)
        || column is "TXT_POSITION_Y" or "APPLY_PIVOTZ"
        || Limits.Any(limit => limit.Table == table && limit.Column == column);

    /// <summary>Settings that must not be missing, with their smallest and largest value.</summary>
    public static readonly (string Key, double Least, double Most)[] Settings =
    [
        ("BASIC_TIME", 10, 3600),
        ("MAX_MANA", 1, 10),
        ("MANA_REGEN", 1, 600_000),
        ("MAX_LEVEL", 1, 100),
        ("GAME_MODE", 1, 2),
        // windows have places for five decks of seven cards, tables and server support only decks of seven
        ("MAX_DECK_SLOT", 5, 5),
        ("DECK_MAXIMUM_SIZE", 7, 7),
    ];

    /// <summary>Settings that name a row of a table.</summary>
    public static readonly (string Key, string Target)[] SettingReferences =
    [
        ("SCALE_X", "json_curve"),
        ("SCALE_Y", "json_curve"),
        ("SCALE_Z", "json_curve"),
        ("TEAM_CREATE_RANK_LIMIT", "tier_rank"),
    ];

    /// <summary>Columns that name a picture, each with the column that names its atlas.</summary>
    public static readonly (string Table, string Atlas, string Picture)[] Pictures =
    [
        .. GoodsRules.Pictures,
        ("card", "CARD_ATLAS", "CARD_IMAGE"),
        ("skill", "IN_ATLAS", "IN_IMAGE"),
        ("map", "PREVIEW_ATLAS", "PREVIEW_IMAGE"),
    ];

    /// <summary>Columns that name a file, and the folder that contains these files.</summary>
    public static readonly (string Table, string Column, string Folder)[] Files =
    [
        .. GoodsRules.Files,
        ("card", "CARD_ICON", "art/ui/atlas/Ui_Common"),
        ("slot_info", "ICON", "art/ui/atlas/Ui_Common"),
        ("json_curve", "PATH", "curves"),
        ("tier", "BG", "art"),
        ("tier", "LOADING_BG", "art"),
        ("tutorial", "SCRIPT", "lessons"),
        ("tutorial", "CHECK_THUMNAIL", "art/ui/atlas/Ui_Common"),
        ("tutorial", "LOADING_BG", "art/ui/bg"),
        ("training_config_data", "SCRIPT", "lessons"),
        ("tutorial_config_data", "ENEMY_AI_BT", "trees"),
    ];

    /// <summary>Columns that hold a key of the string table.</summary>
    public static readonly (string Table, string Column)[] TextKeys =
    [
        .. GoodsRules.TextKeys,
        ("card", "CARD_NAME_ID"),
        ("card", "CARD_TOOLTIP"),
        ("card", "CARD_DESC"),
        ("card", "CARD_FLAVOR_TEXT"),
        ("unit", "UNIT_NAME"),
        ("map", "MAP_NAME"),
        ("map", "MAP_DESC"),
        ("slot_info", "TITLE_STRING"),
        ("slot_info", "VALUE_STRING"),
        ("skill", "SKILL_NAME"),
        ("skill", "HR_SKILL_NAME"),
        ("skill", "SKILL_DESC"),
        ("skill", "SKILL_TOOLTIP_DESC"),
        ("tutorial", "LOADING_DESC"),
        ("tutorial_script", "TEXT"),
        ("training", "TRAINING_NAME"),
        ("training", "TRAINING_TAB_NAME"),
        ("training", "TRAINING_GOAL_DESC"),
        ("training", "TRAINING_FAIL_DESC"),
        ("training", "TRAINING_START_TITLE"),
        ("training", "TRAINING_START_DESC"),
        ("training", "TRAINING_SUCCESS_END_DESC"),
        ("training", "TRAINING_FAIL_END_DESC"),
    ];
}
