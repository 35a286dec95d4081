namespace Gantry;

/// <summary>A sound. It may have several variants, of which a different one is played each time.</summary>
public sealed class SoundClip : Asset
{
    private readonly List<Samples> variants = [];
    private int last = -1;

    internal SoundClip(Samples first) => Add(first);

    /// <summary>Length of the longest variant in seconds. It is known without a sound card, too.</summary>
    public float Length { get; private set; }

    internal void Add(Samples variant)
    {
        variants.Add(variant);
        Length = float.Max(Length, variant.Length);
    }

    /// <summary>Returns the variant for the next play. If there are several, it is never the same one twice in a row.</summary>
    internal Samples Next()
    {
        if (variants.Count == 1)
            return variants[0];
        last = last < 0 ? Chance.Below(variants.Count) : (last + 1 + Chance.Below(variants.Count - 1)) % variants.Count;
        return variants[last];
    }
}
