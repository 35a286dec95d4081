using System.Collections;
using K.Utils;

namespace RuneClash.Net;

/// <summary>The player's answer to the question about a download.</summary>
public enum BundlePatchPhaseEnum
{
    /// <summary>The download is postponed, because the player wants that or because the manifest skips the question.</summary>
    DENY = -1,
    NONE = 0,

    /// <summary>The player has agreed without postponing the download.</summary>
    AGREE_FIRST = 1,

    /// <summary>The player has agreed after the download was postponed.</summary>
    AGREE_SECOND = 2,
}

/// <summary>Shows the progress of an update of the content.</summary>
public interface IBundlePatchEventListener
{
    /// <summary>Called when the client has read from the content server which content is current.</summary>
    void OnPatchPrepared();

    /// <param name="_progress">Share of the files that have been checked.</param>
    void OnCheckingProgressUpdate(float _progress);

    /// <summary>Ends when it is known whether the player is new. The question about the download depends on that.</summary>
    IEnumerator WaitForTitleSequenceAsync();

    /// <param name="_existPath">True if files have to be downloaded.</param>
    void OnPatchStarted(bool _existPath);

    void OnPatchProgressUpdate(int _downloadedCount, int _totalCount, float _progress);
}

/// <summary>
/// Updates the content of the game. Reads from the content server which files are current, and checks the files on this computer. Creates
/// missing files from the installed content if possible, and downloads the others. If the game was installed with all of its content, only
/// <see cref="AppEntry"/> and <see cref="AppManifest"/> are read.
/// </summary>
public static partial class BundleManager
{
    private const string PatchCountKey = "bundle/patch_count";
    private const string Unknown = "*";

    private static BundlePackage? package;
    private static IBundlePatchEventListener? patchEventListener;
    private static Routine? patch;
    private static BundleDownloader? downloader;
    private static int patchStep = int.MinValue;
    private static BundlePatchPhaseEnum patchPhase;

    /// <summary>Whether content is downloaded from the server. If not, all of it was installed with the game.</summary>
    public static bool IsEnabled { get; set; }

    /// <summary>Whether the client has read from the content server which content is current.</summary>
    public static bool IsPackageExist => package != null;

    /// <summary>Whether an update is running. Content may still be missing then.</summary>
    public static bool IsPatching { get; private set; }

    /// <summary>
    /// Whether downloaded files are not used yet, because a new player first plays the first lesson with the installed content.
    /// </summary>
    public static bool IsHeldBack { get; set; }

    /// <summary>Whether the installed content is sufficient for the first lesson of the tutorial.</summary>
    public static bool IsLessonHere => Assets.Exists(MainSystem.TutorialScriptPath) && Assets.Exists(K.Resources.GetTable("tutorial"));

    /// <summary>Version of the data that battles use. With different versions, two clients could show different battles.</summary>
    public static string GetDataVersion() => package?.dataVersion ?? "";

    public static string GetCryptoPassword(BundlePasswordEnum _type) =>
        _type switch
        {
            BundlePasswordEnum.Prefix1 => GetDataVersion(),
            BundlePasswordEnum.Prefix2 => SysInfo.Version,
            BundlePasswordEnum.Prefix3 => MainSystem.HomeServer?.BundlePassword ?? "",
            _ => "",
        };

    public static string GetBundleVersion() => package?.bundleVersion ?? "";

    public static string GetDisplayVersion() =>
        $"{Known(MainSystem.Manifest_.bundle.target)}-{Known(GetBundleVersion())}-{Known(GetDataVersion())}";

    public static BundlePatchPhaseEnum GetPatchPhase() => patchPhase;

    /// <summary>Sets which files `IsPatchComplete(false)` needs: those with this priority number or a lower one.</summary>
    public static void SetPatchStep(int _patchStep) => patchStep = _patchStep;

    public static void SetPatchEventListener(IBundlePatchEventListener _listener) => patchEventListener = _listener;

    /// <summary>Removes the listener if it is the current one.</summary>
    public static void DropPatchEventListener(IBundlePatchEventListener _listener)
    {
        if (patchEventListener == _listener)
            patchEventListener = null;
    }

    /// <summary>Whether the needed files are there. Also true while the player has not agreed to a download.</summary>
    /// <param name="_isAll">False: ignores files whose priority number is higher than <see cref="patchStep"/>.</param>
    public static bool IsPatchComplete(bool _isAll) =>
        patchPhase < BundlePatchPhaseEnum.AGREE_FIRST
        || (package != null && Array.TrueForAll(package.fileList, file => file.isCached || (!_isAll && file.priority > patchStep)));

    public static void ExecutePatch()
    {
        AbortPatch();
        IsPatching = true;
        patch = MainSystem.Instance?.RunRoutine(PatchAsync());
    }

    public static void AbortPatch()
    {
        MainSystem.Instance?.EndRoutine(patch);
        patch = null;
        patchEventListener = null;
        patchPhase = BundlePatchPhaseEnum.NONE;
        IsPatching = false;
        IsHeldBack = false;
        downloader?.Abort();
        downloader = null;
    }

    /// <summary>If the download was postponed, waits until the player agrees to it.</summary>
    public static IEnumerator WaitForAgreeAsync()
    {
        if (patchPhase != BundlePatchPhaseEnum.DENY)
            yield break;
        // `Download` waits for this change, and then asks the player.
        patchPhase = BundlePatchPhaseEnum.NONE;
        while (patchPhase != BundlePatchPhaseEnum.AGREE_SECOND)
            yield return null;
    }

    /// <summary>Counts the downloads that were started on this computer.</summary>
    public static int IncreasePatchCount()
    {
        int count = Prefs.GetInt(PatchCountKey, 0) + 1;
        Prefs.SetInt(PatchCountKey, count);
        return count;
    }

    private static string Known(string text) => text.Length == 0 ? Unknown : text;
}
