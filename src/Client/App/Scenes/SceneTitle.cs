using System.Collections;
using K.HTTP;
using K.Utils;
using Orvick;

namespace RuneClash.App;

/// <summary>The title screen. Finds the server, looks up the player's account, waits for a touch and signs in.</summary>
public sealed partial class SceneTitle : SceneBase, IBundlePatchEventListener
{
    /// <summary>The start button.</summary>
    public TouchAction? touchAction;

    public SelectActiveByAspect? logoObj;

    public UILabel? version;
    public UILabel? infoLabel;
    public UILabel? patchProgressLabel;
    public SceneObject? patchProgressToggle;
    public ProgressBar? patchProgressSlider;
    public AlphaTween? fadeoutTween;

    /// <summary>The game runs without a server: there is none, or the player chose to play alone.</summary>
    private bool isAlone;

    public override bool useOutGameBackground => true;

    /// <summary>Set when the title is complete and begins to wait for a touch.</summary>
    internal bool IsReady { get; private set; }

    [TrellisEventHandler]
    public void OnLoginClickAutomatically() => OnLoginClick();

    [TrellisEventHandler]
    public void OnClick_Option() => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>();

    protected override void HookCreated()
    {
        base.HookCreated();
        Say("");
        ShowProgress(null);
        touchAction?.Show(false);
        logoObj?.HideAll();
    }

    protected override IEnumerator HookFirstRun()
    {
        // Choosing another language removes the texts and restarts the game. The title already needs the texts of the new language.
        if (StringTable.StringTable_ == null)
            StringTable.Initialize();
        logoObj?.ShowWithActiveTime(SelectActiveByAspect.ActiveTime.Manual);
        yield return base.HookFirstRun();
        yield return MainSystem.ClearCachedAssetsAsync();
        SetBuildInfo();
        if (!DataFolder.IsKept)
            MainSystem.ShowPopupOk(StringTable.Get("ACCOUNT_NOT_KEPT"), title: StringTable.Get("TXT_NOTICE"));
        if (PackedContent.Damaged > 0)
            MainSystem.ShowPopupOk(StringTable.GetFormat("FILES_DAMAGED", PackedContent.Damaged), title: StringTable.Get("TXT_NOTICE"));
        yield return FindServer();
        if (!isAlone)
            yield return ReadDocuments();
        if (!UserData.Option_Quality_Exist)
            MainSystem.SetQuality(ChooseQuality());
        yield return StartPlatform();
        // the last attempt may have failed on a full disk, on which the player has made room since
        if (KeptFiles.HaveFailed)
            Store.Save();
        if (KeptFiles.HaveFailed && DataFolder.IsKept)
        {
            string problem = Sdk.HomePlatform.IsAccountClosed ? "ACCOUNT_NOT_KEPT" : "SETTINGS_NOT_KEPT";
            MainSystem.ShowPopupOk(StringTable.Get(problem), title: StringTable.Get("TXT_NOTICE"));
        }
        if (KeptFiles.HaveLost)
        {
            KeptFiles.HaveLost = false;
            MainSystem.ShowPopupOk(StringTable.Get("SETTINGS_DAMAGED"), title: StringTable.Get("TXT_NOTICE"));
        }
        if (!isAlone)
            yield return LookUpAccount();
        yield return WaitForContent();
        Say("TITLE_LOAD_DATA");
        yield return MainSystem.Load_LogicMainAsync();
        MainSystem.Initialize_GameConfigAsset();
        OutGameConfigration.Init();
        StringTable.Initialize();
        AudioManager.Initialize();
        // If a new player can play the first lesson while the game still downloads its content, files of the lobby may be missing.
        if (!BundleManager.IsHeldBack)
            ReadLobbyAhead();
        if (!isAlone)
            yield return Ask<LoginPreResponse>(new LoginPreRequest(SysInfo.Platform));
        EnableLogin();
    }

    /// <summary>
    /// Chooses the quality when the player has not chosen one. A file in the content could name it for this graphics chip, but there is
    /// none at present. So <see cref="NativePlugin.GetDeviceQuality"/> decides by memory and number of processors.
    /// </summary>
    private static enumQuality ChooseQuality()
    {
        const int NewestShaders = 45;
        DeviceProfileManager profiles = new();
        string path = $"device_profile/{DeviceProfileManager.GetProfileFileName()}.txt";
        if (K.ResourceManager.Load<TextAsset>(path, allowNotFound: true) is { } file)
            profiles.LoadFromText(file.Text);
        profiles.SelectProfile("", Display.Chip, NewestShaders);
        int quality = (int)profiles.GetVariable("quality", -1);
        return quality >= 0 ? (enumQuality)quality : NativePlugin.instance.GetDeviceQuality();
    }

    /// <summary>Loads pictures and windows of the lobby while the player looks at the title.</summary>
    private static void ReadLobbyAhead()
    {
        MainSystem.GUIMgr.Preload();
        MainSystem.TextureManager.GetTexture(OutGameBg.GetTierBgPathName());
    }

    private void SetBuildInfo() => version?.text = MainSystem.GetDisplayAppVersion();

    private void Say(string key) => infoLabel?.text = key.Length == 0 ? "" : StringTable.Get(key);

    /// <param name="share">From 0 to 1. Null hides the progress bar.</param>
    private void ShowProgress(float? share)
    {
        patchProgressToggle?.SetActive(share != null);
        patchProgressSlider?.value = share ?? 0;
        patchProgressLabel?.text = share?.ToString("P0", StringTable.culture) ?? "";
    }

    private void EnableLogin()
    {
        Say("");
        alreadyLoginRequest = false;
        IsReady = true;
        TimeSpan sinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime;
        Log.Info($"The title waits for the player, {sinceStart.TotalMilliseconds:0} ms after the start");
        touchAction?.OnTouch += OnLoginClick;
        touchAction?.Show(true);
        touchAction?.Play();
    }

    /// <summary>Connects to the server. After a failure the player reads the reason, and either tries again or plays alone.</summary>
    private IEnumerator FindServer()
    {
        isAlone = MainSystem.HomeServer == null;
        while (!isAlone)
        {
            Say("TITLE_MSG_CHECK_SERVER_STEP");
            System.Threading.Tasks.Task<bool> search = MainSystem.FindHomeServer();
            while (!search.IsCompleted)
                yield return null;
            if (search is { IsCompletedSuccessfully: true, Result: true })
                yield break;
            if (search.Exception is { } reason)
                Debug.LogException(reason.GetBaseException());
            string message = MainSystem.HomeServer is { Trouble: { Length: > 0 } trouble }
                ? trouble
                : StringTable.Get("HOME_SERVER_MISSING");
            bool? again = null;
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
                window
                    .GetUI<PopupOkCancel>()
                    ?.Show(
                        StringTable.Get("TXT_NOTICE"),
                        message,
                        () => again = true,
                        () => again = false,
                        StringTable.Get("BTN_RETRY"),
                        StringTable.Get("HOME_SERVER_ALONE")
                    )
            );
            while (again == null)
                yield return null;
            isAlone = again == false;
        }
    }
}
