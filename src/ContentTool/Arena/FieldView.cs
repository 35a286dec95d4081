using K;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// The board as one simulated player sees it. Depth is the distance from the middle line, and negative on the player's own half.
/// </summary>
public sealed class FieldView(GameMain match, enumTeam team)
{
    /// <summary>The distance of each lane from the middle of the board.</summary>
    public const float LaneX = 6.5f;

    /// <summary>The depth directly before the middle line, on the player's own half.</summary>
    public const float MiddleLine = -0.5f;

    /// <summary>Enemies within this distance of another enemy belong to his crowd. One spell can hit them all.</summary>
    private const float CrowdRadius = 2.5f;

    private readonly float forward = team.TeamMovingDirZ();

    public GameUser User => match.UserManager_.GetUserWithTeam(team)!;

    public GameCardDataManager Cards => match.GetGameCardDataMgr(User.UserId)!;

    /// <summary>All enemies that can be attacked, without towers.</summary>
    public IEnumerable<Unit> Enemies =>
        match.UnitManager_.UnitList.Where(unit =>
            unit.Team != team && !unit.IsDead && unit.CanBeTarget(true) && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER
        );

    /// <summary>The enemy that has come farthest into the player's own half. null if there is none.</summary>
    public Unit? Attacker => Enemies.Where(enemy => Depth(enemy) < 0).MinBy(Depth);

    public float Depth(Unit unit) => unit.Position.z * forward;

    public Vector3 At(float x, float depth) => new(x, 0f, depth * forward);

    /// <summary>
    /// Finds the enemy with the most other enemies near him. Returns his position and the size of this crowd, including him. Of equal
    /// crowds it takes the one nearest to <paramref name="from"/>. Enemies farther than <paramref name="within"/> from there don't count.
    /// Without enemies the size is 0.
    /// </summary>
    public (Vector3 Place, int Count) Crowd(Vector3 from, float within = float.MaxValue)
    {
        Unit[] enemies = Enemies.Where(enemy => (enemy.Position - from).magnitude <= within).ToArray();
        return enemies
            .Select(enemy => (enemy.Position, Count: enemies.Count(other => (other.Position - enemy.Position).magnitude <= CrowdRadius)))
            .OrderByDescending(crowd => crowd.Count)
            .ThenBy(crowd => (crowd.Position - from).magnitude)
            .FirstOrDefault();
    }

    /// <summary>
    /// Moves <paramref name="place"/> to the square on which the card would land. Returns false if it can be dropped nowhere on the board.
    /// </summary>
    public bool TryFindDrop(UnitCardData card, ref Vector3 place) =>
        match.SpawnArea_.FigureOutCanDrop(User, card.CardProp!, card.UnitProp, ref place);

    /// <summary>
    /// The x coordinate of the lane of the enemy's sub guardian with the fewest hit points. If the hit points are equal, or no sub guardian
    /// is left, it is the lane with the smaller x.
    /// </summary>
    public float WeakerLane =>
        match
            .UnitManager_.UnitList.Where(unit => unit.Team != team && unit.UnitProp.HUDUI_SIZE == enumUnitHUDType.Tower)
            .OrderBy(tower => tower.Status.Hp)
            .ThenBy(tower => tower.Position.x)
            .Select(tower => MathF.CopySign(LaneX, tower.Position.x))
            .FirstOrDefault(-LaneX);

    public bool CanPay(UnitCardData card) => card.isCanXMana ? !User.IsNotEnoughCost(1) : !User.IsNotEnoughCost(card.ActuallyCost);
}
