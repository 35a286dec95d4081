using K;

namespace RuneClash.ContentTool.Arena;

/// <summary>The field as one player sees it: his own end lies at negative z.</summary>
public sealed class FieldView(GameMain match, enumTeam team)
{
    public const float LaneX = 6.5f;

    /// <summary>Cards dropped here stand as far forward as a player may put them.</summary>
    public const float MiddleLine = -0.5f;

    /// <summary>So near to each other, enemies fall to the same spell.</summary>
    private const float CrowdRadius = 2.5f;

    private readonly float forward = team.TeamMovingDirZ();

    public GameUser User => match.UserManager_.GetUserWithTeam(team)!;

    public GameCardDataManager Cards => match.GetGameCardDataMgr(User.UserId)!;

    /// <summary>Everybody of the other side who walks, flies or was built, but no towers.</summary>
    public IEnumerable<Unit> Enemies =>
        match.UnitManager_.UnitList.Where(unit =>
            unit.Team != team && !unit.IsDead && unit.CanBeTarget(true) && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER
        );

    /// <summary>Who has come farthest into one's own half.</summary>
    public Unit? Attacker => Enemies.Where(enemy => Depth(enemy) < 0).MinBy(Depth);

    public float Depth(Unit unit) => unit.Position.z * forward;

    public Vector3 At(float x, float depth) => new(x, 0f, depth * forward);

    /// <summary>Where most enemies stand together, and how many; among equal crowds the one nearest to a place.</summary>
    public (Vector3 Place, int Count) Crowd(Vector3 from, float within = float.MaxValue)
    {
        Unit[] enemies = Enemies.Where(enemy => (enemy.Position - from).magnitude <= within).ToArray();
        return enemies
            .Select(enemy => (enemy.Position, Count: enemies.Count(other => (other.Position - enemy.Position).magnitude <= CrowdRadius)))
            .OrderByDescending(crowd => crowd.Count)
            .ThenBy(crowd => (crowd.Position - from).magnitude)
            .FirstOrDefault();
    }

    /// <summary>The nearest place at which the card may be dropped.</summary>
    public bool TryFindDrop(UnitCardData card, ref Vector3 place) =>
        match.SpawnArea_.FigureOutCanDrop(User, card.CardProp!, card.UnitProp, ref place);

    /// <summary>The lane whose enemy side tower has least left; the left one first.</summary>
    public float WeakerLane =>
        match
            .UnitManager_.UnitList.Where(unit => unit.Team != team && unit.UnitProp.HUDUI_SIZE == enumUnitHUDType.Tower)
            .OrderBy(tower => tower.Status.Hp)
            .ThenBy(tower => tower.Position.x)
            .Select(tower => MathF.CopySign(LaneX, tower.Position.x))
            .FirstOrDefault(-LaneX);

    public bool CanPay(UnitCardData card) => card.isCanXMana ? !User.IsNotEnoughCost(1) : !User.IsNotEnoughCost(card.ActuallyCost);
}
