namespace RuneClash.ContentTool.Sounds;

/// <summary>What a layer sounds with.</summary>
internal abstract record Source;

/// <summary>All layers of a voice.</summary>
internal sealed record VoiceSource(Voice Voice) : Source;

/// <summary>Something struck or plucked, which rings on by itself.</summary>
internal sealed record StruckSource(Partial[] Body) : Source;

/// <summary>A steady tone, by the levels of its overtones.</summary>
internal sealed record WaveSource(double[] Overtones) : Source;

internal sealed record NoiseSource(bool IsPink) : Source;

/// <summary>Single clicks, so many a second.</summary>
internal sealed record CrackleSource(double Clicks) : Source;

/// <summary>One tone of a ringing thing.</summary>
/// <param name="Ratio">To the thing's own frequency.</param>
/// <param name="Share">Of the thing's decay.</param>
internal readonly record struct Partial(double Ratio, double Level, double Share);

/// <param name="FollowsNote">A written note's length is the hold.</param>
internal sealed record Envelope(double Rise, double Hold, double Fade, bool FollowsNote)
{
    public static readonly Envelope Usual = new(0.002, 0, 0.2, false);
}

/// <param name="Rate">Hertz.</param>
internal sealed record Swing(double Rate, double Depth);

/// <summary>The same layer again and again: rattles, rolls, runs, rubble.</summary>
internal sealed class Repeat
{
    public int Count { get; init; }

    /// <summary>Semitones of each one.</summary>
    public double[]? Steps { get; init; }

    public double Every { get; init; }

    /// <summary>Factor on the time to the next one.</summary>
    public double Faster { get; init; }

    public double Gain { get; init; }

    public double Pitch { get; init; }

    /// <summary>Semitones by chance.</summary>
    public double Spread { get; init; }

    /// <summary>Share of the time between two that each one may stray.</summary>
    public double Loose { get; init; }
}

/// <summary>Several layers that are used by name.</summary>
internal sealed class Voice(string name)
{
    public string Name => name;

    public Layer[] Layers { get; set; } = [];
}

internal sealed class Layer
{
    public required Source Source { get; init; }

    /// <summary>Seconds after the start of the whole.</summary>
    public double At { get; init; }

    public double Gain { get; init; }

    /// <summary>Without one it takes the caller's.</summary>
    public double? Frequency { get; init; }

    public double Pitch { get; init; } = 1;

    public double Long { get; init; } = 1;

    public double Decay { get; init; }

    /// <summary>Seconds that the mallet touches: a soft one wakes no high tones.</summary>
    public double Soft { get; init; }

    public Envelope? Envelope { get; init; }

    public Curve? Bend { get; init; }

    public Curve? High { get; init; }

    public Curve? Low { get; init; }

    public Curve? Band { get; init; }

    public double BandWidth { get; init; }

    public double Drive { get; init; }

    /// <summary>Of the pitch, in semitones.</summary>
    public Swing? Wobble { get; init; }

    /// <summary>Of the level.</summary>
    public Swing? Beat { get; init; }

    public Repeat? Repeat { get; init; }
}
