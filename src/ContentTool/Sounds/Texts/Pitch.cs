using System.Globalization;

namespace RuneClash.ContentTool.Sounds;

/// <summary>Notes by their names ("c4", "f#3", "bb5") and by keys. Key 60 is c4, and each key is one semitone.</summary>
internal static class Pitch
{
    public const double A4 = 440;

    public const int KeyOfA4 = 69;

    private const string Letters = "c d ef g a b";

    public static bool TryRead(string name, out int key)
    {
        key = 0;
        int letter = name.Length < 2 || name[0] == ' ' ? -1 : Letters.IndexOf(name[0]);
        int at = 1;
        if (letter < 0)
            return false;
        for (; at < name.Length && name[at] is '#' or 'b'; at++)
            letter += name[at] == '#' ? 1 : -1;
        if (!int.TryParse(name.AsSpan(at), NumberStyles.None, CultureInfo.InvariantCulture, out int octave) || octave > 9)
            return false;
        key = letter + 12 * (octave + 1);
        return true;
    }

    public static double ToHertz(int key) => A4 * Semitones(key - KeyOfA4);

    /// <summary>The factor on a frequency for this number of semitones.</summary>
    public static double Semitones(double count) => PortableMath.Exp2(count / 12);

    /// <summary>The factor on samples for this number of decibels.</summary>
    public static double Decibels(double level) => PortableMath.Pow(10, level / 20);
}
