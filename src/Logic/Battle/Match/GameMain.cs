/*
 * Runs the life of a battle by passing each stage on to the parts it owns. InitializeGameMain
 * creates the managers, links them to this match and gives them the seed, the players and any
 * recorded commands. SetupGame resets them for the start, and PlayGame and OnUpdate hand over to
 * the simulator. Clear empties the parts, and Release makes them let go of the match. Some parts,
 * such as the rule and the user manager, live as long as this object, while those from
 * Initialize_CustomManager are replaced for each battle and are null before the first.
 */
using System;
using System.Collections.Generic;
using K.Logic.AI_ML;
using K.Logic.BT;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// One match. It owns all parts of a battle and sets up, updates and clears them. The same object can be used for many battles, one after
/// another. Subclasses may use their own managers, but these must not change the course of the battle, because it has to be the same on all
/// clients.
/// </summary>
public partial class GameMain
{
    public static readonly bool Support_BATTLE_HISTORY = false;

    public long mainUserId;
    public Platform platform;
    public enumPlayMode playMode = enumPlayMode.Max;
    public enumPrototypeMode protoTypeMode_;
    public enumARMode arMode;
    public int modeId;
    public TutorialConfigData? tutorialConfigData;
    public TrainingConfigData? cardTrainingConfigData;
    public enumGoal[]? goalArray;
    /// <summary>
    /// Index of the goal that is decided next, or -1 without card training data.
    /// </summary>
    public int curGoalIdx = -1;
    public OrderedDictionary<int, CardUseCount> myCardUseCount = [];
    public OrderedDictionary<int, CardUseCount> enemyCardUseCount = [];
    public int emoticonCount;
    public LastPos? lastUnitSummmonPos;
    public LastPos? lastUnitDiePos;
    public LastPos? lastGuidePos;
    public UserAiPlayerInfoManager userAiPlayerInfoMgr = new();

    [SameEverywhere]
    public EntityIdGenerator entityIdGenerator = new();

    /// <summary>
    /// Null until Initialize_CustomManager has run, although its type doesn't say so. The same goes
    /// for the other fields set to null! here. Code that can run earlier has to check, as Clear and
    /// IsStartedGame do.
    /// </summary>
    [SameEverywhere]
    public GameSimulator simulator = null!;

    [SameEverywhere]
    public UnitManager unitManager = null!;

    [SameEverywhere]
    public ProjectileManager projectileManager = null!;
    public GameInputQueue inputQueue = null!;

    [SameEverywhere]
    public GameRule rule = new();
    public GameUserManager userManager = new();

    [SameEverywhere]
    public RandomTable randomTable = new();
    public GameLevel gameLevel = null!;
    public SpawnArea spawnArea = null!;
    public NodeContainor nodeContainor;
    public RVO.Simulator rvoSimulator = new();
    public DummyTargetManager dummyTargetManager = new();

    /// <summary>
    /// One for each side. The first looks at the battle from the player with index 0, the second
    /// from the player with index 1. Both slots are null before a battle is initialized and after
    /// Clear.
    /// </summary>
    [SameEverywhere]
    public GameCardDataManager?[] cardDataMgr = new GameCardDataManager?[2];
    public BattleHistoryManager battleHistory = null!;
    public UnitAbilityManager abilityManager = null!;
    public CheckCollision checkCollision = null!;
    public GameUI gameUI = null!;
    public LogicDebugHelper debugHelper = null!;
    public Ballance.Statistics ballanceStati = new();
    public GameEventTrigger trigger = new();
    public UserAiManager? userAiManager;
    public Action<float>? BtPreviewUpdate;
    public string roomId = "-";

    /// <summary>
    /// A monotonic clock in milliseconds. It tells <see cref="OnUpdate"/> how much time has passed. By default it stands still. Then the
    /// program has to call <see cref="GameSimulator.NextUpdate"/> for each frame.
    /// </summary>
    public Func<long> ClockMs = () => 0;

    /// <summary>
    /// Created here because a field initializer can't pass this.
    /// </summary>
    public GameMain() => nodeContainor = new NodeContainor(this);

    public enum Platform
    {
        Client = 1,
        Server = 2,
    }

    /// <summary>
    /// An override has to set the managers that InitializeGameMain uses right afterwards, as it
    /// doesn't check them for null.
    /// </summary>
    public virtual void Initialize_CustomManager()
    {
        simulator = new GameSimulator();
        inputQueue = new GameInputQueue();
        // InitializeGameMain doesn't initialize the queue, so an override that creates its own has
        // to do it too.
        inputQueue.Initialize(this);
        checkCollision = new CheckCollision();
        projectileManager = new ProjectileManager();
        unitManager = new UnitManager();
        abilityManager = new UnitAbilityManager();
        battleHistory = new BattleHistoryManager();
        debugHelper = new LogicDebugHelper();
        gameLevel = new GameLevel();
        spawnArea = new SpawnArea();
        gameUI = new GameUI();
    }

