/*
 * Keeps one hash for each of a number of data tables and joins them into a line for the log.
 * MakeBattleHistoryHash computes the hashes from the raw texts of the tables, and MakeLogHashData
 * only reads the results, so it has to be called afterwards; before that, it returns nothing but
 * commas. The position in the joined line is the only thing that tells which table a hash belongs
 * to, so a change of the order alters the meaning of the column.
 */
using System.Collections.Generic;
using K.Utils;

namespace K.Logic;

/// <summary>Hashes of some tables, for logs.</summary>
public partial class DB
{
    public string CardTableHash { get; private set; } = "";

    public string UnitTableHash { get; private set; } = "";

    public string FormationTableHash { get; private set; } = "";

    public string SkillTableHash { get; private set; } = "";

    public string AbilityTableHash { get; private set; } = "";

    public string UpgradeTableHash { get; private set; } = "";

    /// <summary>
    /// MakeBattleHistoryHash doesn't set this one, but it keeps its place as the seventh value in
    /// the log line, so that the later ones don't move.
    /// </summary>
    public string CardPortraitTableHash { get; private set; } = "";

    public string MapTableHash { get; private set; } = "";

    public string SkillChargeTableHash { get; private set; } = "";

    /// <summary>
    /// Calculated from the table slot_layout, in spite of the name.
    /// </summary>
    public string CardStatusTableHash { get; private set; } = "";

    public string SlotInfoTableHash { get; private set; } = "";

    public string ConfigTableHash { get; private set; } = "";

    public string SacrificeTableHash { get; private set; } = "";

    public string TierTableHash { get; private set; } = "";

    public string skillConditonTableHash { get; private set; } = "";

    public string UpgradeHRTableHash { get; private set; } = "";

    public string SummonTableHash { get; private set; } = "";

    public string TierRankTableHash { get; private set; } = "";

    public string TutorialConfigTableHash { get; private set; } = "";

    /// <summary>
    /// Calculated from ai_info_training. The table training_config_data has its own hash,
    /// CardTrainingConfigTableHash.
    /// </summary>
    public string TrainingInfoTableHash { get; private set; } = "";

    public string CardTrainingConfigTableHash { get; private set; } = "";

    public string GameLevelTableHash { get; private set; } = "";

    /// <summary>
    /// Expects the unparsed text of each table. The hashes depend on the exact text, so even a
    /// changed space or line break that has no effect on the rows can give another hash.
    /// </summary>
    public void MakeBattleHistoryHash(Dictionary<TableType, string> texts)
    {
        // Without any texts, the hashes from an earlier call stay as they are instead of being
        // overwritten.
        if (texts.Count == 0)
            return;
        ConfigTableHash = Hash(TableType.game_config);
        CardTableHash = Hash(TableType.card);
        UnitTableHash = Hash(TableType.unit);
        FormationTableHash = Hash(TableType.formation);
        SkillTableHash = Hash(TableType.skill);
        AbilityTableHash = Hash(TableType.ability);
        MapTableHash = Hash(TableType.map);
        SkillChargeTableHash = Hash(TableType.skill_charge);
        UpgradeTableHash = Hash(TableType.upgrade);
        CardStatusTableHash = Hash(TableType.slot_layout);
        SlotInfoTableHash = Hash(TableType.slot_info);
        SacrificeTableHash = Hash(TableType.sacrifice);
        TierTableHash = Hash(TableType.tier);
        skillConditonTableHash = Hash(TableType.skill_condition);
        UpgradeHRTableHash = Hash(TableType.upgrade_hr);
        SummonTableHash = Hash(TableType.summon);
        TierRankTableHash = Hash(TableType.tier_rank);
        TutorialConfigTableHash = Hash(TableType.tutorial_config_data);
        TrainingInfoTableHash = Hash(TableType.ai_info_training);
        CardTrainingConfigTableHash = Hash(TableType.training_config_data);

        // A table that is missing from a non-empty dictionary is hashed as an empty text. This
        // raises no exception, but it does replace the hash from an earlier call.
        string Hash(TableType table) => StringExtension.MakeMD5(texts.GetValueOrDefault(table, ""));
    }

    /// <summary>
    /// All hashes, for one column of the game's log. Those of the card portraits and the game levels are empty, because this class doesn't
    /// load these tables.
    /// </summary>
    public string MakeLogHashData() =>
        string.Join(
            ',',
            ConfigTableHash,
            CardTableHash,
            UnitTableHash,
            FormationTableHash,
            SkillTableHash,
            AbilityTableHash,
            CardPortraitTableHash,
            MapTableHash,
            SkillChargeTableHash,
            UpgradeTableHash,
            CardStatusTableHash,
            SlotInfoTableHash,
            SacrificeTableHash,
            TierTableHash,
            skillConditonTableHash,
            UpgradeHRTableHash,
            SummonTableHash,
            TierRankTableHash,
            TutorialConfigTableHash,
            TrainingInfoTableHash,
            CardTrainingConfigTableHash,
            GameLevelTableHash
        );
}
