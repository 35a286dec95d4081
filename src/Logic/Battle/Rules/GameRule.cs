using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>The course of a match: its phases, what they change, and events that occur after a delay.</summary>
public sealed partial class GameRule
{
    public GameMain gameMain_ = null!;

    [SameEverywhere]
    public enumGameResult gameResult;
    public enumGameMode gameMode;
    public Action<enumGameResult, DefeatType, List<Unit>?, Unit?>? onGameOver;

    [SameEverywhere]
    public int timeEventMode;
    public Action<enumGameTimeEvent>? onGameTimeEvent;
    public Action<enumGameEvent, GameUser>? onGameEvent;

    /// <summary>Mana that a player gets per second, unless an ability or a script changes it.</summary>
    [SameEverywhere]
    public float manaGauageRegenTime = 1;

    /// <summary>Mana per second that an X-mana card takes in while the player holds it.</summary>
    public float manaGauageXManaTime = 1;
    public float transformGauageTransformTime = 1.5f;

    [SameEverywhere]
    public float nextCardDelayTime = 2;
    public IBattleTimeConfigData? battleTimeConfigData;
    public int totalTimeMs;
    public int basicTimeMs;

    /// <summary>Play time in milliseconds at which mana begins to come faster. Only valid if <see cref="isRuneclash"/> is set.</summary>
    public int manaDoubleTimeMs;
    public int extraTimeMs;
    public LinkedList<OnGameEventDelayInfo> gameEventHandleWaitList = new();

    /// <summary>Whether the match has a phase in which mana comes faster.</summary>
    public bool isRuneclash = true;

    private readonly GameUserManager.CallbackUser addRoyaltyOfTimeEvent = user => user.SetRoyaltyMax(false, true);

    public bool IsGameOver => gameResult != enumGameResult.None;
    public enumGameMode GameMode => gameMode;
    public enumGameResult GameResult => gameResult;
    public int TimeEventMode => timeEventMode;
    public bool IsTimeOver => isTimeEvent(enumGameTimeEvent.TimeOver);
    public float ManaGauageRegenTime => manaGauageRegenTime;
    public float ManaGauageXmanaTime => manaGauageXManaTime;
    public float TransformGauageTransformTime => transformGauageTransformTime;
    public float NextCardDelayTime => nextCardDelayTime;
    public IBattleTimeConfigData BattleTimeConfigData => battleTimeConfigData ?? Config;
    public int TotalTimeMs => totalTimeMs;
    public int BasicTimeMs => basicTimeMs;
    public long PlayTimeMs => gameMain_.Simulator_.CurrentPlayTimeMs;
    public int RemainTimeMs => (int)Math.Clamp(totalTimeMs - PlayTimeMs, 0, totalTimeMs);

    /// <summary>
    /// False from the end of the basic time of a score match until its extra time begins. If the scores differ at this moment, the match
    /// ends. Also false from the end of the total time until <see cref="IsTimeOver"/> is set.
    /// </summary>
    public bool isConstantly
    {
        get
        {
            if (IsTimeOver)
                return true;
            long time = PlayTimeMs;
            if (gameMode == enumGameMode.SCORE && !isTimeEvent(enumGameTimeEvent.ExtraTime) && time >= totalTimeMs - extraTimeMs)
                return false;
            return time < totalTimeMs;
        }
    }

    private static GameConfigData Config => DB.Instance.ConfigData;

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Release()
    {
        battleTimeConfigData = null;
        onGameOver = null;
        onGameTimeEvent = null;
        onGameEvent = null;
        gameMain_ = null!;
    }

    /// <summary>
    /// Sets the mode of the match. The players' start values, such as their royalty points, depend on it. They were set before this call,
    /// for the former mode. If the mode changes, they are set again, so that both clients start with the same values.
    /// </summary>
    public void Init(enumGameMode _gameMode, Action<enumGameResult, DefeatType, List<Unit>?, Unit?>? _onGameOver)
    {
        bool changed = gameMode != _gameMode;
        gameMode = _gameMode;
        battleTimeConfigData = Config;
        if (gameMain_.IsTutorial && gameMain_.TutorialConfig != null)
            battleTimeConfigData = gameMain_.TutorialConfig;
        else if (gameMain_.IsCardTraining && gameMain_.CardTrainingConfig != null)
            battleTimeConfigData = gameMain_.CardTrainingConfig;

        Reset();
        onGameOver = _onGameOver;
        isRuneclash = battleTimeConfigData.GetManaDoubleTime(gameMode) > 0;

        if (changed)
        {
            gameMain_.UserManager_.CallbackUserAll(user =>
            {
                user.Reset();
                user.SetRoyaltyMax(true, false);
            });
        }
    }

    public void Reset()
    {
        gameResult = enumGameResult.None;
        manaGauageRegenTime = 1000f / Config.GetManaRegen(gameMode);
        manaGauageXManaTime = 1000f / Config.GROWTH_MANA_TIME;
        nextCardDelayTime = Config.NEXT_CARD_DELAY;
        timeEventMode = 0;
        transformGauageTransformTime = 1000f / Config.CARD_TRANSFORM_TIME;

        IBattleTimeConfigData times = BattleTimeConfigData;
        basicTimeMs = times.GetBasicTime(gameMode) * 1000;
        extraTimeMs = times.GetExtraTime(gameMode) * 1000;
        totalTimeMs = gameMode == enumGameMode.SCORE ? basicTimeMs + extraTimeMs : basicTimeMs;
        manaDoubleTimeMs = basicTimeMs - (times.GetManaDoubleTime(gameMode) * 1000);
    }

