using System;
using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>All of the battle's interface, and its order: the map first, then the bars, the battle, the last seconds, the result.</summary>
public sealed partial class InGameUI : Component
{
    public enum ProducePhase
    {
        None = 0,
        HrInfoUIShow = 1,
        MapShow = 2,
        BattleUIShow = 3,
        BattleStartShow = 4,
        DuringBattle = 5,
        BattleLeftTimeCountDown = 6,
        MoreBattleStartShow = 7,
        MoreDuringBattle = 8,
        MoreBattleLeftTimeCountDown = 9,
        EndBattle = 10,
        ResultShow = 11,
    }

    public enum enumSoundEvent
    {
        None = 0,
        Runeclash = 1,
        BaseGameEndSoon = 2,
        ExtraTime = 3,
        ExtraGameEndSoon = 4,
        CountDown = 5,
    }

    public InGameAlert? inGameAlert;
    public InGameMessage? inGameMessage;

    /// <summary>Seconds before the lower bar leaves at the end.</summary>
    public float BattleUI_BottomUnShowDelayTime = 1;

    public KeyCurve? replayCardLineAniCurve;

    // The halves of the map, noted by whoever makes them.
    public SceneObject? blueMapObj;
    public SceneObject? redMapObj;

    public ProducePhase inGameUIProducePhase { get; private set; }

    /// <summary>The halves of the map play their opening for real, not only to stand ready.</summary>
    public bool InitDoneTimeLine { get; private set; }

    public Transform CachedTM => Transform;

    public void ExcuteBeforePreload() { }

    /// <param name="scene">The battle's scene.</param>
    public void Init(Component scene, enumGameMode gameMode, GameUser? topUser, GameUser? bottomUser) { }

    public void Preload() { }

    public void SetOriginPos() { }

    public void Init_Produce() => inGameUIProducePhase = ProducePhase.None;

    public void InitTimeLine() => InitDoneTimeLine = false;

    public void StartTimeLine() => InitDoneTimeLine = true;

    public void StopTimeLine() { }

    public void StartProduce(Action? onEndedIntro) => onEndedIntro?.Invoke();

    public void OnDuringBattle() => inGameUIProducePhase = ProducePhase.DuringBattle;

    public void OnStartPlayGame() { }

    public void ReplayInGameUI_Init() { }

    public void UpdateEmoticonSystem() { }

    public void SetOffObserverEmoticonUI() { }

    public void Reset() { }

    public void Clear() { }

    public void OnEndBattleBottomUI() { }

    /// <summary>Takes the battle's interface away and shows the result, once.</summary>
    public void OnEndBattle(enumGameResult result) => inGameUIProducePhase = ProducePhase.ResultShow;
}
