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

/// <summary>How the level of a layer changes: the seconds in which it rises, stays and fades.</summary>
/// <param name="FollowsNote">Whether the length of a written note replaces <c>Hold</c>.</param>
internal sealed record Envelope(double Rise, double Hold, double Fade, bool FollowsNote)
{
    public static readonly Envelope Usual = new(0.002, 0, 0.2, false);
}

/// <summary>A regular change of the pitch or the level.</summary>
/// <param name="Rate">In hertz.</param>
internal sealed record Swing(double Rate, double Depth);

/// <summary>Plays a layer several times, for rattles, rolls, runs and rubble.</summary>
internal sealed class Repeat
{
    public int Count { get; init; }

    /// <summary>The pitch of each repetition in semitones. null if <see cref="Pitch"/> changes it.</summary>
    public double[]? Steps { get; init; }

    public double Every { get; init; }

    /// <summary>Factor on the time between two repetitions, applied again after each one.</summary>
    public double Faster { get; init; }

    /// <summary>The change of the level from one repetition to the next, in dB.</summary>
    public double Gain { get; init; }

    /// <summary>Factor on the pitch from one repetition to the next.</summary>
    public double Pitch { get; init; }

    /// <summary>Largest random change of pitch, in semitones.</summary>
    public double Spread { get; init; }

    /// <summary>
    /// By how much repetitions start too early or too late at random, except for the first one. At 1, this is up to half of the time
    /// between two repetitions.
    /// </summary>
    public double Loose { get; init; }
}

/// <summary>Layers with a name, which other sounds can play.</summary>
internal sealed class Voice(string name)
{
    public string Name => name;

    public Layer[] Layers { get; set; } = [];
}

/// <summary>A part of a sound or voice: a source, and the filters and changes that are applied to it.</summary>
internal sealed class Layer
{
    public required Source Source { get; init; }

    /// <summary>In seconds after the start of the sound or voice.</summary>
    public double At { get; init; }

    public double Gain { get; init; }

    /// <summary>In hertz. null if the layer gets the frequency of the <see cref="Call"/> that plays it.</summary>
    public double? Frequency { get; init; }

    public double Pitch { get; init; } = 1;

    /// <summary>Factor on times such as the decay, but not on <see cref="At"/>, <see cref="Soft"/> and <see cref="Repeat"/>.</summary>
    public double Long { get; init; } = 1;

    /// <summary>The seconds in which a struck body fades by 60 dB.</summary>
    public double Decay { get; init; }

    /// <summary>The seconds for which the mallet touches the body. The longer, the quieter are the high tones.</summary>
    public double Soft { get; init; }

    public Envelope? Envelope { get; init; }

    /// <summary>Factor on the frequency, which can change during the sound.</summary>
    public Curve? Bend { get; init; }

    /// <summary>The frequency of the high-pass filter in hertz. null for no filter.</summary>
    public Curve? High { get; init; }

    /// <summary>The frequency of the low-pass filter in hertz. null for no filter.</summary>
    public Curve? Low { get; init; }

    /// <summary>The frequency of the band-pass filter in hertz. null for no filter.</summary>
    public Curve? Band { get; init; }

    /// <summary>The Q factor of the band-pass filter. The higher it is, the narrower is the band.</summary>
    public double BandWidth { get; init; }

    /// <summary>The strength of the distortion. 0 for none.</summary>
    public double Drive { get; init; }

    /// <summary>Changes the pitch. The depth is in semitones.</summary>
    public Swing? Wobble { get; init; }

    /// <summary>Changes the level. The depth is the share of the level that is lost at the lowest point.</summary>
    public Swing? Beat { get; init; }

    public Repeat? Repeat { get; init; }
}
