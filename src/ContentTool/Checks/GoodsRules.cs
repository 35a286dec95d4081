/*
 * Describes, as plain data, what valid tables look like: which class, key, pictures, files and
 * texts belong to a table, and how its cells depend on other tables. `GoodsCheck` walks lists such
 * as `Rewards`, `Shapes`, `Settings` and `Twins` and turns each mismatch into a finding. Tables
 * and columns are named by strings that the compiler can't compare with the tables, so renaming a
 * column means searching all the lists here. A new table usually needs entries in several of them.
 * The order of entries matters in `Shapes`, where the first match wins.
 */
using K.HTTP;
using RuneClash.Accounts;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Rules for the tables around the battle: goods, ranks, shops and rewards. <see cref="TableRules"/> adds the lists without a comment to
/// its own lists of the same names, and explains them there.
/// </summary>
internal static class GoodsRules
{
    /// <summary>
    /// Maps the name of a table to the class that describes its rows. One class can serve two
    /// tables: `item` and `item_display` share `ItemProperty`, and the two tables of tips share
    /// `GameTipProperty`. Tables in which each row is a setting belong in `Settings` instead,
    /// because there one class describes the whole table and not a row. Names are compared exactly,
    /// with their capital letters, so `contentLock` and `archieve_os` must stay as the tables are
    /// called. If a name is entered twice, the later entry silently replaces the earlier one,
    /// because this form of initializer assigns and doesn't add.
    /// </summary>
    public static readonly Dictionary<string, Type> Rows = new()
    {
        ["item"] = typeof(ItemProperty),
        ["item_display"] = typeof(ItemProperty),
        ["charged_item"] = typeof(ChargedItemProperty),
        ["accumulate_item"] = typeof(TeamShopCoinProperty),
        ["reward_sort"] = typeof(RewardSortProperty),
        ["color_sort"] = typeof(ColorSortProperty),
        ["card_upgrade_cost"] = typeof(CardUpgradeCost),
        ["card_rarity_info"] = typeof(CardRarityInfoProperty),
        ["card_trade"] = typeof(CardTradeProperty),
        ["card_portrait"] = typeof(CardPortraitProperty),
        ["tier_title"] = typeof(TierTitleProperty),
        ["rank_point_reward"] = typeof(RankPointRewardProperty),
        ["rank_reward"] = typeof(RankRewardProperty),
        ["team_rank_limit"] = typeof(TeamRankLimitProperty),
        ["random_box_info"] = typeof(RandomBoxInfoProperty),
        ["random_box_composition"] = typeof(RandomBoxCompositionProperty),
        ["selection"] = typeof(SelectTicketProperty),
        ["selection_group"] = typeof(SelectTicketRewardGroupProperty),
        ["player_icon"] = typeof(PlayerIconProperty),
        ["emoticon"] = typeof(EmoticonProperty),
        ["sticker"] = typeof(StickerProperty),
        ["hr_scheduler"] = typeof(HrSchedulerProperty),
        ["hr_skin"] = typeof(HRSkinProperty),
        ["hr_mastery"] = typeof(HRMasteryProperty),
        ["contentLock"] = typeof(ContentLockProperty),
        ["quest"] = typeof(QuestProperty),
        ["pass_reward"] = typeof(PassRewardProperty),
        ["pass_info_detail"] = typeof(PassInfoDetailProperty),
        ["pass_banner_info"] = typeof(PassBannerInfoProperty),
        ["mode_config"] = typeof(ModeConfigProperty),
        ["mode_reward"] = typeof(ModeRewardProperty),
        ["team_mission"] = typeof(TeamMissionProperty),
        ["team_mission_tier"] = typeof(TeamMissionTierProperty),
        ["country"] = typeof(CountryProperty),
        ["loading_tip"] = typeof(LoadingTipProperty),
        ["gametip"] = typeof(GameTipProperty),
        ["gametip_for_win"] = typeof(GameTipProperty),
        ["t_event"] = typeof(TEventProperty),
        ["t_push"] = typeof(TPushProperty),
        ["local_push"] = typeof(LocalPushProperty),
        ["archieve_os"] = typeof(AchievementProperty),

        // tables mainly for the server; the classes of some are also sent to the client
        ["battle_reward"] = typeof(BattleRewardProperty),
        ["attendance"] = typeof(AttendanceProperty),
        ["match_reward"] = typeof(MatchRewardData),
        ["pass_season"] = typeof(LumenPassSchedule),
        ["shop_package"] = typeof(ShopPackageList),
        ["shop_package_item"] = typeof(ShopPackageItemProperty),
        ["shop_daily"] = typeof(ShopDailyProperty),
        ["letter"] = typeof(LetterProperty),
        ["coupon"] = typeof(CouponProperty),
        ["tutorial_reward"] = typeof(TutorialRewardProperty),
        ["event_calendar"] = typeof(EventCalendarProperty),
        ["mode_timetable"] = typeof(ModeTimetableProperty),
        ["house_player"] = typeof(HousePlayerProperty),
    };

