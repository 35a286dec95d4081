namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// The last steps of every sound: it loses its rumble, gets about the wanted loudness, and has no peak above −1.5 dB. Its ends are silent,
/// unless it is a loop.
/// </summary>
internal static class Mastering
{
    /// <summary>A filter weakens frequencies below this one, in hertz. They are hardly heard, but move the loudspeakers.</summary>
    private const double Rumble = 25;

    /// <summary>The length in seconds of the loudest part, whose loudness is measured.</summary>
    public const double Moment = 0.2;

    private const float SoftFrom = 0.5f;
    private const float SoftRange = 0.34f;

    /// <summary>The level below which a sound counts as silent, relative to its peak: −55 dB.</summary>
    private const float Silence = 0.0018f;

    /// <summary>Samples in which the end fades out. Very short sounds fade faster.</summary>
    private const int Fade = Strip.Rate / 50;

    /// <summary>Samples in which the start fades in.</summary>
    private const int Start = 12;

    /// <param name="isMusic">Measures the loudness of the whole sound, not of its loudest part.</param>
    public static float[][] Finish(float[][] sides, double loud, bool loops, bool isMusic)
    {
        foreach (float[] side in sides)
            RemoveRumble(side, loops);
        float[] right = sides.Length > 1 ? sides[1] : [];
        double now = isMusic ? Loudness.OfWhole(sides[0], right) : Loudness.OfLoudest(sides[0], right, Moment);
        float level = (float)Pitch.Decibels(loud - now);
        foreach (float[] side in sides)
        foreach (ref float sample in side.AsSpan())
            sample = LimitPeak(sample * level);
        return loops ? sides : Cut(sides);
    }

    private static void RemoveRumble(float[] side, bool loops)
    {
        double slow = 0;
        double rate = 1 - PortableMath.Exp(-2 * Math.PI * Rumble / Strip.Rate);
        // The end of a loop is followed by its start, so the filter must start in the state in which it ends.
        if (loops)
            foreach (float sample in side)
                slow += (sample - slow) * rate;
        foreach (ref float sample in side.AsSpan())
        {
            slow += (sample - slow) * rate;
            sample -= (float)slow;
        }
    }

    private static float LimitPeak(float sample)
    {
        float over = Math.Abs(sample) - SoftFrom;
        return over <= 0 ? sample : Math.Sign(sample) * (SoftFrom + SoftRange * (float)PortableMath.Tanh(over / SoftRange));
    }

    private static float[][] Cut(float[][] sides)
    {
        float silence = sides.Max(side => side.Max(Math.Abs)) * Silence;
        int end = sides.Max(side => Array.FindLastIndex(side, sample => Math.Abs(sample) >= silence)) + 1;
        return [.. sides.Select(side => FadeEnds(side[..Math.Min(side.Length, end + Fade / 2)]))];
    }

    private static float[] FadeEnds(float[] side)
    {
        int fade = Math.Min(side.Length / 4, Fade);
        for (int i = 0; i < fade; i++)
            side[^(i + 1)] *= (float)(0.5 - 0.5 * PortableMath.Cos(Math.PI * i / fade));
        for (int i = 0; i < Start && i < side.Length; i++)
            side[i] *= (float)i / Start;
        return side;
    }
}
