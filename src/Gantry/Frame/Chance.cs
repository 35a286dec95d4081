namespace Gantry;

/// <summary>Random numbers for what the player sees and hears. The battle logic has its own, which are the same on all computers.</summary>
public static class Chance
{
    private static Random source = new();

    /// <summary>At least 0 and less than 1.</summary>
    public static float Share() => source.NextSingle();

    /// <summary>Any whole number.</summary>
    public static int Whole() => unchecked((int)source.NextInt64(uint.MaxValue + 1L));

    /// <summary>At least 0 and less than the limit.</summary>
    public static int Below(int limit) => source.Next(limit);

    /// <summary>Starts a series that is always the same for that seed. Used by tests.</summary>
    public static void Begin(int seed) => source = new(seed);
}
