using RuneClash.Sdk;

namespace VelmoraS.Internal;

/// <summary>Gives access to the publisher's platform, which <see cref="HomePlatform"/> replaces.</summary>
public static class ClassLoader
{
    public const string velmoraS_NS = "VelmoraS";

    private const string Player = "com.velmora.gantry.VLGGantryPlayer";

    /// <summary>
    /// The platform in use. If it is replaced, each <see cref="Kit"/> opens its class of the platform again at the next use.
    /// </summary>
    public static IOutside Outside { get; set; } = new HomePlatform();

    /// <summary>Whether the platform has this class and offers its service.</summary>
    public static bool ContainsKit(string className) => Outside.Open(Player)?.Call("containsKit", className) is true;
}
