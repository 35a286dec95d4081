using System.Collections;
using K.NetworkPackets;

namespace RuneClash.Battle;

// The intro and the end of a battle.
public sealed partial class InGameUI
{
    private const int FramesToPrime = 3;

    /// <summary>Bars that slide in from above. The layout has them in their final places.</summary>
    public SceneObject?[] BattleUI_TopObj = [];

    public float BattleUI_TopUnShowYPos = 160;
    public float BattleUI_TopShowTime = 0.4f;

    /// <summary>Bars that slide in from below.</summary>
    public SceneObject?[] BattleUI_BottomObj = [];

    public float BattleUI_BottomUnShowYPos = -260;
    public float BattleUI_BottomShowTime = 0.4f;

    /// <summary>Seconds from the end of the battle until the lower bars slide out. In slow motion it takes longer.</summary>
    public float BattleUI_BottomUnShowDelayTime = 1;

    public float BattleUI_BottomUnShowTime = 0.4f;

    /// <summary>Seconds from the moment when the bars begin to slide in until the players' health bars begin to fill up.</summary>
    public float BattleUI_UserInitProduceDelay = 5;

    /// <summary>Seconds in which the players' health bars fill up.</summary>
    public float BattleUI_UserInitProduceTime = 10;

    public SceneObject?[] BattleResultObj = [];

    private float userInitProduceTick;
    private Vec3[] topObjOriginPos = [];
    private Vec3[] bottomObjOriginPos = [];
    private Action? onEndedIntro_;
    private Routine? holdRoutine;
    private bool blueFirstFrame;
    private bool redFirstFrame;
    private float mapShowTick;
    private int battleUIWaitingCount;
    private int showCountTime;

    /// <summary>Whether the opening animation of the map has begun. Before that, `InitTimeLine` only shows its first frames.</summary>
    public bool InitDoneTimeLine { get; private set; }

    private Director? BlueMap => blueMapObj.OrNone()?.Get<Director>();

    private Director? RedMap => redMapObj.OrNone()?.Get<Director>();

    public void SetOriginPos()
    {
        topObjOriginPos = Array.ConvertAll(BattleUI_TopObj, PlaceOf);
        bottomObjOriginPos = Array.ConvertAll(BattleUI_BottomObj, PlaceOf);

        static Vec3 PlaceOf(SceneObject? bar) => bar.OrNone()?.Transform.LocalPosition ?? Vec3.Zero;
    }

    /// <summary>Puts the bars back into their places when another battle starts in the same scene.</summary>
    public void Reset()
    {
        PutBack(BattleUI_TopObj, topObjOriginPos);
        PutBack(BattleUI_BottomObj, bottomObjOriginPos);
    }

    /// <summary>Plays the first frames of the map's opening animation and pauses it.</summary>
    public void InitTimeLine()
    {
        InitDoneTimeLine = false;
        Restart(BlueMap);
        Restart(RedMap);
        EndRoutine(holdRoutine);
        holdRoutine = Obj.Active ? RunRoutine(Hold()) : null;
    }

    public void StartTimeLine()
    {
        InitDoneTimeLine = true;
        EndRoutine(holdRoutine);
        blueFirstFrame = redFirstFrame = true;
        StopTimeLine();
        Restart(BlueMap);
        Restart(RedMap);
    }

    public void StopTimeLine()
    {
        BlueMap?.Stop();
        RedMap?.Stop();
    }

    public void StartProduce(Action? onEndedIntro)
    {
        onEndedIntro_ = onEndedIntro;
        foreach (Unit unit in Units)
            unit.Actor?.Hud_ShowHudRoot(false);
        OnMapShow();
    }

    public void OnHrInfoUIShow()
    {
        inGameUIProducePhase = ProducePhase.HrInfoUIShow;
        OnMapShow();
    }

    public void OnMapShow()
    {
        UnShowInGameMessage();
        UnShowInGameAlert();
        inGameUIProducePhase = ProducePhase.MapShow;
        mapShowTick = 1;
        zoomBtn.OrNone()?.OnZoomOutImmdiatly();
        GameCameraAnimation.Instance?.PlayOpening();
    }

