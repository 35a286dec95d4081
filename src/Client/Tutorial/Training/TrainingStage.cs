using System.Collections;
using K.HTTP;
using K.NetworkPackets;
using K.Utils;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

/// <summary>
/// Runs the training of a card or a challenge by a Herald: the battle, its script, the stars, the reward, and the way back to the lobby.
/// </summary>
public sealed class TrainingStage : ITrainer
{
    /// <summary>
    /// When the script ends the battle, the result is shown after this number of seconds, so that the player sees what he has done.
    /// </summary>
    private const float LastLook = 1.2f;

    /// <summary>Variables that scripts set when the second or the third star is lost. The first star is for the victory itself.</summary>
    private static readonly string[] MissedKeys = ["second", "third"];

    private readonly TrainingConfigData board;
    private readonly TutorialBehaviorTree script = new();
    private readonly Action back;
    private TrainingBattle? battle;
    private bool isJudged;

    private TrainingStage(TrainingData row, TrainingConfigData board, Action back)
    {
        Row = row;
        this.board = board;
        this.back = back;
    }

    public static TrainingStage? Current => SceneGame.Trainer as TrainingStage;

    public TrainingData Row { get; }

    public bool IsWaiting => battle is { IsBegun: false };

    private static bool IsWon => Match.Rule_.GameResult == enumGameResult.BlueWin;

    private static GameMain Match => MainSystem.GameMain;

    private static Battle.InGameUI? Screen => SceneGame.Instance?.inGameUI.OrNone();

    /// <param name="back">Opens the page of the lobby from which the player came.</param>
    public static void Play(TrainingData row, Action back)
    {
        if (MainSystem.IsBattleComing)
            return;
        if (DB.Instance.FindCardTrainingConfigData(row.STAGE_ID) is not { } board)
        {
            Debug.LogErrorFormat("[E] Training {0} has no board {1}", row.ID, row.STAGE_ID);
            return;
        }
        new TrainingStage(row, board, back).SetUp();
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingImage);
    }

    public void PreLoad()
    {
        DB.Instance.LoadTutorial();
        if (script.LoadBT(board.SCRIPT, null, OnForceFinished, Match.OnSetGoalCurIndex))
            script.Preload(Match);
        else
            Debug.LogErrorFormat("[E] Training {0} has no script {1}", Row.ID, board.SCRIPT);
    }

    public void Begin()
    {
        script.Paused = false;
        battle = new(Match, Play);
        Screen?.cardTrainingStarUI.OrNone()?.InitGoal(Row.TRAINING_GOAL_DESC);
    }

    public void Tick()
    {
        battle?.Update();
        for (int i = 0; i < MissedKeys.Length; i++)
        {
            if (script.btRoot_?.GetValue_bool(MissedKeys[i]) == true)
                Screen?.SetTrainingStarIdx(i + 1, false);
        }
    }

    public void OnShown() => Judge();

    public void Leave()
    {
        // a victory counts even if the player leaves before the end of the last animation
        if (Match.IsGameOver && !isJudged)
        {
            Judge();
            return;
        }
        SceneGame.Trainer = null;
        script.Clear();
        MainSystem.ChangeScene(
            MainSystem.userData.IsLogined ? SceneEnum.Lobby : SceneEnum.Title,
            LoadingUI.FadeInOutAndSmallIcon,
            onProcessEnd: back
        );
    }

    /// <summary>Starts the same training again in the same scene.</summary>
    private void Again()
    {
        if (SceneGame.Instance is not { } scene)
            return;
        script.Clear();
        scene.OnClear(false);
        new TrainingStage(Row, board, back).SetUp();
        scene.OnReStart(true);
    }

    private void SetUp()
    {
        SceneGame.Trainer = this;
        WatchedBattle.Forget();
        PlayerList.Player[] players = TrainingBattle.PlayersOf(board);
        foreach (PlayerList.Player player in players)
            player.nick = DB.Instance.FindCardProperty(player.deck!.hr!.cardBaseId)?.GetCARD_NAME() ?? "";
        Match.SetCardTrainingData(board);
        MainSystem.SetGameMode(DB.Instance.ConfigData.GAME_MODE);
        Match.InitializeGameMain(
            GameMain.Platform.Client,
            enumPlayMode.CardTraining,
            _randomSeed: 0,
            players,
            _inputQueue: null,
            TrainingBattle.Pupil,
            GAME_TYPE.pvp
        );
    }

    /// <summary>
    /// Runs the script, but only while this training is the current one, because <see cref="GameMain"/> still calls this method in later
    /// battles.
    /// </summary>
    private void Play(float passed)
    {
        if (Current == this)
            script.OnUpdate(passed);
    }

    /// <summary>
    /// Called when the script ends the battle. Does nothing if the battle has already ended by its own rules: its end is shown first, and
    /// then <see cref="OnShown"/> shows the result.
    /// </summary>
    private void OnForceFinished(enumGameResult verdict)
    {
        if (Match.IsGameOver)
            return;
        Match.Rule_.ForceSetGameOver(verdict);
        SceneGame.Instance?.RunRoutine(JudgeLater());
    }

    private IEnumerator JudgeLater()
    {
        yield return Wait.Seconds(LastLook);
        if (isJudged)
            yield break;
        Match.Simulator_.SetUpdatePause(true);
        Judge();
    }

    private void Judge()
    {
        if (isJudged)
            return;
        isJudged = true;
        PLAYERCONDITION condition = IsWon ? PLAYERCONDITION.PLAYERCONDITION_WON : PLAYERCONDITION.PLAYERCONDITION_LOST;
        if (MainSystem.userData.IsLogined)
            TrainingResult.Save(
                new()
                {
                    card = Row.CARD_ID,
                    step = Row.STEP,
                    condition = condition,
                    commands = [.. Match.InputQueue_.GetRunList()],
                },
                ShowEnd
            );
        else
            ShowEnd(null);
    }

    private void ShowEnd(TrainingSaveResponse? reply)
    {
        // the player may have left before the answer came
        if (Current != this)
            return;
        // The server plays the training again, and may come to another result.
        bool isRefused = IsWon && reply != null && !CardTrainingManager.Instance.GetTrainingClear(Row.CARD_ID, Row.STEP);
        bool isSolved = IsWon && !isRefused;
        BaseInGameEndUI.PlayFanfare(isSolved);
        InGameCardTrainingInfo.Open(
            Row,
            isSolved ? InGameCardTrainingInfo.Page.Success : InGameCardTrainingInfo.Page.Fail,
            won: isSolved ? Match.GetGoalCount(enumGoal.Success) : 0,
            exit: () =>
                PopupRewardList.Show(
                    reply == null ? null : CommonReward.GetList(reply, null),
                    Leave,
                    new("TXT_CHALLENGE_REWARD_POPUP_DESC")
                ),
            again: Again,
            reason: !isRefused ? null
                : MainSystem.Manifest_.IsServerDifferent() ? "TXT_BATTLE_END_OTHER_VERSION"
                : "TXT_BATTLE_END_FOUL_LOST"
        );
    }
}
