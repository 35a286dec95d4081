using System.Collections;
using K.Utils;

namespace RuneClash.App;

// Checks the version and the maintenance of the servers, and waits for content that is still missing.
public sealed partial class SceneTitle
{
    private const string UpdateNoticeKey = "bundle/update_notice_date";

    /// <summary>
    /// Seconds after which the title signs the player in without a touch. Only used when there was something to download.
    /// </summary>
    private const float AutoLoginTime = 1;

    /// <summary>The servers are in maintenance, but the game can already download new content.</summary>
    private bool isPrepatch;
    private bool isVelmoraFinished;
    private bool hasPatchStarted;
    private bool enableAutoLoginRequest;
    private float autoLoginTick;

    /// <summary>A new player can play the first lesson during the download, if its files came with the game.</summary>
    private static bool CanLearnMeanwhile =>
        BundleManager.IsPatching && MainSystem.userData.loginType == enumLoginType.New && BundleManager.IsLessonHere;

    public void OnPatchPrepared() => SetBuildInfo();

    public void OnCheckingProgressUpdate(float _progress)
    {
        if (!isVelmoraFinished)
            return;
        Say("TITLE_MSG_CHECK_CDNUPDATE_STEP");
        ShowProgress(_progress);
    }

    public IEnumerator WaitForTitleSequenceAsync()
    {
        while (!isVelmoraFinished)
            yield return null;
        ShowProgress(null);
    }

    public void OnPatchStarted(bool _existPath)
    {
        hasPatchStarted = true;
        enableAutoLoginRequest = _existPath;
    }

    public void OnPatchProgressUpdate(int _downloadedCount, int _totalCount, float _progress)
    {
        Say("TITLE_MSG_CHECK_CDNUPDATE_STEP");
        ShowProgress(_progress);
    }

    protected override void HookFrame()
    {
        base.HookFrame();
        // Don't go on behind an open window: the player would not read its message.
        if (!IsReady || alreadyLoginRequest || MainSystem.GUIMgr.HasVisibleUI())
            return;
        if (enableAutoLoginRequest)
            autoLoginTick += Clock.Delta;
        if (autoLoginTick >= AutoLoginTime || KeyboardWalk.LeadsOn)
            OnLoginClick();
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        BundleManager.DropPatchEventListener(this);
    }

    /// <summary>
    /// Waits for the documents <see cref="AppEntry"/> and <see cref="AppManifest"/> from the home server, then checks version and
    /// maintenance. Ends only when the title may go on.
    /// </summary>
    private IEnumerator ReadDocuments()
    {
        BundleManager.ExecutePatch();
        BundleManager.SetPatchEventListener(this);
        while (!BundleManager.IsPackageExist)
            yield return null;
        yield return CheckVersion();
        yield return CheckMaintenance();
    }

    private IEnumerator CheckVersion()
    {
        Say("TITLE_MSG_CHECK_VERSION_STEP");
        VersionCheckResultEnum result = MainSystem.Manifest_.CheckVersion();
        bool isServerOlder = MainSystem.Manifest_.IsServerOlder();
        if (result != VersionCheckResultEnum.Require)
        {
            // A message that doesn't keep the player from playing is shown only once a day.
            DateTimeOffset last = DateTimeOffset.FromUnixTimeSeconds(Prefs.GetLong(UpdateNoticeKey, 0));
            if ((result == VersionCheckResultEnum.None && !isServerOlder) || last.LocalDateTime.Date == DateTime.Now.Date)
                yield break;
            Prefs.SetLong(UpdateNoticeKey, DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        }
        // Only inform the player when he has no choice: the server is older than this game, or no address for an optional newer version is
        // known.
        if (isServerOlder || (result == VersionCheckResultEnum.Optional && MainSystem.Manifest_.market_google.Length == 0))
        {
            yield return Tell(StringTable.Get(isServerOlder ? "HOME_SERVER_OLDER" : "TITLE_POPUP_CHECK_VERSION_DESC"));
            yield break;
        }
        do
        {
            bool? wants = null;
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.Get("TITLE_POPUP_CHECK_VERSION_DESC"),
                () => wants = true,
                () => wants = false,
                StringTable.Get("TITLE_POPUP_CHECK_TITLE")
            );
            while (wants == null)
                yield return null;
            if (wants == true)
                MainSystem.Manifest_.OpenMarket();
            else if (result == VersionCheckResultEnum.Require)
                MainSystem.Restart();
        } while (result == VersionCheckResultEnum.Require);
    }

    private IEnumerator CheckMaintenance()
    {
        Say("TITLE_MSG_CHECK_SERVER_STEP");
        if (MainSystem.Entry is not { maintenance.is_enable: true } entry || entry.IsWhitePid(Orvick.VelmoraSDK.PlayerId))
            yield break;
        isPrepatch = entry.maintenance.is_prepatch;
        if (!isPrepatch)
            yield return ShowMaintenance(entry);
    }

    /// <summary>Waits for the download of missing content, unless the first lesson can be played meanwhile.</summary>
    private IEnumerator WaitForContent()
    {
        if (isAlone)
            yield break;
        while (!hasPatchStarted)
            yield return null;
        if (CanLearnMeanwhile)
        {
            BundleManager.IsHeldBack = true;
            yield break;
        }
        // If the download was postponed, the player has to agree to it now, because the game can't be played without this content.
        yield return BundleManager.WaitForAgreeAsync();
        if (enableAutoLoginRequest)
            yield return MainSystem.ShowDownload();
        while (BundleManager.IsPatching)
            yield return null;
        ShowProgress(null);
        SetBuildInfo();
        if (isPrepatch)
            yield return ShowMaintenance(MainSystem.Entry!);
    }

    /// <summary>
    /// Shows the maintenance message. This routine never ends, because the player can only restart the game to check again.
    /// </summary>
    private static IEnumerator ShowMaintenance(AppEntry entry)
    {
        MainSystem.ShowPopupOk(
            entry.GetMaintenanceText(StringTable.Language_),
            MainSystem.Restart,
            StringTable.Get("TITLE_POPUP_CHECK_TITLE")
        );
        while (true)
            yield return null;
    }
}