    public void OnBattleUIShow()
    {
        UnShowInGameMessage();
        UnShowInGameAlert();
        battleUIWaitingCount = 0;
        inGameUIProducePhase = ProducePhase.BattleUIShow;
        SetTimeText((Rule?.BasicTimeMs ?? 0) - (Rule?.PlayTimeMs ?? 0));
        SlideIn(BattleUI_TopObj, BattleUI_TopUnShowYPos, BattleUI_TopShowTime);
        SlideIn(BattleUI_BottomObj, BattleUI_BottomUnShowYPos, BattleUI_BottomShowTime);
    }

    public void FinishBattleUI() => battleUIWaitingCount--;

    public void Waiting_BattleUI_TimeLine()
    {
        // Don't begin the battle while the game is paused, because its start would end the pause.
        if (
            inGameUIProducePhase == ProducePhase.BattleUIShow
            && battleUIWaitingCount <= 0
            && !isPlayingTimeLine()
            && match?.Simulator_ is not { GameSpeed: 0 }
        )
            OnBattleStartShow();
    }

    public void OnBattleStartShow()
    {
        LockCamera(false);
        inGameUIProducePhase = ProducePhase.BattleStartShow;
        ReadyHuds();
        Action? then = onEndedIntro_;
        onEndedIntro_ = null;
        if (then == null)
            Debug.LogError("[E] Intro produce end callback null!!");
        else
            then();
    }

    public void OnDuringBattle()
    {
        Init_BattleUI();
        // tell the player's team and friends that he is in a battle
        TalkSystem.Instance.SendChatMsgToAll(K.ChatPackets.CmdNo.TEAM_CHAT, ChatMsgCommander.MsgPlayingGame());
        inGameUIProducePhase = ProducePhase.DuringBattle;
        showCountTime = 0;
        SceneGame.Instance?.ingameGuide.OrNone()?.StartGuideTimerAll();
    }

    public void OnStartPlayGame()
    {
        if (hudRoot.OrNone() is { } bars)
        {
            bars.Obj.SetActive(true);
            foreach (UIFollowTarget bar in bars.Obj.All<UIFollowTarget>())
                bar.Follow();
        }
        aiEmoticonSystem.UseAiEmoticon_GameStart();
    }

    public void OnBattleLeftTimeCountDown() => inGameUIProducePhase = ProducePhase.BattleLeftTimeCountDown;

    public void OnMoreBattleLeftTimeCountDown() => inGameUIProducePhase = ProducePhase.MoreBattleLeftTimeCountDown;

    public void OnMoreDuringBattle()
    {
        inGameUIProducePhase = ProducePhase.MoreDuringBattle;
        showCountTime = 0;
    }

    public bool isPlayingTimeLine() => IsPlaying(BlueMap, ref blueFirstFrame) || IsPlaying(RedMap, ref redFirstFrame);

    /// <summary>Slides the lower bars out. Once they are hidden, they are put back into their places.</summary>
    public void OnEndBattleBottomUI()
    {
        foreach (SceneObject? each in BattleUI_BottomObj)
        {
            if (each.OrNone() is not { } bar)
                continue;
            Vec3 from = bar.Transform.LocalPosition;
            PositionTween tween = PositionTween.Begin(bar, BattleUI_BottomUnShowTime, from + new Vec3(0, BattleUI_BottomUnShowYPos, 0));
            tween.ease = TweenEase.InOut;
            tween.onFinished.Set(() =>
            {
                bar.Transform.LocalPosition = from;
                bar.SetActive(false);
            });
        }
        if (SceneGame.Instance?.ingameGuide.OrNone() is not { } guide)
            return;
        guide.StopGuideTimerAll();
        guide.OffFinger();
    }

    /// <summary>Hides the interface of the battle and shows the result. Only the first call has an effect.</summary>
    public void OnEndBattle(
        enumGameResult result,
        List<K.HTTP.Item>? modifyItems = null,
        K.HTTP.ReplayHeader? replayHeader = null,
        int benefitRatio = 0
    )
    {
        if (inGameUIProducePhase > ProducePhase.EndBattle)
            return;
        inGameUIProducePhase = ProducePhase.EndBattle;
        TalkSystem.Instance.SendChatMsgToAll(K.ChatPackets.CmdNo.TEAM_CHAT, ChatMsgCommander.MsgOnline());
        SetActive(BattleUI_TopObj, false);
        SetActive(BattleWarningObj, false);
        UnShowInGameMessage();
        UnShowInGameAlert();
        UnShowInGameCountDown();
        SceneGame.Instance?.bottomCardMgr.OrNone()?.replayBtnGroup.OrNone()?.HideDone();
        SceneGame.Instance?.topCardMgr.OrNone()?.replayBtnGroup.OrNone()?.HideDone();
        OnResultShow(result, modifyItems, replayHeader, benefitRatio);
    }

