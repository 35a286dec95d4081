using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Moments of real battles between AI players.</summary>
public static class BattleDemos
{
    private const int Seed = 3;

    [Demo]
    public static void Opening() => Show(0);

    [Demo]
    public static void Middle() => Show(75);

    /// <summary>As the other player sees it: everybody's own half is blue and on the left.</summary>
    [Demo]
    public static void OtherSeat() => Show(75, enumTeam.Red);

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

    private static void Show(int seconds, enumTeam seat = enumTeam.Blue)
    {
        MainSystem.Begin = () => WatchedBattle.Start(Seed, from: seconds, seat: seat);
        MainSystem.LoadMain();
        SceneRenderer? renderer = Engine.Renderer as SceneRenderer;
        if (renderer != null)
            renderer.IsIdle = true;
        while (SceneGame.Instance is not { IsPlayingGame: true } && Clock.Frame < 2000)
            Engine.Step(1 / 30.0);
        if (renderer != null)
            renderer.IsIdle = false;
    }
}
