/*
 * Turns the layer list of a sound or a voice into `Layer` objects. `ReadAll` hands each item to
 * `Read`, which takes the source from `ReadSource` and the other members from `Fields`, with
 * `ReadRepeat` for a nested repeat. Faults go to the findings of the `TextPlace` and reading
 * continues, so callers get the usable layers rather than an exception for a wrong value. The
 * shelf must already hold the names of all voices, bodies and waves, because they are looked up
 * during reading.
 */
using Gantry;

namespace RuneClash.ContentTool.Sounds;

/// <summary>Reads the layers from which a sound or a voice is mixed, and finds the voices, resonances and waves that they name.</summary>
internal sealed class LayerReader(Shelf shelf)
{
    /// <summary>The members that name a source, each with the members that have no effect beside it.</summary>
    private static readonly Dictionary<string, string[]> Sources = new()
    {
        ["voice"] = ["decay", "soft", "env", "bend", "high", "low", "band", "q", "drive", "wobble", "beat"],
        ["modes"] = ["wobble"],
        ["wave"] = ["decay", "soft"],
        ["noise"] = ["freq", "decay", "soft", "bend", "wobble"],
        ["crackle"] = ["freq", "decay", "soft", "bend", "wobble"],
    };

    public Layer[] ReadAll(DocNode? list, TextPlace place)
    {
        if (list is { IsList: false })
            place.Report(list, "must be a list of layers");
        // Layers are numbered by their position in the text, before unusable ones are dropped. If
        // the second of three fails, two are returned, and reports on the last still say "layer
        // 3".
        return
        [
            .. (list?.Items ?? [])
                .Select((node, index) => Read(node, place with { Owner = $"{place.Owner}, layer {index + 1}" }))
                .OfType<Layer>(),
        ];
    }

    private Layer? Read(DocNode node, TextPlace place)
    {
        Fields fields = new(node, place);
        Source? source = ReadSource(node, fields);
        // After the key, `Number` gets the default, the lowest and the highest value. `Numbers` gets the fewest and the most numbers of the
        // list, then their lowest and highest value.
        double[]? envelope = fields.Numbers("env", 3, 4, 0, TextPlace.Longest);
        double[]? wobble = fields.Numbers("wobble", 2, 2, 0);
        double[]? beat = fields.Numbers("beat", 2, 2, 0);
        // Built even without a source, so that faults in the other members are reported too; the
        // noise is then only a filler, as the layer is dropped below. `soft` is written in
        // thousandths: the default 0.3 becomes 0.0003.
        Layer layer = new()
        {
            Source = source ?? new NoiseSource(false),
            At = fields.Seconds("at", 0),
            Gain = fields.Number("gain", 0, -100, 60),
            Frequency = fields.Find("freq") is { } frequency ? place.Frequency(frequency) : null,
            Pitch = fields.Factor("pitch"),
            Long = fields.Factor("long"),
            Decay = fields.Number("decay", 0.4, 0.001, TextPlace.Longest),
            Soft = fields.Number("soft", 0.3, 0, 100) / 1000,
            Envelope = envelope == null ? null : new(envelope[0], envelope[1], envelope[2], FollowsNote: envelope.Length > 3),
            Bend = fields.Curve("bend"),
            High = fields.Curve("high"),
            Low = fields.Curve("low"),
            Band = fields.Curve("band"),
            BandWidth = fields.Number("q", 1, 0.3, 100),
            Drive = fields.Number("drive", 0, 0, 100),
            Wobble = wobble == null ? null : new(wobble[0], wobble[1]),
            Beat = beat == null ? null : new(beat[0], beat[1]),
            Repeat = fields.Find("repeat") is { } repeat ? ReadRepeat(repeat, new Fields(repeat, place)) : null,
        };
        // Must follow all reads, because it reports the members that nobody has asked for.
        fields.Close();
        return source == null ? null : layer;
    }

    private Source? ReadSource(DocNode node, Fields fields)
    {
        string[] names = [.. Sources.Keys.Where(name => fields.Find(name) is not null)];
        TextPlace place = fields.Place;
        if (names.Length != 1)
        {
            place.Report(node, string.Join(", ", names), $"a layer needs exactly one of {string.Join(", ", Sources.Keys)}");
            return null;
        }
        // These members are only reported; the layer is kept.
        foreach (string key in Sources[names[0]])
            if (fields.Find(key) is { } unheard)
                place.Report(unheard, key, $"has no effect beside '{names[0]}'");
        DocNode value = fields.Find(names[0])!;
        switch (names[0])
        {
            case "voice":
                // The layers of this voice may not be read yet. `SoundBook` sets them later on the
                // same object, so voices can name each other in any order.
                return place.Named(value, shelf.Voices, "voice") is { } voice ? new VoiceSource(voice) : null;
            case "modes":
                // A text is a name on the shelf, anything else is the body itself. An unknown name
                // gives null and an unreadable body an empty array; the length check turns both
                // into no source.
                return (value.IsText ? place.Named(value, shelf.Bodies, "body") : Shelf.ReadBody(value, place)) is { Length: > 0 } body
                    ? new StruckSource(body)
                    : null;
            case "wave":
                return (value.IsText ? place.Named(value, shelf.Waves, "wave") : Shelf.ReadWave(value, place)) is { Length: > 0 } wave
                    ? new WaveSource(wave)
                    : null;
            case "crackle":
                return new CrackleSource(place.Number(value, 1, 0, 44100));
        }
        string noise = place.Text(value);
        if (noise is not ("white" or "pink"))
            place.Report(value, "must be white or pink");
        // A wrong word is reported and then treated as white.
        return new NoiseSource(noise == "pink");
    }

    private static Repeat ReadRepeat(DocNode node, Fields fields)
    {
        double[]? steps = fields.Numbers("steps", 1, 100, -48, 48);
        // `steps` determines count and pitches. `count` and `pitch` aren't read beside it, so
        // `Close` reports them.
        Repeat repeat = new()
        {
            Steps = steps,
            Count = steps?.Length ?? fields.Count("count", 2, 100),
            Every = fields.Seconds("every", 0.1),
            Faster = fields.Factor("faster"),
            Gain = fields.Number("gain", 0, -100, 60),
            Pitch = steps == null ? fields.Factor("pitch") : 1,
            Spread = fields.Number("spread", 0, 0, 48),
            Loose = fields.Number("loose", 0, 0, 2),
        };
        fields.Close();
        // Sums the gaps between the starts, one fewer than the repeats. With count 3, every 0.1
        // and faster 0.5, that is 0.1 + 0.05 = 0.15 seconds.
        double seconds = Enumerable.Range(0, repeat.Count - 1).Sum(i => repeat.Every * Math.Pow(repeat.Faster, i));
        if (seconds > TextPlace.Longest)
            fields.Place.Report(node, FormattableString.Invariant($"lasts {seconds:0} seconds, but {TextPlace.Longest} are the most"));
        return repeat;
    }
}
