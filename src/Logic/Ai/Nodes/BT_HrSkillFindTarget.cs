using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// Chooses where the Herald uses his skill: in the middle of the largest group of units, or at a safe place away from his enemies.
/// </summary>
public sealed class BT_HrSkillFindTarget(BT_ExportHrSkillFindTargetData data) : BT_Composite(data)
{
    private const int MaxNeighbors = 10;
    private const int SectorCount = 8;

    /// <summary>
    /// A direction for each of the eight sectors around the Herald. Sector 0 begins straight ahead, and the others follow towards positive
    /// x. Positive z points to the enemy. Each direction is about 0.8 long, so the skill is used at 80 percent of its range.
    /// </summary>
    private static readonly Vector3[] SafetyDirections =
    {
        new(0.25f, 0f, 0.75f),
        new(0.75f, 0f, 0.25f),
        new(0.75f, 0f, -0.25f),
        new(0.25f, 0f, -0.75f),
        new(-0.25f, 0f, -0.75f),
        new(-0.75f, 0f, -0.25f),
        new(-0.75f, 0f, 0.25f),
        new(-0.25f, 0f, 0.75f),
    };

    public readonly BT_ExportHrSkillFindTargetData btData = data;
    private readonly RVO.KdTree.FindNeighbor findNeighbor = new(MaxNeighbors);
    private readonly List<Unit> foundNeighborUnitList = new(MaxNeighbors);
    private readonly float[] sectorScores = new float[SectorCount];
    private Vector3 hrSkillPosition;

    public override BT_NodeType BT_Type => BT_NodeType.HrSkillFindTarget;