    /// <summary>
    /// Names the columns that tell the rows of a table apart. Where one column repeats, several are
    /// needed together: in `attendance` the type of a calendar occurs once for each of its days, so
    /// type 2 with day 1 and type 2 with day 2 are different rows. `random_box_composition` has a
    /// number of its own as key, because a box has a row for each rank and BOX_GROUP_ID repeats.
    /// Some tables in `Rows`, such as `reward_sort` and `shop_package_item`, have no entry here.
    /// `CheckPasses` looks up `pass_reward` by a group id alone, and GROUP_ID stands first in its
    /// key.
    /// </summary>
    public static readonly Dictionary<string, string[]> Keys = new()
    {
        ["item"] = ["ITEM_CODE"],
        ["item_display"] = ["ITEM_CODE"],
        ["charged_item"] = ["ID"],
        ["accumulate_item"] = ["ID"],
        ["color_sort"] = ["COLOR"],
        ["card_upgrade_cost"] = ["RARITY", "LEVEL"],
        ["card_rarity_info"] = ["RARITY"],
        ["card_trade"] = ["ID"],
        ["card_portrait"] = ["CARD_ID"],
        ["tier_title"] = ["UNLOCK_RANK_POINT"],
        ["rank_point_reward"] = ["ID"],
        ["rank_reward"] = ["NUM"],
        ["team_rank_limit"] = ["ID"],
        ["random_box_info"] = ["BOX_GROUP_ID"],
        ["random_box_composition"] = ["NUM"],
        ["selection"] = ["GROUP_ID"],
        ["selection_group"] = ["NUM"],
        ["player_icon"] = ["ID"],
        ["emoticon"] = ["ID"],
        ["sticker"] = ["ID"],
        ["hr_scheduler"] = ["HR_CARD_ID"],
        ["hr_skin"] = ["SKIN_ID"],
        ["hr_mastery"] = ["GRADE"],
        ["contentLock"] = ["ID"],
        ["quest"] = ["ID"],
        ["pass_reward"] = ["GROUP_ID", "REWARD_TYPE", "POINT"],
        ["mode_config"] = ["EVENT_ID"],
        ["mode_reward"] = ["NUM"],
        ["team_mission"] = ["TEAM_MISSION_ID"],
        ["team_mission_tier"] = ["NUM"],
        ["country"] = ["ID"],
        ["gametip"] = ["ID"],
        ["gametip_for_win"] = ["ID"],
        ["t_event"] = ["EVENT_TYPE"],
        ["t_push"] = ["ID"],
        ["local_push"] = ["ID"],
        ["battle_reward"] = ["RANK"],
        ["attendance"] = ["ATTENDANCE_TYPE", "DAY"],
        ["match_reward"] = ["id"],
        ["pass_season"] = ["id"],
        ["shop_package"] = ["id"],
        ["shop_daily"] = ["SLOT_NO"],
        ["letter"] = ["ID"],
        ["coupon"] = ["ID"],
        ["tutorial_reward"] = ["ID"],
        ["event_calendar"] = ["ID"],
        ["mode_timetable"] = ["ID"],
        ["house_player"] = ["ID"],
    };

