using K;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>
/// The real board, on which a scene places cards and units. It records what each unit does. All positions are seen from the side of the
/// scene: x is the distance to the right of the board's centre, z the distance from the middle line towards the enemy.
/// </summary>
internal sealed class SceneStage : IDisposable
{
    /// <summary>No commands are accepted in the first seconds of a battle.</summary>
    private const int FramesBeforeScene = 90;

    private const int ManaForXMana = 5;

    private readonly HeadlessMatch match;
    private readonly SceneSetup setup;
    private readonly Action<SceneStage>? onFrame;
    private readonly int firstFrame;
    private readonly Dictionary<int, UnitTrack> tracks = [];
    private int cardsPlayed;

    /// <param name="onFrame">Called after each frame of the scene.</param>
    public SceneStage(SceneSetup setup, Action<SceneStage>? onFrame = null)
    {
        this.setup = setup;
        this.onFrame = onFrame;
        match = setup.Duel?.Invoke() ?? StartWithoutPlayers(setup);
        if (setup.Duel == null)
            match.Run(untilFrame: FramesBeforeScene);
        firstFrame = match.Frame;
    }

    public GameMain Main => match.Main;

    public enumTeam Own => setup.Side;

    public enumTeam Enemy => setup.Side.EnemyTeam();

    /// <summary>The number of frames since the beginning of the scene.</summary>
    public int Frame => match.Frame - firstFrame;

    public bool IsOver => match.IsOver;

    public IReadOnlyCollection<UnitTrack> Tracks => tracks.Values;

    /// <summary>What the scene itself has found.</summary>
    public List<Oddity> Reported { get; } = [];

    public IEnumerable<Unit> Alive(enumTeam team) => Main.UnitManager_.UnitList.Where(unit => unit.Team == team && !unit.IsDead);

    /// <summary>Plays a card without paying for it. Its units appear in the next frames.</summary>
    /// <returns>The name of its units, for <see cref="UnitsOf"/>.</returns>
    public string Play(enumTeam team, int card, float x, float z)
    {
        string name = "card" + cardsPlayed++;
        Vector3 place = At(x, z);
        CardProperty row = DB.Instance.FindCardProperty(card)!;
        Main.UnitManager_.CreateUnitWithCardProperty(
            row,
            skinID: 0,
            emblemGroupID: 0,
            emblemGrade: 0,
            team,
            User(team).UserId,
            place.x,
            place.z,
            growCost: row.COST == 0 ? ManaForXMana : 0,
            setup.Level,
            name,
            baseWayX: 0f,
            baseWayZ: 0f
        );
        return name;
    }

    public IEnumerable<Unit> UnitsOf(string playedCard) => Main.UnitManager_.UnitList.Where(unit => unit.UnitSerialName == playedCard);

    /// <summary>Puts a unit on the board, which is ready at once.</summary>
    public Unit Put(enumTeam team, int unitId, float x, float z) => Put(team, DB.Instance.FindUnitProperty(unitId)!, x, z);

    /// <summary>Puts a unit with other values than those of its table on the board.</summary>
    public Unit Put(enumTeam team, UnitProperty row, float x, float z) =>
        Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = At(x, z),
                unitProp = row,
                ownerUserId = User(team).UserId,
                level = setup.Level,
            }
        )!;

    /// <summary>Puts a unit that doesn't walk on the board.</summary>
    public Unit PutStanding(enumTeam team, int unitId, float x, float z, int hp)
    {
        UnitProperty row = DB.Instance.FindUnitProperty(unitId)!.Clone();
        // A unit with the speed 0 would be a building for the rules.
        row.MOVESPEED = 0.001f;
        Unit unit = Put(team, row, x, z);
        unit.Status.SetHP(hp, hp);
        return unit;
    }

    public void SummonHerald(enumTeam team, float x, float z)
    {
        Vector3 place = At(x, z);
        Send(GameUserAction.CreateHrUnit(place.x, place.z, User(team).UserId, setup.Level, team));
    }

    /// <summary>Lets the Herald use his skill as soon as he can.</summary>
    public void UseHeraldSkill(enumTeam team, float x, float z)
    {
        Vector3 place = At(x, z);
        Send(GameUserAction.CreateHrSkillReserve(User(team).UserId, bReserve: true, place.x, place.z));
    }

    public void Run(int frames)
    {
        for (int i = 0; i < frames && !match.IsOver; i++)
        {
            match.Step();
            Record();
            onFrame?.Invoke(this);
        }
    }

    /// <summary>
    /// Runs until the unit attacks one of the enemies. Reports it if that takes too long, unless it can't attack such enemies. The unit may
    /// turn into another one on the way.
    /// </summary>
    public void RunUntilAttack(Unit unit, Unit[] enemies, int mostFrames)
    {
        if (
            DB.Instance.FindSkillProperty(unit.UnitProp.SKILL_ID1) is not { } attack
            || !Array.Exists(
                enemies,
                enemy => UnitSkill.IsContainTargetType(attack.TARGET_TYPE, attack.TARGET_MOVETYPE, attack.TARGET_FACTION, unit, enemy)
            )
        )
            return;
        for (int frame = 0; frame < mostFrames; frame++)
        {
            Run(1);
            if (Alive(Own).Any(own => own.canMoveUnit && own.IsUsingSkill() && enemies.Contains(own.targetCtrl.TargetUnit_)))
                return;
        }
        Report(OddityKind.NeverAttacks, unit, mostFrames, $"never attacks {enemies[0].UnitProp.MODEL}");
    }

    /// <summary>The same board without cards, seen from the other side.</summary>
    public SceneStage Mirrored() => new(setup with { Side = Enemy }, onFrame);

    public bool IsWalkable(float x, float z) => Main.NodeContainor_.FindClosestNode(At(x, z)) is { walkable: true };

    /// <summary>Converts a position on the board to one that is seen from the side of the scene.</summary>
    public Vector3 SeenFromSide(Vector3 position) => position * setup.Side.TeamMovingDirZ();

    public void Report(OddityKind kind, Unit unit, float amount, string text) =>
        Reported.Add(new Oddity(kind, unit, Frame / (float)GameConfig.FramesPerSecond, amount, text));

    public void Dispose() => match.Dispose();

    private static HeadlessMatch StartWithoutPlayers(SceneSetup setup)
    {
        Contender own = Quiet(setup.Herald);
        Contender enemy = Quiet(setup.EnemyHerald);
        return setup.Side == enumTeam.Blue ? Duel.Start(own, enemy, seed: 1) : Duel.Start(enemy, own, seed: 1);

        Contender Quiet(int herald) => Contender.FromTraining(herald, enumDifficulty.NORMAL, setup.Level) with { HasAi = false };
    }

    private GameUser User(enumTeam team) => Main.UserManager_.GetUserWithTeam(team)!;

    /// <summary>Turns the board round for Red, so that he sees the same as Blue.</summary>
    private Vector3 At(float x, float z) => new Vector3(x, 0f, z) * setup.Side.TeamMovingDirZ();

    private void Send(GamePacket command)
    {
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(Main);
        Main.InputQueue_.Push(command);
    }

    private void Record()
    {
        foreach (Unit unit in Main.UnitManager_.UnitList)
        {
            if (unit.UnitProp.UNIT_TYPE is enumUnitType.SPELL or enumUnitType.PROJECTILE)
                continue;
            if (!tracks.TryGetValue(unit.EntityId, out UnitTrack? track))
                tracks.Add(unit.EntityId, track = new UnitTrack(unit, Frame));
            track.Moments.Add(Moment.Of(unit));
        }
    }
}
