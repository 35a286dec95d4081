/*
 * Opens the parts of the match to other classes and answers questions about its mode. Nearly all
 * of the mode flags are worked out from playMode on each call, so they change at once when it is
 * set, and several can be true together. The rest of the code keeps data tied to certain modes:
 * the tutorial and training settings, the results of the training goals and the counts of played
 * cards. Changing the mode discards settings that don't fit the new one.
 */
using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>Gives other classes access to the parts, the mode and the counters of the match.</summary>
public partial class GameMain
{
    public GameSimulator Simulator_ => simulator;
    public UnitManager UnitManager_ => unitManager;
    public ProjectileManager ProjectileManager_ => projectileManager;
    public GameInputQueue InputQueue_ => inputQueue;
    public GameRule Rule_ => rule;
    public GameUserManager UserManager_ => userManager;
    public RandomTable RandomTable_ => randomTable;
    public GameLevel GameLevel_ => gameLevel;
    public SpawnArea SpawnArea_ => spawnArea;
    public NodeContainor NodeContainor_ => nodeContainor;
    public DummyTargetManager DummyTargetManager_ => dummyTargetManager;
    public BattleHistoryManager BattleHistory_ => battleHistory;
    public UnitAbilityManager AbilityManager_ => abilityManager;
    public CheckCollision CheckCollision_ => checkCollision;
    public GameUI GameUI_ => gameUI;
    public LogicDebugHelper DebugHelper_ => debugHelper;
    public Ballance.Statistics BallanceStati_ => ballanceStati;
    public GameEventTrigger Trigger_ => trigger;
    public UserAiManager? UserAiMgr_ => userAiManager;
    public UserAiPlayerInfoManager UserAiPlayerInfoMgr_ => userAiPlayerInfoMgr;
    public EntityIdGenerator EntityIdGenerator => entityIdGenerator;
    public RVO.Simulator RvoSimulator => rvoSimulator;
    /// <summary>
    /// Each read uses up an id, so read it once per new entity and keep the result. A read for a
    /// log line would shift the ids that follow, and they have to be the same on all clients.
    /// </summary>
    public int NextEntityId => entityIdGenerator.NextEntityId;
    /// <summary>
    /// Also uses up a number with each read. The first after a reset is 900001, far from the entity
    /// ids, which start at 1.
    /// </summary>
    public int NextDummyId => entityIdGenerator.NextDummyId;

    public long MainUserId => mainUserId;
    public int ModeId => modeId;
    public Platform Platform_ => platform;
    public enumPlayMode PlayMode_ => playMode;
    public TutorialConfigData? TutorialConfig => tutorialConfigData;
    public TrainingConfigData? CardTrainingConfig => cardTrainingConfigData;

    public enumARMode ARMode
    {
        get => arMode;
        set => arMode = value;
    }

    /// <summary>
    /// True if the commands come from a server. The battle can then be at most <see cref="GameConfig.Tcp_pingCycleTimeMs"/> ahead of the
    /// server's play time.
    /// </summary>
    public bool IsMulti =>
        playMode
            is enumPlayMode.MultiWithAI
                or enumPlayMode.Multi
                or enumPlayMode.ArenaDraft
                or enumPlayMode.ArenaSealed
                or enumPlayMode.ArenaStandard
                or enumPlayMode.ArenaSealedTrial
                or enumPlayMode.Observe
                or enumPlayMode.LumenTV;

    /// <summary>
    /// True in the modes in which a server could let this client run the AI opponent. The home server uses only one of them, the arena's
    /// trial (<c>ArenaSealedTrial</c>), and runs the AI player there itself.
    /// </summary>
    public bool IsWithAiOfClient => playMode is enumPlayMode.MultiWithAI or enumPlayMode.ArenaSealedTrial;

    /// <summary>
    /// The modes of IsMulti without MultiWithAI and ArenaSealedTrial, which are those of
    /// IsWithAiOfClient.
    /// </summary>
    public bool IsMultiUser =>
        playMode
            is enumPlayMode.Multi
                or enumPlayMode.ArenaDraft
                or enumPlayMode.ArenaSealed
                or enumPlayMode.ArenaStandard
                or enumPlayMode.Observe
                or enumPlayMode.LumenTV;

