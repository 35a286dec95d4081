using System.Globalization;
using Gantry;
using RuneClash.ContentTool.Checks;

namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// Reads values and reports what is wrong with them. A wrong value doesn't stop it, so that one run can report several faults.
/// </summary>
/// <param name="Owner">What is read, for example a sound and the layer in it. Reports contain it.</param>
/// <param name="Color">
/// The colour of the units or cards for which the sound is, such as "red". It replaces "{color}" in texts. "" if the sound is for all
/// colours.
/// </param>
/// <param name="Size">
/// The size of the units for which the sound is, such as "large". It replaces "{size}" in texts. "" if the sound is for all sizes.
/// </param>
internal sealed record TextPlace(string File, string Owner, string Color, string Size, ISet<Finding> Findings)
{
    /// <summary>The largest value for a time in a sound text, in seconds. Without a limit, a typing error could fill the memory.</summary>
    public const double Longest = 60;

    public void Report(DocNode node, string message) => Report(node, node.IsText ? node.Text : node.ToString(), message);

    public void Report(DocNode node, string value, string message) => Findings.Add(new Finding(File, node.Line, Owner, value, message));

    public string Fill(string text) =>
        text.Replace("{color}", Color, StringComparison.Ordinal).Replace("{size}", Size, StringComparison.Ordinal);

    public string Text(DocNode node)
    {
        if (!node.IsText)
            Report(node, "must be a text");
        return Fill(node.Text);
    }

    public double Number(DocNode node, double usual, double least = double.MinValue, double most = double.MaxValue)
    {
        if (!node.IsNumber)
        {
            Report(node, "must be a number");
            return usual;
        }
        double number = double.Parse(node.Text, CultureInfo.InvariantCulture);
        if (number >= least && number <= most)
            return number;
        Report(node, number < least ? Invariant($"must be at least {least}") : Invariant($"must be at most {most}"));
        return usual;
    }

    /// <summary>Reads a list that must have <paramref name="fewest"/> to <paramref name="most"/> numbers.</summary>
    public double[] Numbers(DocNode node, int fewest, int most, double least = double.MinValue, double highest = double.MaxValue)
    {
        if (node.IsList && node.Items.Count >= fewest && node.Items.Count <= most)
            return [.. node.Items.Select(item => Number(item, Math.Max(least, 0), least, highest))];
        string count = fewest == most ? $"{fewest}" : $"{fewest} to {most}";
        Report(node, most == int.MaxValue ? "must be a list of numbers" : $"must be a list of {count} numbers");
        return [];
    }

    /// <summary>A frequency in hertz, written as a number or as the name of a note.</summary>
    public double Frequency(DocNode node) => node.IsNumber ? Number(node, Pitch.A4, 10, 20000) : Pitch.ToHertz(Key(node));

    public int Key(DocNode node)
    {
        if (Pitch.TryRead(Text(node), out int key))
            return key;
        Report(node, "is no note; notes are called c4, f#3, bb5");
        return Pitch.KeyOfA4;
    }

    public Curve Curve(DocNode node)
    {
        if (!node.IsList)
            return new Curve([(0, Number(node, 1, 1e-6))]);
        List<(double Time, double Value)> keys = [];
        foreach (DocNode item in node.Items)
        {
            if (Numbers(item, 2, 2) is not [double time, double value])
                continue;
            if (time < 0 || time > Longest || keys.Count > 0 && time <= keys[^1].Time)
                Report(item, "the seconds of a curve must rise");
            else if (value <= 0)
                Report(item, "the values of a curve must be above 0");
            else
                keys.Add((time, value));
        }
        if (node.Items.Count == 0)
            Report(node, "a curve needs at least one key");
        return new Curve(keys.Count > 0 ? [.. keys] : [(0, 1)]);
    }

    /// <summary>
    /// The value in <paramref name="known"/> whose name the node contains. Reports a fault and returns null if there is none.
    /// </summary>
    public T? Named<T>(DocNode name, IReadOnlyDictionary<string, T> known, string what)
        where T : class
    {
        string wanted = Text(name);
        if (known.TryGetValue(wanted, out T? found))
            return found;
        Report(name, wanted, $"no {what} has this name" + Nearest.Hint(wanted, known.Keys));
        return null;
    }

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);
}
