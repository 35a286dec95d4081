namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>Finds units that walk or turn without need. It looks at all periods of 4 seconds in which a unit only walks.</summary>
internal static class WalkJudge
{
    private const int Period = 4 * GameConfig.FramesPerSecond;
    private const int Step = GameConfig.FramesPerSecond / 2;

    /// <summary>A unit may walk this far without getting anywhere, because others push it.</summary>
    private const float LongestDetour = 1.5f;

    private const float SmallestGain = 0.3f;

    /// <summary>A unit may turn back once, for example to an enemy behind it.</summary>
    private const float WidestTurnBack = 270f;

    private const float WidestTurn = 360f;

    public static IEnumerable<Oddity?> Judge(UnitTrack track, Dictionary<int, UnitTrack> byId)
    {
        Oddity? pacing = null;
        Oddity? turning = null;
        for (int start = 0; start + Period < track.Moments.Count; start += Step)
        {
            if (!track.Moments.GetRange(start, Period + 1).TrueForAll(OnlyWalks) || HasReasonToTurn(track, start, byId))
                continue;
            float way = 0f;
            float turn = 0f;
            for (int i = start; i < start + Period; i++)
            {
                Moment moment = track.Moments[i];
                Moment next = track.Moments[i + 1];
                // allies push and turn it
                if (moment.Is(Facts.IsBoxedIn))
                    continue;
                way += (next.Position - moment.Position).magnitude;
                turn += MathF.Abs(MathF.IEEERemainder(next.Direction - moment.Direction, 360f));
            }
            float gain = (track.Moments[start + Period].Position - track.Moments[start].Position).magnitude;
            if (way > Math.Max(LongestDetour, pacing?.Amount ?? 0f) && gain < way * SmallestGain && turn > WidestTurnBack)
                pacing = track.Report(OddityKind.Pacing, start, way, $"walks {way:0.0} in 4 s and gets only {gain:0.0} away");
            if (turn > Math.Max(WidestTurn, turning?.Amount ?? 0f))
                turning = track.Report(OddityKind.Turning, start, turn, $"turns by {turn:0} degrees in 4 s without an attack");
        }
        return [pacing, turning];
    }

    /// <summary>
    /// Whether the unit turns to another target in this period, or returns to its way, because the last target has gone or the next one has
    /// just come. It also turns at the corners of its route. If allies have pushed it past a corner, it first goes back there.
    /// </summary>
    private static bool HasReasonToTurn(UnitTrack track, int start, Dictionary<int, UnitTrack> byId)
    {
        for (int i = start; i < start + Period; i++)
        {
            if (track.Moments[i].Stage != track.Moments[i + 1].Stage)
                return true;
            int last = track.Moments[i].Target;
            int next = track.Moments[i + 1].Target;
            if (last == next)
                continue;
            if (byId.TryGetValue(last, out UnitTrack? gone) && !gone.IsAliveAt(track.FirstFrame + i + 1))
                return true;
            if (byId.TryGetValue(next, out UnitTrack? come) && !come.IsAliveAt(track.FirstFrame + start))
                return true;
        }
        return false;
    }

    private static bool OnlyWalks(Moment moment) =>
        moment.State is enumUnitState.Default or enumUnitState.MoveToTarget
        && moment.Is(Facts.IsReady)
        && !moment.IsAny(Facts.IsDead | Facts.UsesSkill | Facts.IsHeld);
}
