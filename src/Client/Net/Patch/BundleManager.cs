using K.Utils;

namespace RuneClash.Net;

/// <summary>The game's content, as versions name it.</summary>
public static partial class BundleManager
{
    /// <summary>Of the tables and pictures: a battle told with others would be another one.</summary>
    public static string GetDataVersion() => SysInfo.Version;

    public static string GetBundleVersion() => SysInfo.Version;

    public static string GetDisplayVersion() => SysInfo.Version;
}
