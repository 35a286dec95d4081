using RuneClash.Sdk;

namespace VelmoraS.Internal;

/// <summary>Opens classes of the publisher's platform for the kits. A kit is the game's access to one service of the platform.</summary>
public static class ClassLoader
{
    public const string velmoraS_NS = "VelmoraS";

    private const string Player = "com.velmora.gantry.VLGGantryPlayer";

    /// <summary>The platform. When it is replaced, all kits open their classes again.</summary>
    public static IOutside Outside { get; set; } = new HomePlatform();

    /// <summary>Whether the platform has this class and offers its service.</summary>
    public static bool ContainsKit(string className) => Outside.Open(Player)?.Call("containsKit", className) is true;
}
