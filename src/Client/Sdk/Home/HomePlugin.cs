using System.Globalization;
using System.IO;
using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>The device's own services, as a desktop has them.</summary>
internal sealed class HomePlugin(HomePlatform home)
{
    private const int Google = 5;

    /// <summary>A link counts once, and none that this very game has written.</summary>
    private readonly HashSet<string> known = [];

    public bool CheckPermissionGranted(string permission) => true;

    public void RequestPermission(string permission, int code) =>
        HomePlatform.Send(
            nameof(NativePluginCallback),
            nameof(NativePluginCallback.OnRequestPermission),
            $$"""{"permission":"{{permission}}","error":0}"""
        );

    public long GetAvailableStorageSize(string path) => new DriveInfo(Path.GetFullPath(path)).AvailableFreeSpace;

    public long GetAvailableInternalStorageSize() => GetAvailableStorageSize(Folders.Data);

    public long GetAvailableExternalStorageSize() => GetAvailableStorageSize(Folders.Data);

    public string GetBuildTarget() => Environment.GetEnvironmentVariable("RUNECLASH_TARGET") is { Length: > 0 } target ? target : "local";

    /// <summary>No desktop has one; four numbers such as 132,0,0,0 try how the game looks beside it.</summary>
    public IOutsideObject? GetDisplayCutout() =>
        Environment.GetEnvironmentVariable("RUNECLASH_CUTOUT")?.Split(',') is [var left, var bottom, var right, var top]
            ? new HomeObject(new Cutout(left, bottom, right, top))
            : null;

    public void CopyClipboard(string text) => Clipboard.Text = text;

    /// <summary>A desktop shares through its clipboard.</summary>
    public void ShareText(string title, string msg)
    {
        Clipboard.Text = $"{title}\n{msg}";
        if (FindLink(msg) is { } own)
            known.Add(own);
        MainSystem.ShowPopupOk(StringTable.Get("PLATFORM_COPIED"));
    }

    /// <summary>The link with which the game was started, or one that the player has copied since.</summary>
    public void GetOpenUrl()
    {
        foreach (string? link in (ReadOnlySpan<string?>)[HomePlatform.Link, FindLink(Clipboard.Text)])
        {
            if (link == null || !known.Add(link))
                continue;
            HomePlatform.Send(nameof(NativePluginCallback), nameof(NativePluginCallback.OnApplicationOpenURL), link);
            return;
        }
    }

    /// <summary>As long as the account is linked, else each return to the game would give it up.</summary>
    public bool isGoogleSignInAccount() => home.State.Links.ContainsKey(Google);

    public string getFacebookAccessToken() => "";

    public void reauthorizeFacebookDataAccess() { }

    public void achievement_show() => Tell("achievements");

    public void achievement_unlockImmediate(string id) => Tell("unlocked " + id);

    public void achievement_incrementImmediate(string id, int steps) => Tell($"{id} +{steps}");

    public void leaderboard_show(string id) => Tell("rankings");

    public void leaderbard_submitScoreImmediate(string id, long score) => Tell($"{id} {score}");

    private sealed class Cutout(string left, string bottom, string right, string top)
    {
        public int left = ToInt(left);
        public int bottom = ToInt(bottom);
        public int right = ToInt(right);
        public int top = ToInt(top);

        private static int ToInt(string text) =>
            int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int pixels) ? pixels : 0;
    }

    /// <summary>Among whatever else the text says.</summary>
    private static string? FindLink(string text)
    {
        string start = MainSystem.Manifest_.share_link;
        int at = start.Length == 0 ? -1 : text.IndexOf(start, StringComparison.Ordinal);
        return at < 0 ? null : text[at..].Split(default(char[]), 2)[0];
    }

    private static void Tell(string what) => VelmoraS.Log.Debug("[Games] " + what);
}
