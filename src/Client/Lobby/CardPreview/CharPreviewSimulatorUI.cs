using System.Collections;
using K.Logic.BT;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>The preview battle of a card, with its phases, its progress and an explaining text.</summary>
public sealed class CharPreviewSimulatorUI : Component
{
    public SceneObject? playObj;
    public SceneObject? playlineRoot;
    public UISprite? playlineforge;

    /// <summary>Fades the text out and in when it changes.</summary>
    public AlphaTween? msgObj;

    public UILabel? msglabel;
    public UILabel? submsglabel;
    public SceneObject? ingameuiRoot;
    public HUDRoot? popupHUD;
    public UITexture? previewTexture;
    public SceneObject? previewLoading;
    public CharPreviewSimulatorSlot[] phaseSlots = [];
    public Grid? phaseGrid;
    public Color basePhaseColor = Color.White;
    public Color donePhaseColor = Color.From255(255, 214, 92);
    public SceneObject? ZoomInBtn;
    public SceneObject? ZoomOutBtn;
    public SceneObject? PauseBtn;
    public SceneObject? ResumeBtn;

    private CardProperty? cardProp;
    private CardPreviewProperty? cardPreviewProp;
    private int phaseIdx;
    private Operation? moving;
    private Routine? loadRoutine;
    private string message = "";
    private string subMessage = "";

    /// <summary>If this is set, a click on "play" calls it instead of starting the preview again. Nothing sets it at present.</summary>
    public Action? onPlayClick { get; set; }

    public int CardID => cardProp?.CARD_ID ?? 0;

    /// <summary>Another preview, which is closed again, has ended the stage of this one.</summary>
    public bool IsReplaced => cardProp != null && moving is { IsDone: true } && BTPreviewSimulator.IsFree;

    private static BTPreviewSimulator? Stage => BTPreviewSimulator.Instance;

    public void Init(CardProperty? card, bool loadScene, bool autoPlay)
    {
        cardProp = card;
        cardPreviewProp = card == null ? null : DB.Instance.FindCardPreviewProperty(card.CARD_ID);
        SetPlayObjActive(false);
        SetPlaylineRootActive(false);
        previewLoading.Show(true);
        ReadyLoading();
        if (!loadScene)
            OnInitCharPreviewSimulator(autoPlay);
        else if (loadRoutine != null)
            PlayAction();
        else
            loadRoutine = RunPatiently(LoadStage(autoPlay));
    }

    public void OnClose(bool destory)
    {
        if (Stage is { } stage)
        {
            // the picture keeps its last frame while the window fades out
            stage.camera.OrNone()?.Enabled = false;
            stage.Clear();
            stage.TearDown();
        }
        UIFollowTarget.Stage = null;
        if (Engine.Scenes.Find(SceneEnum.BTPreviewSimulator.Name) != null)
            moving = Engine.Scenes.Unload(SceneEnum.BTPreviewSimulator.Scene);
        if (loadRoutine != null)
            EndRoutine(loadRoutine);
        loadRoutine = null;
        previewLoading.Show(false);
        (cardProp, cardPreviewProp) = (null, null);
    }

    /// <summary>false while the preview scene is being loaded or unloaded.</summary>
    public bool IsCanClose() => moving is null or { IsDone: true };

    public void PlayAction()
    {
        SetPlayObjActive(false);
        SetPlaylineRootActive(true);
        if (Stage is not { } stage)
            return;
        ReadyLoading();
        stage.RestartTimeLine(CardID);
    }

    [TrellisEventHandler]
    public void OnPlayClick()
    {
        if (onPlayClick != null)
            onPlayClick();
        else
            PlayAction();
    }

    public void SetPlayObjActive(bool isActive)
    {
        playObj.Show(isActive);
        if (isActive)
            ShowPause(canPause: false, canResume: false);
    }

    public void SetPlaylineRootActive(bool isActive)
    {
        playlineRoot.Show(isActive);
        playlineforge.OrNone()?.fillAmount = 0;
    }

    public void ReadyLoading()
    {
        PhaseInit();
        (message, subMessage) = ("", "");
        ShowMessage();
        previewTexture.Show(false);
        ShowPause(canPause: false, canResume: false);
    }

    public void DoneLoading()
    {
        previewTexture.Show(true);
        previewLoading.Show(false);
        ShowPause(canPause: true, canResume: false);
    }

    public void TimeLineEnd() => SetPlayObjActive(true);

    public void ToNextPhase()
    {
        if (cardPreviewProp is { } row)
            phaseIdx = int.Min(phaseIdx + 1, row.PHASECOUNT - 1);
        PhaseBottomUpdate();
    }

    /// <summary>
    /// Shows how much of the current phase is over. The bar is empty after the end of the preview, and stays as it is while the player
    /// pauses the preview.
    /// </summary>
    /// <param name="cur">Milliseconds since the preview began, or 0 while it doesn't run.</param>
    public void UpdatePlayLine(float cur)
    {
        bool isPaused = ResumeBtn is { OwnActive: true };
        if (isPaused || cardPreviewProp is not { } row || !playlineforge.IsAlive())
            return;
        float begin = phaseIdx == 0 ? 0 : row.GetPhaseTimeMS(phaseIdx - 1);
        playlineforge.fillAmount = float.Clamp((cur - begin) / (row.GetPhaseTimeMS(phaseIdx) - begin), 0, 1);
    }

