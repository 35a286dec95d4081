using System.Collections;
using System.Threading.Tasks;

namespace RuneClash.Net;

// Updates the content, from the first document to the last file.
public static partial class BundleManager
{
    /// <summary>How often <see cref="AskForRetry"/> lets the player try again before it restarts the game.</summary>
    private const int RetryCount = 3;

    /// <summary>During a download, a log entry is sent about each time that this many more files are complete.</summary>
    private const int logPerCount = 50;

    private const string StillMissing = "TITLE_POPUP_CHECK_CDNUPDATE_DESC_4";

    private const float Megabyte = 1024 * 1024;

    private static int retries;

    /// <summary>
    /// Set when the player refuses a required download. The value stays when <see cref="MainSystem.Restart"/> goes back to the logo scene.
    /// <see cref="RequireDownload"/> then lets him only accept or quit.
    /// </summary>
    private static bool hasRefused;

    /// <summary>
    /// Creates files from the installed content. This goes on after <see cref="MainSystem.Restart"/>, which does not end the program.
    /// </summary>
    private static Task copying = Task.CompletedTask;

    private static IEnumerator PatchAsync()
    {
        patchStep = int.MinValue;
        patchPhase = BundlePatchPhaseEnum.NONE;
        retries = 0;
        // Windows can't delete open files
        Unload();
        while (true)
        {
            yield return FetchDocuments();
            while (patchEventListener == null)
                yield return null;
            if (package != null)
                break;
            yield return AskForRetry();
        }
        patchEventListener.OnPatchPrepared();
        // wait for the task of a former run, because files that are only half written would count as damaged
        while (!copying.IsCompleted)
            yield return null;
        List<BundleFile> missing = [];
        if (IsEnabled)
            yield return CheckCache(package, missing);
        if (missing.Count > 0)
        {
            copying = Task.Run(() => CopyInstalled(missing));
            while (!copying.IsCompleted)
                yield return null;
            copying.GetAwaiter().GetResult();
        }
        yield return patchEventListener.WaitForTitleSequenceAsync();
        if (missing.Count > 0)
            yield return Download(package, missing);
        else
            patchEventListener?.OnPatchStarted(false);
        while (IsHeldBack)
            yield return null;
        LoadManifest();
        UIAtlasChanger.isInvalidated = IsEnabled;
        BanWordData.Initialize();
        patchEventListener = null;
        patchPhase = BundlePatchPhaseEnum.NONE;
        IsPatching = false;
    }

    private static IEnumerator Download(BundlePackage list, List<BundleFile> missing)
    {
        long length = missing.Sum(static file => file.length);
        long total = list.fileList.Sum(static file => file.length);
        bool isOld = MainSystem.userData.loginType != enumLoginType.New;
        if (isOld)
            RequireDownload("TITLE_POPUP_CHECK_CDNUPDATE_DESC_1", length, BundlePatchPhaseEnum.AGREE_FIRST);
        else if (MainSystem.Manifest_.bundle.skip_download_popup)
            patchPhase = BundlePatchPhaseEnum.DENY;
        else
            Confirm(
                IsLessonHere ? "TITLE_POPUP_CHECK_CDNUPDATE_LESSON" : "TITLE_POPUP_CHECK_CDNUPDATE_DESC_2",
                length,
                BundlePatchPhaseEnum.AGREE_FIRST,
                static () => patchPhase = BundlePatchPhaseEnum.DENY
            );
        while (patchPhase == BundlePatchPhaseEnum.NONE)
            yield return null;
        patchEventListener?.OnPatchStarted(true);
        if (patchPhase == BundlePatchPhaseEnum.DENY)
        {
            // wait until `WaitForAgreeAsync` is called, then ask the player
            while (patchPhase == BundlePatchPhaseEnum.DENY)
                yield return null;
            RequireDownload(StillMissing, length, BundlePatchPhaseEnum.AGREE_SECOND);
            while (patchPhase != BundlePatchPhaseEnum.AGREE_SECOND)
                yield return null;
        }
        hasRefused = false;
        yield return WaitForRoom(missing);

        long start = KServerTime.GetTime();
        int count = IncreasePatchCount();
        int logged = 0;
        MainSystem.LogManager.SendLog_PatchStart();
        MainSystem.LogManager.SendLog_Funnel(1, 0);
        while (true)
        {
            downloader = new BundleDownloader(missing);
            while (!downloader.IsDone)
            {
                BundleFile[] cached = Array.FindAll(list.fileList, static file => file.isCached);
                if (cached.Length / logPerCount != logged / logPerCount)
                    MainSystem.LogManager.SendLog_Funnel(2, cached.Length);
                logged = cached.Length;
                long received = cached.Sum(static file => file.length) + downloader.Underway;
                patchEventListener?.OnPatchProgressUpdate(cached.Length, list.fileList.Length, received / (float)total);
                yield return null;
            }
            if (downloader.Error is not { } error)
                break;
            Debug.LogError($"[Bundle] {error}");
            if (retries >= RetryCount)
                LogEnd(false);
            yield return AskForRetry();
            // possible causes of the error: the server has ended, or the disk is full
            Task<bool> search = MainSystem.FindHomeServer();
            while (!search.IsCompleted)
                yield return null;
            if (search.Exception is { } reason)
                Debug.LogException(reason.GetBaseException());
            yield return WaitForRoom(missing);
        }
        LogEnd(true);
        downloader = null;

        void LogEnd(bool isDone)
        {
            MainSystem.LogManager.SendLog_PatchEnd((int)(KServerTime.GetTime() - start), count, length, isDone ? 1 : 0);
            MainSystem.LogManager.SendLog_Funnel(isDone ? 3 : 4, missing.Count);
        }
    }

