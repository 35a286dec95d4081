/*
 * Fills the tables as a coroutine, which does nothing until its caller steps it. `Load` reads
 * tables with one row for each key and `LoadGroups` those with a list for each key; both can also
 * keep the raw text for the hash at the end. Several tables are then completed by helpers, so the
 * order of steps matters: the config and the cards come before the upgrades, the cards before the
 * default skins, the tiers before their ranks. `LoadTutorial` stands apart and loads its table on
 * demand.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Text;

namespace K.Logic;

public partial class DB
{
    /// <summary>
    /// Gathers the messages of `FillUpgradeArrays`, so that many faulty cards lead to a single log
    /// entry and popup.
    /// </summary>
    private readonly StringBuilder upgradeTableError = new();

    /// <summary>
    /// Loads the tables of this class, except <see cref="tutorialScriptTable"/> and <see cref="gamelevelTable"/>. Pauses after most tables,
    /// so that the client can draw frames meanwhile. Until all tables are loaded, find rows only by their keys. Other searches build an
    /// index, which can then stay incomplete.
    /// </summary>
    public IEnumerator LoadDBAsync()
    {
        LogicMain.DebugLog_.LogImportant("[I] DB begin load");
        // The flag is set at the start, not at the end. If a load is stopped halfway, the next one
        // therefore still clears what it left behind. It also means that a set flag doesn't prove
        // that the tables are complete.
        if (isLoaded)
            ClearDB();
        isLoaded = true;
        // `MakeBattleHistoryHash` calculates hashes of some tables from these texts.
        Dictionary<TableType, string> texts = [];

        string configPath = LogicMain.ResourceLoader.GetTablePath(TableType.game_config);
        configData = SerializeTable.LoadForColumnKeyValue<GameConfigData>(configPath, out string configText);
        texts[TableType.game_config] = configText;
        yield return null;

        Load(TableType.card, out cardTable, texts);
        // Needs the whole card table, because a kicker can come later in the table than the card
        // that names it.
        LinkKickers();
        yield return null;

        Load(TableType.unit, out unitTable, texts);
        yield return null;

        Load(TableType.formation, out formationTable, texts);
        // Done before the next pause, so that no other code sees formations without their cache.
        foreach (FormationProperty formation in formationTable.Values)
            formation.SetFormationCache();
        yield return null;

        Load(TableType.skill, out skillTable, texts);
        yield return null;

        Load(TableType.ability, out abilityTable, texts);
        // Waits for the abilities, because `Cache_AbilityCollDic` gets this object and the ability
        // table is filled only now. During the pause before this step, the skills are already in
        // their table but lack these caches.
        foreach (SkillProperty skill in skillTable.Values)
        {
            skill.Cache_AbilityParams();
            skill.Cache_AbilityCollDic(this);
        }
        yield return null;

        Load(TableType.map, out mapTable, texts);
        ListUseableMaps();
        yield return null;

        Load(TableType.skill_charge, out skillChargeTable, texts);
        foreach (SkillChargeProperty charge in skillChargeTable.Values)
            charge.PostProcessLoad();
        yield return null;

        LoadGroups(TableType.sacrifice, out SacrificeTable, texts);
        yield return null;

        // The groups are only a local variable. After this step, the rows are reached through the
        // arrays that `FillUpgradeArrays` gives to the cards.
        LoadGroups(TableType.upgrade, out OrderedDictionary<int, List<UpGradeProperty>> upgrades, texts);
        FillUpgradeArrays(upgrades);
        yield return null;

        Load(TableType.slot_layout, out slotLayoutTable, texts);
        yield return null;

        Load(TableType.slot_info, out slotInfoTable, texts);
        yield return null;

        Load(TableType.card_preview, out cardPreviewTable, texts);
        yield return null;

        LoadGroups(TableType.skill_condition, out skillConditionTable, texts);
        yield return null;

        LoadGroups(TableType.upgrade_hr, out upGradeHRTable, texts);
        yield return null;

        LoadGroups(TableType.upgrade_guardian, out upGradeGuardianTable, texts);
        yield return null;

        LoadGroups(TableType.summon, out summonTable, texts);
        yield return null;

        // The score tables load themselves and don't go through `Load`, so their texts have to be
        // stored by hand.
        aiScore_Destroy.Load(TableType.ai_destroy_score, out string destroyText);
        texts[TableType.ai_destroy_score] = destroyText;
        yield return null;

        aiScore_Survive.Load(TableType.ai_survive_score, out string surviveText);
        texts[TableType.ai_survive_score] = surviveText;
        yield return null;

        Load(TableType.ai_etc, out aiEtcTable, texts);
        yield return null;

        // Without the `texts` argument, the text of the table is dropped and doesn't take part in
        // `MakeBattleHistoryHash`.
        Load(TableType.quest, out questTable);
        yield return null;

        Load(TableType.emoticon, out emoticonTable);
        yield return null;

        Load(TableType.deck, out deckTable);
        yield return null;

        LoadGroups(TableType.dialogue_hr, out dialogHrTable);
        yield return null;

        Load(TableType.tutorial, out tutorialTable);
        yield return null;

        Load(TableType.tutorial_config_data, out tutorialConfigTable, texts);
        yield return null;

        Load(TableType.json_curve, out OrderedDictionary<int, JsonCurveProperty> curveFiles);
        LoadCurves(curveFiles);
        yield return null;

        LoadGroups(TableType.ai_info_training, out trainingInfoTable, texts);
        yield return null;

        Load(TableType.training, out cardTrainingTable);
        cardTrainingCacheTable = GroupBy(cardTrainingTable.Values, static row => row.CARD_ID);
        yield return null;

        Load(TableType.training_config_data, out cardTrainingConfigTable, texts);
        yield return null;

        Load(TableType.mode_config, out modeConfigTable);
        yield return null;

        Load(TableType.mode_reward, out modeRewardTable);
        yield return null;

        Load(TableType.hr_skin, out hrSkinTable);
        // Has to come before the grouping, or the default skins would be missing from
        // `hrSkinCacheTable`.
        AddDefaultSkins();
        hrSkinCacheTable = GroupBy(hrSkinTable.Values, static row => row.CARD_BASE_ID);
        yield return null;

        Load(TableType.deck_default, out deckDefaultTable);
        yield return null;

        // These seven tables are loaded in one step, without a pause between them.
        Load(TableType.card_rarity_info, out cardRarityInfoTable);
        LoadGroups(TableType.card_upgrade_cost, out cardUpgradeCostTable);
        Load(TableType.card_trade, out cardTradeTable);
        Load(TableType.team_mission, out teamMissionTable);
        Load(TableType.team_mission_tier, out teamMissionTierTable);
        Load(TableType.accumulate_item, out teamShopCoinTable);
        Load(TableType.tier_title, out tierTitleTable);
        yield return null;

        Load(TableType.tier, out tierTable, texts);
        yield return null;

        LoadGroups(TableType.tier_rank, out tierRankTable, texts);
        SortTierRanks();
        yield return null;

        Load(TableType.rank_reward, out rankRewardTable);
        yield return null;

        // Comes last because it needs the texts of all steps above. A new table that should count
        // for the hash must be loaded before this line, with `texts`.
        MakeBattleHistoryHash(texts);
        LogicMain.DebugLog_.LogImportant("[I] DB load completed");
    }

    /// <summary>Loads the texts of the tutorials, unless they are loaded already.</summary>
    public void LoadTutorial()
    {
        // The row count is the only sign that the table is loaded, so an empty one is read again
        // at each call.
        if (tutorialScriptTable.Count == 0)
            Load(TableType.tutorial_script, out tutorialScriptTable);
    }

    private static void Load<TKey, T>(TableType type, out OrderedDictionary<TKey, T> table, Dictionary<TableType, string>? texts = null)
        where TKey : notnull
        where T : class, IProperty<TKey>, new()
    {
        SerializeTable.Load(type, out table, out string text);
        // `Add` throws if a type is stored twice, so a table can pass its text only once in each
        // load.
        texts?.Add(type, text);
    }

    private static void LoadGroups<TKey, T>(
        TableType type,
        out OrderedDictionary<TKey, List<T>> table,
        Dictionary<TableType, string>? texts = null
    )
        where TKey : notnull
        where T : class, IProperty<TKey>, new()
    {
        SerializeTable.Load(type, out table, out string text);
        texts?.Add(type, text);
    }

    private static OrderedDictionary<int, List<T>> GroupBy<T>(IEnumerable<T> rows, Func<T, int> key)
    {
        OrderedDictionary<int, List<T>> groups = [];
        // Rows with the keys 5, 7, 5 give two groups: 5 with two rows and 7 with one. `GroupOf`
        // must return the list that is stored in the dictionary, or the added row would be lost.
        foreach (T row in rows)
            groups.GroupOf(key(row)).Add(row);
        return groups;
    }

    /// <summary>
    /// Adds the way back from a kicker to its card. If card 100 has KICKER_CARD_ID 200, card 200
    /// gets PREV_KICKER_CARD_ID 100. If several cards name the same kicker, the last one in the
    /// table wins. Ids that are unknown or not positive are skipped.
    /// </summary>
    private void LinkKickers()
    {
        foreach (CardProperty card in cardTable.Values)
        {
            if (card.KICKER_CARD_ID > 0 && FindCardProperty(card.KICKER_CARD_ID) is { } kicker)
                kicker.PREV_KICKER_CARD_ID = card.CARD_ID;
        }
    }

    private void ListUseableMaps()
    {
        useableMapIds = [];
        foreach (MapProperty map in mapTable.Values)
        {
            if (map.USE_ABLE)
                useableMapIds.Add(map.LEVEL_ID);
        }
    }

    /// <summary>
    /// Gives each card its rows of the upgrade table, indexed by level - 1 and <see cref="UpGradeProperty.X_MANA_COST"/>, so that no search
    /// is needed when it is played. Heralds and guardians have tables of their own.
    /// </summary>
    private void FillUpgradeArrays(OrderedDictionary<int, List<UpGradeProperty>> upgrades)
    {
        upgradeTableError.Clear();
        int levels = Utils.Math.Max(configData.MAX_LEVEL, 0);
        // One more than MAX_MANA, because a cost of 0 needs a place too: a maximum of 10 gives the
        // indexes 0 to 10. Negative config values count as 0, so that the arrays can still be
        // created.
        int costs = Utils.Math.Max(configData.MAX_MANA, 0) + 1;
        foreach (CardProperty card in cardTable.Values)
        {
            // A card without rows gets no array here, so code that reads UPGRADE_PROP_ARRAY has to
            // expect null.
            if (!upgrades.TryGetValue(card.CARD_ID, out List<UpGradeProperty>? rows))
            {
                if (card.CARD_TYPE is not (enumCardType.HERALD or enumCardType.GUARDIAN))
                    upgradeTableError.Append("CARD(").Append(card.CARD_ID).Append(") is Not Exist UpgradeTable").Append('\n');
                continue;
            }
            UpGradeProperty?[][] byLevel = new UpGradeProperty?[levels][];
            for (int i = 0; i < levels; i++)
                byLevel[i] = new UpGradeProperty?[costs];
            foreach (UpGradeProperty row in rows)
            {
                // A row with LEVEL 3 and X_MANA_COST 0 goes to [2][0]. Rows outside the arrays are
                // dropped without a message, and of several rows for one place the first stays.
                // Places without a row remain null.
                if (byLevel.Valid(row.LEVEL - 1, row.X_MANA_COST))
                    byLevel[row.LEVEL - 1][row.X_MANA_COST] ??= row;
            }
            card.UPGRADE_PROP_ARRAY = byLevel;
        }
        if (upgradeTableError.Length > 0)
        {
            LogicMain.DebugLog_.LogError(upgradeTableError.ToString());
            LogicMain.DebugLog_.ShowPopup(false, "UpgradeTable Error\n Please looking for, Console Error Message");
            upgradeTableError.Clear();
        }
    }

    private void LoadCurves(OrderedDictionary<int, JsonCurveProperty> curveFiles)
    {
        jsonCurveTable = [];
        foreach (JsonCurveProperty file in curveFiles.Values)
        {
            if (string.IsNullOrEmpty(file.PATH))
                continue;
            string path = LogicMain.ResourceLoader.GetCurvePath(file.PATH);
            string text = LogicMain.ResourceLoader.LoadAssetText(path, true);
            // JSON of another type than `JsonCurve` is stored as null, which `GetJsonKCurve`
            // treats like an unknown id. An empty text is skipped without a message here.
            if (LogicMain.Json.FromJson<JsonContainor>(text)?.GetJson() is { } json)
                jsonCurveTable.Add(file.ID, json as JsonCurve);
            else if (text.Length > 0)
                LogicMain.DebugLog_.LogErrorFormat("[E] {0} holds no curve", path);
        }
    }

    /// <summary>Adds a default skin for each playable Herald. The table contains only the other skins.</summary>
    private void AddDefaultSkins()
    {
        foreach (CardProperty card in cardTable.Values)
        {
            if (!IsHeraldBaseCard(card))
                continue;
            // The skin shares its id with the Herald's base card. `GetDefaultHrSkinId` relies on
            // this and returns the base id without a search.
            int id = card.CARD_BASE_ID;
            if (hrSkinTable.ContainsKey(id))
                LogicMain.DebugLog_.LogErrorFormat("[E] DefaultSkinID({0}) already used.", id);
            // If the id is taken, the default skin replaces the row from the table.
            hrSkinTable[id] = new HRSkinProperty
            {
                SKIN_ID = id,
                CARD_BASE_ID = id,
                REPLACE_CARD_ID = id,
                isDefault = true,
            };
        }
    }

    /// <summary>
    /// Builds the list that `GetTierRankTable` returns, with the ranks of all tiers by ascending
    /// INDEX. Ranks whose tier is missing from the tier table are left out.
    /// </summary>
    private void SortTierRanks()
    {
        tierRankCacheTable = [];
        foreach (int tierId in tierTable.Keys)
        {
            if (FindTierRankPropertyList(tierId) is { } ranks)
            {
                QuickSort.Sort(ranks, default(ByIndex));
                tierRankCacheTable.AddRange(ranks);
            }
        }
        // The tiers are visited in table order, which need not follow INDEX. If the first tier has
        // the ranks 3 and 4 and the second 1 and 2, only this sort gives 1, 2, 3, 4.
        QuickSort.Sort(tierRankCacheTable, default(ByIndex));
    }

    private readonly struct ByIndex : IComparer<TierRankProperty>
    {
        public int Compare(TierRankProperty? a, TierRankProperty? b) => a!.INDEX.CompareTo(b!.INDEX);
    }
}
