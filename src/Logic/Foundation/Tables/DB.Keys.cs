/*
 * Looks up rows in the tables of DB by their exact key. Some methods return a single row, others
 * the list of all rows that share a group or card id. The results are the objects in the tables
 * themselves, not copies, so a caller that changes one changes it for everybody. Use
 * UnitProperty.Clone, for example, before altering a unit.
 */
using System.Collections.Generic;

namespace K.Logic;

/// <summary>Finds rows, and groups of rows, by their key. The methods return null for an unknown key and don't log an error.</summary>
public partial class DB
{
    /// <summary>
    /// Unlike the lookups for units, formations, skills and abilities, this one has no lower limit:
    /// 0 or a negative id is searched for like any other.
    /// </summary>
    public CardProperty? FindCardProperty(int cardId) => cardTable.GetValueOrDefault(cardId);

    /// <summary>
    /// Ids below 1 mean that there is no unit, so they give null without a search.
    /// </summary>
    public UnitProperty? FindUnitProperty(int unitId) => unitId < 1 ? null : unitTable.GetValueOrDefault(unitId);

    public FormationProperty? FindFormationProperty(int formationId) =>
        formationId < 1 ? null : formationTable.GetValueOrDefault(formationId);

    /// <summary>
    /// UnitProperty relies on the null for 0: it passes the ids of all its skill slots, including
    /// empty ones, and skips those without a result.
    /// </summary>
    public SkillProperty? FindSkillProperty(int skillId) => skillId < 1 ? null : skillTable.GetValueOrDefault(skillId);

    public AbilityProperty? FindAbilityProperty(int abilityId) => abilityId < 1 ? null : abilityTable.GetValueOrDefault(abilityId);

    public MapProperty? FindMapProperty(int leveId) => mapTable.GetValueOrDefault(leveId);

    public TierProperty? FindTierProperty(int tierID) => tierTable.GetValueOrDefault(tierID);

    public SkillChargeProperty? FindSkillChargeProperty(int chargeId) => skillChargeTable.GetValueOrDefault(chargeId);

    public SlotLayoutProperty? FindSlotLayoutProperty(int cardId) => slotLayoutTable.GetValueOrDefault(cardId);

    public SlotInfoProperty? FindSlotInfoProperty(int slotId) => slotInfoTable.GetValueOrDefault(slotId);

    public CardPreviewProperty? FindCardPreviewProperty(int cardID) => cardPreviewTable.GetValueOrDefault(cardID);

    /// <summary>
    /// The key is a text and must not be null. Only an unknown key gives null as the result.
    /// </summary>
    public AI_EtcProperty? FindAiEtcProperty(string cardGroupIdKey) => aiEtcTable.GetValueOrDefault(cardGroupIdKey);

    public QuestProperty? FindQuestProperty(int id) => questTable.GetValueOrDefault(id);

    public EmoticonProperty? FindEmoticonProperty(int emoticonId) => emoticonTable.GetValueOrDefault(emoticonId);

    public TutorialConfigData? FindTutorialConfigData(int tutorialId) => tutorialConfigTable.GetValueOrDefault(tutorialId);

    /// <summary>
    /// Uses the same kind of id as FindTutorialConfigData but another table, so check each result
    /// on its own.
    /// </summary>
    public TutorialProperty? FindTutorialProperty(int tutorialId) => tutorialTable.GetValueOrDefault(tutorialId);

    public TutorialScriptProperty? FindTutorialScriptProperty(int id) => tutorialScriptTable.GetValueOrDefault(id);

    public ModeConfigProperty? FindModeConfigProperty(int eventId) => modeConfigTable.GetValueOrDefault(eventId);

    public RankRewardProperty? FindRankRewardPropertyById(int index) => rankRewardTable.GetValueOrDefault(index);

    public HRSkinProperty? GetHRSkinProperty(int skinId) => hrSkinTable.GetValueOrDefault(skinId);

    public CardRarityInfoProperty? FindCardRarityInfoProperty(enumCardRarity rarity) => cardRarityInfoTable.GetValueOrDefault(rarity);

    /// <summary>
    /// Finds only an exact match, not the range that a number lies in. With rows for 100 and 200,
    /// 150 gives null.
    /// </summary>
    public TierTitleProperty? FindTierTitleData(int point) => tierTitleTable.GetValueOrDefault(point);

    public TrainingConfigData? FindCardTrainingConfigData(int id) => cardTrainingConfigTable.GetValueOrDefault(id);

    public List<SacrificeProperty>? FindSacrificePropertyList(int sacrificeGroupId) => SacrificeTable.GetValueOrDefault(sacrificeGroupId);

    public List<SkillConditionProperty>? FindSkillConditionProperty(int skillConditonGroupId) =>
        skillConditionTable.GetValueOrDefault(skillConditonGroupId);

    /// <summary>
    /// The key of these rows is CARD_ID, which the rows for the different levels of a card share.
    /// The caller has to pick the row with the right LEVEL.
    /// </summary>
    public List<UpGradeHRProperty>? FindUpGradeHRPropertyList(int cardid) => upGradeHRTable.GetValueOrDefault(cardid);

    public List<UpGradeProperty>? FindUpGradeGuardianPropertyList(int cardid) => upGradeGuardianTable.GetValueOrDefault(cardid);

    public List<SummonProperty>? FindSummonProperty(int groupID) => summonTable.GetValueOrDefault(groupID);

    public List<TierRankProperty>? FindTierRankPropertyList(int tierID) => tierRankTable.GetValueOrDefault(tierID);

    /// <summary>
    /// Takes the id of the base that skins have in common, whereas GetHRSkinProperty takes the id
    /// of one skin.
    /// </summary>
    public List<HRSkinProperty>? GetHRSkinPropertyList(int hrBaseId) => hrSkinCacheTable.GetValueOrDefault(hrBaseId);

    /// <summary>
    /// Searches by card, whereas FindCardTrainingConfigData searches another table by the id of the
    /// configuration.
    /// </summary>
    public List<TrainingData>? FindCardTrainingDataList(int cardId) => cardTrainingCacheTable.GetValueOrDefault(cardId);
}