    /// <summary>
    /// Lists the cells that name a row of another table. The last argument gives the column to
    /// search if it isn't the key: LUMENPASS_GROUP_ID 4 needs a season whose rewardGroupId is 4,
    /// not the season with id 4. RANK of `random_box_composition` is entered without `true`,
    /// because `CheckBoxes` demands a row with rank 0 for each box. `CheckPasses` counts on the
    /// entry for rewardGroupId and stays silent about seasons without a pass. Ids of rewards are
    /// not listed, since their table depends on the type in another column, which `CheckRewards`
    /// handles. A table can also refer to itself, as relayChart does.
    /// </summary>
    public static readonly Reference[] References =
    [
        // `true`: each cell must name a row of the other table. Without it, a cell can also be 0.
        new("card_rarity_info", "COIN_ID", "accumulate_item"),
        new("card_portrait", "CARD_ID", "card", true),
        new("hr_scheduler", "HR_CARD_ID", "card", true),
        new("team_rank_limit", "VALUE", "tier_rank"),
        new("battle_reward", "RANK", "tier_rank", true),
        new("random_box_composition", "BOX_GROUP_ID", "random_box_info", true),
        new("match_reward", "boxGroupId", "random_box_info", true),
        new("selection_group", "GROUP_ID", "selection", true),
        new("gametip_for_win", "HR_ID", "card", true),
        new("contentLock", "RANK", "tier_rank"),
        new("contentLock", "HR_ID", "card"),
        new("mode_config", "RANK", "tier_rank", true),
        new("mode_config", "SHOP_ID", "shop_package"),
        new("mode_config", "MODE_REWARD_TABLE_REWARD_ID", "mode_reward", true, "REWARD_ID"),
        new("team_mission", "TEAM_MISSION_TIER_TABLE_GROUP_ID", "team_mission_tier", true, "GROUP_ID"),
        new("pass_season", "rewardGroupId", "pass_reward", true),
        new("pass_season", "upgradeShopId", "shop_package", true),
        new("pass_season", "pointShopId", "shop_package", true),
        new("pass_season", "bonusMatchReward", "random_box_info", true),
        new("pass_season", "teamBonusItemId", "item", true),
        new("hr_skin", "TAKEABLE_SEASON", "pass_season"),
        new("hr_skin", "CARD_BASE_ID", "card", true),
        new("hr_skin", "REPLACE_CARD_ID", "card_portrait", true),
        new("tier_title", "REWARD_VALUE", "player_icon", true),
        new("hr_scheduler", "RANK_CONDITION", "tier_rank"),
        new("hr_scheduler", "LUMENPASS_GROUP_ID", "pass_season", TargetColumn: "rewardGroupId"),
        new("shop_package", "priceItemTableItemCode", "item"),
        new("shop_package", "rankCondition", "tier_rank"),
        new("shop_package_item", "SHOP_ID", "shop_package", true),
        new("shop_daily", "SHOP_ID", "shop_package", true),
        new("shop_package", "relayChart", "shop_package"),
        new("event_calendar", "EVENT_TYPE", "t_event"),
        new("event_calendar", "ATTENDANCE_ID", "attendance", TargetColumn: "ATTENDANCE_TYPE"),
        new("event_calendar", "SHOP_ID", "shop_package"),
        new("mode_timetable", "EVENT_ID", "mode_config", true),
        new("house_player", "HR_ID", "card", true),
        new("house_player", "ICON_ID", "player_icon", true),
        new("house_player", "EMOTICON_WIN", "emoticon"),
        new("house_player", "EMOTICON_LOSE", "emoticon"),
        new("random_box_composition", "RANK", "tier_rank"),
        new("emoticon", "LUMENPASS_GROUP_ID", "pass_season", TargetColumn: "rewardGroupId"),
        new("player_icon", "LUMENPASS_GROUP_ID", "pass_season", TargetColumn: "rewardGroupId"),
    ];

