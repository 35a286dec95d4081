using System.Collections;
using K.Utils;

namespace RuneClash.Net;

/// <summary>What the player says to a download.</summary>
public enum BundlePatchPhaseEnum
{
    /// <summary>Not now.</summary>
    DENY = -1,
    NONE = 0,
    AGREE_FIRST = 1,
    AGREE_SECOND = 2,
}

/// <summary>Whoever shows how the content is brought up to date.</summary>
public interface IBundlePatchEventListener
{
    /// <summary>It is known which content is current.</summary>
    void OnPatchPrepared();

    /// <param name="_progress">Share of the files that were looked at.</param>
    void OnCheckingProgressUpdate(float _progress);

    /// <summary>Ends when it is known who plays: who is asked what hangs on that.</summary>
    IEnumerator WaitForTitleSequenceAsync();

    /// <param name="_existPath">Files are missing; else all is there.</param>
    void OnPatchStarted(bool _existPath);

    void OnPatchProgressUpdate(int _downloadedCount, int _totalCount, float _progress);
}

/// <summary>
/// Keeps the game's content as the content server has it: asks what is current, looks through what is there, fetches what is missing.
/// A game that brought all of its content along only reads the documents.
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

    /// <summary>Content comes from the server.</summary>
    public static bool IsEnabled { get; set; }

    /// <summary>The documents are there.</summary>
    public static bool IsPackageExist => package != null;

    /// <summary>Until it ends, content may be missing.</summary>
    public static bool IsPatching { get; private set; }

    /// <summary>A lesson plays with what was brought along; what is fetched meanwhile waits for its end.</summary>
    public static bool IsHeldBack { get; set; }

    /// <summary>Who has never played can learn before all is fetched.</summary>
    public static bool IsLessonHere => Assets.Exists(MainSystem.TutorialScriptPath) && Assets.Exists(K.Resources.GetTable("tutorial"));

    /// <summary>Of the tables and pictures: a battle told with others would be another one.</summary>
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

    /// <summary>Files up to that priority are wanted now.</summary>
    public static void SetPatchStep(int _patchStep) => patchStep = _patchStep;

    public static void SetPatchEventListener(IBundlePatchEventListener _listener) => patchEventListener = _listener;

    /// <summary>Whoever goes hears nothing more.</summary>
    public static void DropPatchEventListener(IBundlePatchEventListener _listener)
    {
        if (patchEventListener == _listener)
            patchEventListener = null;
    }

    /// <param name="_isAll">Else only those up to the patch step.</param>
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
        (patch, patchEventListener, patchPhase, IsPatching, IsHeldBack) = (null, null, BundlePatchPhaseEnum.NONE, false, false);
        downloader?.Abort();
        downloader = null;
    }

    /// <summary>Whoever put the download off is asked again, and may not go on without it.</summary>
    public static IEnumerator WaitForAgreeAsync()
    {
        if (patchPhase != BundlePatchPhaseEnum.DENY)
            yield break;
        patchPhase = BundlePatchPhaseEnum.NONE;
        while (patchPhase != BundlePatchPhaseEnum.AGREE_SECOND)
            yield return null;
    }

    /// <summary>How often a download has begun on this machine.</summary>
    public static int IncreasePatchCount()
    {
        int count = Prefs.GetInt(PatchCountKey, 0) + 1;
        Prefs.SetInt(PatchCountKey, count);
        return count;
    }

    private static string Known(string text) => text.Length == 0 ? Unknown : text;
}
