using System.Globalization;
using Gantry;
using RuneClash.ContentTool.Checks;

namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// Reads single values and tells what is wrong with them. The usual value then stands in, so that one run finds every fault.
/// </summary>
/// <param name="Owner">The sound or voice, and the layer in it.</param>
/// <param name="Color">What "{color}" stands for in this reading.</param>
/// <param name="Size">What "{size}" stands for in this reading.</param>
internal sealed record TextPlace(string File, string Owner, string Color, string Size, ISet<Finding> Findings)
{
    /// <summary>No sound is longer: a slip of the pen must not fill the memory.</summary>
    public const double Longest = 60;

    public void Tell(DocNode node, string message) => Tell(node, node.IsText ? node.Text : node.ToString(), message);

    public void Tell(DocNode node, string value, string message) => Findings.Add(new Finding(File, node.Line, Owner, value, message));

    public string Fill(string text) =>
        text.Replace("{color}", Color, StringComparison.Ordinal).Replace("{size}", Size, StringComparison.Ordinal);

    public string Text(DocNode node)
    {
        if (!node.IsText)
            Tell(node, "must be a text");
        return Fill(node.Text);
    }

    public double Number(DocNode node, double usual, double least = double.MinValue, double most = double.MaxValue)
    {
        if (!node.IsNumber)
        {
            Tell(node, "must be a number");
            return usual;
        }
        double number = double.Parse(node.Text, CultureInfo.InvariantCulture);
        if (number >= least && number <= most)
            return number;
        Tell(node, number < least ? Invariant($"must be at least {least}") : Invariant($"must be at most {most}"));
        return usual;
    }

    /// <summary>A list of so many numbers.</summary>
    public double[] Numbers(DocNode node, int fewest, int most, double least = double.MinValue, double highest = double.MaxValue)
    {
        if (node.IsList && node.Items.Count >= fewest && node.Items.Count <= most)
            return [.. node.Items.Select(item => Number(item, Math.Max(least, 0), least, highest))];
        Tell(
            node,
            most == int.MaxValue ? "must be a list of numbers"
                : fewest == most ? $"must be a list of {fewest} numbers"
                : $"must be a list of {fewest} to {most} numbers"
        );
        return [];
    }

    /// <summary>Hertz, or the name of a note.</summary>
    public double Frequency(DocNode node) => node.IsNumber ? Number(node, Pitch.A4, 10, 20000) : Pitch.ToHertz(Key(node));

    public int Key(DocNode node)
    {
        if (Pitch.TryRead(Text(node), out int key))
            return key;
        Tell(node, "is no note; notes are called c4, f#3, bb5");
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
                Tell(item, "the seconds of a curve must rise");
            else if (value <= 0)
                Tell(item, "a curve never reaches 0: it runs evenly in the logarithm");
            else
                keys.Add((time, value));
        }
        if (node.Items.Count == 0)
            Tell(node, "a curve needs at least one key");
        return new Curve(keys.Count > 0 ? [.. keys] : [(0, 1)]);
    }

    /// <summary>What bears the name that is written here.</summary>
    public T? Named<T>(DocNode name, IReadOnlyDictionary<string, T> known, string what)
        where T : class
    {
        string wanted = Text(name);
        if (known.TryGetValue(wanted, out T? found))
            return found;
        Tell(name, wanted, $"no {what} has this name" + Nearest.Hint(wanted, known.Keys));
        return null;
    }

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);
}
