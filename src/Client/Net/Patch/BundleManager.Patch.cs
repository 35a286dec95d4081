using System.Collections;
using System.Threading.Tasks;

namespace RuneClash.Net;

// From the first question to the last file.
public static partial class BundleManager
{
    /// <summary>So often the player may try again; then the game begins anew.</summary>
    private const int RetryCount = 3;

    /// <summary>How many files are told of at once.</summary>
    private const int logPerCount = 50;

    private const string StillMissing = "TITLE_POPUP_CHECK_CDNUPDATE_DESC_4";

    private const float Megabyte = 1024 * 1024;

    private static int retries;

    /// <summary>Since then the player has come to the title, and is asked there until he agrees or leaves.</summary>
    private static bool hasRefused;

    /// <summary>It goes on when the player restarts the game meanwhile.</summary>
    private static Task own = Task.CompletedTask;

    private static IEnumerator PatchAsync()
    {
        (patchStep, patchPhase, retries) = (int.MinValue, BundlePatchPhaseEnum.NONE, 0);
        // open files can't be replaced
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
        // files that are half written would count as damaged
        while (!own.IsCompleted)
            yield return null;
        List<BundleFile> missing = [];
        if (IsEnabled)
            yield return CheckCache(package, missing);
        if (missing.Count > 0)
        {
            own = Task.Run(() => TakeAlong(missing));
            while (!own.IsCompleted)
                yield return null;
            own.GetAwaiter().GetResult();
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
        (patchEventListener, patchPhase, IsPatching) = (null, BundlePatchPhaseEnum.NONE, false);
    }

    private static IEnumerator Download(BundlePackage list, List<BundleFile> missing)
    {
        long length = missing.Sum(static file => file.length);
        long total = list.fileList.Sum(static file => file.length);
        bool isOld = MainSystem.userData.loginType != enumLoginType.New;
        if (isOld)
            Insist("TITLE_POPUP_CHECK_CDNUPDATE_DESC_1", length, BundlePatchPhaseEnum.AGREE_FIRST);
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
            while (patchPhase == BundlePatchPhaseEnum.DENY)
                yield return null;
            Insist(StillMissing, length, BundlePatchPhaseEnum.AGREE_SECOND);
            while (patchPhase != BundlePatchPhaseEnum.AGREE_SECOND)
                yield return null;
        }
        hasRefused = false;
        yield return WaitForRoom(missing);

        (long start, int count, int told) = (KServerTime.GetTime(), IncreasePatchCount(), 0);
        MainSystem.LogManager.SendLog_PatchStart();
        MainSystem.LogManager.SendLog_Funnel(1, 0);
        while (true)
        {
            downloader = new BundleDownloader(missing);
            while (!downloader.IsDone)
            {
                BundleFile[] cached = Array.FindAll(list.fileList, static file => file.isCached);
                if (cached.Length / logPerCount != told / logPerCount)
                    MainSystem.LogManager.SendLog_Funnel(2, cached.Length);
                told = cached.Length;
                patchEventListener?.OnPatchProgressUpdate(
                    cached.Length,
                    list.fileList.Length,
                    (cached.Sum(static file => file.length) + downloader.Underway) / (float)total
                );
                yield return null;
            }
            if (downloader.Error is not { } error)
                break;
            Debug.LogError($"[Bundle] {error}");
            if (retries >= RetryCount)
                TellEnd(false);
            yield return AskForRetry();
            // the server may have fallen, and others may have filled the disk
            Task<bool> search = MainSystem.FindHomeServer();
            while (!search.IsCompleted)
                yield return null;
            if (search.Exception is { } reason)
                Debug.LogException(reason.GetBaseException());
            yield return WaitForRoom(missing);
        }
        TellEnd(true);
        downloader = null;

        void TellEnd(bool isDone)
        {
            MainSystem.LogManager.SendLog_PatchEnd((int)(KServerTime.GetTime() - start), count, length, isDone ? 1 : 0);
            MainSystem.LogManager.SendLog_Funnel(isDone ? 3 : 4, missing.Count);
        }
    }

    private static IEnumerator WaitForRoom(List<BundleFile> missing)
    {
        long length = missing.Where(static file => !file.isCached).Sum(static file => file.length);
        while (NativePlugin.instance.GetAvailableStorageSize(BundleFolder) < length)
            yield return Tell(
                $"{StringTable.Get("TITLE_POPUP_CHECK_LACKSPACE_DESC_1")}\n\n{StringTable.GetFormat("TITLE_POPUP_CHECK_LACKSPACE_DESC_2", SizeOf(length))}",
                "BNT_RETRY"
            );
    }

    /// <summary>Comes back only when the player tries again.</summary>
    private static IEnumerator AskForRetry()
    {
        if (retries++ < RetryCount)
        {
            yield return Tell(StringTable.Get("TITLE_POPUP_CHECK_NETWORK_DESC_1"), "BNT_RETRY");
            yield break;
        }
        yield return Tell(StringTable.Get("TITLE_POPUP_CHECK_NETWORK_DESC_2"), "BTN_OK");
        MainSystem.Restart();
        // the restart ends this run
        while (true)
            yield return null;
    }

    private static IEnumerator Tell(string text, string button)
    {
        bool isRead = false;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOk>(window =>
        {
            Keep(window);
            window.GetUI<PopupOk>()?.Show(text, () => isRead = true, StringTable.Get(button), StringTable.Get("TITLE_POPUP_CHECK_TITLE"));
        });
        while (!isRead)
            yield return null;
    }

    /// <summary>There is nothing to play without it: who refuses begins anew, and who refuses again leaves.</summary>
    private static void Insist(string key, long length, BundlePatchPhaseEnum yes)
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
            Keep(window);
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

    /// <summary>Scenes may change below it; only its buttons answer it.</summary>
    private static void Keep(GUIWindow window) =>
        (window.m_SceneChangeDestroy, window.m_SceneChangeClose, window.IsOutSideClose, window.m_IsBackHighPriority) = (
            false,
            false,
            false,
            true
        );

    private static string SizeOf(long length) => string.Format(StringTable.culture, "{0:N1} MB", length / Megabyte);
}
