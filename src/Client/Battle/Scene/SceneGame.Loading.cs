using System.Collections;

namespace RuneClash.Battle;

// Loads everything until the battle can begin. The work is spread over many frames, so that the progress bar moves.
public sealed partial class SceneGame
{
    private const int HudsOfEachKind = 10;

    /// <summary>After this many real seconds, <see cref="Preload"/> continues in the next frame.</summary>
    private const double LoadingTime = 1 / 30.0;

    private const string IdleAni = "idle";

    private Routine? loadingRoutine;

    /// <summary>Whether the battle begins with the versus screen. Lessons and card training don't.</summary>
    private bool HasVersus => !GameMain_.IsTutorial && !GameMain_.IsCardTraining;

    protected override IEnumerator? HookFirstRun()
    {
        loadingRoutine = RunRoutine(Load());
        return null;
    }

    private IEnumerator Load()
    {
        yield return base.HookFirstRun();

        if (!GameMain_.IsTutorial)
            Lessons.Teacher?.BreakOff();
        inGameUI!.ExcuteBeforePreload();
        User.StartInGameUserDataRefresh();
        if (mainCamera.IsAlive())
            mainCamera.Enabled = false;
        double presentedUntil = Clock.Now + ShowVersus();

        SetUpBattle();
        MainSystem.LogManager.BeginBattle();
        yield return null;

        SetUpHands();
        if (!preloaded)
            yield return SomeEachFrame(Preload());
        GameMain_.CreateLevel();
        if (GameMain_.IsTutorial)
            Lessons.Teacher?.PreLoad(GameMain_);
        else if (GameMain_.IsCardTraining)
            Trainer?.PreLoad();
        yield return null;

        CameraManager.Instance.Reset();
        GameCameraMover.Instance?.Init();
        GameUserInput? input = GameUserInput.Instance;
        if (input != null)
        {
            input.playGameFunc = () => MainSystem.LoadingWhenPlayGame(PlayGame);
            input.doneLoadingFunc = FinishLoadingScreen;
        }
        EmoticionBtnActive(
            !GameMain_.IsReplay && !GameMain_.IsObserve && GameMain_ is not { IsTutorial: true, TutorialConfig.UI_EMOTICON_TOGGLE: 0 }
        );
        inGameUI.zoomBtn.OrNone()?.OnZoomOutImmdiatly();
        SkillGuideManager.Instance?.Initialize();
        KfxUnitTerrainEffectManager.Instance?.OnLoadComplete();
        // Release unused assets now. Doing it during the battle would interrupt it.
        yield return preloaded ? null : Assets.ReleaseUnused();
        // A click ends the versus screen early. The second click of a double click on "Again" doesn't count.
        while (Clock.Now < presentedUntil && (!Pointer.WentDown || UICamera.IsHasty))
            yield return null;

        loadingState = LoadingState.LoadCompleted;
        MainSystem.SetLoadingValue(1);
        if (mainCamera.IsAlive())
            mainCamera.Enabled = true;
        // Log how long the start took, but not after a login, because the time would then include what the player did in the lobby.
        if (!preloaded && !User.IsLogined)
        {
            DateTime start = System.Diagnostics.Process.GetCurrentProcess().StartTime;
            Log.Info($"The battle's first frame, {(DateTime.Now - start).TotalMilliseconds:0} ms after the start");
        }
        if (GameMain_.IsMulti && !GameMain_.IsObserve)
        {
            User.OpenBattle();
            SendDoneLoading(TakeTextForTeam());
            CallLater(TellOpponentLoads, ShortWait);
        }
        else
        {
            FinishLoadingScreen();
        }
        yield return null;
        loadingRoutine = null;
    }

    /// <summary>Runs the work step by step, and waits for the next frame whenever <see cref="LoadingTime"/> has passed.</summary>
    private static IEnumerator SomeEachFrame(IEnumerator work)
    {
        Stack<IEnumerator> open = new([work]);
        double start = Clock.Real;
        while (open.TryPeek(out IEnumerator? steps))
        {
            if (!steps.MoveNext())
                open.Pop();
            else if (steps.Current is IEnumerator inner)
                open.Push(inner);
            else if (Clock.Real - start > LoadingTime)
            {
                yield return null;
                start = Clock.Real;
            }
        }
    }

    private void FinishLoadingScreen()
    {
        CancelLater(TellOpponentLoads);
        MainSystem.LoadingDoneProcess(InitInGameTimeLine, StartInGameTimeLine, isSkipInGameIntro);
    }

