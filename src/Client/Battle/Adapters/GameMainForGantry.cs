using K.Logic.AI_ML;
using K.NetworkPackets;
using RuneClash.Battle;

namespace K.Logic;

/// <summary>
/// The match of the client, with managers that also show the battle. There is one instance, which all battles use one after another.
/// </summary>
public class GameMainForGantry : GameMain
{
    private const string DefaultJudge = "judge";

    public GameMainForGantry() => ClockMs = static () => (long)(Clock.Awake * 1000);

    /// <summary>
    /// AI player for the viewer's own side in a <see cref="WatchedBattle"/>, where two AI players fight. null in all other battles.
    /// </summary>
    public AI_INFO_TRAINING? OwnAi { get; set; }

    public override void Initialize_CustomManager()
    {
        simulator = new GameSimulatorForGantry();
        Initialize_CustomManagerForGantry();
    }

    public void Initialize_CustomManagerForGantry()
    {
        GameConfig.Instance.SetHudTeamState(enumTeam.All, true);
        inputQueue = new GameInputQueue();
        inputQueue.Initialize(this);
        checkCollision = new CheckCollisionForGantry();
        projectileManager = new ProjectileManagerForGantry();
        unitManager = new UnitManagerForGantry();
        abilityManager = new UnitAbilityManagerForGantry();
        battleHistory = new BattleHistoryManager();
        debugHelper = new LogicDebugHelperForGantry();
        gameLevel = new GameLevelForGantry();
        spawnArea = new SpawnAreaForGantry();
        gameUI = new GameUIForGantry();
        simulator.FrameController.RegistCallback_ChangeGameSpeed(OnChangeGameSpeed);
    }

    /// <summary>Animations, effects and waiting times follow the speed of the battle.</summary>
    public void OnChangeGameSpeed(float speed) => Clock.Scale = speed;

    /// <summary>Also starts the AI players that run on this client.</summary>
    public override void SetupGame(string judgeBT)
    {
        base.SetupGame(judgeBT);
        if (IsTutorial)
        {
            if (TutorialConfig is { ENEMY_AI_BT_TOGGLE: 1, ENEMY_AI_BT: { Length: > 0 } tutorialJudge })
                AttachOpponent(tutorialJudge, enumDifficulty.NORMAL, enumAIType.BT);
            return;
        }
        if (!UserAiPlayerInfoMgr_.IsExistAi())
            return;
        UserAiPlayerInfoManager.AISetting setting = UserAiPlayerInfoMgr_.GetAISetting();
        if (!setting.useServerAI && !string.IsNullOrEmpty(setting.judgeBT))
            AttachOpponent(setting.judgeBT, setting.difficulty, setting.aiType);
    }

    public bool LoadUserAi(string userAiJudge, enumDifficulty difficulty, enumAIType aiType)
    {
        enumTeam team = UtilExtension.EnemyTeam(UserManager_.MyTeam);
        if (string.IsNullOrEmpty(userAiJudge))
            return AttachUserAI_BT_WithTeam(team, difficulty, DefaultJudge);
        return aiType == enumAIType.VANTOR
            ? AttachUserAI_ML_WithTeam(team, new VantorAI(userAiJudge, EngineTypes.VANTOR_AIEngine20191023))
            : AttachUserAI_BT_WithTeam(team, difficulty, userAiJudge);
    }

    public bool AttachUserAI_BT_WithTeamAndNick(enumTeam team, enumDifficulty difficulty, string judgeBT, string nick) =>
        AttachUserAI_BT_WithTeam(team, difficulty, judgeBT) && SetNick(team, nick);

    public bool AttachUserAI_ML_WithTeamAndNick(enumTeam team, IAI ai, string nick) =>
        AttachUserAI_ML_WithTeam(team, ai) && SetNick(team, nick);

    /// <summary>Returns the behaviour tree that the opponent would use, but doesn't start it.</summary>
    public string GetAiJudge(string defaultJudge, ref enumDifficulty difficulty)
    {
        if (IsTutorial)
            return TutorialConfig is { ENEMY_AI_BT_TOGGLE: 1 } tutorial ? tutorial.ENEMY_AI_BT : defaultJudge;
        if (!UserAiPlayerInfoMgr_.IsExistAi())
            return defaultJudge;
        difficulty = UserAiPlayerInfoMgr_.GetAISetting().difficulty;
        return UserAiPlayerInfoMgr_.GetAISetting().judgeBT;
    }

    public override string SaveReplay() => SaveReplayWithFileName("replaydata_");

    /// <summary>Writes no file, because the server keeps the replays. Returns an empty name.</summary>
    public override string SaveReplayWithFileName(string fileName) => "";

    public override void ShowErrorPopup(string msg)
    {
        // pause a replay, so that the player has time to read the message
        if (IsReplay)
            Simulator_.GameSpeed = 0;
        SceneGame.Instance?.inGameUI?.ReplayInGameUI_Init();
        MainSystem.GUIMgr?.ShowPopupOk(msg);
    }

    public override long GetBottomUser() => MainUserId;

    /// <summary>Shows the emoticons that are due. Called once in each drawn frame.</summary>
    public void OnUpdateEmoticon()
    {
        while (inputQueue?.PopEmoticonWithFrameCount(Simulator_.CurrentFrameCount) is { } emoticon)
        {
            if ((Simulator_.CurrentFrameCount == 0 && IsReplay) || UserManager_.BottomUser is not { } bottom)
                return;
            GUIEmoticon? shown = SceneGame.Instance?.inGameUI.OrNone()?.EmoticonIcons.OrNone();
            // a spectator has sent it to one of the players
            if (emoticon.observerTargetUid != 0)
            {
                if (emoticon.observerTargetUid > 0)
                    shown?.RecvObserverMsg(emoticon.observerTargetUid == bottom.UserId, emoticon.emoticonId);
                continue;
            }
            shown?.RecvMsg(emoticon.userid == bottom.UserId, emoticon.emoticonId);
            if (emoticon.userid == MainUserId)
                AddEmoticonCount(1);
        }
    }

    private void AttachOpponent(string judge, enumDifficulty difficulty, enumAIType aiType)
    {
        InitializeUserAI();
        if (OwnAi != null)
            AttachUserAI_BT_WithTeam(UserManager_.MyTeam, OwnAi.DIFFICULTY, OwnAi.JUDGE_BT);
        LoadUserAi(judge, difficulty, aiType);
    }

    private bool SetNick(enumTeam team, string nick)
    {
        if (!string.IsNullOrEmpty(nick) && UserManager_.GetUserWithTeam(team)?.Player_ is { } player)
            player.nick = nick;
        return true;
    }
}
