using System.Collections;

namespace RuneClash.App;

// Screens that cover the game while something is loading.
public sealed partial class MainSystem
{
    private const float ShortFade = 0.3f;
    private const float LongFade = 0.5f;

    /// <summary>Seconds after which a running download shows the list of Heralds, so that the player has something to read.</summary>
    private const double LongDownload = 3;

    /// <summary>Seconds of blocked input after which the back key asks whether to quit.</summary>
    private const double LongWait = 1;

    private const string LoadingPath = "ui/loading/loading_bg";

    private const string TipPath = "ui/loading_tip/loading_tip";

    private const string LessonPath = "ui/loading/Loading_Tutorial";
    private const string FirstLessonPath = "ui/loading/Loading_TapToStart";

    private static double blockedSince;

    private LoadingBg? loadingLayer;
    private LessonLoading? lessonLoading;
    private LoadingTip.LoadingTip? loadingTip;

    /// <summary>
    /// The plain loading screen and the versus screen. They are created when they are first needed, because their pictures are large.
    /// </summary>
    public static LoadingBg? loadingScene => Instance is { } hub ? hub.loadingLayer.OrNone() ?? hub.MakeLoading() : null;

    /// <summary>Parent of all loading screens. It lies above most windows.</summary>
    private Transform Above => systemPanel.OrNone()?.Transform ?? Transform;

    private static LoadingBg? MadeLoading => Instance?.loadingLayer.OrNone();

    private static LoadingBg? ShownLoading => MadeLoading is { } layer && layer.IsLoading() ? layer : null;

    /// <summary>The loading screen of a lesson. Null if none is shown.</summary>
    internal static LessonLoading? ShownLesson => Instance?.lessonLoading.OrNone() is { } lesson && lesson.IsActive() ? lesson : null;

    /// <summary>Whether a loading screen covers the game. The screen for downloads doesn't count.</summary>
    public static bool IsLoadingActive() => ShownLoading != null || ShownLesson != null;

    /// <summary>The icon fades in only if the player has to wait for longer than a moment.</summary>
    public static bool IsWaitingIconVisible =>
        Instance?.loadingIndicatorIcon is { Active: true } icon && icon.Get<UISprite>() is { alpha: > 0 };

    private static bool IsBlocked => Instance?.loadingIndicator is { Active: true };

    public static bool IsFadeInLoadingType() => loadingUiType is LoadingUI.FadeInOut or LoadingUI.FadeInOutAndSmallIcon;

    private static LoadingTip.LoadingTip? MadeTip => Instance?.loadingTip.OrNone();

    /// <summary>Whether the screen for downloads shows only a progress bar, without the Heralds.</summary>
    public static bool IsSimpleLoadingTipVisible => MadeTip is { } tip && !tip.IsTipVisible();

    /// <summary>
    /// Creates the screen for downloads, which then receives all events of the download. Returns the existing one if there is one.
    /// </summary>
    public static LoadingTip.LoadingTip? CreateLoadingTip()
    {
        if (Instance is not { } hub || MadeTip is not null)
            return MadeTip;
        hub.loadingTip = K.ResourceManager.Load<Blueprint>(TipPath) is { } layout
            ? UiTree.Add(hub.Above, layout).Get<LoadingTip.LoadingTip>()
            : null;
        if (MadeTip is { } made)
            BundleManager.SetPatchEventListener(made);
        return MadeTip;
    }

    public static void RemoveLoadingTip()
    {
        if (MadeTip is { } tip)
        {
            BundleManager.DropPatchEventListener(tip);
            Engine.Destroy(tip.Obj);
        }
    }

    /// <summary>
    /// Waits until all content is there. Only the first lesson can be played during the download. If the download was postponed, the player
    /// has to agree to it first.
    /// </summary>
    internal static IEnumerator WaitForContent()
    {
        if (!BundleManager.IsPatching)
            yield break;
        BundleManager.IsHeldBack = false;
        yield return BundleManager.WaitForAgreeAsync();
        yield return ShowDownload();
    }

