namespace RuneClash.Battle;

/// <summary>
/// Covers the screen while a scene is loading. There is a plain screen with a bar, and a versus screen that presents both players of the
/// coming battle. This object stays when the scene changes.
/// </summary>
public sealed class LoadingBg : Component
{
    public TrackingPosWithRatio? trackingPosWithRatio;

    public UISprite? loadingBarBG;
    public UISprite? loadingBar;
    public SceneObject? msgRoot;
    public UILabel? msg;

    // Shown to players whose battle is on Lumen TV (first), and to spectators who watch Lumen TV (second).
    public SceneObject? Obj_LumenTv;
    public SceneObject? Obj_LumenTv_Observe;

    public SceneObject? Obj_LegacyLoading;

    /// <summary>Always null, because the layout has no such screen.</summary>
    public SceneObject? Obj_ChallengeLoading;
    public AlphaTween? Obj_VersusLoading;
    public InGameHrInfoManager? HrInfoUIManager;

    /// <summary>Background of the versus screen. Its picture depends on the tiers of the players.</summary>
    public UITexture? Tex_LoadingBG;

    private Action? completeAct;

    private bool IsVersusShown => Obj_VersusLoading.IsAlive() && Obj_VersusLoading.Obj.Active;

    public void OnInit() => trackingPosWithRatio.OrNone()?.OnInit(loadingBarBG);

    /// <summary>Whether one of the screens of this object is shown.</summary>
    public bool IsLoading() => Obj_LegacyLoading is { Active: true } || IsVersusShown || Obj_ChallengeLoading is { Active: true };

    public bool IsShow() => Obj.OwnActive;

    /// <summary>Whether an action waits for the end of a fade.</summary>
    public bool LeadsOn => completeAct != null;

    public void ShowLegacy(bool show)
    {
        ShowMessage(false);
        Obj_LegacyLoading?.SetActive(show);
        // when this screen is hidden, the versus screen may still fade out with the same bar, so keep the value of the bar
        if (show)
            SetLoadingValue(0);
        if (!IsVersusShown)
            Obj.SetActive(show);
    }

    public void SetLoadingValue(float value)
    {
        loadingBar?.fillAmount = value;
        trackingPosWithRatio.OrNone()?.UpdateRatio(value, true);
    }

    public void AddLoadingValue(float value) => SetLoadingValue(float.Clamp((loadingBar?.fillAmount ?? 0) + value, 0, 1));

    public void ShowMessage(bool visible) => msgRoot?.SetActive(visible);

    public void ShowMessage(string text)
    {
        msg?.text = text;
        ShowMessage(true);
    }

    public void SetLumenTv(bool on)
    {
        bool isWatching = MainSystem.GameMain.IsObserve;
        Obj_LumenTv.Show(on && !isWatching);
        Obj_LumenTv_Observe.Show(on && isWatching);
    }

    /// <summary>Chooses the background for the coming battle. Its players are presented later.</summary>
    public void SetLoadingBg()
    {
        GameUserManager users = MainSystem.GameMain.UserManager_;
        SetLoadingBg(users.GetGameTier(users.BottomUser, users.TopUser));
    }

    public void SetLoadingBg(int tier)
    {
        if (Tex_LoadingBG.IsAlive() && DB.Instance.FindTierProperty(tier) is { LOADING_BG: not "" } row)
            Tex_LoadingBG.mainTexture = MainSystem.TextureManager.GetTexture(row.LOADING_BG);
        HrInfoUIManager.OrNone()?.InitializeUI();
    }

    public void SetVersusLoadingType(LoadingUI type) => HrInfoUIManager.OrNone()?.SetLoadingType(type);

    /// <summary>Fades the versus screen in or out.</summary>
    public void ActiveVersusBgFade(bool on)
    {
        ShowMessage(false);
        if (on)
            ActivateVersus();
        if (!IsVersusShown)
            return;
        if (on)
            Obj_VersusLoading!.PlayForward();
        else
            Obj_VersusLoading!.PlayReverse();
        Obj_VersusLoading.ResetToBeginning();
        // set the alpha now, because the next frame may take seconds
        FadeBar();
        Obj_VersusLoading.onFinished.Set(on ? OnExcuteCompleteAct : EndVersus);
    }

    /// <param name="done">Called at the end of the fade.</param>
    public void ShowVersusBgFade(bool on, Action? done)
    {
        ActiveVersusBgFade(on);
        completeAct = done;
    }

    public void ShowVersusBgFadeImmediately()
    {
        ActivateVersus();
        Obj_VersusLoading?.Finish();
    }

    /// <returns>Seconds that the presentation of the players takes.</returns>
    public float ShowVersusLoading(GameUser? topUser, GameUser? bottomUser)
    {
        if (!BeginPresenting())
            return 0;
        HrInfoUIManager!.Init(topUser, bottomUser, 0);
        return HrInfoUIManager.PlayUIAni(InGameUI.ProducePhase.HrInfoUIShow, null);
    }

    /// <inheritdoc cref="ShowVersusLoading"/>
    public float ShowAiTrainingLoading(GameUser? topUser, GameUser? bottomUser, enumDifficulty difficulty)
    {
        if (!BeginPresenting())
            return 0;
        HrInfoUIManager!.InitAiPlay(topUser, bottomUser, difficulty);
        return HrInfoUIManager.PlayUIAni(InGameUI.ProducePhase.HrInfoUIShow, null);
    }

    public void ShowCardTrainingLoading(LoadingUI type)
    {
        if (!IsVersusShown)
            ShowVersusBgFadeImmediately();
    }

    public void OnExcuteCompleteAct()
    {
        Action? then = completeAct;
        completeAct = null;
        then?.Invoke();
    }

    protected override void HookLate() => FadeBar();

    protected override void HookDisabled()
    {
        if (completeAct != null)
            Debug.LogError("LoadingBg was hidden before the end of its fade, so the action that waits for that end has not run");
        Tex_LoadingBG.OrNone()?.mainTexture = null;
    }

    /// <summary>
    /// The plain screen and the versus screen use the same bar. If the plain screen is hidden, the bar fades together with the versus
    /// screen.
    /// </summary>
    private void FadeBar() => loadingBarBG?.alpha = Obj_LegacyLoading is { Active: true } ? 1 : Obj_VersusLoading?.value ?? 1;

    private bool BeginPresenting()
    {
        if (!IsVersusShown)
            ShowVersusBgFadeImmediately();
        HrInfoUIManager.Show(true);
        return HrInfoUIManager.IsAlive();
    }

    private void ActivateVersus()
    {
        if (!IsVersusShown)
            SetLoadingValue(0);
        Obj.SetActive(true);
        Obj_VersusLoading?.Obj.SetActive(true);
        if (Tex_LoadingBG is { mainTexture: null })
            SetLoadingBg(int.Max(MainSystem.userData.tierID, 1));
    }

    private void EndVersus()
    {
        OnExcuteCompleteAct();
        Obj_VersusLoading?.Obj.SetActive(false);
        HrInfoUIManager.OrNone()?.InitializeUI();
        Obj.SetActive(Obj_LegacyLoading is { OwnActive: true });
    }
}
