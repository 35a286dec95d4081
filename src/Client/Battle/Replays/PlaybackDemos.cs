/*
 * Records a battle between two AI players without drawing it, then plays it back through the
 * normal replay screen. Each demo calls Watch, which makes Open the start of the program, steps
 * quickly to the wanted second and returns to normal speed. The demo then works the controls of
 * ReplayInGameUI and runs one more second so that the result can be seen.
 */
using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>Demos of a replay. They first record a battle between two AI players.</summary>
internal static class PlaybackDemos
{
    /// <summary>
    /// Picks the heralds, drives the recorded battle and goes into the download. The playback needs
    /// the same seed as the recording, or the stored commands would meet a different battle.
    /// </summary>
    private const int Seed = 3;

    [Demo]
    public static void Opening() => Watch(2);

    [Demo]
    public static void Middle() => Watch(75);

    [Demo]
    public static void Paused()
    {
        Watch(75);
        // Two steps down lead from 1 over 0.5 to 0.25. Stopping comes last, because a change of
        // speed also resumes the replay.
        Controls.OnClick_SpeedDown();
        Controls.OnClick_SpeedDown();
        Controls.OnStop();
        Run(1);
    }

    [Demo]
    public static void Fast()
    {
        Watch(75);
        // Two steps up lead from 1 over 2 to 4, the fastest speed.
        Controls.OnClick_SpeedUp();
        Controls.OnClick_SpeedUp();
        Run(1);
    }

    /// <summary>Shows the button that turns the players' emoticons off or on.</summary>
    [Demo]
    public static void Emoticons()
    {
        Watch(30);
        Controls.OnClick_EmoticonOn();
        Run(1);
    }

    private static ReplayInGameUI Controls => SceneGame.Instance!.inGameUI!.replayInGameUI!;

    /// <param name="seconds">Seconds of the battle that are played without drawing.</param>
    private static void Watch(int seconds)
    {
        MainSystem.Begin = Open;
        BattleDemos.StepUntil(() =>
        {
            if (SceneGame.Instance is not { IsPlayingGame: true })
                return false;
            // Set again at each check, so that the way to the wanted second takes about a quarter
            // of the steps.
            MainSystem.GameMain.Simulator_.GameSpeed = 4;
            return MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > seconds * 1000;
        });
        // Goes through the controls and not the simulator, so that their stored speed and label
        // also return to 1.
        Controls.SetGameSpeed(1);
        Run(1);
    }

    internal static void Open()
    {
        Lobby.DemoPlayer.SignIn();
        ReplayDownload recorded = Record();
        MainSystem.userData.LastReplay = new ReplayHeader { owner = recorded.players![0].uid, modeId = recorded.modeId };
        new ReplayDownloadResponse { replay = recorded }.process("");
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingVersus_Pvp);
    }

    /// <summary>
    /// The same player objects serve the battle and the download, so the ids in the emoticons match
    /// the players.
    /// </summary>
    internal static ReplayDownload Record()
    {
        (int blue, int red) = AiDuel.HeraldsOf(Seed);
        PlayerList.Player[] players = [Player(blue, enumTeam.Blue), Player(red, enumTeam.Red)];
        HeadlessAi ai = new(enumDifficulty.NORMAL);
        HeadlessMatchSetup setup = new()
        {
            Players = players,
            Seed = Seed,
            BlueAi = ai,
            RedAi = ai,
        };
        using HeadlessMatch battle = new(setup);
        // The commands exist only after the battle has run, so this must precede building the
        // download.
        battle.Run();
        int emoticonId = DB.Instance.FindEmoticonPropertyToList().First().GetKey();
        EmoticonPacket Emoticon(PlayerList.Player player, int second) =>
            new()
            {
                userid = player.uid,
                emoticonId = emoticonId,
                eventFrame = second * GameConfig.FramesPerSecond,
            };
        // The emoticons at seconds 74 and 75 lie just before the point where Watch(75) stops.
        // Their frames are seconds times the frame rate.
        return new ReplayDownload
        {
            randomseed = Seed,
            gameRule = enumGameMode.SCORE,
            modeId = (int)GAME_TYPE.pvp,
            players = players,
            inputQueue = battle.Commands,
            emoticonQueue = [Emoticon(players[0], 74), Emoticon(players[1], 75)],
        };
    }

    private static PlayerList.Player Player(int herald, enumTeam team)
    {
        PlayerList.Player player = AiDuel.ToPlayer(AiDuel.DeckOf(AiDuel.RowOf(herald, enumDifficulty.NORMAL)!), team);
        // The nick arrives as a key of the string table and is replaced by its text.
        player.nick = StringTable.Get(player.nick);
        return player;
    }

    private static void Run(float seconds)
    {
        // Steps of a thirtieth of a second, so one second takes about 30 of them.
        for (float left = seconds; left > 0; left -= 1 / 30f)
            Engine.Step(1 / 30.0);
    }
}
