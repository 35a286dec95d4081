using System.Collections;
using K.HTTP;
using K.NetworkPackets;
using K.Utils;
using RuneClash.Lobby;

namespace RuneClash.Tutorial;

/// <summary>Leads the player through the training of one card: its small board, its script, the stars, what he gets for it, and back to where he came from.</summary>
public sealed class TrainingStage
{
    private const long Pupil = 1001, Teacher = 1002;

    /// <summary>Seconds in which he sees what he has done, before it is judged.</summary>
    private const float LastLook = 1.2f;

    private static TrainingStage? current;

    private readonly TrainingConfigData board;
    private readonly TutorialBehaviorTree script = new();
    private readonly Action back;
    private enumGameResult result;
    private bool isJudged;

    private TrainingStage(TrainingData row, TrainingConfigData board, Action back) => (Row, this.board, this.back) = (row, board, back);

    /// <summary>None while no card is trained, also when the last training was never left.</summary>
    public static TrainingStage? Current => Match.IsPlayMode(enumPlayMode.CardTraining) ? current : null;

    public TrainingData Row { get; }

    private bool IsWon => result == enumGameResult.BlueWin;

    private static GameMain Match => MainSystem.GameMain;

    /// <param name="back">Opens in the lobby what the player came from.</param>
    public static void Play(TrainingData row, Action back)
    {
        if (DB.Instance.FindCardTrainingConfigData(row.STAGE_ID) is not { } board)
        {
            Debug.LogErrorFormat("[E] Training {0} has no board {1}", row.ID, row.STAGE_ID);
            return;
        }
        current = new(row, board, back);
        current.SetUp();
        MainSystem.ChangeScene(SceneEnum.GamePvp, LoadingUI.LoadingImage);
    }

    /// <summary>With the battle, before it begins.</summary>
    public void PreLoad()
    {
        DB.Instance.LoadTutorial();
        if (script.LoadBT(board.SCRIPT, null, OnForceFinished, Match.OnSetGoalCurIndex))
            script.Preload(Match);
        else
            Debug.LogErrorFormat("[E] Training {0} has no script {1}", Row.ID, board.SCRIPT);
    }

    public void Begin() => script.Paused = false;

    public void Tick() => script.OnUpdate(Clock.Delta);

    /// <summary>The rules have decided, and all has fallen that had to.</summary>
    public void OnShown()
    {
        if (result == enumGameResult.None)
            result = Match.Rule_.GameResult;
        Judge();
    }

    /// <summary>Home, whether he is done or not.</summary>
    public void Leave()
    {
        current = null;
        script.Clear();
        MainSystem.ChangeScene(MainSystem.userData.IsLogined ? SceneEnum.Lobby : SceneEnum.Title, LoadingUI.FadeInOutAndSmallIcon, onProcessEnd: back);
    }

    /// <summary>The same board once more, in the scene that shows it.</summary>
    private void Again()
    {
        if (SceneGame.Instance is not { } scene)
            return;
        script.Clear();
        scene.OnClear(false);
        current = new(Row, board, back);
        current.SetUp();
        scene.OnReStart(true);
    }

    private void SetUp()
    {
        WatchedBattle.Forget();
        GameUserManager users = Match.UserManager_;
        PlayerList.Player pupil = GameUserManager.CreateDummyUser(users, Pupil, enumTeam.Blue, NameOf(board.MY_HR), 1, 1, 0, "", 0, 0, 0);
        PlayerList.Player teacher = GameUserManager.CreateDummyUser(users, Teacher, enumTeam.Red, NameOf(board.ENEMY_HR), 1, 1, 0, "", 0, 0, 0);
        pupil.deck = DeckOf(board.MY_HR, board.GetMyDeck());
        teacher.deck = DeckOf(board.ENEMY_HR, board.GetEnemyDeck());
        (Match.cardTrainingConfigData, Match.goalArray, Match.curGoalIdx) = (board, new enumGoal[board.GOAL_COUNT], 0);
        MainSystem.SetGameMode(DB.Instance.ConfigData.GAME_MODE);
        Match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.CardTraining, 0, [pupil, teacher], null, Pupil, GAME_TYPE.pvp);
    }

    private static string NameOf(int herald) => DB.Instance.FindCardProperty(herald)?.GetCARD_NAME() ?? "";

    private static CardDeck DeckOf(int herald, List<int> cards) => new() { hr = new(herald, 1) { skinId = herald }, cards = [.. cards.Select(static card => new K.NetworkPackets.Card(card, 1))], mapColor = 1 };

    /// <summary>The script has seen enough. Where the rules end the battle themselves, towers fall first.</summary>
    private void OnForceFinished(enumGameResult verdict)
    {
        if (result != enumGameResult.None)
            return;
        result = verdict;
        if (Match.Rule_.GameResult != enumGameResult.None)
            return;
        Match.Rule_.ForceSetGameOver(verdict);
        SceneGame.Instance?.RunRoutine(JudgeLater());
    }

    private IEnumerator JudgeLater()
    {
        yield return Wait.Seconds(LastLook);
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
            Server.Ask<TrainingSaveResponse>(new TrainingSaveRequest(Row.CARD_ID, Row.STEP, (int)condition), ShowEnd, () => ShowEnd(null));
        else
            ShowEnd(null);
    }

    private void ShowEnd(TrainingSaveResponse? reply) => InGameCardTrainingInfo.Open(
        Row, IsWon ? InGameCardTrainingInfo.Page.Success : InGameCardTrainingInfo.Page.Fail, IsWon ? Match.GetGoalCount(enumGoal.Success) : 0,
        () => PopupRewardList.Show(reply == null ? null : CommonReward.GetList(reply, null), Leave), Again);
}