    /// <summary>
    /// Sets up a battle. <paramref name="_inputQueue"/> contains the commands of a battle that is played again, or that is already under
    /// way. It is null for a new battle.
    /// </summary>
    public void InitializeGameMain(
        Platform _playform,
        enumPlayMode _mode,
        int _randomSeed,
        PlayerList.Player[]? _players,
        GamePacket[]? _inputQueue,
        long _mainUserId,
        GAME_TYPE _modeId
    )
    {
        lastUnitSummmonPos = null;
        lastUnitDiePos = null;
        lastGuidePos = null;
        platform = _playform;
        playMode = _mode;
        mainUserId = _mainUserId;
        modeId = (int)_modeId;
        // Needs the new playMode. Tutorial and training data that were set beforehand survive only
        // if they belong to this mode.
        ClearSettingsOfOtherModes();

        Initialize_CustomManager();
        // Entity ids start again, with 1 as the first. This must happen before anything takes an
        // id, or a reused match would number its units differently from a new one.
        entityIdGenerator.Reset();

        simulator.Initialize(this);
        unitManager.Initialize(this);
        projectileManager.Initialize(this);
        rule.Initialize(this);
        // The rule object is kept from battle to battle, unlike the managers created above, so
        // what is still waiting in it has to be cleared.
        rule.ClearWaitingEvents();
        dummyTargetManager.Initialize(this);
        userManager.Initialize(this);
        battleHistory.Initialize(this, "");

        // New managers are needed each time, because Clear empties both slots. They get their
        // players later, in SetupGame.
        for (int i = 0; i < cardDataMgr.Length; i++)
        {
            GameCardDataManager cards = new();
            cards.Initialize(this);
            cardDataMgr[i] = cards;
        }

        gameLevel.Initialize(this);
        spawnArea.Initialize(this);

        userManager.RandomSeed = _randomSeed;
        // The table has to be the same on all clients, so they must all be given the same seed.
        randomTable.CreateTable(_randomSeed, this);
        userManager.SetUserList(_players);

        if (_inputQueue != null)
        {
            foreach (GamePacket command in _inputQueue)
            {
                // Recorded commands carry a time in milliseconds, while the simulation counts
                // frames, so they are converted before the queue gets them. This changes the
                // caller's packets. Null entries are skipped here but remain in the array that is
                // passed on.
                if (command != null)
                    command.eventFrame = GameFrameController.ConvertTimeMsToFrameCount(command.eventTimeMs);
            }
            inputQueue.SetReplayData(_inputQueue);
            inputQueue.SetCardSelectData(_inputQueue);
        }

        // Has to come after SetUserList, because it makes a record for each user that the manager
        // has at this moment.
        ballanceStati.Initialize(this);
    }

    public virtual void SetupGame(string judgeBT)
    {
        simulator.Reset();
        rule.Reset();
        unitManager.Reset(true);
        projectileManager.Reset(true);
        userManager.Reset();
        dummyTargetManager.Reset();

        if (playMode != enumPlayMode.PreviewSimulator)
        {
            GameUser? first = userManager.GetUserWithIndex(0);
            GameUser? second = userManager.GetUserWithIndex(1);
            // Each manager gets its own player first and the opponent second, so the two calls
            // mirror each other.
            cardDataMgr[0]?.Setup(first, second);
            cardDataMgr[1]?.Setup(second, first);
        }

        // The counts belong to one battle, so they start at zero here. Clear leaves them alone,
        // and they can still be read after it.
        myCardUseCount.Clear();
        enemyCardUseCount.Clear();
        emoticonCount = 0;
    }

    /// <summary>
    /// This class can't save. It logs an error and returns an empty string, and a subclass that can
    /// save overrides it.
    /// </summary>
    public virtual string SaveReplay() => SavingNeedsHost();

    public virtual string SaveReplayWithFileName(string fileName) => SavingNeedsHost();

    public virtual void ShowErrorPopup(string msg) { }

    /// <summary>
    /// Id of the player whose half of the board is on the left of the screen. <see cref="GameUserManager.BottomUser"/> is this player.
    /// </summary>
    public virtual long GetBottomUser() => mainUserId;

    /// <summary>
    /// Call it after InitializeGameMain, which creates a new history each time and would discard
    /// the directory set here.
    /// </summary>
    public void SetupBattleHistory(string _saveRootDir) => battleHistory.Initialize(this, _saveRootDir);

    /// <summary>
    /// Needs InitializeGameMain first, which creates both parts.
    /// </summary>
    public void LoadLevel()
    {
        gameLevel.OnInit();
        spawnArea.Init();
    }

    public void CreateLevel() => unitManager.CreateTileUnit();

    public void PlayGame(int playTimeMs, int _userai_activeTimeMs) => simulator.Play(playTimeMs, _userai_activeTimeMs);

    public GameSimulator.UpdateResult OnUpdate() => simulator.OnUpdate();

