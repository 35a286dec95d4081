namespace RuneClash.Battle;

/// <summary>Moments of real battles between AI players.</summary>
public static class BattleDemos
{
    private const int Seed = 3;

    [Demo]
    public static void Opening() => Show(0);

    /// <summary>The camera comes back over the board, petals blow by, and the towers are set down.</summary>
    [Demo]
    public static void Arrival()
    {
        MainSystem.Begin = static () => WatchedBattle.Start(Seed);
        StepUntil(static () => SceneGame.Instance?.inGameUI is { InitDoneTimeLine: true });
    }

    [Demo]
    public static void Middle() => Show(75);

    /// <summary>As the other player sees it: everybody's own half is blue and on the left.</summary>
    [Demo]
    public static void OtherSeat() => Show(75, enumTeam.Red);

    /// <summary>What thirty frames of it cost is written down beside the settings.</summary>
    [Demo]
    public static void Measured()
    {
        Show(75);
        MainSystem.Instance!.RunRoutine(Orvick.Profiler.SaveProfilingRoutine("battle"));
    }

    [Demo]
    public static void Near()
    {
        Show(75);
        if (Engine.Find<GameCameraZoom>() is { } zoom)
            zoom.ZOOM_VALUE = 1;
    }

    [Demo]
    public static void Top()
    {
        Show(75);
        CameraManager.Instance.SetCameraTopView(true, 0);
    }

    /// <summary>It waits for its player.</summary>
    [Demo]
    public static void Paused()
    {
        Fight();
        MainSystem.gameApplicatonPause.OnPause(true);
    }

    /// <summary>Who only watches is asked otherwise.</summary>
    [Demo]
    public static void PausedForViewer()
    {
        Show(75);
        MainSystem.gameApplicatonPause.OnPause(true);
    }

    /// <summary>A card is carried over the field: the squares closed to it are covered.</summary>
    [Demo]
    public static void Carrying()
    {
        Fight();
        SceneGame scene = SceneGame.Instance!;
        foreach (GameHandCard card in scene.bottomCardMgr!.handGrid!.Obj.All<GameHandCard>())
        {
            if (card is not { inGameCardData: not null, Obj.Active: true, CardLock: false })
                continue;
            Vec3 goal = scene.mainCamera!.ToScreen(new Vec3(2, 0, -6));
            Trellis.Finger.Press(card.Obj);
            for (int i = 1; i <= 5; i++)
            {
                Engine.Step(1 / 30.0);
                Feed.Move(Vec2.Lerp(Trellis.Finger.PlaceOf(card.Obj), new(goal.X, goal.Y), i / 5f));
            }
            break;
        }
    }

    /// <summary>The player's own, a few seconds old.</summary>
    private static void Fight()
    {
        MainSystem.Begin = static () =>
        {
            AiBattle.Choose(enumDifficulty.BEGINNER, Seed);
            AiBattle.Start();
        };
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true } && MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > 6000);
    }

    private static void Show(int seconds, enumTeam seat = enumTeam.Blue)
    {
        MainSystem.Begin = () => WatchedBattle.Start(Seed, from: seconds, seat: seat);
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
    }

    /// <summary>Opens the hub and runs unseen until then.</summary>
    internal static void StepUntil(System.Func<bool> isReached)
    {
        MainSystem.LoadMain();
        SceneRenderer? renderer = Engine.Renderer as SceneRenderer;
        renderer?.IsIdle = true;
        while (!isReached() && Clock.Frame < 2000)
            Engine.Step(1 / 30.0);
        renderer?.IsIdle = false;
    }
}
