using Gantry;

namespace RuneClash.ContentTool.Sounds;

/// <summary>The parts of sounds that have names: struck bodies, waves and voices.</summary>
internal sealed class Shelf
{
    private readonly Dictionary<string, DocNode> texts = [];

    public Dictionary<string, Partial[]> Bodies { get; } = [];

    public Dictionary<string, double[]> Waves { get; } = [];

    public Dictionary<string, Voice> Voices { get; } = [];

    /// <summary>The text that defines a body, wave or voice. null if there is none with this name.</summary>
    /// <param name="key">
    /// The member in which sounds use the name: <c>modes</c> for a body, <c>wave</c> for a wave, <c>voice</c> for a voice.
    /// </param>
    public DocNode? TextOf(string key, string name) => texts.GetValueOrDefault($"{key} {name}");

    public void AddBodies(Fields file) => Add(file, "bodies", "modes", Bodies, (_, text, place) => ReadBody(text, place));

    public void AddWaves(Fields file) => Add(file, "waves", "wave", Waves, (_, text, place) => ReadWave(text, place));

    /// <summary>Adds the names of voices. Their layers are read later, when all names are known.</summary>
    public void AddVoices(Fields file) => Add(file, "voices", "voice", Voices, (name, _, _) => new Voice(name));

    public static Partial[] ReadBody(DocNode text, TextPlace place)
    {
        if (!text.IsList)
            place.Report(text, "must be a list of [ratio, level, share]");
        return
        [
            .. text
                .Items.Select(item => place.Numbers(item, fewest: 3, most: 3, least: 0, highest: 100))
                .Where(numbers => numbers.Length > 0)
                .Select(numbers => new Partial(numbers[0], numbers[1], numbers[2])),
        ];
    }

    public static double[] ReadWave(DocNode text, TextPlace place) => place.Numbers(text, 1, int.MaxValue);

    private void Add<T>(Fields file, string member, string key, Dictionary<string, T> all, Func<string, DocNode, TextPlace, T> read)
    {
        foreach ((string name, DocNode text) in file.Members(member))
        {
            TextPlace place = file.Place with { Owner = name };
            if (all.TryAdd(name, read(name, text, place)))
                texts.Add($"{key} {name}", text);
            else
                place.Report(text, name, "appears twice");
        }
    }
}
