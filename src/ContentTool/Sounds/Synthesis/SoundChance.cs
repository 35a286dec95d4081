namespace RuneClash.ContentTool.Sounds;

/// <summary>Chance that hangs on a name alone: the same text gives the same sound.</summary>
internal sealed class SoundChance
{
    private uint state = 2166136261;

    public SoundChance(string name)
    {
        foreach (char letter in name)
            state = (state ^ letter) * 16777619;
        if (state == 0)
            state = 1;
        // Names that differ in one letter begin alike.
        for (int i = 0; i < 4; i++)
            Next();
    }

    /// <summary>−1 to 1.</summary>
    public double Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state * (2.0 / uint.MaxValue) - 1;
    }
}
