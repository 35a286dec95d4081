using System;
using System.IO;
using Gantry;

namespace RuneClash.App;

/// <summary>What the game asks of the device beyond engine and publisher. Whatever a desktop lacks answers like a device without it.</summary>
public class NativePlugin
{
    public static NativePlugin instance { get; set; } = new();

    /// <summary>Names the build towards servers and content.</summary>
    public virtual string GetBuildTarget() => Environment.GetEnvironmentVariable("RUNECLASH_TARGET") is { Length: > 0 } target ? target : "local";

    public bool CheckBuildTarget(params ReadOnlySpan<string> targetList) => targetList.Contains(GetBuildTarget());

    public bool CheckBuildTargetIsDevelop() => CheckBuildTarget("dev", "qa", "qa_adhoc");

    /// <summary>Free bytes of the volume; as many as there can be when nobody knows.</summary>
    public virtual long GetAvailableStorageSize(string path)
    {
        try
        {
            return new DriveInfo(Path.GetFullPath(path)).AvailableFreeSpace;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return long.MaxValue;
        }
    }

    public virtual void CopyClipboard(string text) => Clipboard.Text = text;

    /// <summary>A desktop shares through its clipboard.</summary>
    public virtual void ShareText(string title, string msg) => CopyClipboard(msg);
}
