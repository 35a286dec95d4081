/*
 * Finds rows through a `RowIndex` where a column serves as a second key, and otherwise by walking
 * a group or a table. Whatever is missing leads to null, 0 or a default value, and only
 * `FindMapId` writes to the log. The upgrade costs tie several methods together: `GetMaxLevel`
 * follows them to see where a card's levels end, and `CardsForLevels` adds them up to that level
 * or to the configured maximum. The searches for units and levels also need the arrays that
 * loading attaches to the cards.
 */
using System.Collections.Generic;
using System.Linq;

namespace K.Logic;

/// <summary>Searches, most of them by other columns than the key, and values that are calculated from several rows.</summary>
public partial class DB
{
    /// <summary>
    /// The first function names the source table, the second lists the pairs of key and value. Both
    /// get the DB as a parameter, because a field initializer can't refer to `this`.
    /// </summary>
    private readonly RowIndex<enumAbility, AbilityProperty> abilityByType = new(
        db => db.abilityTable,
        db => db.abilityTable.Values.Select(row => KeyValuePair.Create(row.ABILITY_TYPE, row))
    );

    /// <summary>
    /// Holds card ids instead of rows, so a unit that isn't found gives 0. The pairs come from
    /// UPGRADE_PROP_ARRAY, so the index is useless before the upgrade table has been loaded.
    /// </summary>
    private readonly RowIndex<int, int> cardByUnit = new(db => db.cardTable, db => db.UnitsOfCards());

    private readonly RowIndex<int, DeckDefaultProperty> defaultDeckBySlot = new(
        db => db.deckDefaultTable,
        db => db.deckDefaultTable.Values.Select(row => KeyValuePair.Create(row.SLOT_ID, row))
    );

    private readonly RowIndex<enumCardRarity, CardTradeProperty> tradeByRarity = new(
        db => db.cardTradeTable,
        db => db.cardTradeTable.Values.Select(row => KeyValuePair.Create(row.CARD_RARITY, row))
    );

    /// <summary>
    /// Type 0 gives null without a search, even if a row of the table has this type.
    /// </summary>
    public AbilityProperty? FindAbilityPropertyWithType(enumAbility abilityType) =>
        abilityType == 0 ? null : abilityByType.Find(this, abilityType);

    /// <summary>Id of the first card that has the unit as UNIT_ID in one of its rows of the upgrade table, or 0.</summary>
    public int GetCardIdListWithUnitId(int unitId) => cardByUnit.Find(this, unitId);

    public UpGradeHRProperty? FindUpGradeHRProperty(int cardid, int level) => WithLevel(FindUpGradeHRPropertyList(cardid), level);

    public UpGradeProperty? FindUpGradeGuardianProperty(int cardid, int level) => WithLevel(FindUpGradeGuardianPropertyList(cardid), level);

    public CardUpgradeCost? FindCardUpgradeCostWithLevel(enumCardRarity rarity, int level) =>
        cardUpgradeCostTable.GetValueOrDefault(rarity)?.Find(row => row.LEVEL == level);

    /// <summary>
    /// For level 3 this is the row with LEVEL 4. Null means that no further level has a cost row,
    /// which `GetMaxLevel` uses as its end.
    /// </summary>
    public CardUpgradeCost? FindCardUpgradeCostWithNextLevel(enumCardRarity rarity, int level) =>
        FindCardUpgradeCostWithLevel(rarity, level + 1);

    public TrainingData? FindCardTrainingData(int cardId, int step) => FindCardTrainingDataList(cardId)?.Find(row => row.STEP == step);

    /// <summary>
    /// The first row in table order, whatever its STEP is.
    /// </summary>
    public TrainingData? FindCardTrainingDataAtFirst(int cardId) => FindCardTrainingDataList(cardId)?.FirstOrDefault();

    public DeckDefaultProperty? FindDeckDefaultPropertyBySlotId(int slotId) => defaultDeckBySlot.Find(this, slotId);

    public CardTradeProperty? FindCardTradePropertyByCardRarity(enumCardRarity rarity) => tradeByRarity.Find(this, rarity);

