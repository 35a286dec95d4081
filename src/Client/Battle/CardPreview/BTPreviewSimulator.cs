using System.Collections;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// The small stage on which a script shows what a card does, or how a board looks in a battle. The script plays a short battle with the
/// real rules. The stage has a scene of its own, and a window shows the picture of its camera.
/// </summary>
public sealed partial class BTPreviewSimulator : Component
{
    private const float ToastSeconds = 3;

    private const int BoardWidth = 22;
    private const int BoardDepth = 44;

    private static BTPreviewSimulator? instance;

    /// <summary>Whether the stage is needed. False from <see cref="GiveWay"/> until the next <see cref="Load"/>.</summary>
    private static bool isWanted = true;

    /// <summary>An object that the window with the card preview hides. Always null, because no layout sets it.</summary>
    public SceneObject? localObj;

    public UITexture? uiTexture;
    public HUDRoot? simulatorHUD;

    private PreviewBehaviorTree? previewBT;
    private bool canUpdate;

    public static BTPreviewSimulator? Instance => instance.OrNone();

    /// <summary>There is no stage, and no battle has taken its place.</summary>
    public static bool IsFree => isWanted && Instance == null;

    public CardPreviewProperty? cardPreviewProp { get; private set; }

    /// <summary>The picture of the stage's camera.</summary>
    public Texture? load_renderTexture { get; private set; }

    public SceneCamera? uiCamera { get; private set; }

    public string previewFileName { get; private set; } = "";

    // set by the script
    public string descMsgStr { get; set; } = "";
    public string descSubMsgStr { get; set; } = "";
    public bool isFinish { get; set; }

    // callbacks of the window
    public Action<bool>? descMsgActive { get; private set; }
    public Action<float>? updatePlayLine { get; private set; }
    public Action? timeLineEndEvent { get; private set; }
    public Action? toNextPhase { get; private set; }
    public Action? doneLoading { get; private set; }

    private static GameMainForGantry Match => MainSystem.GameMain;

    /// <summary>Loads the stage. First ends that of another preview, which a page covers.</summary>
    public static Operation Load()
    {
        isWanted = true;
        if (Instance is { } covered)
        {
            covered.TearDown();
            Engine.Scenes.Unload(SceneEnum.BTPreviewSimulator.Scene);
        }
        return Engine.Scenes.Load(SceneEnum.BTPreviewSimulator.Scene);
    }

    /// <summary>
    /// Ends the stage. Call this before a battle is set up, because both use <see cref="MainSystem.GameMain"/>. A stage that is still
    /// there, or still being loaded, would later clear the battle.
    /// </summary>
    public static void GiveWay()
    {
        isWanted = false;
        Instance?.TearDown();
    }

    public void Init_Action(
        Action<bool>? descMsgActive,
        Action<float>? updatePlayLine,
        Action? timeLineEndEvent,
        Action? doneLoading,
        Action? toNextPhase
    )
    {
        this.descMsgActive = descMsgActive;
        this.updatePlayLine = updatePlayLine;
        this.timeLineEndEvent = timeLineEndEvent;
        this.doneLoading = doneLoading;
        this.toNextPhase = toNextPhase;
    }

    public void Pause()
    {
        canUpdate = false;
        previewBT?.Paused = true;
        Hold(true);
    }

    public void Resume()
    {
        canUpdate = true;
        previewBT?.Paused = false;
        Hold(false);
    }

    public bool isPlaying() => !isFinish;

    public bool LoadTimeLine(int cardId)
    {
        DestoryPreview();
        previewFileName = "";
        cardPreviewProp = DB.Instance.FindCardPreviewProperty(cardId);
        if (cardPreviewProp is { } row)
            return LoadTimeLineByName(row.PREVIEW_BT);
        MainSystem.ShowTopToast($"Not Ready To CardPreviewProperty={cardId}", false, ToastSeconds);
        Debug.LogErrorFormat("[E] CardPreviewProperty is null, CardID={0}", cardId);
        return false;
    }

    public bool RestartTimeLine(int cardId)
    {
        Clear();
        return LoadTimeLine(cardId);
    }

    public bool LoadTimeLineByName(string previewName)
    {
        previewBT = new();
        previewFileName = previewName;
        if (!previewBT.LoadBT(previewName))
            return false;
        PreLoad(previewBT);
        return true;
    }

