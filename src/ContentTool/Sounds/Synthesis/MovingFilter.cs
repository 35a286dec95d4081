namespace RuneClash.ContentTool.Sounds;

internal enum FilterKind
{
    Low,
    High,
    Band,
}

/// <summary>A filter of the second order. Its frequency can change during the sound.</summary>
internal static class MovingFilter
{
    /// <summary>The Q factor (<c>width</c>) at which the filter doesn't raise the tones near its frequency.</summary>
    public const double Even = 0.7;

    /// <summary>The number of samples for which the frequency stays the same.</summary>
    private const int Step = 16;

    public static void Run(Span<float> samples, FilterKind kind, Curve hertz, double width, Call call)
    {
        double damping = 1 / width;
        double first = 0;
        double second = 0;
        double tuning = 0;
        double norm = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            if (i == 0 || hertz.Moves && i % Step == 0)
            {
                double frequency = Math.Clamp(hertz.At(i / (call.Long * Strip.Rate)) * call.Pitch, 10, 0.45 * Strip.Rate);
                tuning = PortableMath.Tan(Math.PI * frequency / Strip.Rate);
                norm = 1 / (1 + tuning * (tuning + damping));
            }
            double high = (samples[i] - (tuning + damping) * first - second) * norm;
            double band = tuning * high + first;
            double low = tuning * band + second;
            first = tuning * high + band;
            second = tuning * band + low;
            samples[i] = (float)(
                kind switch
                {
                    FilterKind.Low => low,
                    FilterKind.High => high,
                    _ => band * damping,
                }
            );
        }
    }
}
