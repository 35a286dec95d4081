namespace RuneClash.ContentTool.Sounds;

/// <param name="Start">In beats from the start of the tune.</param>
/// <param name="Length">In beats.</param>
/// <param name="Gain">The accent in dB. The text of a tune has "&gt;" before a louder note and "&lt;" before a softer one.</param>
internal readonly record struct Note(double Start, double Length, int Key, double Gain);

/// <param name="Gain">The loudness in dB, relative to the other tracks.</param>
/// <param name="Pan">From −1 (left) to 1 (right).</param>
/// <param name="Loose">The seconds by which notes can come too early or too late.</param>
internal sealed record TuneTrack(string Name, Voice Voice, double Gain, double Pan, double Loose, Note[] Notes);

/// <summary>Music: tracks of notes.</summary>
internal sealed class Tune(bool loops) : Sound
{
    public required double Tempo { get; init; }

    public required double BeatsPerBar { get; init; }

    /// <summary>In beats.</summary>
    public required double Length { get; init; }

    public required TuneTrack[] Tracks { get; init; }

    public double SecondsPerBeat => 60 / Tempo;

    public override bool IsLoop => loops;
}
