/*
 * Checks how SoundBook reads the JSON texts of sounds and tunes: which faults it finds and where,
 * which notes a tune gets, and which sounds a change touches. Read writes the shared voices and
 * the text of a test to a temporary folder and loads that folder; ReadTune wraps a section of a
 * tune for it. A text with faults still gives a book, and the tests look for the faults in its
 * Findings. xUnit makes a new object for each test case, so no case sees the files of another.
 */
using System.IO;
using RuneClash.ContentTool.Sounds;

namespace RuneClash.ContentTool.Tests.Sounds;

public sealed class SoundTextTests : IDisposable
{
    /// <summary>
    /// This ends with a comma, so the text that Read adds must start with a property. Each color
    /// needs its tap here, because a sound named tap_{color} becomes one sound per color.
    /// </summary>
    private const string Voices = """
        "bodies": { "bar": [[1, 1, 1], [2.756, 0.8, 0.4]] },
        "voices": {
          "peg": [ { "modes": "bar", "freq": "a4" } ],
          "lid": [ { "voice": "peg" } ],
          "white_tap": [ { "noise": "pink" } ], "blue_tap": [ { "noise": "white" } ], "black_tap": [ { "noise": "white" } ], "red_tap": [ { "noise": "white" } ], "green_tap": [ { "noise": "white" } ]
        },
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("sounds").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    private SoundBook Read(string text)
    {
        File.WriteAllText(Path.Combine(folder, "test.json"), "{" + Voices + "\n" + text + "}");
        return new SoundBook(folder);
    }

    /// <summary>
    /// At 60 beats a minute a beat lasts 1 second, so a bar of 4 beats with 2 units each has 8
    /// units and lasts 4 seconds. Only section A is played. Further sections in more must start
    /// with a comma, and A can build on them.
    /// </summary>
    private SoundBook ReadTune(string section, string more = "") =>
        Read(
            $$"""
            "tunes": { "song": {
              "bpm": 60, "beats": 4, "units": 2,
              "tracks": { "tune": { "voice": "peg" }, "bass": { "voice": "peg", "from": "f2" } },
              "sections": { "A": { {{section}} } {{more}} },
              "order": "A" } }
            """
        );

    /// <summary>The first line of each text is line 7 of the file.</summary>
    [Theory]
    [InlineData("\"sounds\": { \"tap\": { \"layers\": [ { \"voice\": \"pegg\" } ] } }", "line 7, tap, layer 1", "pegg", "'peg'")]
    [InlineData("\"sounds\": { \"tap\": { \"layers\": [ { \"modes\": \"baar\" } ] } }", "line 7, tap, layer 1", "baar", "'bar'")]
    [InlineData(
        "\"sounds\": { \"tap_{color}\": { \"layers\": [ { \"voice\": \"{color}_tip\" } ] } }",
        "line 7, tap_{color}, layer 1",
        "black_tip",
        "'black_tap'"
    )]
    [InlineData(
        "\"sounds\": { \"tap\": { \"layers\": [ { \"voice\": \"peg\",\n \"gian\": 3 } ] } }",
        "line 8, tap, layer 1",
        "gian",
        "'gain'"
    )]
    [InlineData("\"sounds\": { \"tap\": { \"layer\": [] } }", "line 7, tap", "layer", "'layers'")]
    [InlineData("\"sounds\": { \"tap\": { \"layers\": [ { \"voice\": \"peg\", \"freq\": \"h4\" } ] } }", "layer 1", "h4", "no note")]
    [InlineData(
        "\"sounds\": { \"tap\": { \"layers\": [ { \"voice\": \"peg\", \"noise\": \"pink\" } ] } }",
        "layer 1",
        "voice, noise",
        "exactly one"
    )]
    [InlineData(
        "\"sounds\": { \"tap\": { \"layers\": [ { \"voice\": \"peg\", \"bend\": 2 } ] } }",
        "layer 1",
        "bend",
        "has no effect beside 'voice'"
    )]
    [InlineData(
        "\"sounds\": { \"tap\": { \"layers\": [ { \"noise\": \"pink\", \"low\": [[0, 900], [0.2, 0]] } ] } }",
        "layer 1",
        "[…]",
        "above 0"
    )]
    [InlineData(
        "\"sounds\": { \"tap\": { \"layers\": [ { \"noise\": \"pink\", \"bend\": [[0.2, 900], [0.1, 2]] } ] } }",
        "layer 1",
        "[…]",
        "must rise"
    )]
    [InlineData(
        "\"sounds\": { \"tap\": { \"layers\": [ { \"noise\": \"pink\", \"env\": [0.1, 900, 0.1] } ] } }",
        "layer 1",
        "900",
        "at most 60"
    )]
    [InlineData("\"sounds\": { \"tap\": { \"layers\": [] }, \"TAP\": { \"layers\": [] } }", "TAP", "TAP", "twice")]
    [InlineData("\"sounds\": { \"tap\": { \"layers\": ] } }", "line 7", "", "JSON")]
    public void A_fault_in_a_sound_is_reported_with_its_place_and_the_right_value(
        string text,
        string place,
        string value,
        string message
    ) =>
        Assert.Contains(
            Read(text).Findings,
            fault =>
                fault.File == "sounds/test.json"
                && $"line {fault.Line}, {fault.Place}".Contains(place)
                && fault.Value == value
                && fault.Message.Contains(message)
        );

    [Fact]
    public void A_voice_that_uses_itself_is_reported()
    {
        File.WriteAllText(
            Path.Combine(folder, "loop.json"),
            """{ "voices": { "hen": [ { "voice": "egg" } ], "egg": [ { "voice": "hen" } ] }, "sounds": { "cluck": { "layers": [ { "voice": "egg" } ] } } }"""
        );
        // Both voices of the circle are reported, each once, although the sound names only egg.
        // They are sorted, so the order of the findings doesn't matter.
        Assert.Equal(
            ["egg", "hen"],
            new SoundBook(folder).Findings.Where(fault => fault.Message.Contains("uses itself")).Select(fault => fault.Value).Order()
        );
    }

    /// <summary>
    /// The sign | separates bars, and each must fill 8 units: a4:4 c5:3 has only 4 + 3 = 7. The
    /// value of a fault is the bar if its length is wrong, the note if it can't be read, and the
    /// whole line if it has too many bars.
    /// </summary>
    [Theory]
    [InlineData("\"chords\": \"F | C\", \"tune\": \"a4:4 c5:4 | a4:4 c5:3\"", "section A, tune", "a4:4 c5:3", "7 units long instead of 8")]
    [InlineData("\"chords\": \"F | Q7\", \"tune\": \"a4:8\"", "section A", "Q7", "no chord")]
    [InlineData("\"chords\": \"F\", \"tume\": \"a4:8\"", "section A", "tume", "'tune'")]
    [InlineData("\"chords\": \"F\", \"tune\": \"a4:4 x4:4\"", "section A, tune", "x4:4", "no note")]
    [InlineData(
        "\"chords\": \"F\", \"tune\": \"a4:8 | c5:8\"",
        "section A, tune",
        "a4:8 | c5:8",
        "2 bars, but there are chords for only 1"
    )]
    [InlineData("\"like\": \"B\", \"chords\": \"F\"", "song", "B", "no section")]
    [InlineData("\"like\": \"A\", \"chords\": \"F\"", "song", "A", "based on itself")]
    public void A_fault_in_a_tune_is_reported_with_its_section(string section, string place, string value, string message) =>
        Assert.Contains(
            ReadTune(section).Findings,
            fault => fault.Place.Contains(place) && fault.Value == value && fault.Message.Contains(message)
        );

    [Fact]
    public void Notes_follow_bars_and_chords()
    {
        // In the line `tune`, > and < make a note louder or softer, r is a rest, and % repeats the bar before.
        SoundBook book = ReadTune(
            "\"like\": \"B\", \"bass\": \"0:4 1+3:4\"",
            ", \"B\": { \"chords\": \"F | Gm/Bb C7\", \"tune\": \">a4:3 <bb4 r:4 | %\", \"bass\": \"\" }"
        );
        // Section A takes chords and tune from B, but its own bass replaces the empty one. A note
        // without a length lasts one unit, so the bar of the tune has 3 + 1 + 4 = 8 units.
        Assert.Empty(book.Findings);
        Tune tune = (Tune)Assert.Single(book.Sounds);
        Assert.Equal(8, tune.Length);
        // A unit is half a second, so bb4 starts after 3 units at 1.5, and the repeated bar adds 4
        // seconds to both starts. The sign > gives a gain of 3, and < one of −5.
        Assert.Equal(
            [(0, 69, 3), (1.5, 70, -5), (4, 69, 3), (5.5, 70, -5)],
            tune.Tracks[0].Notes.Select(note => (note.Start, note.Key, note.Gain))
        );
        // In the line `bass`, 0 is the bass note of the chord, and 1 and 3 are its first and third note from f2 upwards. So the notes are
        // f2, f2 with c3, bb2, and g2 with c3.
        Assert.Equal([(0, 41), (2, 41), (2, 48), (4, 46), (6, 43), (6, 48)], tune.Tracks[1].Notes.Select(note => (note.Start, note.Key)));
    }

    /// <summary>The digest decides which sounds are packed again.</summary>
    [Fact]
    public void A_change_gives_only_the_sounds_that_use_it_another_digest()
    {
        const string text =
            "\"sounds\": { \"own\": { \"layers\": [ { \"voice\": \"lid\" } ] }, \"tap_{color}\": { \"layers\": [ { \"voice\": "
            + "\"{color}_tap\" } ] } }";
        // Only this call writes the file. The later ones pass false, because writing it again
        // would undo the changes.
        Dictionary<string, string> before = Digests();
        Dictionary<string, string> after;
        // These are own and one tap for each of five colors. Four of the taps have the same white
        // noise and still need different digests.
        Assert.Equal(6, before.Values.Distinct().Count());

        Change("\"sounds\":", "/* a comment */ \"sounds\":   ");
        Assert.Equal(before, Digests(false));
        Change("[2.756, 0.8, 0.4]", "[2.756, 0.8, 0.5]");
        after = Digests(false);
        // The change reaches own from bar through peg and lid. The taps use only noise.
        Assert.Equal(["own"], before.Keys.Where(name => before[name] != after[name]));
        Change("\"blue_tap\": [ { \"noise\": \"white\" } ]", "\"blue_tap\": [ { \"noise\": \"pink\" } ]");
        after = Digests(false);
        // The digests in before are still those of the first text, so own stays in the list
        // because of the change to bar.
        Assert.Equal(["own", "tap_blue"], before.Keys.Where(name => before[name] != after[name]));

        Dictionary<string, string> Digests(bool write = true) =>
            (write ? Read(text) : new SoundBook(folder)).Sounds.ToDictionary(sound => sound.Name, sound => sound.Digest);

        void Change(string from, string to)
        {
            string file = Path.Combine(folder, "test.json");
            string whole = File.ReadAllText(file);
            // Without this check, a text that isn't found would leave the file as it was, and the
            // test would compare equal states.
            Assert.Contains(from, whole);
            File.WriteAllText(file, whole.Replace(from, to));
        }
    }
}
