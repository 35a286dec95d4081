namespace RuneClash.ContentTool.Sounds;

/// <summary>The times in which a layer of a sound rises, keeps its level and fades, in samples.</summary>
internal readonly struct EnvelopeShape
{
    /// <summary>
    /// The last part of a fade, as a share of the whole fade. Without this part a sound would stop at −60 dB, which listeners could hear.
    /// So the level goes down to 0 there.
    /// </summary>
    private const double Last = 0.1;

    private readonly double rise;
    private readonly double hold;
    private readonly double fade;

    public EnvelopeShape(Envelope envelope, Call call)
    {
        double? written = envelope.FollowsNote ? call.Hold : null;
        double stretch = (written == null ? call.Long : 1) * Strip.Rate;
        rise = envelope.Rise * stretch;
        fade = envelope.Fade * stretch;
        hold = written * Strip.Rate ?? envelope.Hold * stretch;
    }

    public double Seconds => (rise + hold + fade) / Strip.Rate;

    public void Apply(Span<float> samples)
    {
        for (int i = 0; i < rise && i < samples.Length; i++)
            samples[i] *= (float)(0.5 - 0.5 * PortableMath.Cos(Math.PI * i / rise));
        int start = (int)Math.Ceiling(rise + hold);
        if (start >= samples.Length)
            return;
        if (fade <= 0)
        {
            samples[start..].Clear();
            return;
        }
        double passed = start - rise - hold;
        double level = PortableMath.Pow(10, -3 * passed / fade);
        double step = PortableMath.Pow(10, -3 / fade);
        foreach (ref float sample in samples[start..])
        {
            sample *= (float)(level * Math.Clamp((fade - passed) / (Last * fade), 0, 1));
            level *= step;
            passed++;
        }
    }
}
