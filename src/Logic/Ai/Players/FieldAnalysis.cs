/*
 * Picks a part of the board for an AI player and gathers the units there, so that
 * RecommandCardAnalysis can score cards against them. Analysis looks up the Result for the node's
 * key and computes it on the first request only. A Result first selects a part by unit count, hit
 * points or the deepest intruder, then a second pass lists and counts the units in that part.
 * Results stay valid until ResetAnalysis, which AgentJudge.ResetJudge calls together with the
 * reset of the card scores.
 */
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>Chooses one of the six parts of the board by the units in it. AI players then choose a card for this part.</summary>
public sealed class FieldAnalysis
{
    public const int FieldCount = 6;

    private readonly OrderedDictionary<int, Result> fieldTable = new();

    /// <summary>
    /// The Result of the latest Analysis call, cached or new. ResetAnalysis empties that object but
    /// leaves this reference in place.
    /// </summary>
    public Result? LastResult { get; private set; }

    public Result Analysis(GameMain gameMain, BT_ExportFieldCheckData data, GameUser user, BT_Component btNode)
    {
        if (!fieldTable.TryGetValue(data.key, out Result? result))
        {
            result = new Result();
            fieldTable.Add(data.key, result);
        }
        LastResult = result;
        // Until the next reset the first request for a key decides. A later one with the same key
        // gets the same part, even if its condition or filters differ.
        if (!result.WasAnalysis)
            result.Analysis(gameMain, data, user);
        return result;
    }

    public void ResetAnalysis()
    {
        // Entries are emptied, not removed, so their lists and arrays are reused by the next
        // analysis.
        for (int i = 0; i < fieldTable.Count; i++)
            fieldTable.GetAt(i).Value.Reset();
    }

    public sealed class Result
    {
        /// <summary>
        /// Scratch space for SelectByCount, which clears it itself. Reset therefore leaves it
        /// alone.
        /// </summary>
        private readonly int[] fieldCounts = new int[FieldCount];
        private readonly List<Unit> fieldUnitList = new(50);
        /// <summary>
        /// Number of enemies in the selected part, by UnitId.
        /// </summary>
        private readonly Dictionary<int, int> fieldUnitCount = new();
        /// <summary>
        /// -1 means that no part was selected.
        /// </summary>
        private int selectedFieldIndex = -1;
        private bool wasAnalysis;
        private int allyCount;
        private int enemyCount;

        public int SelectedFieldIndex => selectedFieldIndex;

        public bool WasAnalysis => wasAnalysis;

        public List<Unit> FieldUnitList => fieldUnitList;

        /// <summary>
        /// The unit by which the part of the board was chosen. null if it was chosen by the number of units, or if none was chosen.
        /// </summary>
        public Unit? ChosenUnit { get; private set; }

        public int AllyCount => allyCount;

        public int EnemyCount => enemyCount;

        public int GetEnemyUnitCount(int unitId) => fieldUnitCount.GetValueOrDefault(unitId);

        public void Reset()
        {
            selectedFieldIndex = -1;
            ChosenUnit = null;
            wasAnalysis = false;
            fieldUnitList.Clear();
            fieldUnitCount.Clear();
            allyCount = 0;
            enemyCount = 0;
        }

        public void Analysis(GameMain gameMain, BT_ExportFieldCheckData data, GameUser user)
        {
            List<Unit> units = gameMain.UnitManager_.UnitList;
            switch (data.condition)
            {
                case BT_FieldCheckCondition.MostNum:
                case BT_FieldCheckCondition.LeastNum:
                    SelectByCount(units, data, user.Team);
                    break;
                case BT_FieldCheckCondition.HpHighest:
                case BT_FieldCheckCondition.HpLowest:
                case BT_FieldCheckCondition.HpLowestOrAny:
                    SelectByHp(units, data, user.Team);
                    break;
                case BT_FieldCheckCondition.Attacker:
                    SelectAttacker(units, data, user.Team);
                    break;
            }
            // Set before the early return, so that a search without a result is also remembered
            // and not repeated.
            wasAnalysis = true;
            if (selectedFieldIndex == -1)
                return;
            // The node's target filters only select the part. This pass takes in all living units
            // there with a positive radius, whatever their type or faction.
            for (int i = 0; i < units.Count; i++)
            {
                Unit unit = units[i];
                if (unit.Radius <= 0f || unit.IsDead || unit.FieldIndex != selectedFieldIndex)
                    continue;
                fieldUnitList.Add(unit);
                if (unit.Team == user.Team)
                {
                    allyCount++;
                    continue;
                }
                enemyCount++;
                fieldUnitCount[unit.UnitId] = GetEnemyUnitCount(unit.UnitId) + 1;
            }
        }

