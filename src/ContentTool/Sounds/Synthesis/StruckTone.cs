using System.Buffers;
using System.Runtime.Intrinsics;

namespace RuneClash.ContentTool.Sounds;

/// <summary>The sound of something that is struck or plucked: a sum of sine waves that fade.</summary>
internal static class StruckTone
{
    /// <summary>Tones above this frequency in hertz are left out. Few people hear them, and they could cause aliasing.</summary>
    private const double Highest = 16000;

    /// <summary>While the pitch bends, it is calculated anew after this number of samples.</summary>
    private const int Step = 32;

    /// <summary>The number of samples that are calculated at once.</summary>
    private const int Lanes = 4;

    /// <param name="seconds">The maximum length. The sound ends then, even if it has not faded yet.</param>
    public static float[] Ring(Partial[] body, Layer layer, Call call, double seconds, SoundChance chance)
    {
        double decay = layer.Decay * call.Long;
        double all = body.Sum(partial => partial.Level);
        int length = (int)(Math.Min(decay * body.Max(partial => partial.Share), seconds) * Strip.Rate) + 1;
        double[] sum = ArrayPool<double>.Shared.Rent(length + Lanes);
        sum.AsSpan().Clear();
        foreach (Partial partial in body)
        {
            double frequency = call.Frequency * call.Pitch * partial.Ratio;
            double luck = 0.3 * chance.Next();
            if (partial.Ratio == 1)
                luck = 0;
            if (frequency > Highest)
                continue;
            double blur = 2 * frequency * layer.Soft;
            double fading = decay * partial.Share * Strip.Rate;
            double level = partial.Level / all * (1 + luck) / (1 + blur * blur);
            // A tone has lost 60 dB after `fading` samples. If the whole sound is longer, the tone continues for a moment, so that nobody
            // hears it end.
            Add(sum, Math.Min(length, (int)(fading * 1.15)), frequency, level, PortableMath.Pow(10, -3 / fading), layer.Bend, call.Long);
        }
        float[] samples = new float[length];
        for (int i = 0; i < length; i++)
            samples[i] = (float)sum[i];
        ArrayPool<double>.Shared.Return(sum);
        Soften(samples, Math.Max(layer.Soft, 0.0003));
        return samples;
    }

    /// <summary>
    /// Adds one sine wave. Calculates <see cref="Lanes"/> samples at once. For the next ones, each pair of cosine and sine is rotated by
    /// the angle that the wave covers in <see cref="Lanes"/> samples.
    /// </summary>
    private static void Add(double[] sum, int length, double frequency, double level, double fade, Curve? bend, double stretch)
    {
        int same = bend is { Moves: true } ? Step : Math.Max(length, 1);
        double startCos = level;
        double startSin = 0;
        Span<double> cosines = stackalloc double[Lanes];
        Span<double> sines = stackalloc double[Lanes];
        for (int from = 0; from < length; from += same)
        {
            Rotation turn = new(frequency * (bend?.At(from / (stretch * Strip.Rate)) ?? 1), 1, fade);
            for (int lane = 0; lane < Lanes; lane++, turn.Advance())
                (cosines[lane], sines[lane]) = (startCos * turn.Cos - startSin * turn.Sin, startCos * turn.Sin + startSin * turn.Cos);
            Vector256<double> cos = Vector256.Create<double>(cosines);
            Vector256<double> sin = Vector256.Create<double>(sines);
            for (int i = from; i < Math.Min(from + same, length); i += Lanes)
            {
                (Vector256.Create<double>(sum.AsSpan(i)) + sin).CopyTo(sum.AsSpan(i));
                (cos, sin) = (cos * turn.Cos - sin * turn.Sin, cos * turn.Sin + sin * turn.Cos);
            }
            (startCos, startSin) = (cos[0], sin[0]);
        }
    }

    /// <summary>Fades in the start, as with a soft mallet, and fades out the end.</summary>
    private static void Soften(Span<float> samples, double touch)
    {
        int start = Math.Min(samples.Length, (int)(touch * Strip.Rate) + 1);
        int end = Math.Min(samples.Length, Strip.Rate / 50);
        for (int i = 0; i < start; i++)
            samples[i] *= (float)(0.5 - 0.5 * PortableMath.Cos(Math.PI * i / start));
        for (int i = 0; i < end; i++)
            samples[^(i + 1)] *= (float)i / end;
    }
}
