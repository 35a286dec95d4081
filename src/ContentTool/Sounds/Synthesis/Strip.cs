namespace RuneClash.ContentTool.Sounds;

/// <summary>One side of a recording that grows as sounds are laid on it.</summary>
/// <param name="likely">Samples that it will have, more or less.</param>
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

    /// <param name="tail">Seconds of silence after it.</param>
    public float[] Once(double tail)
    {
        float[] whole = new float[length + (int)(tail * Rate)];
        Samples.CopyTo(whole);
        return whole;
    }

    /// <summary>What rings beyond the end goes on at the start.</summary>
    public float[] Loop(int count)
    {
        float[] loop = new float[count];
        AddTo(loop, 1);
        return loop;
    }

    /// <summary>Round and round, when it is longer than the other.</summary>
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
