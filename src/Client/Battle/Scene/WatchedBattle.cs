using System.Diagnostics;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// A battle between two AI players that the player watches, for example with `./play --watch`. The seed decides which Heralds fight and
/// everything that happens.
/// </summary>
public sealed class WatchedBattle
{
    /// <summary>Real seconds that <see cref="CatchUp"/> may take in each drawn frame.</summary>
    private const double CatchUpSeconds = 0.03;

    private readonly int seed;
    private string line = "";

    private WatchedBattle(int seed) => this.seed = seed;

    /// <summary>The last battle that was watched. null before the first one, and after another kind of battle was set up.</summary>
    public static WatchedBattle? Current { get; private set; }

    /// <summary>Seconds of battle so far; 0 before it begins.</summary>
    public static float Seconds =>
        SceneGame.Instance is { IsPlayingGame: true } ? MainSystem.GameMain.Simulator_.CurrentPlayTimeMs / 1000f : 0;

    public float Speed { get; init; } = 1;

    /// <summary>Seconds of battle that are played before the player sees it.</summary>
    public int From { get; init; }

    /// <summary>Receives the result line of <see cref="AiDuel.LineOf"/> after the end has been shown.</summary>
    public Action<string>? Ended { get; set; }

    /// <param name="from">Seconds of battle that are played before the player sees it.</param>
    /// <param name="seat">The side from which the battle is seen.</param>
    public static WatchedBattle? Start(int seed, float speed = 1, int from = 0, enumTeam seat = enumTeam.Blue)
    {
        MainSystem.Load_LogicMain();
        if (!SetUp(seed, seat))
            return null;
        Current = new WatchedBattle(seed) { Speed = speed, From = from };
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
        return Current;
    }

    /// <summary>Starts the same battle again in the scene that shows it.</summary>
    public static void Again(SceneGame scene)
    {
        enumTeam seat = scene.GameMain_.UserManager_.BottomTeam;
        scene.OnClear(false);
        if (Current != null && SetUp(Current.seed, seat))
            scene.OnReStart(true);
    }

    /// <summary>Called before another kind of battle is set up.</summary>
    public static void Forget()
    {
        BTPreviewSimulator.GiveWay();
        MainSystem.NetClientForMatch_.GiveWay();
        Current = null;
        MainSystem.GameMain.OwnAi = null;
    }

    internal void Play()
    {
        // The AI players use this random generator. The same battle without a window uses the same seed, so both give the same result.
        K.Utils.Random.SetSeed(seed);
        // The first `From` seconds of battle are calculated at once. With −1 the AI players act in all of them.
        MainSystem.GameMain.PlayGame(From * 1000, _userai_activeTimeMs: -1);
        MainSystem.GameMain.Simulator_.GameSpeed = Speed;
    }

    /// <summary>
    /// Plays the frames that are still due after <see cref="GameMain.OnUpdate"/>. That method plays only a few frames in each call, which
    /// isn't enough at very high speeds.
    /// </summary>
    internal static void CatchUp()
    {
        GameMain match = MainSystem.GameMain;
        long start = Stopwatch.GetTimestamp();
        while (
            !match.IsGameOver
            && match.Simulator_.CurrentFrameCount < match.Simulator_.FrameController.CurPlayFrameCount
            && Stopwatch.GetElapsedTime(start).TotalSeconds < CatchUpSeconds
        )
            match.Simulator_.NextUpdate();
    }

    /// <summary>
    /// Called at the end of the frame that decided the battle. Makes the result line now, because the towers that fall afterwards change
    /// the state.
    /// </summary>
    internal void OnDecided() => line = AiDuel.LineOf(MainSystem.GameMain);

    internal void OnShown() => Ended?.Invoke(line);

    /// <returns>False when the tables have no deck for one of the two Heralds. Nothing has been changed then.</returns>
    private static bool SetUp(int seed, enumTeam seat)
    {
        (int blueHerald, int redHerald) = AiDuel.HeraldsOf(seed);
        if (
            AiDuel.RowOf(blueHerald, enumDifficulty.NORMAL) is not { } blue
            || AiDuel.RowOf(redHerald, enumDifficulty.NORMAL) is not { } red
        )
            return false;
        GameMainForGantry match = MainSystem.GameMain;
        PlayerList.Player[] players =
        [
            AiDuel.ToPlayer(AiDuel.DeckOf(blue), enumTeam.Blue),
            AiDuel.ToPlayer(AiDuel.DeckOf(red), enumTeam.Red),
        ];
        foreach (PlayerList.Player player in players)
            player.nick = StringTable.Get(player.nick);
        (AI_INFO_TRAINING own, AI_INFO_TRAINING other) = seat == enumTeam.Red ? (red, blue) : (blue, red);
        match.UserAiPlayerInfoMgr_.SetAISetting(other.JUDGE_BT, other.DIFFICULTY, other.AI_TYPE, false);
        match.OwnAi = own;
        MainSystem.SetGameMode(enumGameMode.SCORE);
        match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Training, seed, players, null, (long)seat, GAME_TYPE.pvp);
        return true;
    }
}
