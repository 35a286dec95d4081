using K;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>Finds what looks wrong in the movements of units. The limits are those at which a player would wonder.</summary>
internal static class BehaviourJudge
{
    private const int Second = GameConfig.FramesPerSecond;

    /// <summary>
    /// Units may stand still for this time, for example while their skill is not ready yet, or because they first try to pass their allies
    /// on the wrong side. The time in which a unit is boxed in doesn't count.
    /// </summary>
    private const int LongestStand = 7 * Second / 2;

    private const int LongestWayAstray = Second;

    private const int LongestStayInBuilding = 3 * Second / 2;

    private const int LongestWrongTarget = Second;

    /// <summary>Units come to one who taunts them even if they can't attack him, and wait there for a while.</summary>
    private const int LongestVisit = 21 * Second;

    /// <summary>If several enemies arrive around a unit at once, another one is the nearest until all have found their places.</summary>
    private const int MostReturns = 2;

    /// <summary>
    /// A change of target counts if the unit has to turn by more than this many degrees. Targets that stand side by side take turns at being
    /// the nearest one, and nobody sees that.
    /// </summary>
    private const float SmallestTurn = 45f;

    private const float SlowestWalk = 0.1f;

    public static IEnumerable<Oddity> Judge(IReadOnlyCollection<UnitTrack> tracks)
    {
        Dictionary<int, UnitTrack> byId = tracks.ToDictionary(track => track.Unit.EntityId);
        return tracks.SelectMany(track => Judge(track, byId)).OfType<Oddity>();
    }

    private static IEnumerable<Oddity?> Judge(UnitTrack track, Dictionary<int, UnitTrack> byId)
    {
        yield return TooManyHitPoints(track);
        bool walks = track.Unit.canMoveUnit;
        // scenes put units on the board that don't walk, see `SceneStage.PutStanding`
        if (walks && track.Unit.UnitProp.MOVESPEED < SlowestWalk)
            yield break;
        yield return Idle(track);
        yield return Undecided(track, byId);
        yield return WrongTarget(track, byId);
        if (!walks)
            yield break;
        yield return Stuck(track);
        yield return Astray(track);
        yield return OffBoard(track);
        yield return InBuilding(track, byId.Values);
        foreach (Oddity? oddity in WalkJudge.Judge(track, byId))
            yield return oddity;
    }

    private static Oddity? TooManyHitPoints(UnitTrack track)
    {
        int worst = track.Moments.FindIndex(static moment => moment.Hp > moment.MaxHp);
        return worst < 0
            ? null
            : track.Report(
                OddityKind.TooManyHitPoints,
                worst,
                track.Moments[worst].Hp - track.Moments[worst].MaxHp,
                $"has {track.Moments[worst].Hp} of {track.Moments[worst].MaxHp} hit points"
            );
    }

    private static Oddity? Idle(UnitTrack track)
    {
        const Facts free = Facts.CanAttack | Facts.IsReady | Facts.SeesEnemy;
        (int last, int length) = track.Longest(
            static moment => moment.Is(free) && !moment.IsAny(Facts.IsDead | Facts.UsesSkill),
            // a slow unit that walks behind others gets on, too
            within: MathF.Min(track.Unit.UnitProp.MOVESPEED / 2f, 0.5f),
            uncounted: Facts.IsBoxedIn
        );
        return length <= LongestStand
            ? null
            : track.Report(OddityKind.Idle, last, length, $"neither attacks nor approaches an enemy in sight for {Seconds(length)}");
    }

    private static Oddity? Stuck(UnitTrack track)
    {
        // `WrongTarget` judges how long a unit stands with a target that it can't attack
        const Facts busy = Facts.IsDead | Facts.UsesSkill | Facts.SeesEnemy | Facts.IsHeld | Facts.HasWrongTarget;
        (int last, int length) = track.Longest(
            static moment => moment.Is(Facts.IsReady) && !moment.IsAny(busy),
            within: 0.2f,
            uncounted: Facts.IsBoxedIn
        );
        return length <= LongestStand
            ? null
            : track.Report(OddityKind.Stuck, last, length, $"stands still for {Seconds(length)} without an enemy in sight");
    }

