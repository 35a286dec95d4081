extern alias home;
using System.IO;
using System.Reflection;
using K.Logic;
using RuneClash.ContentTool.Checks;

namespace RuneClash.Tests;

/// <summary>Each column and setting of the tables must be read somewhere, so that a change of it has an effect.</summary>
public sealed class ReadTablesTests
{
    /// <summary>
    /// These columns belong to the format of their tables, although this game doesn't use them. HABIT is only a note for readers of the
    /// table.
    /// </summary>
    private static readonly string[] Spare =
    [
        "charged_item INT_COUNT",
        "charged_item TYPE",
        "contentLock UNLOCK_CHECK_POINT",
        "deck_default MAP_ID",
        "emoticon GROUP",
        "house_player HABIT",
        "hr_mastery TOOLTIP",
        "hr_skin CARD_SKIN_DESC",
        "loading_tip ID",
        "loading_tip ROLLING_ABLE",
        "mode_config TIER",
        "pass_reward ID",
        "random_box_info PREFAB_NAME_3D",
        "selection_group LUMENPASS_BANNER",
        "selection_group NUM",
        "sticker ISDEFAULT",
        "summon SUMMON_ID",
        "t_event ID",
        "tier_rank BG_ATLAS",
        "tier_rank BG_IMAGE",
        "training TRAINING_NAME",
        "training TRAINING_TAB_NAME",
        "tutorial PATCH_STEP",
        "tutorial USE_CONTAINER",
        "tutorial_config_data UI_DRAW_POPUP_ID",
        "tutorial_config_data UI_LOSE_POPUP_ID",
        "tutorial_config_data UI_VICTORY_POPUP_ID",
        "unit COLOR_TYPE",
        "upgrade REQ_COUNT",
    ];

    [Fact]
    public void Each_column_of_the_tables_is_used()
    {
        HashSet<string> read =
        [
            // One type of each assembly of the game that reads tables. The content tool doesn't count.
            .. new[] { typeof(DB), typeof(RewardTables), typeof(GUIWindowBase), typeof(home::RuneClash.HomeServer.HomeServer) }
                .SelectMany(static part => part.Assembly.GetTypes())
                .SelectMany(WindowBordersTests.MethodsOf)
                .SelectMany(static method => WindowBordersTests.FieldsUsedBy(method, isRead: true))
                .Select(NameOf),
        ];
        // In these tables each line is a setting, and begins with its name.
        IEnumerable<(string Table, string Name, Type Row)> settings = new (string Table, Type Row)[]
        {
            ("game_config", typeof(GameConfigData)),
            ("outgame_config", typeof(OutGameConfig)),
            ("server_config", typeof(K.HTTP.Config)),
        }.SelectMany(static config => LinesOf(config.Table).Skip(1).Select(line => (config.Table, line.Split(',')[0], config.Row)));
        IEnumerable<(string Table, string Name, Type Row)> columns = TableRules.Rows.SelectMany(static table =>
            LinesOf(table.Key)[0].Split(',').Select(column => (table.Key, column, table.Value))
        );

        // Some columns have a property instead of a field. They can't be checked here.
        Assert.Equal(
            Spare,
            settings
                .Concat(columns)
                .Where(one => one.Row.GetField(one.Name) is { } field && !read.Contains(NameOf(field)))
                .Select(static one => $"{one.Table} {one.Name}")
                .Order(StringComparer.Ordinal)
        );
    }

    private static string[] LinesOf(string table) => File.ReadAllLines(Path.Combine(Repository.Find("content")!, "tables", $"{table}.csv"));

    /// <summary>Fields are compared by name, because reflection returns different objects for an inherited field.</summary>
    private static string NameOf(FieldInfo field) => $"{field.DeclaringType!.FullName}.{field.Name}";
}