    /// <summary>
    /// Waits for the end of a download. During a long one, the player can read about the Heralds, and goes on when he has read enough.
    /// </summary>
    internal static IEnumerator ShowDownload()
    {
        DB_OutGame.Instance.LoadTipsAhead();
        LoadingTip.LoadingTip? tip = CreateLoadingTip();
        tip?.ShowSimple();
        for (double begin = Clock.Real; BundleManager.IsPatching; )
        {
            if (tip?.IsTipVisible() == false && Clock.Real - begin > LongDownload)
                tip.ShowTip();
            yield return null;
        }
        if (tip?.IsTipVisible() == true)
            tip.ShowContinue();
        while (tip?.IsContinueVisible() == true)
            yield return null;
        RemoveLoadingTip();
    }

    /// <summary>Loads the versus screen and its large background while the player waits for an opponent.</summary>
    public static void ReadLoadingAhead()
    {
        Instance?.RunRoutine(K.ResourceManager.LoadAsync<Blueprint>(LoadingPath, null));
        TextureManager.GetTexture(DB.Instance.FindTierProperty(int.Max(userData.tierID, 1))?.LOADING_BG ?? "");
    }

    /// <summary>Blocks the input and shows a turning icon.</summary>
    public static void ShowLoading(bool isShow) => ShowBlocker(isShow, isShow);

    /// <summary>Blocks the input without showing the icon. Calls are not counted: one call with false ends all blocks.</summary>
    public static void AllBlockUI(bool isBlock) => ShowBlocker(isBlock, false);

    public static void HideLoading()
    {
        HideLoading(null, false);
        ShowLoading(false);
        Instance?.lessonLoading.OrNone()?.Show(false);
    }

    public static void HideLoading(Action? startTimeLineAction, bool isSkipInGameIntro)
    {
        MadeLoading?.ShowLegacy(false);
        MadeLoading?.ShowVersusBgFade(false, null);
        startTimeLineAction?.Invoke();
    }

    /// <summary>Sets the progress bars of all visible loading screens.</summary>
    public static void SetLoadingValue(float value)
    {
        ShownLoading?.SetLoadingValue(value);
        ShownLesson?.LoadSetValue(value);
    }

    public static void AddLoadingValue(float value)
    {
        ShownLoading?.AddLoadingValue(value);
        ShownLesson?.AddLoadingValue(value);
    }

    /// <summary>
    /// Called when a battle is loaded. Hides the loading screen and starts the intro or, if there is none, the battle. The loading screen
    /// of a lesson first waits for a tap. For a spectator, the loading screen stays until <see cref="LoadingWhenPlayGame"/> hides it.
    /// </summary>
    public static void LoadingDoneProcess(Action? initTimeLineAction, Action? startTimeLineAction, bool isSkipInGameIntro)
    {
        initTimeLineAction?.Invoke();
        if (ShownLesson is { } lesson)
        {
            lesson.SetAction(startTimeLineAction);
            lesson.LoadDone();
        }
        else if (GameMain.IsObserve)
        {
            // Keep the loading screen, because the board is still empty. LoadingWhenPlayGame hides it.
            startTimeLineAction?.Invoke();
        }
        else
        {
            HideLoading(startTimeLineAction, false);
        }
    }

    /// <summary>Hides the loading screens. Spectators see a battle with a delay, so theirs stay for that time.</summary>
    public static void LoadingWhenPlayGame(Action? done) =>
        Instance?.RunRoutine(BeginPlay(GameMain.IsObserve ? DB.Instance.ConfigData.GetObserveDelayMS() / 1000f : 0, done));

    private static IEnumerator BeginPlay(float delay, Action? done)
    {
        if (delay > 0)
        {
            yield return Wait.Seconds(delay);
            MadeLoading?.ShowVersusBgFade(false, null);
        }
        ShownLoading?.ShowLegacy(false);
        ShownLesson?.Show(false);
        done?.Invoke();
    }