    /// <summary>
    /// Names two columns for each picture: one with the folder of the picture and one with its
    /// name. Both are read from the same row, as in `CheckBoxes`, where ATLAS "box" and IMAGE
    /// "gold" mean the picture gold in art/ui/atlas/box. Several pictures can share one folder
    /// column, as ICON and FRAME of `hr_mastery` do, while `tier_rank` has a second one for its
    /// background. `CheckBoxes` relies on the entry for IMAGE of `random_box_info`, because it
    /// looks for the open box only if the closed one was found. Pictures named by settings have
    /// their folder in another row, so they are in `SettingPictures`.
    /// </summary>
    public static readonly (string Table, string Atlas, string Picture)[] Pictures =
    [
        ("item", "ITEM_ATLAS", "ITEM_IMAGE"),
        ("item_display", "ITEM_ATLAS", "ITEM_IMAGE"),
        ("charged_item", "ATLAS", "IMAGE"),
        ("accumulate_item", "ATLAS", "IMAGE"),
        ("color_sort", "COLOR_ATLAS", "COLOR_ICON"),
        ("tier", "MATCH_POINT_ATLAS", "MATCH_POINT_ICON"),
        ("tier_rank", "ATLAS", "IMAGE"),
        ("tier_rank", "BG_ATLAS", "BG_IMAGE"),
        ("tier_title", "ATLAS", "TITLE_FRAME"),
        ("tier_title", "ATLAS", "TITLE_FRAME_SUB"),
        ("team_rank_limit", "ATLAS", "RESOURCE_NAME"),
        ("random_box_info", "ATLAS", "IMAGE"),
        ("random_box_info", "LOBBY_ATLAS", "LOBBY_IMAGE"),
        ("selection", "ATLAS", "IMAGE"),
        ("player_icon", "ATLAS", "IMAGE"),
        ("emoticon", "ATLAS", "IMAGE"),
        ("sticker", "ATLAS", "STICKER"),
        ("hr_mastery", "ATLAS", "ICON"),
        ("hr_mastery", "ATLAS", "FRAME"),
        ("quest", "ATLAS", "IMAGE"),
        ("quest", "REWARD_ATLAS", "REWARD_IMAGE"),
        ("card_portrait", "SLOT_ATLAS", "SLOT_SPRITE"),
        ("card_portrait", "TRAINING_ATLAS", "TRAINING_SPRITE"),
        ("card_portrait", "REPLAY_ATLAS", "REPLAY_PREFAB"),
        ("pass_info_detail", "ATLAS", "IMAGE"),
        ("mode_reward", "BONUS_IMAGE_ATLAS", "BONUS_IMAGE"),
        ("mode_reward", "REPEAT_BONUS_IMAGE_ATLAS", "REPEAT_BONUS_IMAGE"),
        ("shop_package", "atlas", "image"),
        ("t_event", "ATLAS", "ICON"),
    ];

    /// <summary>
    /// Names columns whose cells name a file, with the folder to search. Unlike in `Pictures`, the
    /// folder is fixed here and doesn't come from the row, so a BANNER_TEXTURE is looked for in
    /// art/ui/bg whichever pass it belongs to. Moving such files to another folder therefore means
    /// changing the entry here as well. Columns can share a folder, as the left and right loading
    /// pictures do. The names of the columns must match the head of the table letter for letter:
    /// correcting the spelling of TIER_FX_FROUNT here alone would leave the entry without its
    /// column.
    /// </summary>
    public static readonly (string Table, string Column, string Folder)[] Files =
    [
        ("card_portrait", "LOBBY_PREFAB", "layouts/ui/lobby/deck"),
        ("card_portrait", "LOADING_HR_LEFT", "art/ui/bg/Loading_HR"),
        ("card_portrait", "LOADING_HR_RIGHT", "art/ui/bg/Loading_HR"),
        ("emoticon", "EMOTICON_PREFAB", "layouts/ui/Emoticon"),
        ("pass_banner_info", "BANNER_TEXTURE", "art/ui/bg"),
        ("mode_config", "MODE_BG_IMAGE", "art"),
        ("rank_reward", "TIER_FX_FROUNT", "layouts/fx/ui_layer_fx/lobby/tier_fx"),
        ("rank_reward", "TIER_FX_BACK", "layouts/fx/ui_layer_fx/lobby/tier_fx"),
    ];

