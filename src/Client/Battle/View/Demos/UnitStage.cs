using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// A small match on an empty floor, for looking at units and for testing them. Nobody plays cards there. Of the battle's interface, only
/// what follows the units is shown, such as their bars.
/// </summary>
internal sealed class UnitStage : Component
{
    private const float FrameSeconds = 1f / GameConfig.FramesPerSecond;

    private float waited;

    /// <summary>Stops the match, while animations and effects go on.</summary>
    public bool IsPaused { get; set; }

    public static GameMainForGantry Match => MainSystem.GameMain;

    /// <param name="distance">Distance of the camera, which looks across the board as in a battle.</param>
    /// <param name="aside">The x at which the camera looks. The middle of the board is at 0.</param>
    /// <param name="hasTowers">True adds the towers of the level.</param>
    /// <param name="hasViews">False runs only the rules, as on a server.</param>
    public static UnitStage Open(float distance = 55, float aside = 2.1f, bool hasTowers = false, bool hasViews = true)
    {
        MainSystem.Load_LogicMain();
        MainSystem.Initialize_GameConfigAsset();
        Stage.AddCamera(new Vec3(aside, 0, 0), down: 46, distance, heading: -90, opening: 30).Main = true;
        Stage.AddFloor(Color.From255(150, 176, 92));
        Transform bars = UiRoot.NewStage("bars");
        bars.Obj.Add<HUDRoot>();
        if (MainSystem.uiCamera is { } camera)
            camera.cachedCamera.ClearsColor = false;

        GameObjectPool.Clear(true);
        GameObjectPool.RootDestory();
        GameObjectPool.Init();
        Engine.New("guides").Add<SkillGuideManager>().Initialize();

        int herald = DB.Instance.FindAllHRBaseCardList()[0].CARD_ID;
        AI_INFO_TRAINING row = AiDuel.RowOf(herald, enumDifficulty.NORMAL)!;
        PlayerList.Player[] players =
        [
            AiDuel.ToPlayer(AiDuel.DeckOf(row), enumTeam.Blue),
            AiDuel.ToPlayer(AiDuel.DeckOf(row), enumTeam.Red),
        ];
        Match.Clear(true, true);
        Match.OwnAi = null;
        K.Utils.Random.SetSeed(1);
        Match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Training, 1, players, null, players[0].uid, GAME_TYPE.pvp);
        GameConfig.Instance.LoadActors = hasViews;
        Match.SetupGame("");
        Match.Rule_.Init(enumGameMode.SCORE, static (_, _, _, _) => { });
        Match.LoadLevel();
        if (hasTowers)
            Match.CreateLevel();
        return Engine.New("match").Add<UnitStage>();
    }

    /// <summary>Adds a unit by the name of its model.</summary>
    public static Unit Add(string model, enumTeam team, float x, float z)
    {
        UnitProperty row = RowOf(model) ?? throw new ArgumentException($"no unit looks like '{model}'", nameof(model));
        return Add(row, team, x, z);
    }

    public static Unit Add(UnitProperty row, enumTeam team, float x, float z)
    {
        UnitCreateParam param = new()
        {
            team = team,
            unitProp = row,
            pos = new K.Vector3(x, 0, z),
            ownerUserId = (long)team,
            level = 1,
        };
        return Match.UnitManager_.CreateUnit_Internal(param)!;
    }

    public static UnitProperty? RowOf(string model) => DB.Instance.UnitTable.Values.FirstOrDefault(row => row.MODEL == model);

    protected override void HookFrame()
    {
        // the tolerance keeps rounding errors from delaying a frame
        for (waited += Clock.Delta; waited >= FrameSeconds - 1e-4f; waited -= FrameSeconds)
            if (!IsPaused)
                Match.Simulator_.NextUpdate();
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        // units that stay in the match would block those of the next battle
        Match.Clear(true, true);
        Match.Release();
    }
}
