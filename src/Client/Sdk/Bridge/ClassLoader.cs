using RuneClash.Sdk;

namespace VelmoraS.Internal;

/// <summary>Opens the classes of the platform for the kits. See <see cref="Kit"/>.</summary>
public static class ClassLoader
{
    public const string velmoraS_NS = "VelmoraS";

    private const string Player = "com.velmora.gantry.VLGGantryPlayer";

    /// <summary>The platform. When it is replaced, all kits open their classes again.</summary>
    public static IOutside Outside { get; set; } = new HomePlatform();

    /// <summary>Whether the platform has this class. Some classes exist only in some builds.</summary>
    public static bool ContainsKit(string className) => Outside.Open(Player)?.Call("containsKit", className) is true;
}
