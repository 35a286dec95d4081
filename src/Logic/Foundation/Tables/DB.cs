/*
 * Holds the rows of the game's tables in memory, in a shared instance that callers reach through
 * Instance. The fields start out empty, loading code fills them, and the properties hand out
 * whatever the field holds at that moment, without a copy. ClearDB puts new collections into the
 * fields instead of emptying the old ones, so a caller that has kept a table goes on with the old
 * rows until it asks again. RowIndex depends on this too: it builds its index again when it meets
 * another collection or another number of rows.
 */
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The tables that the battle logic needs, and many for the windows of the game. Several battles can use them at the same time. The tables
/// keep the order of their files, because several searches return the first row that matches.
/// </summary>
public partial class DB
{
    /// <summary>
    /// The runtime creates this once, before the first access, even if several threads arrive
    /// together. The reference then stays the same for the whole run, so a reload has to change the
    /// fields and not the instance.
    /// </summary>
    private static readonly DB instance = new();

    /// <summary>
    /// ClearDB sets this to false as its last step, when the tables are already empty. The flag is
    /// not tied to the tables: assigning a table leaves it as it is.
    /// </summary>
    public bool isLoaded;
    /// <summary>
    /// Starts with the defaults of its constructor, so it can be read before a load without a null
    /// check. ClearDB doesn't touch it, and its values stay until something assigns a new record.
    /// </summary>
    public GameConfigData configData = new();
    /// <summary>
    /// As a field, a table can be passed to the out parameter of SerializeTable.Load, which a
    /// property can't. That method assigns a new table; if two rows have the same key, it keeps the
    /// first and logs the other. The indexer takes the key, even though it is an int. To get a row
    /// by its position, use GetAt.
    /// </summary>
    public OrderedDictionary<int, CardProperty> cardTable = [];
    public OrderedDictionary<int, UnitProperty> unitTable = [];
    public OrderedDictionary<int, FormationProperty> formationTable = [];
    public OrderedDictionary<int, SkillProperty> skillTable = [];
    public OrderedDictionary<int, AbilityProperty> abilityTable = [];
    public OrderedDictionary<int, MapProperty> mapTable = [];
    public OrderedDictionary<int, SkillChargeProperty> skillChargeTable = [];
    public OrderedDictionary<int, SlotLayoutProperty> slotLayoutTable = [];
    public OrderedDictionary<int, SlotInfoProperty> slotInfoTable = [];
    /// <summary>
    /// A key can have several rows here, kept in a list in the order of the file.
    /// SerializeTable.Load has an overload for this shape: rows with the keys 5, 7, 5 give two
    /// entries, with two rows under 5 and one under 7.
    /// </summary>
    public OrderedDictionary<int, List<SacrificeProperty>> SacrificeTable = [];
    public OrderedDictionary<int, CardPreviewProperty> cardPreviewTable = [];
    public OrderedDictionary<int, List<SkillConditionProperty>> skillConditionTable = [];
    public OrderedDictionary<int, List<UpGradeHRProperty>> upGradeHRTable = [];
    public OrderedDictionary<int, List<UpGradeProperty>> upGradeGuardianTable = [];
    public OrderedDictionary<int, List<SummonProperty>> summonTable = [];
    public OrderedDictionary<int, QuestProperty> questTable = [];
    public OrderedDictionary<int, EmoticonProperty> emoticonTable = [];
    public OrderedDictionary<int, DeckProperty> deckTable = [];
    public OrderedDictionary<int, List<DialogueHrProperty>> dialogHrTable = [];
    public OrderedDictionary<int, TutorialConfigData> tutorialConfigTable = [];
    public OrderedDictionary<int, TutorialProperty> tutorialTable = [];
    public OrderedDictionary<int, TutorialScriptProperty> tutorialScriptTable = [];
    /// <summary>
    /// The value type allows null, so finding the key doesn't prove that there is a curve. Check
    /// the value as well.
    /// </summary>
    public OrderedDictionary<int, JsonCurve?> jsonCurveTable = [];
    public OrderedDictionary<int, List<AI_INFO_TRAINING>> trainingInfoTable = [];
    public OrderedDictionary<int, TrainingData> cardTrainingTable = [];
    /// <summary>
    /// Holds lists of the row type that cardTrainingTable holds one by one. The two are separate
    /// collections, and adding to one doesn't reach the other, so they have to be filled and
    /// cleared together.
    /// </summary>
    public OrderedDictionary<int, List<TrainingData>> cardTrainingCacheTable = [];
    public OrderedDictionary<int, TrainingConfigData> cardTrainingConfigTable = [];
    public OrderedDictionary<int, ModeConfigProperty> modeConfigTable = [];
    public OrderedDictionary<int, ModeRewardProperty> modeRewardTable = [];
    public OrderedDictionary<int, HRSkinProperty> hrSkinTable = [];
    public OrderedDictionary<int, List<HRSkinProperty>> hrSkinCacheTable = [];
    public OrderedDictionary<int, DeckDefaultProperty> deckDefaultTable = [];
    /// <summary>
    /// The default comparer is used here and in SerializeTable.Load, so a string key must match
    /// exactly, including upper and lower case.
    /// </summary>
    public OrderedDictionary<string, AI_EtcProperty> aiEtcTable = [];
    public OrderedDictionary<enumCardRarity, CardRarityInfoProperty> cardRarityInfoTable = [];
    public OrderedDictionary<enumCardRarity, List<CardUpgradeCost>> cardUpgradeCostTable = [];
    public OrderedDictionary<int, CardTradeProperty> cardTradeTable = [];
    public OrderedDictionary<int, TeamMissionProperty> teamMissionTable = [];
    public OrderedDictionary<int, TeamMissionTierProperty> teamMissionTierTable = [];
    public OrderedDictionary<int, TeamShopCoinProperty> teamShopCoinTable = [];
    public OrderedDictionary<int, TierTitleProperty> tierTitleTable = [];
    public OrderedDictionary<int, TierProperty> tierTable = [];
    public OrderedDictionary<int, List<TierRankProperty>> tierRankTable = [];
    public OrderedDictionary<int, RankRewardProperty> rankRewardTable = [];
    public OrderedDictionary<string, GameLevelProperty> gamelevelTable = [];
    public AI_ScoreProperty aiScore_Survive = new();
    public AI_ScoreProperty aiScore_Destroy = new();

