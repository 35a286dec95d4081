namespace RuneClash.ContentTool.Sounds;

/// <param name="Share">Of the room beside the sound itself.</param>
/// <param name="Seconds">Until it has faded by 60 dB.</param>
internal sealed record Echo(double Share, double Seconds);

/// <summary>One sound of the game, as its text describes it.</summary>
internal abstract class Sound
{
    /// <summary>Path below "sound/".</summary>
    public required string Name { get; init; }

    /// <summary>Of the loudest fifth of a second; of music that goes round, of the whole.</summary>
    public required double Loud { get; init; }

    public required Echo Room { get; init; }

    /// <summary>Changes exactly when the sound does.</summary>
    public required string Digest { get; init; }

    public virtual int Variants => 1;

    /// <summary>Its files below "sound/", without extension, one for each variant.</summary>
    public IEnumerable<(string Name, int Variant)> Files =>
        Enumerable.Range(0, Variants).Select(variant => (Variants > 1 ? $"{Name}~{variant + 1}" : Name, variant));

    public abstract bool IsLoop { get; }
}

/// <summary>Layers on top of each other.</summary>
internal sealed class LayeredSound(int variants) : Sound
{
    public required Layer[] Layers { get; init; }

    public required double Pitch { get; init; }

    public required double Long { get; init; }

    /// <summary>Variants lie evenly within ± so many semitones.</summary>
    public required double Vary { get; init; }

    /// <summary>Seconds; 0 = it sounds once.</summary>
    public required double Loop { get; init; }

    public override int Variants => variants;

    public override bool IsLoop => Loop > 0;
}