    public TeamMissionProperty? FindTeamMissionProperty(int missionId) => teamMissionTable.GetValueOrDefault(missionId);

    public TeamShopCoinProperty? FindTeamShopCoinProperty(int id) => teamShopCoinTable.GetValueOrDefault(id);

    /// <summary>
    /// The count comes from the rarity, not from the coin. If the rarity is known but its COIN_ID
    /// isn't, the result is null while the count can still be above 0, so check the result first.
    /// </summary>
    public TeamShopCoinProperty? FindTeamShopCoinPropertyByCardRarity(enumCardRarity rarity, out int count)
    {
        CardRarityInfoProperty? info = FindCardRarityInfoProperty(rarity);
        count = info?.COIN_COUNT ?? 0;
        return info == null ? null : FindTeamShopCoinProperty(info.COIN_ID);
    }

    /// <summary>Id of the skin in which this card shows its Herald, or 0.</summary>
    public int FindSkinIDByCardId(int cardId)
    {
        if (cardId <= 0 || FindCardProperty(cardId) is not { CARD_TYPE: enumCardType.HERALD } card)
            return 0;
        // Searches only the skins of the same Herald. For a base card this finds the default skin,
        // whose REPLACE_CARD_ID is the base card itself.
        return GetHRSkinPropertyList(card.CARD_BASE_ID)?.Find(skin => skin.REPLACE_CARD_ID == cardId)?.SKIN_ID ?? 0;
    }

    /// <summary>Id of the card that shows a Herald with this skin. For an unknown skin it is the Herald's own card.</summary>
    public int FindCardIDBySkin(int skinId, int hrBaseId) => GetHRSkinProperty(skinId)?.REPLACE_CARD_ID ?? hrBaseId;

    public int GetDefaultHrSkinId(int hrBaseId) => hrBaseId;

    /// <summary>Always null, because there is no table of tutorial dialogues.</summary>
    public TutorialDialogueProperty? FindTutorialDialogueProperty(int id) => null;

    /// <summary>The row with the largest SACRIFICE_NUM that is not greater than the count.</summary>
    public SacrificeProperty? FindSacrificeProperty(int sacrificeGroupId, int try_SacrifieCount)
    {
        // With rows for 1, 3 and 5, a count of 4 gives the row for 3, and a count of 0 gives null.
        // The rows need no order, because all of them are compared.
        SacrificeProperty? best = null;
        List<SacrificeProperty>? group = FindSacrificePropertyList(sacrificeGroupId);
        for (int i = 0; group is not null && i < group.Count; i++)
        {
            SacrificeProperty row = group[i];
            if (row.SACRIFICE_NUM <= try_SacrifieCount && (best == null || row.SACRIFICE_NUM > best.SACRIFICE_NUM))
                best = row;
        }
        return best;
    }

    /// <summary>
    /// Highest level of a card. Ordinary cards rise as long as the next level has a cost; Heralds
    /// and guardians take the largest LEVEL of their own tables.
    /// </summary>
    public int GetMaxLevel(int cardid)
    {
        int level = 1;
        if (FindCardProperty(cardid) is { UPGRADE_PROP_ARRAY: { } levels } card)
        {
            for (int i = 0; i < levels.Length; i++)
            {
                level = Utils.Math.Max(level, i + 1);
                // With 10 levels in the array and costs above 0 for levels 2 to 5, the loop goes
                // on until level 5, finds no cost for level 6 and stops there.
                if (FindCardUpgradeCostWithNextLevel(card.CARD_RARITY, level) is null or { REQ_COUNT: 0 })
                    break;
            }
        }
        level = HighestLevel(FindUpGradeHRPropertyList(cardid), level);
        level = HighestLevel(FindUpGradeGuardianPropertyList(cardid), level);
        // Level 1 means that no source offered more. The configured maximum is used then, also for
        // an unknown card.
        return level == 1 ? configData.MAX_LEVEL : level;
    }