    private static IEnumerator WaitForRoom(List<BundleFile> missing)
    {
        long length = missing.Where(static file => !file.isCached).Sum(static file => file.length);
        while (NativePlugin.instance.GetAvailableStorageSize(BundleFolder) < length)
        {
            string problem = StringTable.Get("TITLE_POPUP_CHECK_LACKSPACE_DESC_1");
            string needed = StringTable.GetFormat("TITLE_POPUP_CHECK_LACKSPACE_DESC_2", SizeOf(length));
            yield return Tell($"{problem}\n\n{needed}", "BNT_RETRY");
        }
    }

    /// <summary>Asks the player to try again. After too many tries it restarts the game instead, and does not return.</summary>
    private static IEnumerator AskForRetry()
    {
        if (retries++ < RetryCount)
        {
            yield return Tell(StringTable.Get("TITLE_POPUP_CHECK_NETWORK_DESC_1"), "BNT_RETRY");
            yield break;
        }
        yield return Tell(StringTable.Get("TITLE_POPUP_CHECK_NETWORK_DESC_2"), "BTN_OK");
        MainSystem.Restart();
        // the restart ends this routine
        while (true)
            yield return null;
    }

    private static IEnumerator Tell(string text, string button)
    {
        bool isRead = false;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOk>(window =>
        {
            KeepOpen(window);
            window.GetUI<PopupOk>()?.Show(text, () => isRead = true, StringTable.Get(button), StringTable.Get("TITLE_POPUP_CHECK_TITLE"));
        });
        while (!isRead)
            yield return null;
    }

    /// <summary>
    /// Asks for a download without which the game can't be played. If the player refuses, the game restarts. After that he can only accept
    /// or quit.
    /// </summary>
    private static void RequireDownload(string key, long length, BundlePatchPhaseEnum yes)
    {
        if (hasRefused)
            Confirm(StillMissing, length, yes, Engine.Quit, "QUIT_BTN");
        else
            Confirm(
                key,
                length,
                yes,
                static () =>
                {
                    hasRefused = true;
                    MainSystem.Restart();
                }
            );
    }

    private static void Confirm(string key, long length, BundlePatchPhaseEnum yes, Action no, string refusal = "BTN_CANCEL") =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
        {
            KeepOpen(window);
            window
                .GetUI<PopupOkCancel>()
                ?.Show(
                    StringTable.Get("TITLE_POPUP_CHECK_TITLE"),
                    StringTable.GetFormat(key, SizeOf(length)),
                    () => patchPhase = yes,
                    no,
                    StringTable.Get("BTN_DOWNLOAD"),
                    StringTable.Get(refusal)
                );
        });

    /// <summary>
    /// The window stays open when <see cref="MainSystem.ChangeScene"/> closes windows, and when the player clicks beside it. It gets the
    /// back key first.
    /// </summary>
    private static void KeepOpen(GUIWindow window)
    {
        window.m_SceneChangeDestroy = false;
        window.m_SceneChangeClose = false;
        window.IsOutSideClose = false;
        window.m_IsBackHighPriority = true;
    }

    private static string SizeOf(long length) => string.Format(StringTable.culture, "{0:N1} MB", length / Megabyte);
}