    /// <summary>
    /// Clears the battle. This is safe at any time, also before a battle was set up. <paramref name="_clearListener"/> has no effect.
    /// </summary>
    public void Clear(bool _isDestory, bool _clearListener)
    {
        // With the slots empty, GetGameCardDataMgr finds nobody, and SetupGame and the updates
        // pass over the cards until the next InitializeGameMain.
        for (int i = 0; i < cardDataMgr.Length; i++)
        {
            cardDataMgr[i]?.Clear();
            cardDataMgr[i] = null;
        }
        userAiManager?.OnDestroy();
        rvoSimulator.Clear();
        // The null checks are for the parts that don't exist before the first battle. Those
        // without a check are created together with this object.
        projectileManager?.Clear();
        projectileManager?.Reset(true);
        // The only part that depends on _isDestory. Projectiles are reset with true in either
        // case.
        unitManager?.Reset(_isDestory);
        inputQueue?.Reset();
        userManager.ClearUser();
        rule.Reset();
        simulator?.Reset();
        gameLevel?.Reset();
        dummyTargetManager.Reset();
        spawnArea?.Reset();
        userAiPlayerInfoMgr.Clear();
        // Empties the records of players and units, so results have to be read before Clear.
        ballanceStati.Clear();
    }

    /// <summary>Releases all parts of the battle, and resets the mode of play.</summary>
    public void Release()
    {
        // The parts are released, but the fields still point to them. A null check on a manager
        // therefore doesn't tell whether the match was released.
        userAiManager?.Release();
        projectileManager?.Release();
        unitManager?.Release();
        inputQueue?.Release();
        userManager.Release();
        rule.Release();
        simulator?.Release();
        gameLevel?.Release();
        dummyTargetManager.Release();
        spawnArea?.Release();
        battleHistory?.Release();
        randomTable.Release();
        nodeContainor.Release();
        ballanceStati.Release();
        // Unlike a change of mode, this drops the training and tutorial data whatever the mode is.
        ClearCardTrainingData();
        ClearTutorialData();
        // Max is also the value before the first battle. None of the mode checks is true for it.
        playMode = enumPlayMode.Max;
    }

    /// <summary>
    /// Returns null for an unknown id, and also between InitializeGameMain and SetupGame if the
    /// managers have no user yet.
    /// </summary>
    public GameCardDataManager? GetGameCardDataMgr(long _userId)
    {
        foreach (GameCardDataManager? cards in cardDataMgr)
        {
            if (cards?.user != null && cards.user.UserId == _userId)
                return cards;
        }
        return null;
    }

    public GameCardDataManager?[] GetGameCardDataMgrs() => cardDataMgr;

    public void OnUpdate_CardDataManager(float _deltaTime)
    {
        foreach (GameCardDataManager? cards in cardDataMgr)
            cards?.OnUpdate(_deltaTime);
    }

    /// <summary>
    /// The AI manager is created once and initialized again for later battles. Without this call,
    /// both Attach methods return false.
    /// </summary>
    public void InitializeUserAI()
    {
        userAiManager ??= new UserAiManager();
        userAiManager.Initialize(this);
    }

    public bool AttachUserAI_BT_WithTeam(enumTeam _team, enumDifficulty _difficulty, string _judgeFile)
    {
        if (userAiManager == null)
            return false;
        // Every difficulty other than NORMAL and HARD counts as easy.
        BT_Difficulty difficulty = _difficulty switch
        {
            enumDifficulty.NORMAL => BT_Difficulty.Normal,
            enumDifficulty.HARD => BT_Difficulty.Hard,
            _ => BT_Difficulty.Easy,
        };
        return userAiManager.AttachAI_WithBT(userManager.GetUserWithTeam(_team), difficulty, _judgeFile);
    }

    /// <summary>
    /// The AI gets the user it plays for and the opponent, who is found through the enemy team.
    /// </summary>
    public bool AttachUserAI_ML_WithTeam(enumTeam _team, IAI ai) =>
        userAiManager != null
        && userAiManager.Attach_WithIAI(
            userManager.GetUserWithTeam(_team),
            userManager.GetUserWithTeam(UtilExtension.EnemyTeam(_team)),
            ai
        );

    public void OnUpdateUserAi(float deltaTime) => userAiManager?.OnUpdate(deltaTime);

    /// <summary>
    /// Without an AI manager the request is lost, not remembered, so pause only after
    /// InitializeUserAI.
    /// </summary>
    public void SetPauseUserAI(bool pause)
    {
        if (userAiManager != null)
            userAiManager.Pause = pause;
    }

    /// <summary>
    /// There is room for one callback, and a new one replaces the last.
    /// </summary>
    public void SetUpdateBTPreviewAction(Action<float> callback) => BtPreviewUpdate = callback;

    public void ClearUpdateBTPreviewAction() => BtPreviewUpdate = null;

    public void OnUpdateBTPreview(float deltaTime) => BtPreviewUpdate?.Invoke(deltaTime);

    private static string SavingNeedsHost()
    {
        LogicMain.DebugLog_.LogError("[E] SaveReplay : Only GameMainForGantry can save a replay.");
        return "";
    }
}