    /// <summary>Clears the stage for another script.</summary>
    public void Clear()
    {
        canUpdate = false;
        DestoryPreview();
        cardPreviewProp = null;
        descMsgStr = descSubMsgStr = "";
        Hold(false);
        Match.Clear(true, false);
        Match.entityIdGenerator.Reset();
        SkillGuideManager.Instance?.Clear();
        PrepareField();
        GameObjectPool.Clear(false);
    }

    public void DestoryPreview()
    {
        previewBT?.Clear();
        previewBT = null;
        Match.ClearUpdateBTPreviewAction();
    }

    public void TearDown()
    {
        if (instance != this)
            return;
        instance = null;
        canUpdate = false;
        DestoryPreview();
        Hold(false);
        Match.Clear(true, true);
        GameObjectPool.Clear(true);
        GameObjectPool.RootDestory();
        Match.Release();
    }

    protected override void HookCreated()
    {
        if (isWanted && !instance.IsAlive())
            instance = this;
        if (!MainSystem.wasCreated)
            MainSystem.LoadMain();
    }

    protected override IEnumerator HookFirstRun()
    {
        Pause();
        descMsgStr = descSubMsgStr = "";
        Init_Action(null, null, null, doneLoading, toNextPhase);
        while (!MainSystem.wasCreated)
            yield return null;
        if (instance != this)
            yield break;
        uiCamera = MainSystem.uiCamera?.cachedCamera;
        MainSystem.SetGameMode(DB.Instance.ConfigData.GAME_MODE);
        Match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.PreviewSimulator, 0, null, null, MainSystem.userId, GAME_TYPE.pvp);
        Match.SetupGame("judge");
        PrepareField();
        GameObjectPool.Init();
        GameConfig.Instance.LoadActors = true;
        SkillGuideManager.Instance?.Initialize();
        simulatorHUD.OrNone()?.Reset();
        load_renderTexture = Texture.NewTarget(PictureWidth, PictureHeight, depth: true);
        camera.OrNone()?.Target = load_renderTexture;
        uiTexture.OrNone()?.mainTexture = load_renderTexture;
        IsReady = true;
    }

    /// <summary>True when the window can load a script.</summary>
    public bool IsReady { get; private set; }

    protected override void HookDestroyed() => TearDown();

    protected override void HookFrame()
    {
        if (canUpdate || isFinish)
            GameObjectPool.OnUpdate_AutoReturn(Clock.Delta);
        if (canUpdate)
        {
            Match.OnUpdate();
            updatePlayLine?.Invoke(cardPreviewProp == null ? 0 : Match.Simulator_.CurrentPlayTimeMs);
            if (isFinish)
                Finish();
        }
        else
        {
            updatePlayLine?.Invoke(0);
        }
        TurnAndZoom(Clock.UnscaledDelta);
    }

    /// <summary>Pauses or resumes animations and effects. They follow the clock, so they would go on while the rules are paused.</summary>
    private static void Hold(bool isHeld)
    {
        GameObjectPool.HoldEffects(isHeld);
        foreach (Unit unit in Match.UnitManager_?.UnitList ?? [])
            (unit.AniCtrl as UnitAnimationControllerForGantry)?.Animation?.Enabled = !isHeld;
    }

    private static void PrepareField()
    {
        // Use the size of a whole board, because some projectiles fly to a certain square of it.
        Match.NodeContainor_.Init_Preview(BoardWidth, BoardDepth);
        RvoObstacleHelper.SetupObstacle(Match);
    }

    private void PreLoad(PreviewBehaviorTree tree)
    {
        Match.SetUpdateBTPreviewAction(tree.OnUpdate);
        tree.Preload(Match);
        doneLoading?.Invoke();
        Resume();
        Match.PlayGame(0, 0);
    }

    /// <summary>Stops the script and its units, but lets running effects end.</summary>
    private void Finish()
    {
        Pause();
        GameObjectPool.HoldEffects(false);
        timeLineEndEvent?.Invoke();
        foreach (Unit unit in Match.UnitManager_.UnitList)
            unit.AniCtrl.SetAnimationPause(true);
    }
}
