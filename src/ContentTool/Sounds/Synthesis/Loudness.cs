namespace RuneClash.ContentTool.Sounds;

/// <summary>Loudness as people hear it (ITU-R BS.1770).</summary>
internal static class Loudness
{
    /// <summary>
    /// The loudness in dB of the loudest part that lasts <paramref name="seconds"/>. A shorter sound counts as if silence followed it.
    /// </summary>
    /// <param name="right">Empty if there is only one channel, which then comes from both loudspeakers.</param>
    public static double OfLoudest(ReadOnlySpan<float> left, ReadOnlySpan<float> right, double seconds)
    {
        double[] window = new double[(int)(seconds * Strip.Rate)];
        Ear one = new();
        Ear other = new();
        double sum = 0;
        double most = 0;
        for (int i = 0, place = 0; i < left.Length; i++, place = place + 1 < window.Length ? place + 1 : 0)
        {
            double power = one.Hear(left[i]);
            power += right.IsEmpty ? power : other.Hear(right[i]);
            sum += power - window[place];
            window[place] = power;
            most = Math.Max(most, sum);
        }
        return ToDecibels(most / window.Length);
    }

    /// <summary>The loudness in dB of the whole sound.</summary>
    public static double OfWhole(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        Ear one = new();
        Ear other = new();
        double sum = 0;
        for (int i = 0; i < left.Length; i++)
        {
            double power = one.Hear(left[i]);
            sum += power + (right.IsEmpty ? power : other.Hear(right[i]));
        }
        return ToDecibels(sum / left.Length);
    }

    private static double ToDecibels(double power) => -0.691 + 10 * PortableMath.Log2(power + 1e-12) / PortableMath.Log2(10);

    /// <summary>The two filters of the standard: the head makes high tones louder, and low tones count less.</summary>
    private struct Ear()
    {
        private Biquad head = Biquad.Shelf(1681.974, 1.58486, 0.70718);
        private Biquad rumble = Biquad.HighPass(38.135, 0.50033);

        public double Hear(float sample)
        {
            double heard = rumble.Next(head.Next(sample));
            return heard * heard;
        }
    }

    /// <summary>Filter of the second order.</summary>
    private struct Biquad
    {
        private double in0;
        private double in1;
        private double in2;
        private double out1;
        private double out2;
        private double first;
        private double second;

        public static Biquad Shelf(double hertz, double gain, double width)
        {
            double k = PortableMath.Tan(Math.PI * hertz / Strip.Rate);
            double middle = PortableMath.Pow(gain, 0.49967);
            double norm = 1 / (1 + k / width + k * k);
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
            double k = PortableMath.Tan(Math.PI * hertz / Strip.Rate);
            double norm = 1 / (1 + k / width + k * k);
            return new Biquad
            {
                in0 = 1,
                in1 = -2,
                in2 = 1,
                out1 = 2 * (k * k - 1) * norm,
                out2 = (1 - k / width + k * k) * norm,
            };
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
