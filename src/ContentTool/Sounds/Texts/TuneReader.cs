using System.Globalization;
using Gantry;

namespace RuneClash.ContentTool.Sounds;

/// <summary>Reads a tune. It consists of sections with bars, which contain notes, or digits for the tones of a chord.</summary>
internal sealed class TuneReader
{
    private const string Chords = "chords";
    private const string Like = "like";

    private readonly Fields fields;
    private readonly double beatsPerBar;

    /// <summary>The number of units in a beat. The lengths of notes are written in units.</summary>
    private readonly double unitsPerBeat;
    private readonly Dictionary<string, DocNode> sections;

    /// <summary>The lowest note for the tones of chords, by track, as a number. 60 is c4.</summary>
    private readonly Dictionary<string, int> lowest = [];
    private readonly Dictionary<string, List<Note>> notes = [];

    /// <summary>The beat at which the current section begins. After the last section, it is the length of the tune.</summary>
    private double start;

    private TuneReader(Fields fields)
    {
        this.fields = fields;
        beatsPerBar = fields.Number("beats", 4, 1, 16);
        unitsPerBeat = fields.Number("units", 2, 1, 16);
        sections = fields
            .Members("sections")
            .DistinctBy(section => section.Key)
            .ToDictionary(section => section.Key, section => section.Value);
    }

    private TextPlace Place => fields.Place;

    public static Tune Read(Fields fields, string name, string digest, double loud, Shelf shelf)
    {
        TuneReader reader = new(fields);
        // `SoundBook` has already found the tune that "like" names. Ask for "like" here, too, because `Close` reports members that were
        // never read.
        _ = fields.Find(Like);
        double[] room = fields.Numbers("room", fewest: 2, most: 2, least: 0, highest: 10) ?? [0.36, 1.1];
        Tune tune = new(fields.Flag("loop", true))
        {
            Name = name,
            Digest = digest,
            Loud = fields.Number("loud", loud, -60, 0),
            Room = new(Share: room[0], Seconds: room[1]),
            Tempo = fields.Number("bpm", 100, 20, 400),
            BeatsPerBar = reader.beatsPerBar,
            Tracks = reader.ReadTracks(shelf),
            Length = reader.start,
        };
        fields.Close();
        return tune;
    }

    private TuneTrack[] ReadTracks(Shelf shelf)
    {
        List<TuneTrack> tracks = [];
        foreach ((string name, DocNode text) in fields.Members("tracks"))
        {
            Fields track = new(text, Place with { Owner = $"{Place.Owner}, track {name}" });
            Voice? voice = track.Need("voice") is { } wanted ? track.Place.Named(wanted, shelf.Voices, "voice") : null;
            lowest[name] = track.Find("from") is { } from ? track.Place.Key(from) : 60;
            notes[name] = [];
            tracks.Add(
                new(
                    name,
                    voice ?? new Voice(""),
                    track.Number("gain", 0, -60, 20),
                    track.Number("pan", 0, -1, 1),
                    track.Number("loose", 0.006, 0, 0.1),
                    Notes: []
                )
            );
            track.Close();
        }
        if (fields.Need("order") is { } order)
        {
            foreach (string section in Words(Place.Text(order)))
                if (Section(order, section) is { } text)
                    ReadSection(section, text);
            if (start == 0)
                Place.Report(order, "no bar is played");
        }
        return [.. tracks.Select(track => track with { Notes = [.. notes[track.Name]] })];
    }

    private DocNode? Section(DocNode asking, string name)
    {
        if (sections.TryGetValue(name, out DocNode? section))
            return section;
        Place.Report(asking, name, "no section has this name" + Nearest.Hint(name, sections.Keys));
        return null;
    }

    private void ReadSection(string name, DocNode section)
    {
        Dictionary<string, DocNode> lines = [];
        Collect(section, lines, []);
        TextPlace place = Place with { Owner = $"{Place.Owner}, section {name}" };
        if (!lines.Remove(Chords, out DocNode? chords))
        {
            place.Report(section, Chords, "is missing");
            return;
        }
        Chord[][] bars = [.. place.Text(chords).Split('|').Select(bar => ReadChords(bar, chords, place))];
        foreach ((string track, DocNode line) in lines)
        {
            if (notes.ContainsKey(track))
                ReadLine(track, line, bars, place with { Owner = $"{place.Owner}, {track}" });
            else
                place.Report(line, track, "no track has this name" + Nearest.Hint(track, notes.Keys));
        }
        start += bars.Length * beatsPerBar;
    }

