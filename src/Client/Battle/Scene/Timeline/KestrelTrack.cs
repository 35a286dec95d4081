namespace RuneClash.Battle;

/// <summary>
/// The events of a map's opening animation. Each half of the map has its own track. An event happens when the timeline has reached it. The
/// first frames are also played once before, behind the loading screen, but without some of the events: see
/// <see cref="KestrelClipData.WaitsForStart"/>.
/// </summary>
public sealed class KestrelTrack : TimelineTrack
{
    public KestrelClipBase[] clips = [];

    private readonly HashSet<KestrelClipData> applyedClipData = [];
    private enumTeam team = enumTeam.Unknown;

    /// <summary>
    /// Delay of the last event: the seconds from its time in the timeline until it happened. The next event happens only when its own delay
    /// is longer, so it can come some frames late.
    /// </summary>
    private double lastTime;

    public override void Begin()
    {
        applyedClipData.Clear();
        team = enumTeam.Unknown;
        lastTime = 0;
    }

    public override void End()
    {
        applyedClipData.Clear();
        lastTime = 0;
    }

    public override void Process(double time)
    {
        if (team == enumTeam.Unknown && Owner.OrNone()?.Transform.Parent is { } parent)
            team = TeamOf(parent.Obj.Name);
        bool hasStarted = SceneGame.Instance?.inGameUI.OrNone()?.InitDoneTimeLine ?? true;
        double latest = 0;
        foreach (KestrelClipBase clip in clips)
        {
            double within = Within(time, clip.start);
            if (within <= lastTime || applyedClipData.Contains(clip.clipData) || (clip.clipData.WaitsForStart && !hasStarted))
                continue;
            applyedClipData.Add(clip.clipData);
            Apply(clip.clipData);
            latest = Math.Max(latest, within);
        }
        if (latest > 0)
            lastTime = latest;
    }

    private static enumTeam TeamOf(string nameOfHalf)
    {
        if (nameOfHalf.Contains("Red", StringComparison.Ordinal))
            return enumTeam.Red;
        return nameOfHalf.Contains("Blue", StringComparison.Ordinal) ? enumTeam.Blue : enumTeam.Neutral;
    }

    private void Apply(KestrelClipData data)
    {
        GameMain match = MainSystem.GameMain;
        if (
            SceneGame.Instance is not { } scene
            || match.UnitManager_ == null
            || (KestrelClipData.IsTrue(data.param3) && team != match.UserManager_.MyTeam)
        )
            return;
        KestrelTargets targets = new(
            Owner.OrNone()?.Transform,
            scene.introRoot.OrNone(),
            scene.mainCameraPivot.OrNone(),
            match.UnitManager_.UnitList,
            team
        );
        if (KestrelClipApplier.Apply(data, targets) > 0)
            return;
        string owner = Owner.OrNone() is { } bound ? bound.Name + " - " : "";
        Debug.LogError(
            $"{owner}Not thing Applied : {data.type}({data.param1}, {data.param2}, {data.param3})\n"
                + $"( ownerTransform : {NameOf(targets.Owner)}, rootTransform : {NameOf(targets.Root)}, "
                + $"maincameraTransform : {NameOf(targets.Camera)})"
        );

        static string NameOf(Transform? transform) => transform?.Obj.Name ?? "null";
    }
}

/// <summary>The objects and units to which an event can apply.</summary>
internal sealed record KestrelTargets(Transform? Owner, Transform? Root, Transform? Camera, List<Unit> Units, enumTeam Team)
{
    /// <summary>
    /// Searches below the track's owner first, then below the root of the opening's objects, then below the camera's pivot. Returns null if
    /// nothing is found, or if there is neither an owner nor a root.
    /// </summary>
    public Transform? Find(string path) =>
        Owner == null && Root == null ? null : Owner?.Find(path) ?? Root?.Find(path) ?? Camera?.Find(path);

    /// <summary>Finds the team's towers by the id of their card, whatever their level.</summary>
    public IEnumerable<Unit> Guardians(string cardId)
    {
        if (!int.TryParse(cardId, out int id))
            yield break;
        foreach (UpGradeProperty row in DB.Instance.FindUpGradeGuardianPropertyList(id) ?? [])
        foreach (Unit unit in Units)
            if (unit.Team == Team && unit.UnitId == row.UNIT_ID)
                yield return unit;
    }
}