    /// <summary>
    /// AddCardUseCount ignores cards in other modes, so in Replay, Training or CardTraining both
    /// tables stay empty.
    /// </summary>
    public bool IsCheckCardUseCount => IsTutorial || IsArena || IsObserve || playMode is enumPlayMode.MultiWithAI or enumPlayMode.Multi;

    /// <summary>
    /// EditorReplayObserve is included although it isn't part of IsMulti. The play clock therefore
    /// has to test both flags to find out whether a cap applies.
    /// </summary>
    public bool IsObserve => playMode is enumPlayMode.Observe or enumPlayMode.EditorReplayObserve or enumPlayMode.LumenTV;

    public bool IsTutorial => playMode is enumPlayMode.Tutorial or enumPlayMode.EditorTutorial;

    /// <summary>
    /// Overlaps with other flags: EditorTutorial, for example, is a tutorial too, and EditorReplay
    /// also a replay.
    /// </summary>
    public bool IsEditorTest =>
        playMode
            is enumPlayMode.Test
                or enumPlayMode.EditorReplay
                or enumPlayMode.EditorTutorial
                or enumPlayMode.EditorCardTraining
                or enumPlayMode.EditorReplayObserve;

    public bool IsReplay => playMode is enumPlayMode.Replay or enumPlayMode.EditorReplay or enumPlayMode.EditorReplayObserve;

    public bool IsCardTraining => playMode is enumPlayMode.CardTraining or enumPlayMode.EditorCardTraining;

    public bool IsCharPreview => playMode == enumPlayMode.PreviewSimulator;

    /// <summary>True if the local player can't play cards.</summary>
    public bool IsCantControl => IsReplay || IsObserve || playMode == enumPlayMode.Simulation;

    public bool IsArena =>
        playMode is enumPlayMode.ArenaDraft or enumPlayMode.ArenaSealed or enumPlayMode.ArenaStandard or enumPlayMode.ArenaSealedTrial;

    public bool IsTraining => playMode == enumPlayMode.Training;

    public bool IsAndroidBackGameMode =>
        IsCardTraining || IsObserve || playMode is enumPlayMode.Replay or enumPlayMode.EditorReplay or enumPlayMode.Training;

    public bool IsNeedRefreshUpdatePerTick =>
        IsArena
        || IsTutorial
        || IsCardTraining
        || playMode is enumPlayMode.Test or enumPlayMode.MultiWithAI or enumPlayMode.Multi or enumPlayMode.Training;

    /// <summary>
    /// With a server the play time has to follow the server's, so it can't be stopped locally.
    /// EditorReplayObserve can be paused, as it isn't in IsMulti. After the end of the game this is
    /// false in all modes.
    /// </summary>
    public bool IsCanTimePause => !IsMulti && !IsGameOver;

    public bool IsGameOver => rule.IsGameOver;

    /// <summary>
    /// False before the first battle, when there is no simulator, and as long as its play time is
    /// 0.
    /// </summary>
    public bool IsStartedGame => simulator != null && simulator.CurrentPlayTimeMs > 0;

    /// <summary>True while the simulation is paused, despite the name.</summary>
    public bool IsPlayingGame => simulator != null && simulator.IsUpdatePaused;

    /// <summary>
    /// Number of different cards, not of uses: a card played three times counts once.
    /// </summary>
    public int CardUseCount => myCardUseCount.Count;

    public bool IsPlayMode(enumPlayMode mode) => playMode == mode;

    /// <summary>
    /// Set the mode before the data that belongs to it. Tutorial data set first would be lost if
    /// the mode at this call isn't a tutorial.
    /// </summary>
    public void SetPlayMode(enumPlayMode mode)
    {
        playMode = mode;
        ClearSettingsOfOtherModes();
    }

    public void SetTutorialData(TutorialConfigData? data) => tutorialConfigData = data;

    public void ClearTutorialData() => tutorialConfigData = null;

    /// <summary>
    /// Makes room for GOAL_COUNT results and starts with the first goal. Null data gives an empty
    /// array, not null, so OnSetGoalCurIndex would then log an error.
    /// </summary>
    public void SetCardTrainingData(TrainingConfigData? data)
    {
        cardTrainingConfigData = data;
        goalArray = new enumGoal[data?.GOAL_COUNT ?? 0];
        curGoalIdx = 0;
    }

