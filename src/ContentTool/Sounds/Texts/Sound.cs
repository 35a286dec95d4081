namespace RuneClash.ContentTool.Sounds;

/// <summary>The echo of the room in which a sound is heard.</summary>
/// <param name="Share">The level of the echo, relative to the sound itself.</param>
/// <param name="Seconds">The time in which the echo fades by 60 dB.</param>
internal sealed record Echo(double Share, double Seconds);

/// <summary>One sound of the game, as its text describes it.</summary>
internal abstract class Sound
{
    /// <summary>Path below "sound/".</summary>
    public required string Name { get; init; }

    /// <summary>The wanted loudness in dB: that of the loudest 0.2 seconds, or of the whole sound if it is music in a loop.</summary>
    public required double Loud { get; init; }

    public required Echo Room { get; init; }

    /// <summary>Hash of the texts that the sound is made from. Empty if a fault was found before.</summary>
    public required string Digest { get; init; }

    public virtual int Variants => 1;

    /// <summary>The files of all variants, below "sound/" and without extension.</summary>
    public IEnumerable<(string Name, int Variant)> Files =>
        Enumerable.Range(0, Variants).Select(variant => (Variants > 1 ? $"{Name}~{variant + 1}" : Name, variant));

    public abstract bool IsLoop { get; }
}

/// <summary>A sound that consists of layers.</summary>
internal sealed class LayeredSound(int variants) : Sound
{
    public required Layer[] Layers { get; init; }

    public required double Pitch { get; init; }

    public required double Long { get; init; }

    /// <summary>The variants have evenly spread pitches, from this number of semitones below to as many above.</summary>
    public required double Vary { get; init; }

    /// <summary>The length of the loop in seconds. 0 if the sound is no loop.</summary>
    public required double Loop { get; init; }

    public override int Variants => variants;

    public override bool IsLoop => Loop > 0;
}