    /// <summary>
    /// Fades the old text out, and then the new one in. If both are the same, nothing happens. If `isActive` is false, the text is only
    /// hidden.
    /// </summary>
    public void ActiveDesc(bool isActive)
    {
        if (isActive && Stage is { } stage)
        {
            if (stage.descMsgStr == message && stage.descSubMsgStr == subMessage)
                return;
            (message, subMessage) = (stage.descMsgStr, stage.descSubMsgStr);
        }
        if (!msgObj.IsAlive())
        {
            ShowMessage();
            return;
        }
        msgObj.onFinished.Clear();
        msgObj.PlayReverse();
        if (isActive)
            msgObj.onFinished.Set(FadeIn);
    }

    [TrellisEventHandler]
    public void RatateLeft() => Stage?.RatateLeft();

    [TrellisEventHandler]
    public void RatateRight() => Stage?.RatateRight();

    [TrellisEventHandler]
    public void ZoomIn()
    {
        Stage?.ZoomIn();
        ShowZoom(isNear: true);
    }

    [TrellisEventHandler]
    public void ZoomOut()
    {
        Stage?.ZoomOut();
        ShowZoom(isNear: false);
    }

    [TrellisEventHandler]
    public void Pause()
    {
        Stage?.Pause();
        ShowPause(canPause: false, canResume: true);
    }

    [TrellisEventHandler]
    public void Resume()
    {
        Stage?.Resume();
        ShowPause(canPause: true, canResume: false);
    }

    /// <summary>Goes on after a page has covered the preview, unless the player had paused it.</summary>
    protected override void HookEnabled()
    {
        if (PauseBtn is { OwnActive: true })
            Stage?.Resume();
    }

    protected override void HookDisabled()
    {
        // a closed window that has just faded out must not pause the preview below it
        if (cardProp != null && PauseBtn is { OwnActive: true })
            Stage?.Pause();
    }

    private IEnumerator LoadStage(bool autoPlay)
    {
        if (cardProp == null || !BT_Root.isExistBehaviorTree(CardID))
            yield break;
        moving = BTPreviewSimulator.Load();
        yield return moving;
        while (Stage is not { IsReady: true })
            yield return null;
        while (Obj.Get<ClipPlayer>() is { } opening && opening.Playing())
            yield return null;
        OnInitCharPreviewSimulator(autoPlay);
    }

    private void OnInitCharPreviewSimulator(bool autoPlay)
    {
        if (Stage is not { } stage)
            return;
        popupHUD.OrNone()?.Reset();
        stage.localObj.Show(false);
        previewTexture.OrNone()?.mainTexture = stage.load_renderTexture;
        ZoomOut();
        stage.Pause();
        stage.Init_Action(ActiveDesc, UpdatePlayLine, TimeLineEnd, DoneLoading, ToNextPhase);
        ReadyLoading();
        if (autoPlay)
        {
            stage.Clear();
            stage.LoadTimeLine(CardID);
        }
        else
        {
            DoneLoading();
            SetPlayObjActive(true);
        }
        SetPlaylineRootActive(true);
    }

    private void PhaseInit()
    {
        phaseIdx = 0;
        int count = cardPreviewProp?.PHASECOUNT ?? 0;
        for (int i = 0; i < phaseSlots.Length; i++)
        {
            phaseSlots[i].Obj.SetActive(i < count);
            if (i < count)
                phaseSlots[i].SetData(i, StringTable.Get(cardPreviewProp!.GetPhaseName(i)), basePhaseColor, donePhaseColor);
        }
        phaseGrid.OrNone()?.Reposition();
        PhaseBottomUpdate();
    }

    private void PhaseBottomUpdate()
    {
        foreach (CharPreviewSimulatorSlot slot in phaseSlots)
            slot.Show(phaseIdx);
    }

    private void FadeIn()
    {
        ShowMessage();
        msgObj!.onFinished.Clear();
        msgObj.PlayForward();
    }

    private void ShowMessage()
    {
        msglabel.Write(message);
        submsglabel.Write(subMessage);
    }

    private void ShowPause(bool canPause, bool canResume)
    {
        PauseBtn.Show(canPause);
        ResumeBtn.Show(canResume);
    }

    private void ShowZoom(bool isNear)
    {
        ZoomInBtn.Show(!isNear);
        ZoomOutBtn.Show(isNear);
    }
}

/// <summary>The name of a phase, which is still to come, running or finished.</summary>
public class CharPreviewSimulatorSlot : Component
{
    public UILabel? title;
    public SceneObject? inprogressObj;
    public SceneObject? completeObj;

    private int phaseIdx = -1;
    private Color baseTitleColor;
    private Color doneTitileColor;

    public void SetData(int index, string text, Color baseColor, Color doneColor)
    {
        phaseIdx = index;
        baseTitleColor = baseColor;
        doneTitileColor = doneColor;
        title.Write(text);
    }

    /// <param name="current">Index of the running phase.</param>
    public void Show(int current)
    {
        inprogressObj.Show(phaseIdx == current);
        completeObj.Show(phaseIdx < current);
        title.OrNone()?.color = phaseIdx < current ? doneTitileColor : baseTitleColor;
    }
}