    /// <summary>Tells why the loading screen stays although its bar is full.</summary>
    private static void TellOpponentLoads() => MainSystem.loadingScene?.ShowMessage(StringTable.Get("TXT_WAIT_OTHER_USER"));

    /// <returns>Seconds for which the versus screen stays at least, unless the player clicks. 0 without a versus screen.</returns>
    private float ShowVersus()
    {
        if (!HasVersus || MainSystem.loadingScene is not { } screen)
            return 0;
        GameUserManager users = GameMain_.UserManager_;
        return GameMain_.IsTraining
            ? screen.ShowAiTrainingLoading(users.TopUser, users.BottomUser, GameMain_.UserAiPlayerInfoMgr_.GetAISetting().difficulty)
            : screen.ShowVersusLoading(users.TopUser, users.BottomUser);
    }

    private void SetUpBattle()
    {
        GameMainForGantry match = GameMain_;
        GameObjectPool.Init();
        GameConfig.Instance.LoadActors = !isSkipInGameIntro;
        // The window may have been minimised since the player started the battle. Keep that pause, because `SetupGame` resets the speed.
        float speed = match.Simulator_.GameSpeed;
        match.SetupGame("judge");
        match.Simulator_.GameSpeed = speed;
        match.UserAiMgr_?.RegistUserActionProcessor(null);
        defeatUnitList = [];
        DisplayDefeat.Instance.Init(match);

        enumGameMode gameMode = MainSystem.gameMode == enumGameMode.None ? DB.Instance.ConfigData.GAME_MODE : MainSystem.gameMode;
        match.Rule_.Init(gameMode, OnGameOver);
        match.Rule_.onGameTimeEvent += OnTimeEvent;
        match.Rule_.onGameEvent += OnGameEvent;

        ShowTopHand();
        TurnToViewer();
        if (!preloaded)
        {
            CameraManager.Instance.OnInit(mainCamera, mainCameraPivot);
            CameraManager.Instance.SetTopViewAniCurve(posDefaultCurve, rotDefaultCurve, posTopViewCurve, rotTopViewCurve);
            CameraManager.Instance.SetTopViewPosRot(topViewTarget, topViewTime);
        }
        LatencyObserverInit();

        GameUser? top = match.UserManager_.TopUser;
        GameUser? bottom = match.UserManager_.BottomUser;
        inGameUI!.Init(this, gameMode, top, bottom);
        if (ingameGuide.OrNone() is { } guide)
        {
            if (match.IsTutorial || match.IsReplay || match.IsObserve)
                guide.Dispose();
            else if (top.isMine())
                guide.Initialize(top!.Team);
            else if (bottom.isMine())
                guide.Initialize(bottom!.Team);
        }
        if (match.GameLevel_ is GameLevelForGantry level)
            level.levelManager = GameLevelManager.Instance;
        if (match.SpawnArea_ is SpawnAreaForGantry area)
            area.spawnAreaManager = SpawnAreaManager.Instance;
        match.LoadLevel();
        ResetColorContainor();
    }

    /// <summary>
    /// Turns the camera and the background, so that each player sees his own half on the same side of the screen. The map objects are
    /// mirrored: what is close to the camera for one player is then also close to it for the other.
    /// </summary>
    private void TurnToViewer()
    {
        if (mainCameraPivot.IsAlive())
            mainCameraPivot.LocalEuler = new Vec3(0, isReverseMap ? 180 : 0, 0);
        if (BGObjectRoot.IsAlive())
            BGObjectRoot.LocalEuler = new Vec3(0, isReverseMap ? 0 : 180, 0);
        if (MapObjectRoot.IsAlive())
            MapObjectRoot.LocalScale = new Vec3(isReverseMap ? -1 : 1, 1, 1);
    }

    private void SetUpHands()
    {
        GameMainForGantry match = GameMain_;
        GameUser? top = match.UserManager_.TopUser;
        GameUser? bottom = match.UserManager_.BottomUser;
        InitHand(topCardMgr!, top, bottom);
        InitHand(bottomCardMgr!, bottom, top);
        Transform? parent = IsWatched ? bottomCardMgr_ReplayParent : bottomCardMgr_DefaultParent;
        if (parent.IsAlive())
        {
            bottomCardMgr!.Transform.SetParent(parent, keepPlace: false);
            bottomCardMgr.Transform.LocalPosition = Vec3.Zero;
            bottomCardMgr.Transform.LocalScale = Vec3.One;
        }

        inGameUI!.StopTimeLine();
        GameLevelManager.Instance?.OnInit(match);
        SpawnAreaManager.Instance?.OnInit(match);
        match.SpawnArea_.RefreshAreaAll(true);
        inGameUI.SetOriginPos();
        inGameUI.Init_Produce();
        InitColorContainor(bottomCardMgr!.HrColor, topCardMgr!.HrColor);
    }

