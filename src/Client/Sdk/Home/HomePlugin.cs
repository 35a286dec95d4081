using System.Globalization;
using System.IO;
using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>Services of the device, as far as a desktop has them.</summary>
internal sealed class HomePlugin(HomePlatform home)
{
    private const int Google = 5;

    /// <summary>Links that need no further action: those that were already handled, and those that this client has shared itself.</summary>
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

    /// <summary>
    /// Null, because a desktop's display has no cutout. To test one, set <c>RUNECLASH_CUTOUT</c> to four widths in pixels, for example
    /// 132,0,0,0. Their order is left, bottom, right, top.
    /// </summary>
    public IOutsideObject? GetDisplayCutout() =>
        Environment.GetEnvironmentVariable("RUNECLASH_CUTOUT")?.Split(',') is [var left, var bottom, var right, var top]
            ? new HomeObject(new Cutout(left, bottom, right, top))
            : null;

    public void CopyClipboard(string text) => Clipboard.Text = text;

    /// <summary>Copies the text to the clipboard, because a desktop has no other way to share it.</summary>
    public void ShareText(string title, string msg)
    {
        Clipboard.Text = $"{title}\n{msg}";
        if (FindLink(msg) is { } own)
            known.Add(own);
        MainSystem.ShowPopupOk(StringTable.Get("PLATFORM_COPIED"));
    }

    /// <summary>
    /// Reports the link with which the game was started, or one in the clipboard. Each link is reported only once until the game is closed.
    /// </summary>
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

    /// <summary>
    /// Whether the player's account at another gaming service is still on this computer. If this were false, the game would unlink that
    /// account, so it is true as long as the account is linked. Players can't link one, because the buttons for it are hidden.
    /// </summary>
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

    /// <summary>Finds a link to the game within a text. Null if there is none.</summary>
    private static string? FindLink(string text)
    {
        string start = MainSystem.Manifest_.share_link;
        int at = start.Length == 0 ? -1 : text.IndexOf(start, StringComparison.Ordinal);
        return at < 0 ? null : text[at..].Split(default(char[]), 2)[0];
    }

    private static void Tell(string what) => VelmoraS.Log.Debug("[Games] " + what);
}
