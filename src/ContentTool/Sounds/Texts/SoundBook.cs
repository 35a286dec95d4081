using System.IO;
using System.Text.Json;
using Gantry;
using RuneClash.ContentTool.Checks;

namespace RuneClash.ContentTool.Sounds;

/// <summary>Reads all sound texts of a folder. It goes on after a fault, so that one run can report several.</summary>
internal sealed class SoundBook
{
    private const string ColorMark = "{color}";
    private const string SizeMark = "{size}";

    private static readonly string[] Colors = ["white", "blue", "black", "red", "green"];

    /// <summary>
    /// Small units sound five semitones higher, and large ones seven lower. This turns the tones D and A into G and D, so that sounds with
    /// these tones fit the music in all sizes.
    /// </summary>
    private static readonly (string Name, double Pitch, double Long, double Loud)[] Sizes =
    [
        ("small", 1.3348, 0.75, -3),
        ("normal", 1, 1, 0),
        ("large", 0.6674, 1.35, 3),
    ];

    private readonly Shelf shelf = new();
    private readonly LayerReader layers;
    private readonly HashSet<Finding> findings = [];

    // The names of assets ignore case.
    private readonly SortedDictionary<string, Sound> sounds = new(StringComparer.OrdinalIgnoreCase);

    public SoundBook(string folder)
    {
        layers = new LayerReader(shelf);
        string[] paths = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [];
        Fields[] files = [.. paths.Order(StringComparer.Ordinal).Select(Open).OfType<Fields>()];
        // Read all names first, because a text can use names from another file.
        foreach (Fields file in files)
        {
            shelf.AddBodies(file);
            shelf.AddWaves(file);
            shelf.AddVoices(file);
        }
        foreach (Fields file in files)
            ForEachVoice(file, (voice, text, place) => voice.Layers = layers.ReadAll(text, place));
        foreach (Fields file in files)
            ForEachVoice(file, FindCircle);
        foreach (Fields file in files)
            ReadSounds(file);
    }

    public IReadOnlyCollection<Sound> Sounds => sounds.Values;

    public IReadOnlyCollection<Finding> Findings => findings;

    /// <summary>False if a file can't be read, so that some sounds are missing.</summary>
    public bool IsWhole { get; private set; } = true;

    private Fields? Open(string path)
    {
        TextPlace place = new("sounds/" + Path.GetFileName(path), "file", "", "", findings);
        try
        {
            return new Fields(DocNode.Parse(File.ReadAllBytes(path)), place);
        }
        catch (JsonException error)
        {
            findings.Add(Finding.NoJson(place.File, error));
            IsWhole = false;
            return null;
        }
    }

    private void ForEachVoice(Fields file, Action<Voice, DocNode, TextPlace> action)
    {
        foreach ((string name, DocNode text) in file.Members("voices"))
            action(shelf.Voices[name], text, file.Place with { Owner = name });
    }

    private static void FindCircle(Voice voice, DocNode text, TextPlace place)
    {
        if (IsHeardIn(voice, voice.Layers, []))
            place.Report(text, voice.Name, "the voice uses itself");
    }

    private static bool IsHeardIn(Voice voice, Layer[] layers, HashSet<Voice> seen) =>
        layers
            .Select(layer => layer.Source)
            .OfType<VoiceSource>()
            .Select(source => source.Voice)
            .Any(inner => inner == voice || seen.Add(inner) && IsHeardIn(voice, inner.Layers, seen));

    private void ReadSounds(Fields file)
    {
        string folder = file.Text("folder") is { Length: > 0 } name ? name + "/" : "";
        double loud = file.Number("loud", -24, -60, 0);
        // Names with {color} or {size} come last, because they don't replace sounds that have a text of their own.
        foreach ((string pattern, DocNode text) in file.Members("sounds").OrderBy(sound => sound.Key.Contains('{')))
        {
            foreach (TextPlace place in PlacesOf(pattern, file.Place))
            {
                Sound sound = ReadLayered(new Fields(text, place), folder + place.Fill(pattern), Digest(text, place), loud);
                if (!pattern.Contains('{') || !sounds.ContainsKey(sound.Name))
                    Add(sound, text, place);
            }
        }
        IReadOnlyList<(string Key, DocNode Value)> tunes = file.Members("tunes");
        foreach ((string tune, DocNode text) in tunes)
        {
            TextPlace place = file.Place with { Owner = tune };
            DocNode? model = text["like"] is { } like ? ModelOf(like, tunes, place) : null;
            string digest = Digest(text, place) + (model == null ? "" : Digest(model, place));
            Add(TuneReader.Read(new Fields(text, place, model), folder + tune, digest, loud, shelf), text, place);
        }
        file.Close();

        // Not calculated after a fault, because the digest of a voice that contains itself would have no end.
        string Digest(DocNode text, TextPlace place) => findings.Count > 0 ? "" : TextDigest.Of(text, loud, shelf, place);
    }

    /// <summary>The tune that <paramref name="like"/> names. It must not be based on another tune itself.</summary>
    private static DocNode? ModelOf(DocNode like, IReadOnlyList<(string Key, DocNode Value)> tunes, TextPlace place)
    {
        string name = place.Text(like);
        IEnumerable<(string Key, DocNode Value)> whole = tunes.Where(tune => tune.Value["like"] == null);
        if (whole.FirstOrDefault(tune => tune.Key == name).Value is { } model)
            return model;
        place.Report(like, name, "no tune that is written out has this name" + Nearest.Hint(name, whole.Select(tune => tune.Key)));
        return null;
    }

    /// <summary>
    /// A <see cref="TextPlace"/> for each colour and size for which the name stands. Only one if the name contains neither "{color}" nor
    /// "{size}".
    /// </summary>
    private static IEnumerable<TextPlace> PlacesOf(string pattern, TextPlace file) =>
        from color in pattern.Contains(ColorMark) ? Colors : [""]
        from size in pattern.Contains(SizeMark) ? Sizes.Select(size => size.Name) : [""]
        select file with
        {
            Owner = pattern,
            Color = color,
            Size = size,
        };

    private void Add(Sound sound, DocNode text, TextPlace place)
    {
        if (!sounds.TryAdd(sound.Name, sound))
            place.Report(text, sound.Name, "appears twice");
    }

    private LayeredSound ReadLayered(Fields fields, string name, string digest, double loud)
    {
        (_, double pitch, double length, double louder) = Sizes.FirstOrDefault(size => size.Name == fields.Place.Size, ("", 1, 1, 0));
        double[] room = fields.Numbers("room", fewest: 2, most: 2, least: 0, highest: 10) ?? [0.12, 0.35];
        LayeredSound sound = new(fields.Count("variants", 1, 9))
        {
            Name = name,
            Digest = digest,
            Layers = layers.ReadAll(fields.Need("layers"), fields.Place),
            Loud = fields.Number("loud", loud, -60, 0) + louder,
            Pitch = fields.Factor("pitch") * pitch,
            Long = fields.Factor("long") * length,
            Vary = fields.Number("vary", 0.6, 0, 24),
            Room = new(Share: room[0], Seconds: room[1]),
            Loop = fields.Seconds("loop", 0),
        };
        fields.Close();
        if (fields.Find("layers") is { IsList: true, Items.Count: 0 } none)
            fields.Place.Report(none, "a sound needs at least one layer");
        return sound;
    }
}
