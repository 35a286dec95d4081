namespace RuneClash.ContentTool.Sounds;

/// <summary>Sounds that don't fade by themselves: waves, noise and crackling.</summary>
internal static class SteadyTone
{
    /// <summary>Length of the table that stores one period of a wave.</summary>
    private const int Cycle = 2048;

    /// <summary>Overtones above this frequency in hertz are left out, because they could cause aliasing.</summary>
    private const double Highest = 15000;

    /// <summary>The number of samples for which the pitch stays the same.</summary>
    private const int Step = 32;

    /// <summary>The seconds in which a wobble reaches its full depth.</summary>
    private const double WobbleRise = 0.25;

    private static readonly double[] Sine = [.. Enumerable.Range(0, Cycle).Select(i => PortableMath.SinCos(2 * Math.PI * i / Cycle).Sin)];

    public static float[] Sound(Layer layer, Call call, double seconds, SoundChance chance)
    {
        float[] samples = new float[(int)(seconds * Strip.Rate) + 1];
        switch (layer.Source)
        {
            case WaveSource wave:
                Wave(samples, wave.Overtones, layer, call);
                break;
            case CrackleSource crackle:
                Crackle(samples, crackle.Clicks / Strip.Rate, chance);
                break;
            case NoiseSource { IsPink: true }:
                PinkNoise(samples, chance);
                break;
            default:
                WhiteNoise(samples, chance);
                break;
        }
        return samples;
    }

    private static void Wave(float[] samples, double[] overtones, Layer layer, Call call)
    {
        double frequency = call.Frequency * call.Pitch;
        double step = 0;
        double place = 0;
        double[] cycle = OneCycle(overtones, (int)(Highest / (frequency * (layer.Bend?.Highest ?? 1))));
        for (int i = 0; i < samples.Length; i++)
        {
            if (i % Step == 0)
            {
                double time = (double)i / Strip.Rate;
                double hertz = frequency * (layer.Bend?.At(time / call.Long) ?? 1);
                if (layer.Wobble is { } wobble)
                    hertz *= Pitch.Semitones(
                        wobble.Depth * PortableMath.SinCos(2 * Math.PI * wobble.Rate * time).Sin * Math.Min(1, time / WobbleRise)
                    );
                step = hertz / Strip.Rate * Cycle;
            }
            int at = (int)place;
            samples[i] = (float)(cycle[at] + (cycle[at + 1] - cycle[at]) * (place - at));
            place += step;
            if (place >= Cycle)
                place -= Cycle;
        }
    }

    /// <summary>One period of the wave. Its peak is 1, and the additional last value is the same as the first.</summary>
    private static double[] OneCycle(double[] overtones, int most)
    {
        double[] cycle = new double[Cycle + 1];
        for (int tone = 0; tone < Math.Min(overtones.Length, most); tone++)
        for (int i = 0; i <= Cycle; i++)
            cycle[i] += overtones[tone] * Sine[(tone + 1) * i % Cycle];
        double peak = Math.Max(cycle.Max(Math.Abs), 1e-9);
        foreach (ref double value in cycle.AsSpan())
            value /= peak;
        return cycle;
    }

    private static void Crackle(float[] samples, double share, SoundChance chance)
    {
        foreach (ref float sample in samples.AsSpan())
            if (chance.Next() * 0.5 + 0.5 < share)
                sample = (float)(4 * chance.Next());
    }

    private static void WhiteNoise(float[] samples, SoundChance chance)
    {
        foreach (ref float sample in samples.AsSpan())
            sample = (float)chance.Next();
    }

    /// <summary>White noise that loses about 3 dB per octave, made with three low-pass filters.</summary>
    private static void PinkNoise(float[] samples, SoundChance chance)
    {
        double slow = 0;
        double middle = 0;
        double fast = 0;
        foreach (ref float sample in samples.AsSpan())
        {
            double white = chance.Next();
            slow = 0.99765 * slow + 0.099046 * white;
            middle = 0.963 * middle + 0.2965164 * white;
            fast = 0.57 * fast + 1.0526913 * white;
            sample = (float)(0.35 * (slow + middle + fast + 0.1848 * white));
        }
    }
}
