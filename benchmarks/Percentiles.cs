namespace RuneClash.Benchmarks;

internal static class Percentiles
{
    /// <summary>The value below which this percentage of a sorted list lies.</summary>
    public static double Percentile(this IReadOnlyList<double> sorted, int percent) => sorted[sorted.Count * percent / 100];
}