    /// <summary>All ranks, sorted by their index.</summary>
    public List<TierRankProperty> tierRankCacheTable = [];

    public List<int> useableMapIds = [];

    public static DB Instance => instance;

    public GameConfigData ConfigData => configData;

    public OrderedDictionary<int, CardProperty> CardTable => cardTable;

    public OrderedDictionary<int, UnitProperty> UnitTable => unitTable;

    public OrderedDictionary<int, SkillProperty> SkillTable => skillTable;

    public OrderedDictionary<int, List<SummonProperty>> SummonTable => summonTable;

    public OrderedDictionary<int, EmoticonProperty> EmoticonTable => emoticonTable;

    public OrderedDictionary<int, TutorialConfigData> TutorialConfigTable => tutorialConfigTable;

    public OrderedDictionary<int, TutorialProperty> TutorialTable => tutorialTable;

    public OrderedDictionary<int, JsonCurve?> JsonCurveTable => jsonCurveTable;

    public OrderedDictionary<int, List<AI_INFO_TRAINING>> TrainingInfoTable => trainingInfoTable;

    public OrderedDictionary<int, TrainingConfigData> CardTrainingConfigTable => cardTrainingConfigTable;

    /// <summary>
    /// Returns the lists of cardTrainingCacheTable. The field cardTrainingTable, with one row for
    /// each key, is a different collection and has to be read directly.
    /// </summary>
    public OrderedDictionary<int, List<TrainingData>> CardTrainingTable => cardTrainingCacheTable;

    public OrderedDictionary<int, ModeConfigProperty> ModeConfigTable => modeConfigTable;

    public OrderedDictionary<int, ModeRewardProperty> ModeRewardTable => modeRewardTable;

    public OrderedDictionary<int, HRSkinProperty> HRSkinTable => hrSkinTable;

    public OrderedDictionary<int, List<HRSkinProperty>> HRSkinCacheTable => hrSkinCacheTable;

    public OrderedDictionary<int, DeckDefaultProperty> DeckDefaultTable => deckDefaultTable;

    public OrderedDictionary<int, CardTradeProperty> CardTradeTable => cardTradeTable;

    public OrderedDictionary<int, TeamMissionTierProperty> TeamMissionTierTable => teamMissionTierTable;

    public OrderedDictionary<int, TeamShopCoinProperty> TeamShopCoinTable => teamShopCoinTable;

    public AI_ScoreProperty AiScore_Survive => aiScore_Survive;

    public AI_ScoreProperty AiScore_Destroy => aiScore_Destroy;

    public OrderedDictionary<int, List<TierRankProperty>> TierRankTable => tierRankTable;

    public OrderedDictionary<int, RankRewardProperty> RankRewardtable => rankRewardTable;

    public List<int> UseableMapIds => useableMapIds;

    /// <summary>
    /// Replaces the tables instead of calling Clear on them. A loop that is still running over an
    /// old table can finish, whereas Clear would make its next step throw. A new table field needs
    /// a line here too, or its old rows outlive the clearing.
    /// </summary>
    public void ClearDB()
    {
        cardTable = [];
        unitTable = [];
        formationTable = [];
        skillTable = [];
        abilityTable = [];
        mapTable = [];
        skillChargeTable = [];
        slotLayoutTable = [];
        slotInfoTable = [];
        SacrificeTable = [];
        cardPreviewTable = [];
        skillConditionTable = [];
        upGradeHRTable = [];
        upGradeGuardianTable = [];
        summonTable = [];
        questTable = [];
        emoticonTable = [];
        deckTable = [];
        dialogHrTable = [];
        tutorialConfigTable = [];
        tutorialTable = [];
        tutorialScriptTable = [];
        jsonCurveTable = [];
        trainingInfoTable = [];
        cardTrainingTable = [];
        cardTrainingCacheTable = [];
        cardTrainingConfigTable = [];
        modeConfigTable = [];
        modeRewardTable = [];
        hrSkinTable = [];
        hrSkinCacheTable = [];
        deckDefaultTable = [];
        aiEtcTable = [];
        cardRarityInfoTable = [];
        cardUpgradeCostTable = [];
        cardTradeTable = [];
        teamMissionTable = [];
        teamMissionTierTable = [];
        teamShopCoinTable = [];
        tierTitleTable = [];
        tierTable = [];
        tierRankTable = [];
        rankRewardTable = [];
        gamelevelTable = [];
        aiScore_Survive = new AI_ScoreProperty();
        aiScore_Destroy = new AI_ScoreProperty();
        // This flat list has the same row type as the lists in tierRankTable. It must go at the
        // same time, or a search here would still find ranks that tierRankTable no longer has.
        tierRankCacheTable = [];
        useableMapIds = [];
        isLoaded = false;
    }
}
