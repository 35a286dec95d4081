/*
 * Chooses rows of `trainingInfoTable`, which is grouped by Herald id. The `GetTrainingInfoList`
 * methods narrow the rows down by difficulty or AI group, and the `GetTrainingInfo` methods let
 * `RandomRow` draw one of them. A null list means an unknown Herald and an empty one that nothing
 * fits; a draw turns both into null, so callers must be ready for it.
 */
using System.Collections.Generic;
using System.Linq;

namespace K.Logic;

/// <summary>
/// Finds the decks of AI players. Only one machine chooses a deck, before the battle begins, so the random numbers don't have to be the
/// same on all machines.
/// </summary>
public partial class DB
{
    /// <summary>
    /// Returns the list of the table itself, so callers must not change it. The other overloads
    /// build new lists from it.
    /// </summary>
    public List<AI_INFO_TRAINING>? GetTrainingInfoList(int hrId)
    {
        List<AI_INFO_TRAINING>? rows = trainingInfoTable.GetValueOrDefault(hrId);
        if (rows == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] GetTrainingInfoList : _hrId({0}) is null", hrId);
        return rows;
    }

    public List<AI_INFO_TRAINING> GetTrainingInfoListByAiGroupId(int aiGroupId) =>
        [.. trainingInfoTable.Values.SelectMany(rows => rows).Where(row => row.AI_GROUP_ID == aiGroupId)];

    /// <summary>
    /// The rank appears only in the messages and doesn't filter. A row without a difficulty is
    /// reported and left out, unless None is what the caller asked for.
    /// </summary>
    public List<AI_INFO_TRAINING>? GetTrainingInfoList(int rank, int hrId, enumDifficulty difficulty)
    {
        if (GetTrainingInfoList(hrId) is not { } rows)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] GetTrainingInfoList : _rank({0}) HR_ID({1}) DIFFICULTY({2}) is null",
                rank,
                hrId,
                difficulty
            );
            return null;
        }
        List<AI_INFO_TRAINING> fitting = [];
        foreach (AI_INFO_TRAINING row in rows)
        {
            if (row.DIFFICULTY == difficulty)
                fitting.Add(row);
            else if (row.DIFFICULTY == enumDifficulty.None)
                LogicMain.DebugLog_.LogErrorFormat("[E] GetTrainingInfoList : _rank({0}) HR_ID({1}) DIFFICULTY is none", rank, hrId);
        }
        return fitting;
    }

    public List<AI_INFO_TRAINING>? GetTrainingInfoList(int hrId, int aiGroupID)
    {
        if (GetTrainingInfoList(hrId) is { } rows)
            return rows.FindAll(row => row.AI_GROUP_ID == aiGroupID);
        LogicMain.DebugLog_.LogErrorFormat("[E] GetTrainingInfoList : HR_ID({0}) AI_GROUP_ID({1}) is null", hrId, aiGroupID);
        return null;
    }

    public AI_INFO_TRAINING? GetTrainingInfo(int rank, int hrId, enumDifficulty difficulty)
    {
        AI_INFO_TRAINING? row = RandomRow(GetTrainingInfoList(rank, hrId, difficulty));
        if (row == null)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] GetTrainingInfo : _rank({0}) HR_ID({1}) DIFFICULTY({2}) is null",
                rank,
                hrId,
                difficulty
            );
        }
        return row;
    }

    /// <summary>
    /// Draws a Herald first and then one of his rows, so the number of rows doesn't affect a
    /// Herald's chance. If the drawn one has no row for the group, the result is null, even if
    /// another one in the list has some.
    /// </summary>
    public AI_INFO_TRAINING? GetTrainingInfo(List<int> hrIds, int aiGroupID)
    {
        if (hrIds.Count == 0)
            return null;
        int hrId = hrIds[Utils.Random.RandomRange(0, hrIds.Count)];
        AI_INFO_TRAINING? row = RandomRow(GetTrainingInfoList(hrId, aiGroupID));
        if (row == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] GetTrainingInfo : HR_ID({0}) AiGroupID({1}) is null", hrId, aiGroupID);
        return row;
    }

    public AI_INFO_TRAINING? GetTrainingInfo(int aiGroupID)
    {
        // Draws from the rows of all Heralds together, so here a Herald with more rows in the
        // group comes up more often.
        AI_INFO_TRAINING? row = RandomRow(GetTrainingInfoListByAiGroupId(aiGroupID));
        if (row == null)
            LogicMain.DebugLog_.LogErrorFormat("[E] GetTrainingInfo : aiGroupID({0}) is null", aiGroupID);
        return row;
    }

    /// <summary>
    /// The upper bound is the row count, so this relies on `RandomRange` leaving it out. The check
    /// before it keeps an empty list from being indexed.
    /// </summary>
    private static AI_INFO_TRAINING? RandomRow(List<AI_INFO_TRAINING>? rows) =>
        rows is { Count: > 0 } ? rows[Utils.Random.RandomRange(0, rows.Count)] : null;
}