    /// <summary>
    /// Names columns whose cells hold the key of a text and not the text itself. This goes by
    /// content and not by name: PUSH_MSG_ID is listed although it sounds like a number. CONDITION
    /// of `player_icon` has a second use, because `CheckNeededRows` searches it for the value that
    /// marks the pictures of new players. Keys that are put together from a cell and fixed words
    /// don't belong here. If a number ends the key, the column goes into `NumberedTexts`, where
    /// letter 5 needs TXT_MAIL_TITLE_5. TIP_LINK stands in the middle of its key, so
    /// `CheckTipLinks` builds that itself.
    /// </summary>
    public static readonly (string Table, string Column)[] TextKeys =
    [
        ("item", "ITEM_NAME"),
        ("item", "DESC"),
        ("item_display", "ITEM_NAME"),
        ("item_display", "DESC"),
        ("charged_item", "NAME"),
        ("charged_item", "DESC"),
        ("accumulate_item", "NAME"),
        ("accumulate_item", "DESC"),
        ("tier_rank", "RANK_NAME"),
        ("tier_title", "NAME"),
        ("team_rank_limit", "NAME"),
        ("random_box_info", "NAME"),
        ("random_box_info", "DESC"),
        ("selection", "NAME"),
        ("selection", "DESC"),
        ("player_icon", "NAME"),
        ("player_icon", "CONDITION"),
        ("player_icon", "DESC"),
        ("emoticon", "NAME"),
        ("emoticon", "DESC"),
        ("emoticon", "ACQUISITION"),
        ("emoticon", "ACQUISITION_POPUP"),
        ("hr_mastery", "NAME"),
        ("hr_mastery", "TOOLTIP"),
        ("hr_mastery", "DESC"),
        ("contentLock", "WARNING_TEXT"),
        ("quest", "NAME"),
        ("quest", "DESC"),
        ("card_portrait", "HR_NAME"),
        ("pass_info_detail", "TITLE"),
        ("pass_info_detail", "DESC"),
        ("mode_config", "MODE_TITLE"),
        ("mode_config", "MODE_EXPLANATION"),
        ("mode_config", "MODE_POPUP_REWARD"),
        ("mode_config", "MODE_POPUP_DESC"),
        ("mode_config", "MODE_POPUP_LEVEL"),
        ("team_mission", "MISSION_TITLE"),
        ("team_mission", "MISSION_DESC"),
        ("country", "COUNTRY_NAME"),
        ("gametip", "TIP_TEXT"),
        ("gametip_for_win", "TIP_TEXT"),
        ("t_event", "EVENT_NAME"),
        ("t_event", "EVENT_DESC"),
        ("t_push", "PUSH_TEXT"),
        ("local_push", "PUSH_MSG_ID"),
        ("shop_package", "name"),
        ("shop_package", "desc"),
        ("hr_skin", "CARD_SKIN_DESC"),
        ("hr_skin", "SKIN_PREFIX"),
        ("rank_point_reward", "REWARD_DESC"),
    ];

    /// <summary>Columns with a number that is the end of a text key, and the beginning of that key.</summary>
    public static readonly (string Table, string Column, string Key)[] NumberedTexts =
    [
        ("letter", "ID", "TXT_MAIL_TITLE_"),
        ("letter", "ID", "TXT_MAIL_DESC_"),
        ("pass_season", "rewardGroupId", "TXT_LUMENPASS_SEASON_NAME_"),
    ];

    /// <summary>Columns that are read as numbers but hold values of an enum.</summary>
    public static readonly Dictionary<(string Table, string Column), Type> Meanings = new()
    {
        [("rank_point_reward", "REWARD_TYPE")] = typeof(REWARD_TYPE),
        [("pass_banner_info", "BANNER_TYPE")] = typeof(Lobby.LumenPassBannerEnum),
        [("t_event", "EVENT_TYPE")] = typeof(Accounts.UserData.EventEnum),
        [("t_push", "PUSH_TYPE")] = typeof(Accounts.ServerNoticeEnum),
        [("local_push", "ID")] = typeof(Accounts.LocalPush.PushIds),
    };

    /// <summary>Tables with rewards. Three columns with the same beginning describe a reward: its type, its id and its count.</summary>
    public static readonly (string Table, string Prefix)[] Rewards =
    [
        ("card_trade", "REWARD_"),
        ("rank_point_reward", "REWARD_"),
        ("rank_reward", "REWARD_"),
        ("selection", "OVERLAP_REWARD_"),
        ("selection_group", "REWARD_"),
        ("pass_reward", "FREE_REWARD_"),
        ("pass_reward", "LUMEN_REWARD_"),
        ("pass_reward", "BONUS_REWARD_"),
        ("mode_reward", "BASE_REWARD_"),
        ("mode_reward", "ADDITION_REWARD_"),
        ("mode_reward", "ADDITION_REPEAT_REWARD_"),
        ("team_mission_tier", "REWARD_"),
        ("attendance", "REWARD_"),
        ("shop_package_item", "REWARD_"),
        ("shop_package", "reward"),
        ("letter", "REWARD_"),
        ("tutorial_reward", "REWARD_"),
        ("coupon", "REWARD_"),
        ("training", "REWARD_"),
    ];

    /// <summary>The tables that contain the rewards of each type. The server can't give rewards of other types.</summary>
    public static readonly Dictionary<REWARD_TYPE, string[]> RewardTables = new()
    {
        [REWARD_TYPE.ITEM] = ["item"],
        [REWARD_TYPE.CARD] = ["card"],
        [REWARD_TYPE.CHARGED_ITEM] = ["charged_item"],
        [REWARD_TYPE.EMOTICON] = ["emoticon"],
        [REWARD_TYPE.PLAYER_ICON] = ["player_icon"],
        [REWARD_TYPE.SKIN] = ["hr_skin"],
        [REWARD_TYPE.EXCHANGE_TICKET] = ["accumulate_item"],
        [REWARD_TYPE.RANDOM_BOX] = ["random_box_info"],
        [REWARD_TYPE.PACKAGE] = ["shop_package"],
        [REWARD_TYPE.SELECT_TICKET] = ["selection"],
    };

