using System.Globalization;
using K.Logic.AI_ML;

namespace HalyardAI.Feature;

/// <summary>
/// Keeps the AI model from wasting certain cards: they can be played only near units for which they are useful. The present tables contain
/// none of these cards.
/// </summary>
internal static class HeuristicFilter
{
    private const int Reach = 3;

    private enum Kind
    {
        Creature,
        SideTower,
        MainTower,
        Herald,
        Building,
    }

    /// <summary>
    /// The cards can be played only near units of these kinds. If Own is true, the units must belong to the player of the card, otherwise
    /// to his enemy.
    /// </summary>
    private sealed record Rule(int[] CardIds, bool Own, Kind[] Near);

    private static readonly Rule[] Rules =
    {
        new([140100, 240400, 540200, 340300], Own: true, [Kind.Creature, Kind.Herald]),
        new([540300, 310100], Own: true, [Kind.Creature]),
        new(
            [340100, 440200, 540100, 640100, 410100, 710500],
            Own: false,
            [Kind.Creature, Kind.SideTower, Kind.MainTower, Kind.Herald, Kind.Building]
        ),
        new([440100], Own: false, [Kind.SideTower, Kind.MainTower]),
        new([710600, 710300], Own: false, [Kind.Creature, Kind.Herald, Kind.Building]),
        new([710700, 340200, 140200, 140300, 240200], Own: false, [Kind.Creature]),
        new([240300], Own: false, [Kind.MainTower, Kind.SideTower]),
    };

    /// <summary>
    /// The cells on which the card can still be played, in ascending order. Empty if the card would be wasted now, and null if there is no
    /// rule for it.
    /// </summary>
    public static List<int>? Apply(AvailableAction action, Observations obs, enumTeam team)
    {
        Rule? rule = Array.Find(Rules, r => Array.IndexOf(r.CardIds, action.cardid) >= 0);
        if (rule == null)
            return null;
        enumTeam wanted = rule.Own ? team : team.EnemyTeam();
        HashSet<int> allowed = new(action.dragablePositions ?? []);
        SortedSet<int> kept = new();
        foreach (Kind kind in rule.Near)
        {
            foreach (Observations.Unit unit in obs.units)
            {
                if (unit.hp > 0 && unit.team == (int)wanted && IsKind(unit.unitid, kind))
                    AddNear(kept, allowed, unit.positionIndex);
            }
        }
        return new List<int>(kept);
    }

    private static void AddNear(SortedSet<int> kept, HashSet<int> allowed, int cell)
    {
        for (int column = -Reach; column <= Reach; column++)
        {
            for (int row = -Reach; row <= Reach; row++)
            {
                int near = cell + column + row * FilterRLE.MAP_WIDTH;
                if (allowed.Contains(near))
                    kept.Add(near);
            }
        }
    }

    private static bool IsKind(int unitId, Kind kind)
    {
        enumUnitType? type = DB.Instance.FindUnitProperty(unitId)?.UNIT_TYPE;
        // a tower whose id has 7 as its second digit is a side tower, and one with 6 a main tower; the present tables have no such ids
        string digits = unitId.ToString(CultureInfo.InvariantCulture);
        char second = digits.Length > 1 ? digits[1] : ' ';
        return kind switch
        {
            Kind.Creature => type == enumUnitType.CREATURE,
            Kind.Building => type == enumUnitType.BUILDING,
            Kind.Herald => type == enumUnitType.HERALD,
            Kind.SideTower => type == enumUnitType.TOWER && second == '7',
            _ => type == enumUnitType.TOWER && second == '6',
        };
    }
}
