using System;

namespace RuneClash.ContentTool.Sounds;

/// <summary>Loudness as the ear weighs it (ITU-R BS.1770).</summary>
internal static class Loudness
{
    /// <summary>In dB, of the loudest stretch of so many seconds.</summary>
    public static double OfLoudest(ReadOnlySpan<float[]> sides, double seconds)
    {
        int window = (int)(seconds * Strip.Rate);
        float[] power = Power(sides);
        double sum = 0, most = 0;
        for (int i = 0; i < power.Length; i++)
        {
            sum += power[i];
            if (i >= window)
                sum -= power[i - window];
            most = Math.Max(most, sum);
        }
        return ToDecibels(most / window, sides.Length);
    }

    /// <summary>In dB, of the whole.</summary>
    public static double OfWhole(ReadOnlySpan<float[]> sides)
    {
        double sum = 0;
        foreach (float sample in Power(sides))
            sum += sample;
        return ToDecibels(sum / sides[0].Length, sides.Length);
    }

    /// <summary>One side alone is heard from both loudspeakers.</summary>
    private static double ToDecibels(double power, int sides) => -0.691 + 10 * PortableMath.Log2((sides == 1 ? 2 : 1) * power + 1e-12) / PortableMath.Log2(10);

    private static float[] Power(ReadOnlySpan<float[]> sides)
    {
        float[] power = new float[sides[0].Length];
        foreach (float[] side in sides)
        {
            Biquad head = Biquad.Shelf(1681.974, 1.58486, 0.70718), rumble = Biquad.HighPass(38.135, 0.50033);
            for (int i = 0; i < side.Length; i++)
            {
                double heard = rumble.Next(head.Next(side[i]));
                power[i] += (float)(heard * heard);
            }
        }
        return power;
    }

    /// <summary>Filter of the second order.</summary>
    private struct Biquad
    {
        private double in0, in1, in2, out1, out2, first, second;

        /// <summary>The head before the ear lifts what lies above.</summary>
        public static Biquad Shelf(double hertz, double gain, double width)
        {
            double k = PortableMath.Tan(Math.PI * hertz / Strip.Rate), middle = PortableMath.Pow(gain, 0.49967), norm = 1 / (1 + k / width + k * k);
            return new Biquad
            {
                in0 = (gain + middle * k / width + k * k) * norm,
                in1 = 2 * (k * k - gain) * norm,
                in2 = (gain - middle * k / width + k * k) * norm,
                out1 = 2 * (k * k - 1) * norm,
                out2 = (1 - k / width + k * k) * norm,
            };
        }

        public static Biquad HighPass(double hertz, double width)
        {
            double k = PortableMath.Tan(Math.PI * hertz / Strip.Rate), norm = 1 / (1 + k / width + k * k);
            return new Biquad { in0 = 1, in1 = -2, in2 = 1, out1 = 2 * (k * k - 1) * norm, out2 = (1 - k / width + k * k) * norm };
        }

        public double Next(double x)
        {
            double y = in0 * x + first;
            first = in1 * x - out1 * y + second;
            second = in2 * x - out2 * y;
            return y;
        }
    }
}
