namespace RuneClash.ContentTool.Sounds;

/// <summary>Random numbers that depend only on a name, so that the same text always gives the same sound.</summary>
internal sealed class SoundChance
{
    private uint state = 2166136261;

    public SoundChance(string name)
    {
        foreach (char letter in name)
            state = (state ^ letter) * 16777619;
        if (state == 0)
            state = 1;
        // The first numbers of similar names are related, so these are skipped.
        for (int i = 0; i < 4; i++)
            Next();
    }

    /// <summary>A number from −1 to 1.</summary>
    public double Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state * (2.0 / uint.MaxValue) - 1;
    }
}
