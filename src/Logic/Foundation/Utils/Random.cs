using System;
using System.Diagnostics.CodeAnalysis;

namespace K.Utils;

/// <summary>
/// Random numbers that can differ between machines, for example to choose an opponent, or for the decisions of AI players. The rules of the
/// battle must not use them. The match has its own <see cref="RandomTable"/>.
/// </summary>
public static class Random
{
    // Each thread has its own generator, because tools run many battles at the same time.
    [ThreadStatic]
    private static Logic.Random? random;

    /// <summary>Makes this thread's numbers repeatable, so that AI players decide the same again.</summary>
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