    /// <summary>
    /// A null goalArray makes OnSetGoalCurIndex skip the result without an error.
    /// </summary>
    public void ClearCardTrainingData()
    {
        cardTrainingConfigData = null;
        goalArray = null;
        curGoalIdx = -1;
    }

    public void AddMyCardUseCount(int cardBaseID, int count, int cost) => AddCardUseCount(myCardUseCount, cardBaseID, count, cost);

    public void AddEnemyCardUseCount(int cardBaseID, int count, int cost) => AddCardUseCount(enemyCardUseCount, cardBaseID, count, cost);

    public bool IsExistMyCardUseCount(int cardBaseID) => myCardUseCount.ContainsKey(cardBaseID);

    public bool IsExistEnemyCardUseCount(int cardBaseID) => enemyCardUseCount.ContainsKey(cardBaseID);

    /// <summary>
    /// Any id other than the bottom user's is looked up among the enemy's cards, even if no player
    /// has it.
    /// </summary>
    public bool IsExistCardUseCount(long _userId, int _cardBaseID) =>
        _userId == GetBottomUser() ? IsExistMyCardUseCount(_cardBaseID) : IsExistEnemyCardUseCount(_cardBaseID);

    /// <summary>
    /// This is the table itself, not a copy. It changes while cards are played, and the next
    /// SetupGame empties it.
    /// </summary>
    public OrderedDictionary<int, CardUseCount> GetMyCardUseCount() => myCardUseCount;

    public OrderedDictionary<int, CardUseCount> GetEnemyCardUseCount() => enemyCardUseCount;

    public void AddEmoticonCount(int count)
    {
        // Fewer modes than for cards: emoticons in arena and observed matches aren't counted.
        if (IsTutorial || playMode is enumPlayMode.MultiWithAI or enumPlayMode.Multi)
            emoticonCount += count;
    }

    /// <summary>
    /// Stores the result of the current goal and moves on to the next. With two goals, a success
    /// and then a failure fill places 0 and 1 and leave the index at 2. A third call changes no
    /// result and logs an error.
    /// </summary>
    public void OnSetGoalCurIndex(bool isSuccess)
    {
        if (goalArray != null)
        {
            if (curGoalIdx >= 0 && curGoalIdx < goalArray.Length)
                goalArray[curGoalIdx] = isSuccess ? enumGoal.Success : enumGoal.Fail;
            else
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] OnSetGoalCurIndex({0}) : goalArray.Length({1}) curGoalIdx({2})",
                    [isSuccess, goalArray.Length, curGoalIdx]
                );
        }
        // Moves on even if nothing was stored, so the index can go past the end of the array.
        curGoalIdx++;
    }

    /// <summary>
    /// Goals that are not decided yet hold the enum's zero value and are counted under it. Without
    /// goals the result is 0.
    /// </summary>
    public int GetGoalCount(enumGoal _type)
    {
        int count = 0;
        foreach (enumGoal goal in goalArray ?? [])
        {
            if (goal == _type)
                count++;
        }
        return count;
    }

    private void ClearSettingsOfOtherModes()
    {
        if (!IsTutorial)
            ClearTutorialData();
        // Also throws away the goal results. They are kept if the mode changes from one card
        // training mode to the other.
        if (!IsCardTraining)
            ClearCardTrainingData();
    }

    private void AddCardUseCount(OrderedDictionary<int, CardUseCount> counts, int cardBaseID, int count, int cost)
    {
        // The one place where the mode is checked, so callers can report cards in any mode.
        if (!IsCheckCardUseCount)
            return;
        if (counts.TryGetValue(cardBaseID, out CardUseCount? used))
        {
            // Both values are running totals, and cost is added as given, not multiplied by count.
            // Two calls with count 1 and cost 3 give count 2 and cost 6.
            used.count += count;
            used.cost += cost;
        }
        else
        {
            counts.Add(
                cardBaseID,
                new CardUseCount
                {
                    cardBaseId = cardBaseID,
                    count = count,
                    cost = cost,
                }
            );
        }
    }
}