    public void OnResultShow(enumGameResult result, List<K.HTTP.Item>? modifyItems, K.HTTP.ReplayHeader? replayHeader, int benefitRatio)
    {
        inGameUIProducePhase = ProducePhase.ResultShow;
        if (GameCameraMover.Instance is { } mover)
            mover.isDragLock = false;
        SetActive(BattleResultObj, true);
        if (match == null)
            return;
        GAME_TYPE gameType =
            match.IsReplay && MainSystem.userData.LastReplay is { } replay
                ? (GAME_TYPE)replay.modeId
                : MainSystem.userData.GetRoom(match.IsObserve).gameType;
        if (gameMode == enumGameMode.LIFE)
            MainSystem.GUIMgr.ShowUI<GUIWindow_InGameEndUI>(Fill);
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_InGameEndUI_TowerDestory>(Fill);

        void Fill(GUIWindow window)
        {
            if (window.GetUI<BaseInGameEndUI>() is not { } view)
                return;
            view.Init(SceneGame.Instance is { } scene ? scene.EndToExit : null);
            view.BeginProduce();
            view.SetUserInfo(gameType);
            view.SetResult(result, gameType, modifyItems, replayHeader, benefitRatio);
            view.SetBtnWithMode();
        }
    }

    private IReadOnlyList<Unit> Units => match?.UnitManager_?.UnitList ?? (IReadOnlyList<Unit>)[];

    private void Init_IntroUIProduce(bool isReconnect)
    {
        userInitProduceTick = isReconnect ? BattleUI_UserInitProduceDelay + BattleUI_UserInitProduceTime : 0;
        if (!isReconnect)
            return;
        topUserInfoUI?.Init_Produce(1);
        bottomUserInfoUI?.Init_Produce(1);
    }

    private void Init_BattleUI()
    {
        UnShowInGameMessage();
        UnShowInGameAlert();
        SetActive(BattleUI_TopObj, true);
        SetActive(BattleUI_BottomObj, true);
        LockCamera(false);
        ReadyHuds();
    }

    private void ReadyHuds()
    {
        foreach (Unit unit in Units)
        {
            unit.Actor?.ReadyToHud();
            match!.GameUI_.AddTargetCircle(unit);
        }
    }

    private void SlideIn(SceneObject?[] bars, float from, float seconds)
    {
        foreach (SceneObject? each in bars)
        {
            if (each.OrNone() is not { } bar)
                continue;
            bar.SetActive(true);
            // A bar whose parent is hidden isn't animated, so don't wait for it.
            if (!bar.Active)
                continue;
            battleUIWaitingCount++;
            Vec3 place = bar.Transform.LocalPosition;
            bar.Transform.LocalPosition = place + new Vec3(0, from, 0);
            PositionTween tween = PositionTween.Begin(bar, seconds, place);
            tween.ease = TweenEase.InOut;
            tween.onFinished.Set(FinishBattleUI);
        }
    }

    private static void PutBack(SceneObject?[] bars, Vec3[] places)
    {
        for (int i = 0; i < bars.Length && i < places.Length; i++)
        {
            if (bars[i].OrNone() is not { } bar)
                continue;
            if (bar.Get<PositionTween>() is { } tween)
                tween.Enabled = false;
            bar.Transform.LocalPosition = places[i];
        }
    }

    private IEnumerator Hold()
    {
        for (int i = 0; i < FramesToPrime; i++)
            yield return null;
        BlueMap?.Pause();
        RedMap?.Pause();
    }

    private static void Restart(Director? map)
    {
        if (map == null)
            return;
        map.Time = 0;
        map.Play();
    }

    /// <summary>Whether the opening animation of one half of the map is still running.</summary>
    private static bool IsPlaying(Director? map, ref bool isFirstFrame)
    {
        if (map is not { State: DirectorState.Paused })
            return map is { State: DirectorState.Playing };
        // The animation is paused. This doesn't happen at present, because `StartTimeLine` has started it before this method is called.
        bool wasFirst = isFirstFrame;
        isFirstFrame = false;
        return map.Time < map.Duration && (wasFirst ? map.Time >= map.InitialTime : map.Time > map.InitialTime);
    }
}
