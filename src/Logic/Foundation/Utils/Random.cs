using System;
using System.Diagnostics.CodeAnalysis;

namespace K.Utils;

/// <summary>
/// Chance started by the clock: for picking an opponent, an emoticon, a server.
/// The simulation must not use it; its numbers come from the match's random table.
/// </summary>
public static class Random
{
    // Each thread draws for itself: tools run many battles side by side.
    [ThreadStatic]
    private static Logic.Random? random;

    /// <summary>Makes this thread's draws repeatable, for tests and runs without a player.</summary>
    public static void SetSeed(int seed) => random = new Logic.Random(seed);

    public static int RandomRange(int min, int max)
    {
        if (min == max)
            return min;
        random ??= StartByClock();
        return min < max ? random.Range(min, max) : random.Range(max, min);
    }

    public static int RandomRangeIncludeMax(int min, int max) => RandomRange(min, max + 1);

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Starts from the clock on purpose.")]
    private static Logic.Random StartByClock() => new(DateTime.Now.Millisecond);
}