    public Vector3 HrSkillPosition => hrSkillPosition;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        if (!Check(gameMain))
            return lastStatus;
        if (child is not BT_HrSkillUse use)
            return Pass(deltaTime, gameMain);
        SuccessSelf();
        return lastStatus = use.TickWithHrSkillFindTarget(deltaTime, gameMain, this);
    }

    public bool Check(GameMain gameMain)
    {
        Unit? herald = gameUser?.HrUnit;
        if (herald == null || !gameUser!.IsHrActive)
            return false;
        switch (btData.condition)
        {
            case BT_HrSkillCondition.MostNum:
                int count = CheckTargetInRange(herald, gameMain, btData.intParam1, btData.intParam2);
                if (count <= 0)
                    return false;
                int probability = btData.baseProbability + count * btData.ObjectProbability;
                if (probability < K.Utils.Random.RandomRangeIncludeMax(0, 100))
                    return false;
                hrSkillPosition = GetMultiTargetPosition(foundNeighborUnitList);
                return true;
            case BT_HrSkillCondition.SafetyZone:
                int sector = GetSafetyZoneIndex(herald, btData.param1);
                if (sector < 0 || herald.SkillCtrl.HR_SKILL == null)
                    return false;
                hrSkillPosition = GetSafetyPosition(sector, herald.SkillCtrl.HR_SKILL.skillProp.ATTACK_RANGE, herald.Position);
                return true;
            default:
                return false;
        }
    }

    public int CheckTargetInRange(Unit herald, GameMain gameMain, int skillId, int abilityId)
    {
        SkillProperty? skill = skillId != 0 ? DB.Instance.FindSkillProperty(skillId) : herald.SkillCtrl.HR_SKILL?.skillProp;
        if (skill == null)
            return 0;
        AbilityProperty? ability = DB.Instance.FindAbilityProperty(abilityId != 0 ? abilityId : skill.ABILITY_ID1);
        if (ability == null)
            return 0;

        float range = skill.ATTACK_RANGE;
        bool checkHide = ability.ABILITY_TYPE is not (enumAbility.ATTACK_DAMAGE or enumAbility.PERCENT_DAMAGE);
        RVO.KdTree.QueryTargetOption option = new(skill.TARGET_TYPE, skill.TARGET_MOVETYPE, ability.APPLY_FACTION, herald.Team, 0);
        int best = 0;
        List<Unit> units = gameMain.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            if (!Admits(ability.APPLY_FACTION, unit, herald) || !unit.CanBeTarget(checkHide))
                continue;
            if ((unit.Position - herald.Position).sqrMagnitude > range * range)
                continue;
            findNeighbor.computeNeighbors(gameMain.RvoSimulator.kdTree_, unit.Position, ability.APPLY_RADIUS + 1f, option);
            List<Unit> neighbors = findNeighbor.neighbors_;
            if (neighbors.Count <= best)
                continue;
            best = neighbors.Count;
            foundNeighborUnitList.Clear();
            foundNeighborUnitList.AddRange(neighbors);
        }
        return best;
    }

    private static bool Admits(enumApplyFaction faction, Unit unit, Unit herald) =>
        faction switch
        {
            enumApplyFaction.ALLY_NOT_SELF => unit.Team == herald.Team && unit != herald,
            enumApplyFaction.ENEMY => unit.Team != herald.Team,
            enumApplyFaction.ALLY => unit.Team == herald.Team,
            _ => true,
        };

    public Vector3 GetMultiTargetPosition(List<Unit> units)
    {
        Vector3 sum = Vector3.zero;
        if (units.Count == 0)
            return sum;
        for (int i = 0; i < units.Count; i++)
            sum += units[i].Position;
        return sum / units.Count;
    }

    /// <summary>
    /// Returns the index of the safest of the eight sectors around the Herald, or -1 if he should not use his skill. That is the case if no
    /// sector is safer than sector 0, which lies ahead of him, or if <paramref name="reach"/> is 0 and he has no skill whose range could
    /// replace it.
    /// </summary>
    public int GetSafetyZoneIndex(Unit herald, float reach)
    {
        if (!(reach > 0f))
        {
            if (herald.SkillCtrl.HR_SKILL == null)
                return -1;
            reach = 1.5f * herald.SkillCtrl.HR_SKILL.skillProp.ATTACK_RANGE;
        }
        System.Array.Clear(sectorScores);
        Vector3 forward = herald.Team.TeamDir();
        List<Unit> units = herald.GameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            Vector3 offset = unit.Position - herald.Position;
            if (unit.EntityId == herald.EntityId || offset.isZero || unit.IsDead || unit.UnitProp.UNIT_TYPE == enumUnitType.GIMMICK)
                continue;
            float weight = GetWeight(unit, offset.magnitude, reach);
            int sector = (int)(Vector3.Angle360(forward, offset) / 45f);
            if (!(weight > 0f) || sector >= SectorCount)
                continue;
            int lower = (sector + SectorCount - 1) % SectorCount;
            int upper = (sector + 1) % SectorCount;
            if (unit.Team == herald.Team)
            {
                sectorScores[lower] += 0.3f * weight;
                sectorScores[sector] += 0.7f * weight;
                sectorScores[upper] += 0.3f * weight;
            }
            else
            {
                sectorScores[lower] -= 0.5f * weight;
                sectorScores[sector] -= weight;
                sectorScores[upper] -= 0.5f * weight;
            }
        }

        int best = 0;
        for (int i = 1; i < SectorCount; i++)
        {
            if (sectorScores[i] > sectorScores[best])
                best = i;
        }
        return best == 0 ? -1 : best;
    }

    private static float GetWeight(Unit unit, float distance, float reach)
    {
        if (unit.IsStructureType)
            return unit.UnitProp.IsMainGuardian() ? reach : reach * 0.5f;
        if (distance > reach)
            return 0f;
        return (reach - distance)
            * unit.UnitProp.UNIT_TYPE switch
            {
                enumUnitType.SPELL => 1.5f,
                enumUnitType.HERALD => 2f,
                _ => 0.7f,
            };
    }

    public Vector3 GetSafetyPosition(int sector, float distance, Vector3 position) => position + GetSafetyDirection(sector) * distance;

    /// <summary>
    /// Red walks towards negative z, so the z of its directions is negated. The x stays the same, because sectors 0 to 3 have a positive x
    /// for both teams.
    /// </summary>
    public Vector3 GetSafetyDirection(int sector)
    {
        Vector3 direction = sector is >= 0 and < SectorCount ? SafetyDirections[sector] : new Vector3(0f, 0f, -1f);
        if (gameUser != null)
            direction.z *= gameUser.Team.TeamMovingDirZ();
        return direction;
    }
}