    /// <summary>
    /// Collects the lines of a section. A section with "like" takes over the lines of the section that it names. A line of its own replaces
    /// the one with the same name, or removes it if the new line is "".
    /// </summary>
    private void Collect(DocNode section, Dictionary<string, DocNode> lines, HashSet<DocNode> seen)
    {
        if (section[Like] is { } like && Section(like, like.Text) is { } model)
        {
            if (seen.Add(section))
                Collect(model, lines, seen);
            else
                Place.Report(like, "the section is based on itself by \"like\"");
        }
        foreach ((string key, DocNode line) in section.Members.Where(member => member.Key != Like))
        {
            if (line.Text == "")
                lines.Remove(key);
            else
                lines[key] = line;
        }
    }

    private static Chord[] ReadChords(string bar, DocNode node, TextPlace place)
    {
        List<Chord> chords = [];
        foreach (string name in Words(bar))
        {
            if (Chord.Read(name) is { } chord)
                chords.Add(chord);
            else
                place.Report(node, name, "is no chord; chords are called C, Dm, G7, Csus4, Gm/Bb");
        }
        if (Words(bar).Length == 0)
            place.Report(node, "a bar has no chord");
        return chords.Count > 0 ? [.. chords] : [Chord.Read("C")!];
    }

    /// <summary>Reads the bars of a track. If there are too few, they start again from the first one. "%" repeats the bar before.</summary>
    private void ReadLine(string track, DocNode line, Chord[][] chords, TextPlace place)
    {
        string[] bars = [.. place.Text(line).Split('|').Select(bar => bar.Trim())];
        if (bars.Length > chords.Length)
            place.Report(line, $"has {bars.Length} bars, but there are chords for only {chords.Length}");
        if (bars[0] == "%")
        {
            place.Report(line, "%", "there is no bar before the first one");
            return;
        }
        for (int i = 1; i < bars.Length; i++)
            if (bars[i] == "%")
                bars[i] = bars[i - 1];
        for (int bar = 0; bar < chords.Length; bar++)
        {
            string text = bars[bar % bars.Length];
            double beats = 0;
            foreach (string word in Words(text))
                beats += ReadWord(track, word, bar * beatsPerBar, beats, chords[bar], line, place);
            if (Math.Abs(beats - beatsPerBar) > 1e-6)
                place.Report(
                    line,
                    text,
                    FormattableString.Invariant($"the bar is {beats * unitsPerBeat} units long instead of {beatsPerBar * unitsPerBeat}")
                );
        }
    }

    /// <summary>
    /// Reads one note, chord or rest of a bar, such as "c5+e5:3", "r:2" or "&gt;1". The number after the colon is the length in units.
    /// "&gt;" means louder, "&lt;" softer.
    /// </summary>
    /// <returns>Its length in beats.</returns>
    private double ReadWord(string track, string word, double bar, double beat, Chord[] chords, DocNode line, TextPlace place)
    {
        string[] halves = word.Split(':');
        double units = 1;
        if (
            halves.Length > 2
            || halves.Length == 2
                && !(double.TryParse(halves[1], NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out units) && units > 0)
        )
            place.Report(line, word, "a note is written c5 or c5:3, with its length in units");
        double gain = halves[0][..Math.Min(1, halves[0].Length)] switch
        {
            ">" => 3,
            "<" => -5,
            _ => 0,
        };
        double length = units / unitsPerBeat;
        Chord chord = chords[Math.Min(chords.Length - 1, (int)(beat / beatsPerBar * chords.Length + 1e-6))];
        foreach (string name in halves[0].TrimStart('>', '<').Split('+'))
        {
            if (name == "r")
                continue;
            if (name is [>= '0' and <= '9' and var figure])
                notes[track].Add(new(start + bar + beat, length, chord.Figure(figure - '0', lowest[track]), gain));
            else if (Pitch.TryRead(name, out int key))
                notes[track].Add(new(start + bar + beat, length, key, gain));
            else
                place.Report(line, word, "is no note; notes are called c4, f#3, bb5, tones of the chord 0 to 9, a rest r");
        }
        return length;
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
