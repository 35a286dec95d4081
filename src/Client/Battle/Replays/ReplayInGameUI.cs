/*
 * Lets the viewer pause a replay and change its speed by writing the simulator's GameSpeed, where
 * 0 means paused. The chosen speed is kept apart in gameSpeed, so that playing on restores it. The
 * speed buttons and OnPlay go through SetGameSpeed, and OnStop through SetPause; both end in
 * RefreshUI, which reads the icons from the simulator's actual speed.
 */
using System.Globalization;

namespace RuneClash.Battle;

/// <summary>The viewer's controls for a replay: pause, speed, emoticons and leaving.</summary>
public sealed class ReplayInGameUI : Component
{
    private const float Slowest = 0.25f;
    private const float Fastest = 4;

    public SceneObject? playBtn;
    public SceneObject? stopBtn;
    public UILabel? lb_gameSpeed;
    public SceneObject? emoticonOnBtn;
    public SceneObject? emoticonOffBtn;
    public EmoticonMuteBtn? emoticonMuteBtn;

    /// <summary>Hides the buttons after some time, but not while the replay is paused.</summary>
    public InGameDelayUIGroup? group;

    private bool isEmoticonOn;
    /// <summary>
    /// The speed to return to after a pause, so it never takes over the 0 of a paused battle.
    /// </summary>
    private float gameSpeed = 1;

    public bool CanControlSpeed => Match.PlayMode_ != enumPlayMode.Max && Match.Rule_.GameResult == enumGameResult.None;

    private static GameMain Match => MainSystem.GameMain;

    private static GameApplicationPause Pause => MainSystem.gameApplicatonPause;

    /// <summary>
    /// Without a simulator this is 0, which the buttons show as paused.
    /// </summary>
    private static float BattleSpeed => Match.Simulator_?.GameSpeed ?? 0;

    /// <summary>Takes over the current speed of the battle. Keeps the former speed when the battle is paused.</summary>
    public void InitGameSpeed()
    {
        if (BattleSpeed > 0)
            gameSpeed = BattleSpeed;
        RefreshUI();
    }

    public void SetGameSpeed(float speed)
    {
        if (!CanControlSpeed)
            return;
        // Both values must be set before SetPause, which copies gameSpeed to the simulator. A
        // change of speed therefore also ends a pause.
        Pause.gameSpeed = gameSpeed = speed;
        SetPause(false);
        group.OrNone()?.Show();
    }

    public void SetPause(bool pause)
    {
        if (CanControlSpeed)
        {
            // Takes over the running speed before it is overwritten with 0. On a second pause the
            // speed is already 0 and the stored one stays.
            if (pause)
                InitGameSpeed();
            Match.Simulator_.GameSpeed = pause ? 0 : gameSpeed;
        }
        RefreshUI();
    }

    public void RefreshUI()
    {
        playBtn.Show(BattleSpeed <= 0);
        stopBtn.Show(BattleSpeed > 0);
        // The invariant culture keeps the point in x0.5 where the system's language would write a
        // comma.
        lb_gameSpeed.Write(string.Create(CultureInfo.InvariantCulture, $"x{gameSpeed}"));
        emoticonOnBtn.Show(isEmoticonOn);
        emoticonOffBtn.Show(!isEmoticonOn);
        emoticonMuteBtn.Show(isEmoticonOn);
        emoticonMuteBtn.OrNone()?.RefreshUI();
    }

    [TrellisEventHandler]
    public void OnPlay() => SetGameSpeed(gameSpeed);

    [TrellisEventHandler]
    public void OnStop()
    {
        SetPause(true);
        Pause.gameSpeed = gameSpeed;
    }

    /// <summary>
    /// Doubles up to the limit: 1, 2, 4, and then it stays at 4.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_SpeedUp() => SetGameSpeed(MathF.Min(Fastest, gameSpeed * 2));

    /// <summary>
    /// Halves down to the limit: 1, 0.5, 0.25, and then it stays there.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_SpeedDown() => SetGameSpeed(MathF.Max(Slowest, gameSpeed / 2));

    [TrellisEventHandler]
    public void OnClick_EmoticonOn() => OpenEmoticons(true);

    [TrellisEventHandler]
    public void OnClick_EmoticonOff() => OpenEmoticons(false);

    [TrellisEventHandler]
    public void OnEmoticonMute() => OpenEmoticons(false);

    /// <summary>Pauses the replay while the player is asked whether to leave it.</summary>
    [TrellisEventHandler]
    public void GotoLobby() => Pause.OnPause(true, OnStop);

    protected override void HookFrame()
    {
        // Showing the group again in each paused frame keeps it from hiding. Once the battle has a
        // result, this stops.
        if (BattleSpeed <= 0 && Match.IsReplay && CanControlSpeed)
            group.OrNone()?.Show();
    }

    private void OpenEmoticons(bool isOpen)
    {
        isEmoticonOn = isOpen;
        RefreshUI();
        group.OrNone()?.Show();
    }
}