    /// <summary>Rows that the game and its server look up by their ids.</summary>
    public static readonly (string Table, int Id)[] Needed =
    [
        ("charged_item", UserData.ResetCoinId),
        ("charged_item", UserData.ReplayShareId),
        ("charged_item", UserData.DailyQuestId),
        ("charged_item", UserData.CardDonationId),
    ];

    /// <summary>Columns with texts that must match a pattern, and the message if they don't.</summary>
    public static readonly (string Table, string Column, string Shape, string Message)[] Words =
    [
        ("coupon", "CODE", "^[0-9A-Z]+$", "must consist of capital letters and digits"),
        (
            "random_box_info",
            "PREFAB_NAME_2D",
            "^(RewardBox_Arena_0[1-4])?$",
            "there is no sound for such a box; choose one of RewardBox_Arena_01 to RewardBox_Arena_04"
        ),
    ];

    /// <summary>Tables besides <c>game_config</c> in which each row is a setting, and the class that they are read into.</summary>
    public static readonly Dictionary<string, Type> Settings = new()
    {
        ["outgame_config"] = typeof(Lobby.OutGameConfig),
        ["server_config"] = typeof(Config),
    };

    /// <summary>
    /// Builds the pattern for one unit type and one animation joined by an underscore, such as
    /// TOWER_Idle. The names come from the enums, so a new member is accepted without a change
    /// here. They need no escaping, because C# names contain no characters that are special in a
    /// pattern. `Shapes` repeats the pattern with semicolons between: an empty text and
    /// "TOWER_Idle;TOWER_Idle" pass, but "TOWER_Idle;" doesn't. This is a property on purpose of
    /// order: static fields are filled from top to bottom, and a field placed below `Shapes` would
    /// still be null when `Shapes` reads it.
    /// </summary>
    private static string Series =>
        $"({string.Join('|', Enum.GetNames<enumUnitType>())})_({string.Join('|', Enum.GetNames<enumUnitAni>())})";

    /// <summary>
    /// Settings with a text that must match a pattern, by the beginning and end of their names. The game goes on with a wrong text: it uses
    /// black or 0, shows the text itself, or ignores it.
    /// </summary>
    public static readonly (string Start, string End, string Shape, string Example)[] Shapes =
    [
        ("FIRE_OFFSET_", "", @"^-?[\d.]+_-?[\d.]+_-?[\d.]+$", "0_12_18"),
        ("SKILL_GUIDE_", "_COLOR", @"^[\d.]+(_[\d.]+){3}$", "255_0_0_90"),
        ("", "_TEXT_COLOR", "^[0-9A-Fa-f]{6}$", "14666A"),
        ("USE_SERIES_ACTION_CONDITION", "", $"^({Series}(;{Series})*)?$", "TOWER_Idle"),
        ("", "_VALUE_COLOR", @"^\[([0-9A-Fa-f]{6}|-)\]$", "[14666a]"),
        ("NOT_ENOUGH", "_COLOR", @"^\[([0-9A-Fa-f]{6}|-)\]$", "[14666a]"),
    ];

    /// <summary>Settings that name a picture, each with the setting that names its folder.</summary>
    public static readonly (string Atlas, string Picture)[] SettingPictures =
    [
        ("RANKING_ATLAS", "RANKING_ICON"),
        .. new[] { "GEM", "GOLD" }.SelectMany(static goods =>
            new[] { "", "_1", "_2", "_3" }.Select(heap => ("REWARD_COMPARISON_ICON_ATLAS", $"REWARD_{goods}_IMAGE_COMPARISON_ICON{heap}"))
        ),
    ];

    /// <summary>
    /// Limits that the game and its server read from different tables. If they differed, the game could offer what the server refuses.
    /// </summary>
    public static readonly (string Table, string Key, string OtherTable, string OtherKey)[] Twins =
    [
        ("game_config", "MAXIMUM_FRIENDS_COUNT", "server_config", "friends_count_max"),
        ("outgame_config", "CARD_LEVELUP_LIMITED", "server_config", "card_levelup_limited"),
        ("outgame_config", "LEVEL_UP_LIMITED_TOAST", "server_config", "card_levelup_limited"),
    ];
}
