namespace Gantry;

/// <summary>A sound, perhaps in several variants of which each play takes another.</summary>
public sealed class SoundClip : Asset
{
    private readonly List<Samples> variants = [];
    private int last = -1;

    internal SoundClip(Samples first) => Add(first);

    /// <summary>Seconds of the longest variant; known without a sound card.</summary>
    public float Length { get; private set; }

    internal void Add(Samples variant)
    {
        variants.Add(variant);
        Length = float.Max(Length, variant.Length);
    }

    /// <summary>Never the same one twice in a row.</summary>
    internal Samples Next()
    {
        if (variants.Count > 1)
            last = last < 0 ? Chance.Below(variants.Count) : (last + 1 + Chance.Below(variants.Count - 1)) % variants.Count;
        return variants[last < 0 ? 0 : last];
    }
}