    private void InitHand(GameCardManager hand, GameUser? user, GameUser? other)
    {
        if (user == null || GameMain_.GetGameCardDataMgr(user.UserId) is not { } cards)
            return;
        UnitCardDeck deck = user.Deck;
        hand.Init(
            cards,
            deck.HeraldCardProp?.CARD_ID ?? 0,
            deck.HeraldSkilnID,
            deck.HeraldLevel,
            other?.Deck.HeraldCardProp?.CARD_ID ?? 0,
            other?.Deck.HeraldLevel ?? 0
        );
    }

    private IEnumerator Preload()
    {
        inGameUI!.Preload();

        List<string> huds = [];
        foreach (enumUnitHUDType type in Enum.GetValues<enumUnitHUDType>())
            if (K.Resources.GetUnitHud(type) is { Length: > 0 } path)
                huds.Add(path);
        List<UnitCardData> cards = [];
        GameMain_.UserManager_.BottomUser?.Deck.GetUnitCardList(cards);
        GameMain_.UserManager_.TopUser?.Deck.GetUnitCardList(cards);
        List<UnitProperty> levelUnits = FindLevelUnits();
        float share = MainSystem.PreLoadingValue / (huds.Count * HudsOfEachKind + levelUnits.Count + cards.Count);

        List<SceneObject> borrowed = [];
        foreach (string path in huds)
        {
            for (int i = 0; i < HudsOfEachKind; i++)
            {
                MainSystem.AddLoadingValue(share);
                if (GameObjectPool.Borrow(PoolType.HUD, path, true) is not { } hud)
                    break;
                borrowed.Add(hud);
            }
            foreach (SceneObject hud in borrowed)
                GameObjectPool.Return(hud);
            borrowed.Clear();
            yield return null;
        }
        foreach (UnitProperty unit in levelUnits)
        {
            PreLoading.PreLoadingUnit(unit, IdleAni);
            MainSystem.AddLoadingValue(share);
            yield return null;
        }
        foreach (UnitCardData card in cards)
        {
            yield return PreLoading.PreLoadWithCardDataAsync(card, IdleAni);
            MainSystem.AddLoadingValue(share);
        }
        (LogicMain.SignalTrackMgr as UnitAnimationTrackManagerForGantry)?.PreLoad(null, SignalAnimaitonTrackManager.CommonTrackTableId, "");
        yield return null;
    }

    /// <summary>Finds the towers and all other units that the level itself contains. Some depend on the ranks of the players.</summary>
    private List<UnitProperty> FindLevelUnits()
    {
        GameLevel level = GameMain_.GameLevel_;
        int blueRank = GameMain_.UserManager_.GetUserWithTeam(enumTeam.Blue)?.Rank ?? 0;
        int redRank = GameMain_.UserManager_.GetUserWithTeam(enumTeam.Red)?.Rank ?? 0;
        List<UnitProperty> found = [];
        // The player's rank decides the level of his towers, and the level decides which unit is loaded. `unknownRankLevel` is used if
        // there is no such rank (-1 = no level).
        void Add(IEnumerable<PathNodeObjectBase> nodes, int rank, int unknownRankLevel)
        {
            foreach (PathNodeObjectBase node in nodes)
                if (DB.Instance.FindUnitProperty(GameMain_.UnitManager_.FindLevelUnitId(node, rank, unknownRankLevel)) is { } unit)
                    found.Add(unit);
        }
        Add(level.blue_UnitList, blueRank, -1);
        Add(level.red_UnitList, redRank, -1);
        Add(level.blue_TowerList, blueRank, -1);
        Add(level.red_TowerList, redRank, -1);
        // neutral units belong to no player, so they have no rank
        Add(level.blue_naturalList, rank: 0, unknownRankLevel: 1);
        Add(level.red_naturalList, rank: 0, unknownRankLevel: 1);
        return found;
    }
}