    private static Oddity? Astray(UnitTrack track)
    {
        (int last, int length) = track.Longest(static moment => moment.Is(Facts.WalksAstray) && !moment.Is(Facts.IsHeld));
        return length <= LongestWayAstray
            ? null
            : track.Report(OddityKind.Astray, last, length, $"walks somewhere other than to its target for {Seconds(length)}");
    }

    private static Oddity? Undecided(UnitTrack track, Dictionary<int, UnitTrack> byId)
    {
        List<(int Moment, int Target)> changes = [];
        int worst = 0;
        int worstAt = 0;
        for (int i = 0; i < track.Moments.Count; i++)
        {
            // a unit that attacks one enemy after the other knows what it does
            if (track.Moments[i].Is(Facts.UsesSkill))
                changes.Clear();
            int target = track.Moments[i].Target;
            int last = changes.Count > 0 ? changes[^1].Target : 0;
            if (target <= 0 || target == last)
                continue;
            // it is no change of mind if the last target is gone
            int frame = track.FirstFrame + i;
            if (!byId.TryGetValue(last, out UnitTrack? lastTrack) || !lastTrack.IsAliveAt(frame))
                changes.Clear();
            else if (byId.TryGetValue(target, out UnitTrack? next) && next.IsAliveAt(frame) && !HasToTurn(track, lastTrack, next, frame))
                changes.RemoveAt(changes.Count - 1);
            changes.RemoveAll(change => change.Moment < i - (2 * Second));
            changes.Add((i, target));
            int returns = changes.Count - changes.DistinctBy(static change => change.Target).Count();
            if (returns > worst)
                (worst, worstAt) = (returns, i);
        }
        return worst <= MostReturns
            ? null
            : track.Report(OddityKind.Undecided, worstAt, worst, $"returns to an earlier target {worst} times in 2 s");
    }

    private static bool HasToTurn(UnitTrack track, UnitTrack last, UnitTrack next, int frame)
    {
        Vector3 here = track.PositionAt(frame);
        return Vector3.Angle180(last.PositionAt(frame) - here, next.PositionAt(frame) - here) > SmallestTurn;
    }

    private static Oddity? WrongTarget(UnitTrack track, Dictionary<int, UnitTrack> byId)
    {
        (int last, int length) = track.Longest(static moment =>
            moment.Is(Facts.HasWrongTarget) && !moment.IsAny(Facts.IsHeld | Facts.IsTaunted)
        );
        bool isTaunted =
            track.Unit.canMoveUnit
            && byId.TryGetValue(track.Moments[last].Target, out UnitTrack? target)
            && target.Unit.isExistAbility(enumAbility.TAUNT);
        return length <= (isTaunted ? LongestVisit : LongestWrongTarget)
            ? null
            : track.Report(OddityKind.WrongTarget, last, length, $"keeps a target for {Seconds(length)} that it can't attack");
    }

    private static Oddity? OffBoard(UnitTrack track)
    {
        NodeContainor board = track.Unit.GameMain_.NodeContainor_;
        float x = board.width / 2f;
        float z = board.depth / 2f;
        int at = track.Moments.FindIndex(moment => !(MathF.Abs(moment.Position.x) <= x && MathF.Abs(moment.Position.z) <= z));
        return at < 0 ? null : track.Report(OddityKind.OffBoard, at, 1f, "leaves the board");
    }

    private static Oddity? InBuilding(UnitTrack track, IEnumerable<UnitTrack> tracks)
    {
        if (track.Unit.UnitProp.IsMoveFly)
            return null;
        foreach (UnitTrack building in tracks.Where(static other => other.Unit is { canMoveUnit: false, IsStructureType: true }))
        {
            float radius = building.Unit.UnitProp.OVERLAP_RADIUS * 0.8f;
            int frames = 0;
            for (int i = 0; i < track.Moments.Count; i++)
            {
                int frame = track.FirstFrame + i;
                if (
                    track.IsAliveAt(frame)
                    && building.IsAliveAt(frame)
                    && (track.Moments[i].Position - building.Moments[frame - building.FirstFrame].Position).sqrMagnitude < radius * radius
                )
                    frames++;
                if (frames > LongestStayInBuilding)
                    return track.Report(OddityKind.InBuilding, i, frames, $"stands in {building.Unit.UnitProp.MODEL}");
            }
        }
        return null;
    }

    private static string Seconds(int frames) => $"{frames / (float)Second:0.0} s";
}
