namespace RuneClash.ContentTool.Sounds;

/// <summary>A recording with one channel, to which sounds are added. It grows when needed.</summary>
/// <param name="likely">The expected length in samples.</param>
internal sealed class Strip(int likely = Strip.Rate / 4)
{
    public const int Rate = 44100;

    private float[] samples = new float[likely];
    private int length;

    public void Add(ReadOnlySpan<float> sound, double seconds, double gain)
    {
        int start = Math.Max(0, (int)Math.Round(seconds * Rate));
        int end = start + sound.Length;
        if (end > samples.Length)
            Array.Resize(ref samples, Math.Max(end, samples.Length * 2));
        length = Math.Max(length, end);
        float level = (float)Pitch.Decibels(gain);
        Span<float> here = samples.AsSpan(start, sound.Length);
        for (int i = 0; i < here.Length; i++)
            here[i] += sound[i] * level;
    }

    public void Clear()
    {
        samples.AsSpan(0, length).Clear();
        length = 0;
    }

    public ReadOnlySpan<float> Samples => samples.AsSpan(0, length);

    /// <summary>A copy of the recording, for sounds that are no loops.</summary>
    /// <param name="tail">Seconds of silence at the end.</param>
    public float[] Once(double tail)
    {
        float[] whole = new float[length + (int)(tail * Rate)];
        Samples.CopyTo(whole);
        return whole;
    }

    /// <summary>The recording as a loop of <paramref name="count"/> samples. What sounds beyond the end continues at the start.</summary>
    public float[] Loop(int count)
    {
        float[] loop = new float[count];
        AddTo(loop, 1);
        return loop;
    }

    /// <summary>
    /// Adds the recording to <paramref name="loop"/>. If the recording is longer, the rest is added from the start of the loop again.
    /// </summary>
    public void AddTo(float[] loop, float level)
    {
        for (int from = 0; from < length; from += loop.Length)
        {
            ReadOnlySpan<float> turn = samples.AsSpan(from, Math.Min(loop.Length, length - from));
            for (int i = 0; i < turn.Length; i++)
                loop[i] += turn[i] * level;
        }
    }
}
