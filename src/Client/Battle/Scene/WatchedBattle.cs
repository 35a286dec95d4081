using System;
using System.Diagnostics;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>Two AI players fight before the player's eyes. The seed decides who they are and all that happens.</summary>
public sealed class WatchedBattle
{
    /// <summary>Real time of one picture that a hurried battle may take.</summary>
    private const double CatchUpSeconds = 0.03;

    private readonly int seed;
    private readonly float speed;
    private string line = "";

    private WatchedBattle(int seed, float speed) => (this.seed, this.speed) = (seed, speed);

    /// <summary>None while the player fights himself.</summary>
    public static WatchedBattle? Current { get; private set; }

    /// <summary>Seconds of battle so far; 0 before it begins.</summary>
    public static float Seconds => SceneGame.Instance is { IsPlayingGame: true } ? MainSystem.GameMain.Simulator_.CurrentPlayTimeMs / 1000f : 0;

    /// <summary>Gets the battle's line once all has fallen that had to.</summary>
    public Action<string>? Ended { get; set; }

    public static WatchedBattle? Start(int seed, float speed, enumDifficulty difficulty = enumDifficulty.NORMAL)
    {
        MainSystem.Load_LogicMain();
        (int blueHerald, int redHerald) = AiDuel.HeraldsOf(seed);
        if (AiDuel.RowOf(blueHerald, difficulty) is not { } blue || AiDuel.RowOf(redHerald, difficulty) is not { } red)
            return null;
        Current = new WatchedBattle(seed, speed);
        GameMainForGantry match = MainSystem.GameMain;
        PlayerList.Player[] players = [AiDuel.ToPlayer(AiDuel.DeckOf(blue), enumTeam.Blue), AiDuel.ToPlayer(AiDuel.DeckOf(red), enumTeam.Red)];
        match.UserAiPlayerInfoMgr_.SetAISetting(red.JUDGE_BT, red.DIFFICULTY, red.AI_TYPE, false);
        match.OwnAi = blue;
        MainSystem.SetGameMode(enumGameMode.SCORE);
        match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Training, seed, players, null, players[0].uid, GAME_TYPE.pvp);
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
        return Current;
    }

    /// <summary>The next battle is the player's own.</summary>
    public static void Forget()
    {
        Current = null;
        MainSystem.GameMain.OwnAi = null;
    }

    internal void OnPlay()
    {
        // the AI players' whims begin here, as they do without a window
        K.Utils.Random.SetSeed(seed);
        MainSystem.GameMain.Simulator_.GameSpeed = speed;
    }

    /// <summary>The battle's own step stops after a few frames; a hurried one needs more.</summary>
    internal static void CatchUp()
    {
        GameMain match = MainSystem.GameMain;
        long start = Stopwatch.GetTimestamp();
        while (!match.IsGameOver && match.Simulator_.CurrentFrameCount < match.Simulator_.FrameController.CurPlayFrameCount && Stopwatch.GetElapsedTime(start).TotalSeconds < CatchUpSeconds)
            match.Simulator_.NextUpdate();
    }

    /// <summary>At the end of the frame that decided the battle, before anything falls.</summary>
    internal void OnDecided() => line = AiDuel.LineOf(MainSystem.GameMain);

    internal void OnShown() => Ended?.Invoke(line);
}
