namespace RuneClash.ContentTool.Sounds;

/// <summary>What produces the sound of a layer.</summary>
internal abstract record Source;

/// <summary>Plays all layers of a voice.</summary>
internal sealed record VoiceSource(Voice Voice) : Source;

/// <summary>Something that is struck or plucked, and fades by itself.</summary>
internal sealed record StruckSource(Partial[] Body) : Source;

/// <summary>A steady tone, described by the levels of its overtones.</summary>
internal sealed record WaveSource(double[] Overtones) : Source;

internal sealed record NoiseSource(bool IsPink) : Source;

/// <summary>Single clicks at random times.</summary>
/// <param name="Clicks">Per second.</param>
internal sealed record CrackleSource(double Clicks) : Source;

/// <summary>One tone of a struck body.</summary>
/// <param name="Ratio">The frequency, as a factor on that of the body.</param>
/// <param name="Share">The time of decay, as a factor on that of the body.</param>
internal readonly record struct Partial(double Ratio, double Level, double Share);

/// <param name="FollowsNote">Whether the length of a written note replaces <c>Hold</c>.</param>
internal sealed record Envelope(double Rise, double Hold, double Fade, bool FollowsNote)
{
    public static readonly Envelope Usual = new(0.002, 0, 0.2, false);
}

/// <param name="Rate">In hertz.</param>
internal sealed record Swing(double Rate, double Depth);

/// <summary>Plays a layer several times, for rattles, rolls, runs and rubble.</summary>
internal sealed class Repeat
{
    public int Count { get; init; }

    /// <summary>The pitch of each repetition in semitones. null if <see cref="Pitch"/> changes it.</summary>
    public double[]? Steps { get; init; }

    public double Every { get; init; }

    /// <summary>Factor on the time to the next repetition.</summary>
    public double Faster { get; init; }

    public double Gain { get; init; }

    public double Pitch { get; init; }

    /// <summary>Largest random change of pitch, in semitones.</summary>
    public double Spread { get; init; }

    /// <summary>
    /// The range in which each repetition moves randomly, as a share of the time between two. 1 = up to half of that time too early or too
    /// late.
    /// </summary>
    public double Loose { get; init; }
}

/// <summary>Layers with a name, which other sounds can play.</summary>
internal sealed class Voice(string name)
{
    public string Name => name;

    public Layer[] Layers { get; set; } = [];
}

internal sealed class Layer
{
    public required Source Source { get; init; }

    /// <summary>In seconds after the start of the sound or voice.</summary>
    public double At { get; init; }

    public double Gain { get; init; }

    /// <summary>In hertz. null if the layer gets the frequency of the sound or voice that plays it.</summary>
    public double? Frequency { get; init; }

    public double Pitch { get; init; } = 1;

    public double Long { get; init; } = 1;

    public double Decay { get; init; }

    /// <summary>The seconds for which the mallet touches the body. The longer, the fewer high tones there are.</summary>
    public double Soft { get; init; }

    public Envelope? Envelope { get; init; }

    public Curve? Bend { get; init; }

    public Curve? High { get; init; }

    public Curve? Low { get; init; }

    public Curve? Band { get; init; }

    public double BandWidth { get; init; }

    public double Drive { get; init; }

    /// <summary>Changes the pitch. The depth is in semitones.</summary>
    public Swing? Wobble { get; init; }

    /// <summary>Changes the level.</summary>
    public Swing? Beat { get; init; }

    public Repeat? Repeat { get; init; }
}