    /// <summary>Number of copies of a card that are needed for its highest level.</summary>
    public int GeMaxLevelNeedCardCount(int cardBaseId) =>
        FindCardProperty(cardBaseId) is { } card ? CardsForLevels(card.CARD_RARITY, GetMaxLevel(cardBaseId)) : 0;

    public int GetCardMaxCount(enumCardRarity rarity) => FindCardRarityInfoProperty(rarity)?.MAX_COUNT ?? 0;

    /// <summary>
    /// Counts up to the configured maximum, while `GeMaxLevelNeedCardCount` stops at the highest
    /// level of the particular card.
    /// </summary>
    public int GetCardCumulativeCount(enumCardRarity rarity) => CardsForLevels(rarity, configData.MAX_LEVEL);

    /// <summary>The curve with this id, or one that rises from 0 to 1 if the id is unknown.</summary>
    public Curve GetJsonKCurve(int id) => jsonCurveTable.GetValueOrDefault(id)?.curve ?? Curve.zeroToOne;

    /// <summary>The id (`LEVEL_ID`) of the map of this colour for battles of this tier. 0 if there is none.</summary>
    public int FindMapId(int tierId, enumCardColor mapColor)
    {
        if (FindTierProperty(tierId) is not { } tier)
        {
            LogicMain.DebugLog_.LogErrorFormat("TierId({0}) tier is Null", tierId);
            return 0;
        }
        // The argument can combine several colours, but a map is compared with a single one.
        enumCardColor color = FirstColor(mapColor);
        foreach (MapProperty map in mapTable.Values)
        {
            if (map.PLANE_TYPE == tier.PLANE_TYPE && map.MAP_COLOR == color)
                return map.LEVEL_ID;
        }
        return 0;
    }

    private static enumCardColor FirstColor(enumCardColor colors)
    {
        // Doubling moves on to the next bit, so each colour from WHITE to GREEN must be a single
        // bit. If several are set, the lowest wins; if none is, the result is COLORLESS.
        for (enumCardColor color = enumCardColor.WHITE; color <= enumCardColor.GREEN; color = (enumCardColor)((int)color << 1))
        {
            if (colors.ContainColor(color))
                return color;
        }
        return enumCardColor.COLORLESS;
    }

    private static T? WithLevel<T>(List<T>? rows, int level)
        where T : BaseUpGradeProperty
    {
        for (int i = 0; rows is not null && i < rows.Count; i++)
        {
            if (rows[i].LEVEL == level)
                return rows[i];
        }
        return null;
    }

    /// <summary>
    /// Never returns less than the level passed in, so calls can be chained, and a missing list
    /// changes nothing.
    /// </summary>
    private static int HighestLevel<T>(List<T>? rows, int level)
        where T : BaseUpGradeProperty
    {
        for (int i = 0; rows is not null && i < rows.Count; i++)
            level = Utils.Math.Max(rows[i].LEVEL, level);
        return level;
    }

    /// <summary>
    /// Includes the row for level 1 and the last level. Counts of 1, 2 and 4 for the levels 1 to 3
    /// add up to 7. A level without a row adds 0.
    /// </summary>
    private int CardsForLevels(enumCardRarity rarity, int levels)
    {
        int count = 0;
        for (int level = 1; level <= levels; level++)
            count += FindCardUpgradeCostWithLevel(rarity, level)?.REQ_COUNT ?? 0;
        return count;
    }

    /// <summary>
    /// Lists one pair for each filled place of the arrays. The same unit usually appears at several
    /// levels, so whoever reads the pairs must accept repeated keys.
    /// </summary>
    private IEnumerable<KeyValuePair<int, int>> UnitsOfCards()
    {
        foreach (CardProperty card in cardTable.Values)
        {
            foreach (UpGradeProperty?[] byCost in card.UPGRADE_PROP_ARRAY ?? [])
            {
                foreach (UpGradeProperty? row in byCost)
                {
                    if (row is not null)
                        yield return KeyValuePair.Create(row.UNIT_ID, card.CARD_ID);
                }
            }
        }
    }
}