    private static void SetLoading_BeforeSceneLoad(LoadingUI type, SceneEnum next)
    {
        ShownLesson?.Show(false);
        switch (type)
        {
            case LoadingUI.SmallIcon or LoadingUI.LoadingChallenge:
                ShowLoading(SceneBase_ != null);
                break;
            case LoadingUI.LoadingImage:
                loadingScene?.ShowLegacy(true);
                break;
            case LoadingUI.FadeInOut:
                SceneBase_?.BeginFade(false, ShortFade);
                break;
            case LoadingUI.FadeInOutAndSmallIcon:
                MadeLoading?.ShowLegacy(false);
                MadeLoading?.ActiveVersusBgFade(false);
                ShowLoading(SceneBase_ != null);
                // a battle doesn't fade out, because `SceneGame.OnClear` hides the board right after this
                if (!IsGame)
                    SceneBase_?.BeginFade(false, LongFade);
                break;
            case LoadingUI.LoadingVersus_Pvp or LoadingUI.LoadingVersus_Arena:
                loadingScene?.SetVersusLoadingType(type);
                loadingScene?.ShowVersusBgFadeImmediately();
                loadingScene?.SetLumenTv(userData.GetRoom(GameMain.IsObserve).isLumenTV);
                break;
            case LoadingUI.LoadingTutorial or LoadingUI.LoadingTutorialWithFake or LoadingUI.LoadingFirstTutorial:
                MadeLoading?.ShowLegacy(false);
                break;
        }
    }

    private static IEnumerator SetLoading_DuringSceneLoad(LoadingUI type)
    {
        ShowLesson(type);
        if (type != LoadingUI.LoadingTutorialWithFake || ShownLesson is not LoadingTutorialBg lesson)
            yield break;
        bool isRead = false;
        lesson.SetAction(() => isRead = true);
        lesson.FakeLoadStart();
        // a restart of the game hides this screen, so that the player can't tap it any more. Then the loop has to end, too.
        while (!isRead && ShownLesson == lesson)
            yield return null;
    }

    /// <summary>Shows the loading screen of a lesson. Does nothing for other types.</summary>
    internal static void ShowLesson(LoadingUI type)
    {
        string path = type switch
        {
            LoadingUI.LoadingTutorial or LoadingUI.LoadingTutorialWithFake => LessonPath,
            LoadingUI.LoadingFirstTutorial => FirstLessonPath,
            _ => "",
        };
        if (path == "" || Instance is not { } hub || K.ResourceManager.Load<Blueprint>(path) is not { } layout)
            return;
        Engine.Destroy(hub.lessonLoading.OrNone()?.Obj);
        hub.lessonLoading = UiTree.Add(hub.Above, layout).Get<LessonLoading>();
        hub.lessonLoading?.OnInit();
        hub.lessonLoading?.Show(true);
    }

    private static void SetLoading_AfterSceneLoad(LoadingUI type, SceneEnum next)
    {
        switch (type)
        {
            case LoadingUI.SmallIcon or LoadingUI.LoadingChallenge:
                ShowLoading(false);
                break;
            // keep the loading screen for a battle, which fills the rest of the bar
            case LoadingUI.LoadingImage when !SceneEnum.IsGameScene(next):
                MadeLoading?.ShowLegacy(false);
                break;
            case LoadingUI.FadeInOut:
                SceneBase_?.BeginFade(true, ShortFade);
                break;
            case LoadingUI.FadeInOutAndSmallIcon:
                ShowLoading(false);
                // the lobby consists of windows, which fade in by themselves
                if (!IsLobby)
                    SceneBase_?.BeginFade(true, LongFade);
                break;
            case LoadingUI.LoadingTutorial
            or LoadingUI.LoadingTutorialWithFake
            or LoadingUI.LoadingFirstTutorial when !SceneEnum.IsGameScene(next):
                ShownLesson?.Show(false);
                break;
        }
    }

    private LoadingBg? MakeLoading()
    {
        loadingLayer = K.ResourceManager.Load<Blueprint>(LoadingPath) is { } layout ? UiTree.Add(Above, layout).Get<LoadingBg>() : null;
        loadingLayer?.OnInit();
        return loadingLayer;
    }

    private static void ShowBlocker(bool isShow, bool hasIcon)
    {
        if (!IsBlocked)
            blockedSince = Clock.UnscaledNow;
        Instance?.loadingIndicator.Show(isShow);
        Instance?.loadingIndicatorIcon.Show(hasIcon);
    }
}