    /// <summary>Removes the delayed events of the last match, so that they don't occur in the next one.</summary>
    public void ClearWaitingEvents() => gameEventHandleWaitList.Clear();

    /// <summary>Returns true if the match had already ended before this call.</summary>
    public bool OnUpdate(float deltaTime)
    {
        if (IsGameOver)
            return true;
        if (gameMain_.IsCharPreview)
            return false;
        CheckTimeEventMode();
        OnUpdateWaitingGameEvents(deltaTime);
        return false;
    }

    public bool isTimeEvent(enumGameTimeEvent timeEvent) => (timeEventMode & (int)timeEvent) != 0;

    public void OnTimeEvent(enumGameTimeEvent timeEvent)
    {
        if (timeEvent is enumGameTimeEvent.ManaDoubleTime or enumGameTimeEvent.ExtraTime)
            gameMain_.UserManager_.CallbackUserAll(addRoyaltyOfTimeEvent);
        Watchers.Tell(onGameTimeEvent, timeEvent);
    }

    /// <summary>
    /// When a sub guardian (a tower other than the main tower) falls, the opponent gets royalty points after a delay. They pay for
    /// summoning the Herald.
    /// </summary>
    public void OnUnitDie(Unit unit)
    {
        if (unit.UnitProp == null || !unit.UnitProp.IsSubGuardian())
            return;
        GameUser? winner = gameMain_.UserManager_.GetUserWithTeam(UtilExtension.EnemyTeam(unit.Team));
        if (winner != null)
        {
            gameEventHandleWaitList.AddLast(
                OnGameEventDelayInfo.Create(enumGameEvent.EnemySubGuardianDeatroyed, Config.SUB_DESTROY_TO_HR_CARD_DRAW_DELAY, winner)
            );
        }
    }

    public float GetHRSummonRadius()
    {
        if (isTimeEvent(enumGameTimeEvent.ExtraTime))
            return Config.HR_SUMMON_RADIUS_EXTRATIME;
        return isTimeEvent(enumGameTimeEvent.ManaDoubleTime) ? Config.HR_SUMMON_RADIUS_DOUBLEMANA : Config.HR_SUMMON_RADIUS;
    }

    private void CheckTimeEventMode()
    {
        long time = PlayTimeMs;
        FireOnce(enumGameTimeEvent.TimeOver, time >= totalTimeMs);
        if (isRuneclash)
        {
            FireWarning(enumGameTimeEvent.ManaDoubleTimeAgo, Config.INGAMEMESSAGE_RUNECLASH_SECONDAGO, time, manaDoubleTimeMs);
            if (!isTimeEvent(enumGameTimeEvent.ManaDoubleTime) && time >= manaDoubleTimeMs)
            {
                manaGauageRegenTime = 1000f / Config.GetManaRegenIncrement(gameMode);
                FireOnce(enumGameTimeEvent.ManaDoubleTime, true);
            }
        }
        // In a score match the total time includes the extra time. So ExtraTimeOverAgo announces the end of the basic time, and
        // BaseTimeOverAgo the end of the extra time.
        FireWarning(enumGameTimeEvent.BaseTimeOverAgo, Config.INGAMEMESSAGE_TIMEOVER_SECONDAGO, time, totalTimeMs);
        FireWarning(enumGameTimeEvent.ExtraTimeOverAgo, Config.INGAMEMESSAGE_TIMEOVER_EXTRATIME_SECONDAGO, time, totalTimeMs - extraTimeMs);

        CheckGameOver(isConstantly);
        FireOnce(enumGameTimeEvent.ExtraTime, gameMode == enumGameMode.SCORE && !IsGameOver && time >= totalTimeMs - extraTimeMs);
    }

    /// <summary>
    /// Warnings come one second earlier than configured, because the clock on the screen rounds down. With 10.9 seconds left it shows 10.
    /// </summary>
    private void FireWarning(enumGameTimeEvent timeEvent, int secondsAgo, long time, int momentMs) =>
        FireOnce(timeEvent, secondsAgo > 0 && time >= momentMs - (secondsAgo * 1000) - 1000);

    private void FireOnce(enumGameTimeEvent timeEvent, bool due)
    {
        if (!due || isTimeEvent(timeEvent))
            return;
        timeEventMode |= (int)timeEvent;
        OnTimeEvent(timeEvent);
    }

    private void OnUpdateWaitingGameEvents(float deltaTime)
    {
        LinkedListNode<OnGameEventDelayInfo>? node = gameEventHandleWaitList.First;
        while (node != null)
        {
            LinkedListNode<OnGameEventDelayInfo>? next = node.Next;
            node.Value.delayTime -= deltaTime;
            if (node.Value.delayTime <= 0)
            {
                HandleGameEvent(node.Value);
                gameEventHandleWaitList.Remove(node);
            }
            node = next;
        }
    }

    private void HandleGameEvent(OnGameEventDelayInfo info)
    {
        if (info.gameEventType == enumGameEvent.EnemySubGuardianDeatroyed)
            info.targetGameUser.AddRoyaltyByGameEvent(info.gameEventType);
        Watchers.Tell(onGameEvent, info.gameEventType, info.targetGameUser);
    }

    public sealed class OnGameEventDelayInfo
    {
        public enumGameEvent gameEventType;
        public float delayTime;
        public GameUser targetGameUser = null!;

        public static OnGameEventDelayInfo Create(enumGameEvent gameEvent, float delay, GameUser target) =>
            new()
            {
                gameEventType = gameEvent,
                delayTime = delay,
                targetGameUser = target,
            };
    }
}
