namespace RuneClash.ContentTool.Sounds;

/// <summary>A chord with a name such as "C", "Dm", "G7", "Csus4" or "Gm/Bb".</summary>
internal sealed class Chord
{
    private const int Octave = 12;

    /// <summary>The tones of a chord in semitones above its root, by the part of its name after the root.</summary>
    private static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m6"] = [0, 3, 7, 9],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["add9"] = [0, 2, 4, 7],
        ["sus4"] = [0, 5, 7],
        ["dim"] = [0, 3, 6],
    };

    /// <summary>The tones of the chord in semitones above C, without their octaves.</summary>
    private readonly int[] tones;
    private readonly int bass;

    private Chord(int[] tones, int bass) => (this.tones, this.bass) = (tones, bass);

    public static Chord? Read(string name)
    {
        string[] halves = name.Split('/');
        int cut = halves[0].Length > 1 && halves[0][1] is '#' or 'b' ? 2 : Math.Min(1, halves[0].Length);
        if (halves.Length > 2 || !TryReadTone(halves[0][..cut], out int root) || !Kinds.TryGetValue(halves[0][cut..], out int[]? steps))
            return null;
        int bass = root;
        if (halves.Length == 2 && !TryReadTone(halves[1], out bass))
            return null;
        return new Chord([.. steps.Select(step => (root + step) % Octave)], bass);
    }

    /// <summary>
    /// Finds one tone of the chord, at or above the key <paramref name="from"/>. Keys are numbered as in <see cref="Pitch"/>.
    /// <paramref name="which"/> is 0 for the bass, and 1, 2, 3 … for the tones of the chord upwards.
    /// </summary>
    public int Figure(int which, int from)
    {
        int key = from;
        if (which == 0)
        {
            while (key % Octave != bass)
                key++;
            return key;
        }
        while (!tones.Contains(key % Octave) || --which > 0)
            key++;
        return key;
    }

    private static bool TryReadTone(string name, out int tone)
    {
        // Names of chords begin with a capital letter.
        bool isOne = Pitch.TryRead(name.ToLowerInvariant() + "1", out int key) && char.IsAsciiLetterUpper(name[0]);
        tone = key % Octave;
        return isOne;
    }
}
