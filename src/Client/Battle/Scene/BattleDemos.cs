namespace RuneClash.Battle;

/// <summary>Demos that show battles at several moments.</summary>
public static class BattleDemos
{
    private const int Seed = 3;

    [Demo]
    public static void Opening() => Show(0);

    /// <summary>The opening animation: the camera moves over the board, petals blow past, and effects appear at the towers.</summary>
    [Demo]
    public static void Arrival()
    {
        MainSystem.Begin = static () => WatchedBattle.Start(Seed);
        StepUntil(static () => SceneGame.Instance?.inGameUI is { InitDoneTimeLine: true });
    }

    [Demo]
    public static void Middle() => Show(75);

    /// <summary>
    /// A battle of the same players as in <see cref="Middle"/>, seen by the red player. Each player sees his own half on the left and in
    /// blue.
    /// </summary>
    [Demo]
    public static void OtherSeat() => Show(75, enumTeam.Red);

    /// <summary>
    /// Shows the same as <see cref="Middle"/>, and writes the times of thirty frames to a file in the folder ProfilingData.
    /// </summary>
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

    [Demo]
    public static void Paused()
    {
        Fight();
        MainSystem.gameApplicatonPause.OnPause(true);
    }

    /// <summary>The pause popup has another button text for spectators.</summary>
    [Demo]
    public static void PausedForViewer()
    {
        Show(75);
        MainSystem.gameApplicatonPause.OnPause(true);
    }

    /// <summary>Drags a card over the board, where the squares on which it can't be played are covered.</summary>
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

    /// <summary>Starts a battle in which the player takes part, and runs it for six seconds.</summary>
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

    /// <summary>
    /// Starts the game and runs it without drawing until <paramref name="isReached"/> returns true, for at most 2000 frames.
    /// </summary>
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