        private static bool Passes(Unit unit, BT_ExportFieldCheckData data, enumTeam team) =>
            data.targetType.Contain_TargetUnitType(unit.UnitProp.UNIT_TYPE)
            && data.targetFaction.Contain_TargetFaction(unit.AllyTeamWithConfuse, team);

        private void SelectByCount(List<Unit> units, BT_ExportFieldCheckData data, enumTeam team)
        {
            System.Array.Clear(fieldCounts);
            for (int i = 0; i < units.Count; i++)
            {
                Unit unit = units[i];
                // The cast turns a negative index into a huge number, so one comparison rejects
                // both -1 and 6.
                if (unit.Radius > 0f && !unit.IsDead && Passes(unit, data, team) && (uint)unit.FieldIndex < FieldCount)
                    fieldCounts[unit.FieldIndex]++;
            }
            bool most = data.condition == BT_FieldCheckCondition.MostNum;
            // Both comparisons are strict, so the lowest index wins a tie. With counts 0, 2, 2, 1,
            // 0, 0, MostNum selects part 1 and LeastNum part 0. Without matching units MostNum
            // selects nothing, but LeastNum still selects part 0.
            int best = most ? 0 : int.MaxValue;
            for (int i = 0; i < FieldCount; i++)
            {
                if (most ? fieldCounts[i] > best : fieldCounts[i] < best)
                {
                    best = fieldCounts[i];
                    selectedFieldIndex = i;
                }
            }
        }

        private void SelectByHp(List<Unit> units, BT_ExportFieldCheckData data, enumTeam team)
        {
            bool highest = data.condition == BT_FieldCheckCondition.HpHighest;
            int best = highest ? 0 : int.MaxValue;
            Unit? chosen = null;
            // Number of units seen so far that share the best value. A new best value restarts it
            // at 1.
            int equals = 0;
            for (int i = 0; i < units.Count; i++)
            {
                Unit unit = units[i];
                if (unit.IsDead || !Passes(unit, data, team))
                    continue;
                int hp = unit.Status.Hp;
                if (highest ? hp > best : hp < best)
                {
                    best = hp;
                    chosen = unit;
                    equals = 1;
                }
                else if (hp == best && data.condition == BT_FieldCheckCondition.HpLowestOrAny)
                {
                    // Units with the same hit points are equally likely to be chosen, so that nobody can predict which undamaged tower is
                    // attacked first.
                    equals++;
                    // The upper limit is exclusive, so the second equal unit replaces the first
                    // with a chance of 1/2 and the third replaces the current one with 1/3. Each
                    // of the three ends up with 1/3.
                    if (K.Utils.Random.RandomRange(0, equals) == 0)
                        chosen = unit;
                }
            }
            Choose(chosen);
        }

        /// <summary>Chooses the part of the board with the enemy that has come farthest into the team's own half.</summary>
        private void SelectAttacker(List<Unit> units, BT_ExportFieldCheckData data, enumTeam team)
        {
            // Depth is negative behind the line z = 0, seen in the team's moving direction.
            // Starting at 0 leaves out enemies that haven't crossed it. If the direction is 1, an
            // enemy at z = -8 beats one at -3, and one at 2 is ignored.
            float farthest = 0f;
            Unit? chosen = null;
            for (int i = 0; i < units.Count; i++)
            {
                Unit unit = units[i];
                float depth = unit.Position.z * team.TeamMovingDirZ();
                // A new enemy goes unnoticed until it has lived for noticeMs: with 500, a unit
                // alive for 0.3 s is skipped.
                if (
                    unit.Team == team
                    || depth >= farthest
                    || unit.Status.AliveTime * 1000f < data.noticeMs
                    || !Passes(unit, data, team)
                    || !unit.CanBeTarget(true)
                )
                    continue;
                farthest = depth;
                chosen = unit;
            }
            Choose(chosen);
        }

        private void Choose(Unit? chosen)
        {
            if (chosen == null)
                return;
            ChosenUnit = chosen;
            selectedFieldIndex = chosen.FieldIndex;
            // Adds the unit here because the later pass skips units without a radius, while the
            // selection by hit points accepts them. AllyCount and EnemyCount come from that pass
            // alone.
            fieldUnitList.Add(chosen);
        }
    }
}
