/*
 * Measures a recorded sound and compares the results with fixed limits to name its faults. On does
 * this with the help of Part, which cuts out a range of frequencies, and Power, which weighs that
 * range against the whole. Loudness and peak take in both sides, but the shares, the average and
 * the checks for clicks use only the first.
 */
namespace RuneClash.ContentTool.Sounds;

/// <summary>Measures a finished sound and lists its faults.</summary>
/// <param name="Low">The share of the sound's power below 250 Hz, which small loudspeakers can't play.</param>
/// <param name="Shrill">The share of the sound's power between 2.5 and 5 kHz, where a whistling sound hurts.</param>
internal sealed record SoundVerdict(double Seconds, double Loud, double Peak, double Low, double Shrill, IReadOnlyList<string> Faults)
{
    private static readonly Call Plain = new(Start: 0, Frequency: 0, Pitch: 1, Long: 1, Gain: 0, Hold: null);

    public static SoundVerdict On(Sound sound, float[][] sides)
    {
        float[] side = sides[0];
        // With one channel this is the same array again, so its power counts twice, as if both
        // loudspeakers played it.
        float[] other = sides[^1];
        double loud = sound is Tune { IsLoop: true } ? Loudness.OfWhole(side, other) : Loudness.OfLoudest(side, other, Mastering.Moment);
        // The small addend keeps the logarithm finite: silence gives −180 dB.
        double peak = 20 * Math.Log10(sides.Max(s => s.Max(Math.Abs)) + 1e-9);
        double all = Power(side);
        double low = Power(Part(side, FilterKind.Low, 250)) / all;
        double shrill = Power(Part(Part(side, FilterKind.High, 2500), FilterKind.Low, 5000)) / all;
        // The largest jump between neighbouring samples. A loop clicks if the jump from its last
        // sample to its first is larger than this. Other sounds must start and end within 0.001 of
        // 0.
        float step = side.Zip(side.Skip(1), (a, b) => Math.Abs(a - b)).Max();
        float seam = Math.Abs(side[0] - side[^1]);
        float ends = Math.Max(Math.Abs(side[0]), Math.Abs(side[^1]));
        (bool IsFault, string Name)[] faults =
        [
            (
                Math.Abs(loud - sound.Loud) > 0.6,
                FormattableString.Invariant(
                    $"its loudness is {loud - sound.Loud:0.0} dB off: the sound is too short, or its start is too hard"
                )
            ),
            (peak > -1.4, "its peak is too high"),
            (Math.Abs(side.Average()) > 0.001, "its average is not 0"),
            (sound.IsLoop ? seam > step : ends > 0.001, "clicks at its ends"),
            (shrill > 0.35, "too shrill"),
            (low > 0.85, "too deep for small loudspeakers"),
        ];
        return new(
            (double)side.Length / Strip.Rate,
            loud,
            peak,
            low,
            shrill,
            [.. faults.Where(fault => fault.IsFault).Select(fault => fault.Name)]
        );
    }

    private static double Power(float[] samples) => samples.Sum(sample => (double)sample * sample) + 1e-12;

    /// <summary>Applies the filter twice, which gives 24 dB per octave.</summary>
    private static float[] Part(float[] samples, FilterKind kind, double hertz)
    {
        // The filter changes its array in place, and the caller still needs the unfiltered samples
        // for other measurements.
        float[] part = [.. samples];
        for (int i = 0; i < 2; i++)
            MovingFilter.Run(part, kind, new Curve([(0, hertz)]), MovingFilter.Even, Plain);
        return part;
    }
}
