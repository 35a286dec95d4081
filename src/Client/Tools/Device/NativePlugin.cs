using Orvick;
using VelmoraS.Internal;

namespace RuneClash.App;

/// <summary>
/// Functions of the device. <c>HomePlugin</c> provides them on a desktop. If a call fails, the result is that of a device without the
/// function.
/// </summary>
public sealed class NativePlugin
{
    internal const string ClassName = "com.velmora.runeclash.kplugin.NativePlugin";

    public const string Camera = "android.permission.CAMERA";
    public const string FineLocation = "android.permission.ACCESS_FINE_LOCATION";
    public const string CoarseLocation = "android.permission.ACCESS_COARSE_LOCATION";

    private const int RequestCode = 1;

    public static NativePlugin instance { get; } = new();

    public bool CheckPermissionGranted(string permission) => Ask("CheckPermissionGranted", false, permission);

    /// <param name="listener">Receives the answer.</param>
    public void RequestPermission(NativePermission listener, string permission, int code)
    {
        NativePluginCallback.Instance.SetEventReceiver(listener);
        Ask<object?>("RequestPermission", null, permission, code);
    }

    public bool CheckCameraPermissionGranted() => CheckPermissionGranted(Camera);

    public void RequestCameraPermission(NativePermission listener) => RequestPermission(listener, Camera, RequestCode);

    public bool CheckLocationServicePermissionGranted() => CheckPermissionGranted(FineLocation);

    public void RequestLocationServicePermission(NativePermission listener) => RequestPermission(listener, FineLocation, RequestCode);

    public long GetAvailableInternalStorageSize() => Ask("GetAvailableInternalStorageSize", 0L);

    public long GetAvailableExternalStorageSize() => Ask("GetAvailableExternalStorageSize", 0L);

    /// <summary>Free bytes on the volume. <see cref="long.MaxValue"/> if they are unknown.</summary>
    public long GetAvailableStorageSize(string path) => Ask("GetAvailableStorageSize", long.MaxValue, path);

    public void ShareText(string title, string msg) => Ask<object?>("ShareText", null, title, msg);

    /// <summary>
    /// Asks for a link that opened the game or is in the clipboard. <see cref="NativePluginCallback"/> receives it later.
    /// </summary>
    public void GetOpenUrl() => Ask<object?>("GetOpenUrl", null);

    public void CopyClipboard(string text) => Ask<object?>("CopyClipboard", null, text);

    /// <summary>Name of the build, for example "local" or "dev".</summary>
    public string GetBuildTarget() => Ask("GetBuildTarget", "");

    public bool CheckBuildTarget(params ReadOnlySpan<string> targetList) => targetList.Contains(GetBuildTarget());

    public bool CheckBuildTargetIsDevelop() => CheckBuildTarget("dev", "qa", "qa_adhoc");

    /// <summary>
    /// The best quality that the manifest allows for this computer, but at least <see cref="enumQuality.Middle"/>. The best quality has the
    /// smallest number.
    /// </summary>
    public enumQuality GetDeviceQuality()
    {
        int memory = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        enumQuality best = enumQuality.Middle;
        // The rules for graphics memory and shaders are left out. The engine can't tell the size of that memory, and the shaders of a
        // desktop are always new enough.
        foreach (AppManifest.Quality.Android rule in MainSystem.Manifest_.quality.android)
            if (Environment.ProcessorCount >= rule.cpu_cnt && memory >= rule.memory && rule.type < (int)best)
                best = (enumQuality)rule.type;
        return best;
    }

    /// <summary>Pixels of the screen that can't be used at the left, bottom, right and top.</summary>
    public Vec4 GetDisplaySafeInset() =>
        Ask<IOutsideObject?>("GetDisplayCutout", null) is { } cut
            ? new(Side(cut, "left"), Side(cut, "bottom"), Side(cut, "right"), Side(cut, "top"))
            : default;

    public void RequstReview() => VelmoraSDK.ShowReview(null);

    public bool IsGoogleSignInAccount() => Ask("isGoogleSignInAccount", false);

    public void Achievement_Show() => Ask<object?>("achievement_show", null);

    public void Achievement_Unlock(string id)
    {
        if (id.Length > 0)
            Ask<object?>("achievement_unlockImmediate", null, id);
    }

    public void Achievement_Increment(string id, int numSteps)
    {
        if (id.Length > 0)
            Ask<object?>("achievement_incrementImmediate", null, id, numSteps);
    }

    public void Leaderboard_Show(string id) => Ask<object?>("leaderboard_show", null, id);

    public void Leaderboard_SumitScore(string id, long score)
    {
        if (id.Length > 0)
            Ask<object?>("leaderbard_submitScoreImmediate", null, id, score);
    }

    public string GetFacebookAccessToken() => Ask("getFacebookAccessToken", "");

    public void ReauthorizeFacebookDataAccess() => Ask<object?>("reauthorizeFacebookDataAccess", null);

    private static int Side(IOutsideObject cut, string name) => cut.Field(name) is int pixels ? pixels : 0;

    private static T Ask<T>(string method, T otherwise, params object?[] arguments)
    {
        try
        {
            return ClassLoader.Outside.Open(ClassName)?.Call(method, arguments) is T answer ? answer : otherwise;
        }
        catch (Exception e)
        {
            Debug.LogWarning($"{method}: {e.Message}");
            return otherwise;
        }
    }
}
