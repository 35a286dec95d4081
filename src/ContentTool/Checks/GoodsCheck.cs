/*
 * Looks for values in the tables of goods, ranks, shops, events and passes that clash with other
 * rows, other tables, pictures or texts. `Run` starts the checks one after another: some walk a
 * list in `GoodsRules`, while others hold a rule for particular tables in their own code. Nothing
 * is returned. Faults go to `check`, through `AddCell` if a row is at fault and through `Add` if a
 * needed row is missing and there is no line to name. Several checks stay silent where TableCheck
 * or another check here reports the same mistake, so one slip doesn't produce a string of
 * findings.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Gantry;
using K.Shop;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks the tables of goods, rewards and shops. For example, rewards must exist, and each rank must need more points than the one before.
/// </summary>
internal sealed class GoodsCheck(ContentCheck check)
{
    /// <summary>Any year without a 29 February.</summary>
    private const int CommonYear = 2001;

    /// <summary>
    /// This is 24 × 60 × 60. `CheckPassInterval` compares a setting with it and also prints it in
    /// the message.
    /// </summary>
    private const int SecondsADay = 86400;

    /// <summary>
    /// The checks pass no results to each other, but some rely on findings made elsewhere. For
    /// example, `CheckTicketsOfPasses` skips tickets whose choice doesn't exist, because
    /// `CheckRewards` reports those. Taking a check out of this list can therefore hide faults that
    /// another one passes over.
    /// </summary>
    public void Run()
    {
        foreach ((string table, System.Type record) in GoodsRules.Settings)
            CheckSettings(table, record);
        // The two values are compared as text, so 40 and 040 would count as different. If either
        // setting has no row, the pair is skipped. With 50 in `game_config` and 40 in
        // `server_config`, the finding is placed in `game_config` and asks for 40.
        foreach ((string table, string key, string otherTable, string otherKey) in GoodsRules.Twins)
            if (Setting(table, key) is { } own && Setting(otherTable, otherKey) is { } other && own["VALUE"] != other["VALUE"])
                check.AddCell(table, own, "VALUE", $"{key} must be {other["VALUE"]}, as {otherKey} is in {otherTable}");
        foreach ((string table, string prefix) in GoodsRules.Rewards)
            CheckRewards(table, prefix);
        CheckShapes();
        CheckSettingPictures();
        CheckTipLinks();
        CheckPassInterval();
        CheckHeraldDays();
        CheckNeededRows();
        CheckWords();
        // The numbers in the column must rise from row to row within a group. The last argument returns the group of a row.
        CheckRising("rank_point_reward", "RANK_POINT", static _ => 0);
        // Group 3 with type 2 becomes 302, so each type of step in a pass is counted on its own.
        // This keeps the groups apart as long as REWARD_TYPE stays between 0 and 99: type 102 of
        // group 2 would also give 302.
        CheckRising("pass_reward", "POINT", static row => (row.Int("GROUP_ID") * 100) + row.Int("REWARD_TYPE"));
        CheckRising("match_reward", "point", static _ => 0);
        CheckRising("hr_mastery", "EXP", static _ => 0);
        CheckRising("tier_rank", "REQ_POINT", static _ => 0);
        CheckRising("rank_reward", "RANK_VALUE", static row => row.Int("RANK_TYPE"));
        CheckRising("team_mission_tier", "MISSION_POINT", static row => row.Int("GROUP_ID"));
        CheckRanks();
        CheckBoxes();
        CheckProducts();
        CheckModes();
        CheckFeasts();
        CheckCalendars();
        CheckPasses();
    }

    /// <summary>
    /// Returns the first row with this key, or null if there is none. Callers test the result with
    /// a pattern, so that a setting left out of the table is passed over instead of reported.
    /// </summary>
    private Sheet.Row? Setting(string table, string key) => check.Tables[table].Rows.FirstOrDefault(row => row["KEY"] == key);

    /// <summary>
    /// The members of `record` are the settings that may occur, and the type of each member decides
    /// which values are valid. An unknown key gets no check of its value, because there is no
    /// member to take a type from.
    /// </summary>
    private void CheckSettings(string table, System.Type record)
    {
        Dictionary<string, RowMember> settings = RowMember.Of(record);
        foreach (Sheet.Row row in check.Tables[table].Rows)
        {
            if (!settings.TryGetValue(row["KEY"], out RowMember? setting))
                check.AddCell(table, row, "KEY", "there is no such setting" + Nearest.Hint(row["KEY"], settings.Keys));
            else if (CellRule.FaultOf(row["VALUE"], setting.CellType) is { } fault)
                check.AddCell(table, row, "VALUE", $"{row["KEY"]} {fault}");
        }
    }

    /// <summary>Checks the settings whose text must match a pattern, such as colors.</summary>
    private void CheckShapes()
    {
        // `GoodsRules.Settings` leaves out `game_config`, so it is added here. Without it, the
        // shapes of its settings would go unchecked.
        foreach (string table in (string[])["game_config", .. GoodsRules.Settings.Keys])
        foreach (Sheet.Row row in check.Tables[table].Rows)
        {
            // The first shape that fits the name wins, so the order of `GoodsRules.Shapes`
            // matters. A name that begins with SKILL_GUIDE_ and ends in _TEXT_COLOR gets the shape
            // with four numbers, not the six hex digits of the later entry.
            string key = row["KEY"];
            // `pattern` is null if none belongs to this setting
            (_, _, string? pattern, string example) = GoodsRules.Shapes.FirstOrDefault(shape =>
                key.StartsWith(shape.Start, StringComparison.Ordinal) && key.EndsWith(shape.End, StringComparison.Ordinal)
            );
            if (pattern != null && !Regex.IsMatch(row["VALUE"], pattern))
                check.AddCell(table, row, "VALUE", $"{key} must look like {example}");
        }
    }

    /// <summary>
    /// Checks pictures that are named by settings. The picture and its folder are in two different
    /// rows of `outgame_config`. Each atlas name in `GoodsRules.SettingPictures` must also be a
    /// public field of `OutGameConfig`, because reflection reads the default from there when the
    /// table has no row for it.
    /// </summary>
    private void CheckSettingPictures()
    {
        foreach ((string atlas, string picture) in GoodsRules.SettingPictures)
        {
            // if the table doesn't name a folder, the game uses its default
            string folder =
                "art/ui/atlas/"
                + (
                    Setting("outgame_config", atlas)?["VALUE"]
                    ?? typeof(Lobby.OutGameConfig).GetField(atlas)!.GetValue(new Lobby.OutGameConfig())
                );
            // The part with `is var` matches whatever it gets. It is there to give the list a name
            // for the hint below, and to read the folder only when the table has a row for the
            // picture.
            if (
                Setting("outgame_config", picture) is { } row
                && check.NamesIn(folder, "*.*") is var pictures
                && !pictures.Contains(row["VALUE"])
            )
                check.AddCell(
                    "outgame_config",
                    row,
                    "VALUE",
                    $"there is no such picture in {folder}" + Nearest.Hint(row["VALUE"], pictures)
                );
        }
    }

    /// <summary>
    /// A page of the guide counts as present if its text exists: the link DECK needs the text key
    /// PLATFORM_GUIDE_DECK_TEXT. An empty TIP_LINK means that the tip has no link.
    /// </summary>
    private void CheckTipLinks()
    {
        foreach (string table in (string[])["gametip", "gametip_for_win"])
        foreach (
            Sheet.Row tip in check
                .Tables[table]
                .Rows.Where(tip => tip["TIP_LINK"].Length > 0 && !check.Texts.All.ContainsKey($"PLATFORM_GUIDE_{tip["TIP_LINK"]}_TEXT"))
        )
            check.AddCell(table, tip, "TIP_LINK", "the guide has no such page");
    }

    private void CheckPassInterval()
    {
        if (Setting("server_config", "pass_daily_interval") is { } interval && interval.Int("VALUE") != SecondsADay)
            check.AddCell(
                "server_config",
                interval,
                "VALUE",
                $"pass_daily_interval must be {SecondsADay}: the server always starts new quests and points after a day, and players "
                    + "would be shown another time"
            );
    }

    private void CheckHeraldDays()
    {
        // A row with a time stamp other than 0 passes whatever its START_DATE holds. Otherwise the
        // date must be readable, and an empty one is not. The invariant culture makes the result
        // the same on computers with different regional settings.
        foreach (
            Sheet.Row herald in check
                .Tables["hr_scheduler"]
                .Rows.Where(static row =>
                    row.Int("START_DATE_TIME_STAMP") == 0 && !DateTime.TryParse(row["START_DATE"], CultureInfo.InvariantCulture, out _)
                )
        )
            check.AddCell("hr_scheduler", herald, "START_DATE", "must be a day, such as 2024-01-31");
    }

    /// <summary>
    /// Checks that the rows exist which the game and its server look up by their ids, and that new players get a picture.
    /// </summary>
    private void CheckNeededRows()
    {
        foreach ((string table, int id) in GoodsRules.Needed)
            if (check.Tables[table] is { IsThere: true } sheet && sheet.Find(id) == null)
                check.Add(
                    $"tables/{table}.csv",
                    line: 0,
                    sheet.Columns[0],
                    id.ToString(CultureInfo.InvariantCulture),
                    "is missing, but the game or its server needs it"
                );
        // One row with this condition is enough. `TrueForAll` is also true for an empty list, so a
        // table that exists but has no rows is reported too.
        if (
            check.Tables["player_icon"] is { IsThere: true } faces
            && faces.Rows.TrueForAll(static row => row["CONDITION"] != Prize.FirstFaces)
        )
            check.Add(
                "tables/player_icon.csv",
                line: 0,
                "CONDITION",
                Prize.FirstFaces,
                "is missing: new players would have no picture and could not sign in"
            );
    }

    private void CheckWords()
    {
        // Tables without the column are skipped. The patterns decide whether an empty cell passes:
        // the one for coupon codes refuses it, and the one for box prefabs allows it.
        foreach ((string table, string column, string shape, string told) in GoodsRules.Words)
        foreach (
            Sheet.Row row in check.Tables[table].Rows.Where(row => check.Tables[table].Has(column) && !Regex.IsMatch(row[column], shape))
        )
            check.AddCell(table, row, column, told);
        // The first row with a code is left alone and the later ones are reported, so three
        // coupons with one code give two findings.
        foreach (Sheet.Row row in check.Tables["coupon"].Rows.GroupBy(static row => row["CODE"]).SelectMany(static same => same.Skip(1)))
            check.AddCell("coupon", row, "CODE", "another coupon has this code, and players would get only that one");
    }

    /// <summary>
    /// Checks one reward per row: the server must know its type, its id must exist in a table for
    /// that type, and its count must be positive. An unknown id doesn't end the checks of a row, so
    /// its count can be reported as well.
    /// </summary>
    private void CheckRewards(string table, string prefix)
    {
        // of the tables in `GoodsRules.Rewards`, only shop_package has columns that begin with a small letter
        bool isProduct = char.IsLower(prefix[0]);
        // The prefix "FREE_REWARD_" leads to FREE_REWARD_TYPE, FREE_REWARD_VALUE and
        // FREE_REWARD_COUNT, and "reward" leads to rewardType, rewardValue and rewardCount.
        string type = prefix + (isProduct ? "Type" : "TYPE");
        string value = prefix + (isProduct ? "Value" : "VALUE");
        string count = prefix + (isProduct ? "Count" : "COUNT");
        Sheet sheet = check.Tables[table];
        // Type and id are needed to check anything at all. The count is optional: a table without
        // that column still has its types and ids checked.
        if (!sheet.Has(type) || !sheet.Has(value))
            return;
        foreach (Sheet.Row row in sheet.Rows)
        {
            REWARD_TYPE kind = (REWARD_TYPE)row.Int(type);
            int id = row.Int(value);
            // the daily shop draws its cards at random, so its products have no card id
            if (kind == REWARD_TYPE.NONE || (id == 0 && isProduct))
                continue;
            if (!GoodsRules.RewardTables.TryGetValue(kind, out string[]? targets))
            {
                // TableCheck has reported values that the enum doesn't have
                if (Enum.IsDefined(kind))
                    check.AddCell(table, row, type, "the server can't give rewards of this type");
                continue;
            }
            // A row in one of the target tables is enough. The hint searches the ids of all these
            // tables together.
            if (!targets.Any(target => check.Tables[target].Find(id) != null))
                check.AddCell(
                    table,
                    row,
                    value,
                    $"{string.Join(" and ", targets)} has no such row"
                        + Names.Nearest(id, targets.SelectMany(target => check.Tables[target].Rows).Select(static own => own.Id))
                );
            if (sheet.Has(count) && row.Int(count) < 1)
                check.AddCell(table, row, count, "must be at least 1");
        }
    }

    /// <summary>
    /// Compares each row with the one before it in its group, in the order of the table. Rows of
    /// different groups may be mixed, because `GroupBy` keeps the order within a group.
    /// </summary>
    private void CheckRising(string table, string column, System.Func<Sheet.Row, int> group)
    {
        foreach (IGrouping<int, Sheet.Row> steps in check.Tables[table].Rows.GroupBy(group))
        {
            // The lowest possible number lets the first step of a group pass, even if it is 0 or
            // negative.
            int before = int.MinValue;
            foreach (Sheet.Row row in steps)
            {
                // Equal values are reported too, because two steps with the same points would not
                // be a rise.
                if (row.Int(column) <= before)
                    check.AddCell(
                        table,
                        row,
                        column,
                        $"must be above {before.ToString(CultureInfo.InvariantCulture)}, the value of the step before"
                    );
                // This also happens after a fault. With 100, 300, 200, 250 only 200 is reported:
                // 250 is then compared with 200, not with 300.
                before = row.Int(column);
            }
        }
    }

    /// <summary>
    /// Checks that each rank has a reward that players can get, and valid levels for towers and Heralds. Also checks that the ranks which
    /// unlock cards exist.
    /// </summary>
    private void CheckRanks()
    {
        // 0 is added because players have it from the start, so a rank that begins at 0 points
        // needs no step in `rank_point_reward`.
        HashSet<int> roadPoints = [0, .. check.Tables["rank_point_reward"].Rows.Select(static row => row.Int("RANK_POINT"))];
        Sheet ranks = check.Tables["tier_rank"];
        // `rank_reward` also holds rows of other types, whose RANK_VALUE need not be a rank.
        // Without this filter they would be compared with `tier_rank` and could hide a rank that
        // has no reward.
        Sheet.Row[] prizes =
        [
            .. check.Tables["rank_reward"].Rows.Where(static row => row.Int("RANK_TYPE") == (int)enumRANK_REWARD_TYPE.Tier),
        ];
        foreach (Sheet.Row row in prizes)
        {
            // The second test runs only if the points exist as a step, so a row gets one finding
            // at most. A reward at 400 points for a rank with REQ_POINT 500 is reported here if
            // 400 is no step, and by the second test if it is one.
            if (!roadPoints.Contains(row.Int("RANK_POINT")))
                check.AddCell(
                    "rank_reward",
                    row,
                    "RANK_POINT",
                    "rank_point_reward has no step with these points: players could not get this reward"
                        + Names.Nearest(row.Int("RANK_POINT"), roadPoints)
                );
            else if (ranks.Find(row.Int("RANK_VALUE")) is { } rank && rank["REQ_POINT"] != row["RANK_POINT"])
                check.AddCell("rank_reward", row, "RANK_POINT", $"must be {rank["REQ_POINT"]}, where this rank begins in tier_rank");
        }
        foreach (Sheet.Row rank in ranks.Rows.Where(rank => !Array.Exists(prizes, row => row.Int("RANK_VALUE") == rank.Id)))
            check.AddCell(
                "tier_rank",
                rank,
                "ID",
                "no RANK_VALUE in rank_reward names this rank: players who end a season in it would get no reward"
            );
        foreach (Sheet.Row rank in ranks.Rows.Where(static rank => rank.Int("INDEX") != rank.Id))
            check.AddCell("tier_rank", rank, "INDEX", $"must be {rank.Id}, the same as ID: the game shows players one or the other");
        if (ranks.IsThere && ranks.Find(1) == null)
            check.Add(
                "tables/tier_rank.csv",
                line: 0,
                "ID",
                "1",
                "is missing: new players have this rank, and their battles would have no towers"
            );
        // With a highest level of 10, the levels 1 and 10 pass, and 0 and 11 are reported. Both
        // level columns of a rank are tested, so one rank can give two findings.
        int highest = check.Tables.Config("MAX_LEVEL", 10);
        foreach (Sheet.Row rank in ranks.Rows)
        foreach (string column in (string[])["GUARDIAN_LEVEL", "HR_LEVEL"])
            if (rank.Int(column) < 1 || rank.Int(column) > highest)
                check.AddCell("tier_rank", rank, column, $"must be a level from 1 to {highest}, or no battle could start");
        // Cards with an UNLOCK_RANK of 0 or less name no rank and are passed over. If `tier_rank`
        // is missing as a whole, `IsThere` prevents a finding for every other card.
        foreach (Sheet.Row card in check.Tables["card"].Rows)
            if (card.Int("UNLOCK_RANK") > 0 && ranks.IsThere && ranks.Find(card.Int("UNLOCK_RANK")) == null)
                check.AddCell("card", card, "UNLOCK_RANK", "tier_rank has no such rank: players could never get this card");
    }

    /// <summary>
    /// Checks the contents of boxes. The server uses the first row that fits the player's rank, so the row for all ranks must be the last
    /// one.
    /// </summary>
    private void CheckBoxes()
    {
        foreach (
            IGrouping<int, Sheet.Row> rows in check.Tables["random_box_composition"].Rows.GroupBy(static row => row.Int("BOX_GROUP_ID"))
        )
        {
            // Rows with the ranks 3, 5, 0 pass in this order. A group from `GroupBy` has at least
            // one row, so `Last` finds one.
            if (rows.Last().Int("RANK") != 0)
                check.AddCell(
                    "random_box_composition",
                    rows.Last(),
                    "RANK",
                    "the last row of a box must be for rank 0, which stands for all others"
                );
            // The last row is left out because 0 is right there. With the ranks 0, 3, 0 the first
            // row is reported here, and the third one below as a repetition.
            foreach (Sheet.Row row in rows.SkipLast(1).Where(static row => row.Int("RANK") == 0))
                check.AddCell("random_box_composition", row, "RANK", "0 stands for all ranks: the rows after it are never used");
            foreach (Sheet.Row row in rows.GroupBy(static row => row.Int("RANK")).SelectMany(static same => same.Skip(1)))
                check.AddCell("random_box_composition", row, "RANK", "this box already has a row for this rank, so this one is never used");
            // Equal limits pass and give a fixed amount of gold.
            foreach (Sheet.Row row in rows.Where(static row => row.Int("GOLD_MAX") < row.Int("GOLD_MIN")))
                check.AddCell("random_box_composition", row, "GOLD_MAX", "must not be below GOLD_MIN: this box could not be opened");
        }
        foreach (Sheet.Row box in check.Tables["random_box_info"].Rows)
        {
            string[] pictures = [.. check.NamesIn($"art/ui/atlas/{box["ATLAS"]}", "*.*")];
            // If the picture of the closed box isn't there either, nothing is reported here. That
            // fault belongs to the entry for this table in `GoodsRules.Pictures`.
            if (pictures.Contains(box["IMAGE"]) && !pictures.Contains(box["IMAGE"] + "_open"))
                check.AddCell("random_box_info", box, "IMAGE", $"there is no picture '{box["IMAGE"]}_open' for the open box");
            // This is the opposite direction of the entry in `GoodsRules.References`, which asks
            // whether each row of contents names an existing box.
            if (check.Tables["random_box_composition"].Rows.All(row => row.Int("BOX_GROUP_ID") != box.Id))
                check.AddCell("random_box_info", box, "BOX_GROUP_ID", "random_box_composition has no row for this box: it would be empty");
        }
    }

    /// <summary>
    /// Checks the products of the shop. The game respects a required rank only for Heralds, packages and pass points. Other products would
    /// be offered too early.
    /// </summary>
    private void CheckProducts()
    {
        List<Sheet.Row> products = check.Tables["shop_package"].Rows;
        foreach (Sheet.Row product in products)
        {
            // `or` belongs to the pattern after `is`, so the first half asks for one of two
            // categories. A product with pass points may require a rank in whatever category it
            // is.
            bool canRequireRank =
                (CATEGORY_TYPE)product.Int("categoryType") is CATEGORY_TYPE.HR or CATEGORY_TYPE.PACKAGE
                || product.Int("productType") == (int)CONTENT_PRODUCT_TYPE.LUMENPASS_POINT;
            if (product.Int("rankCondition") > 0 && !canRequireRank)
                check.AddCell(
                    "shop_package",
                    product,
                    "rankCondition",
                    "must be 0: only Heralds, packages and pass points can require a rank"
                );
        }
        foreach (Sheet.Row product in products)
            if (
                product.Int("productType") == (int)CONTENT_PRODUCT_TYPE.MATCH_REWARD_RESET
                && product.Int("priceItemTableItemCode") != Prize.Gems
            )
                check.AddCell(
                    "shop_package",
                    product,
                    "priceItemTableItemCode",
                    $"must be {Prize.Gems}: the game always asks for gems here"
                );
        HashSet<int> packagesWithItems = [.. check.Tables["shop_package_item"].Rows.Select(static item => item.Int("SHOP_ID"))];
        // The contents may be listed under the product's own id or under its rewardValue: product
        // 7 with rewardValue 12 passes if an item has SHOP_ID 7 or 12. Unlike `CheckRewards`, this
        // also looks at products whose rewardValue is 0.
        foreach (Sheet.Row product in products.Where(static product => product.Int("rewardType") == (int)REWARD_TYPE.PACKAGE))
            if (!packagesWithItems.Contains(product.Id) && !packagesWithItems.Contains(product.Int("rewardValue")))
                check.AddCell("shop_package", product, "rewardValue", "shop_package_item has no row for this package: it would be empty");
    }

    private void CheckModes()
    {
        foreach (Sheet.Row mode in check.Tables["mode_config"].Rows)
        {
            int[] wins =
            [
                .. check
                    .Tables["mode_reward"]
                    .Rows.Where(row => row.Int("REWARD_ID") == mode.Int("MODE_REWARD_TABLE_REWARD_ID"))
                    .Select(static row => row.Int("WIN_COUNT")),
            ];
            // A mode with MODE_WIN 3 needs the win counts 0, 1, 2 and 3. Sorting makes the order
            // of the rows irrelevant, but a gap, a repetition or a number above 3 breaks the
            // match.
            if (!wins.Order().SequenceEqual(Enumerable.Range(0, mode.Int("MODE_WIN") + 1)))
                check.AddCell("mode_config", mode, "MODE_WIN", "mode_reward must have one row for each number of wins from 0 to this");
        }
    }

    /// <summary>Checks the calendar of events, and the letters that players get at events and for ranks.</summary>
    private void CheckFeasts()
    {
        foreach (Sheet.Row feast in check.Tables["event_calendar"].Rows)
        {
            // START holds month and day in one number: 1220 gives month 12 and day 20. The value 0
            // is handled first below, as it means an event without a date. The month is tested
            // before the day, because `DaysInMonth` throws for a month outside 1 to 12. 229 is
            // refused, since February has 28 days in `CommonYear`.
            int month = feast.Int("START") / 100;
            int day = feast.Int("START") % 100;
            if (feast.Int("START") == 0)
            {
                if (feast.Int("WEEK") == 0 || feast.Int("FIRST_DAY") is < 1 or > 7)
                    check.AddCell(
                        "event_calendar",
                        feast,
                        "START",
                        "an event without a date needs a WEEK of the season, from 1 on, and a FIRST_DAY from 1 to 7"
                    );
            }
            else if (month is < 1 or > 12 || day < 1 || day > DateTime.DaysInMonth(CommonYear, month))
                check.AddCell("event_calendar", feast, "START", "must be a month and a day that every year has, such as 1220");
            // For events that are shown as a factor, 200 stands for 2 and passes, while 150 is
            // reported. An event type without a row gives null here and passes, because
            // `GoodsRules.References` covers it.
            if (check.Tables["t_event"].Find(feast.Int("EVENT_TYPE"))?.Int("DISPLAY_TYPE") == 1 && feast.Int("EVENT_VALUE") % 100 != 0)
                check.AddCell(
                    "event_calendar",
                    feast,
                    "EVENT_VALUE",
                    "must be a multiple of 100, because players are shown a whole factor"
                );
        }
        CheckLetters(LETTER_OCCASION.Feast, "event_calendar");
        CheckLetters(LETTER_OCCASION.Rank, "tier_rank");
    }

    /// <summary>
    /// VALUE of a letter is an id whose table depends on the occasion, so it can't be an ordinary
    /// entry in `GoodsRules.References`. Letters for other occasions are ignored here.
    /// </summary>
    private void CheckLetters(LETTER_OCCASION occasion, string table)
    {
        foreach (Sheet.Row letter in check.Tables["letter"].Rows)
            if (letter.Int("OCCASION") == (int)occasion && check.Tables[table].Find(letter.Int("VALUE")) == null)
                check.AddCell("letter", letter, "VALUE", $"{table} has no such row: players would never get this letter");
    }

    /// <summary>
    /// Finds rewards, banners and descriptions of passes that no season uses, and reports only the first row of each pass. Also checks that
    /// the first ticket for the buyers of a pass lets them choose a costume.
    /// </summary>
    private void CheckPasses()
    {
        // If a season names a pass that doesn't exist, the check ends early. Otherwise one
        // mistyped number in `pass_season` would make the intended pass look unused in all three
        // tables.
        HashSet<int> passes = [.. check.Tables["pass_season"].Rows.Select(static season => season.Int("rewardGroupId"))];
        // TableCheck has reported seasons whose pass doesn't exist
        if (passes.Any(pass => check.Tables["pass_reward"].Find(pass) == null))
            return;
        CheckPassesOf("pass_reward", "GROUP_ID", passes);
        CheckPassesOf("pass_banner_info", "PASS_REWARD_GROUP_ID", passes);
        CheckPassesOf("pass_info_detail", "SEASON_ID", passes);
        CheckTicketsOfPasses();
    }

    private void CheckPassesOf(string table, string column, HashSet<int> passes)
    {
        IEnumerable<Sheet.Row> unused = check.Tables[table].Rows.Where(row => !passes.Contains(row.Int(column)));
        // A pass can have many rows, so `DistinctBy` keeps the first one of each.
        foreach (Sheet.Row row in unused.DistinctBy(row => row.Int(column)))
            check.AddCell(
                table,
                row,
                column,
                "no season has this pass: pass_season has no such rewardGroupId" + Names.Nearest(row.Int(column), passes)
            );
    }

    private void CheckTicketsOfPasses()
    {
        // One costume among the offers of a group is enough to put the group into this set.
        HashSet<int> costumeChoices =
        [
            .. check
                .Tables["selection_group"]
                .Rows.Where(static row => row.Int("REWARD_TYPE") == (int)REWARD_TYPE.SKIN)
                .Select(static row => row.Int("GROUP_ID")),
        ];
        IEnumerable<Sheet.Row> tickets = check
            .Tables["pass_reward"]
            .Rows.Where(static row => row.Int("LUMEN_REWARD_TYPE") == (int)REWARD_TYPE.SELECT_TICKET);
        // First means first in the order of the table. Later tickets of the same pass may offer
        // other things.
        foreach (Sheet.Row firstOfPass in tickets.DistinctBy(static row => row.Int("GROUP_ID")))
        {
            int choice = firstOfPass.Int("LUMEN_REWARD_VALUE");
            // A choice that isn't in `selection` is skipped, because `CheckRewards` reports it for
            // the LUMEN_REWARD_ columns.
            if (check.Tables["selection"].Find(choice) != null && !costumeChoices.Contains(choice))
                check.AddCell(
                    "pass_reward",
                    firstOfPass,
                    "LUMEN_REWARD_VALUE",
                    "the first ticket of a pass must offer costumes: the window that sells the pass shows them"
                );
        }
    }

    /// <summary>
    /// Checks that the days of each gift calendar are numbered in the order of their rows, because the server gives the gifts in this
    /// order.
    /// </summary>
    private void CheckCalendars()
    {
        // `Index` counts from 0 and the days from 1. With the days 1, 2, 4, 5 the row with day 4
        // is reported as "must be 3". Day 5 is not reported, because it is off for the same
        // reason. If all days fit, `row` is null.
        foreach (IGrouping<int, Sheet.Row> calendar in check.Tables["attendance"].Rows.GroupBy(static row => row.Int("ATTENDANCE_TYPE")))
        {
            (int index, Sheet.Row? row) = calendar.Index().FirstOrDefault(static day => day.Item.Int("DAY") != day.Index + 1);
            if (row != null)
                check.AddCell(
                    "attendance",
                    row,
                    "DAY",
                    $"must be {index + 1}: the rows of calendar {calendar.Key} must be in the order of their days, without a gap"
                );
        }
    }
}
