using RuneClash.Sdk;

namespace VelmoraS.Internal;

/// <summary>Opens what the kits stand on.</summary>
public static class ClassLoader
{
    public const string velmoraS_NS = "VelmoraS";

    private const string Player = "com.velmora.gantry.VLGGantryPlayer";

    /// <summary>Another one makes every kit begin anew.</summary>
    public static IOutside Outside { get; set; } = new HomePlatform();

    /// <summary>Whether a class that not every build has is there.</summary>
    public static bool ContainsKit(string className) => Outside.Open(Player)?.Call("containsKit", className) is true;
}
