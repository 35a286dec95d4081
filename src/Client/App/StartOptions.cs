using System.Globalization;
using System.IO;

namespace RuneClash.App;

/// <summary>The options of the command line.</summary>
internal sealed record StartOptions
{
    public const string Help = """
        play                 starts the game
        play --herald NAME   goes straight into a battle with that Herald and his deck
        play --difficulty X  the same, against a beginner, easy, normal or hard opponent
        play --battle        goes straight into a battle with any Herald
        play --live          searches for another player at once
        play --watch         shows two AI players fighting
        with --seed 7        chooses the battle: the same seed gives the same one
        with --speed 20      runs the battle 20 times as fast
        play --model NAME    turns one figure and plays its clips
        play --demo NAME     shows one window or scene in one state
        play --layout PATH   shows a layout, and again whenever its file is saved
        with --shot FILE     saves a picture of the title, the battle or whatever is shown to FILE, and ends
          with --after 60      takes the picture after 60 seconds
          with --film 12       takes 12 pictures, or makes a film of them if FILE ends in .webp
          with --every 0.5     takes a picture every half second
        with --size 1920x1080  opens the window at that size
        with --link ADDRESS  starts as if a link with this address had opened the game
        with --data FOLDER   keeps settings in FOLDER, for a second player on this machine
        with --agent SOCKET  lets a test program on this machine ask what the game shows
        with --built-in FOLDER  begins with the content in FOLDER and downloads the rest from the server
        """;

    /// <summary>None if neither <c>--difficulty</c> nor <c>--battle</c> was given.</summary>
    public enumDifficulty Difficulty { get; private init; } = enumDifficulty.None;

    /// <summary>Any part of the Herald's name. Null if he was not chosen.</summary>
    public string? Herald { get; private init; }

    /// <summary>True after <c>--battle</c>, <c>--herald</c> or <c>--difficulty</c>. Then a battle starts without title and lobby.</summary>
    public bool IsBattle => Herald != null || Difficulty != enumDifficulty.None;

    public bool Watch { get; private init; }

    public bool IsLive { get; private init; }

    /// <summary>Null: a random seed, or 0 with <see cref="Watch"/>.</summary>
    public int? Seed { get; private init; }

    public float Speed { get; private init; } = 1;

    /// <summary>Seconds of the battle, or of whatever is shown, before the first picture is taken.</summary>
    public float After { get; private init; }

    public string? Model { get; private init; }

    public string? Demo { get; private init; }

    public string? Layout { get; private init; }

    public string? Shot { get; private init; }

    /// <summary>A link to the game. It is not checked yet, so check it before you follow it.</summary>
    public string? Link { get; private init; }

    /// <summary>Number of pictures.</summary>
    public int Film { get; private init; } = 1;

    /// <summary>Seconds between two pictures.</summary>
    public float Every { get; private init; } = 0.5f;

    /// <summary>Path of the socket on which a test program can ask what the game shows. Null if there is none.</summary>
    public string? Agent { get; private init; }

    /// <summary>Folder with the part of the content that the game starts with; it downloads the rest. Null for the usual folder.</summary>
    public string? BuiltIn { get; private init; }

    /// <summary>Folder for settings. Null for the usual one.</summary>
    public string? Data { get; private init; }

    /// <summary>Starts the game, not just a model, demo or layout.</summary>
    public bool IsGame => this is { Model: null, Demo: null, Layout: null };

    public int Width { get; private init; } = 1280;

    public int Height { get; private init; } = 720;

    /// <returns>
    /// Null if an option is unknown, if its value is missing or wrong, if two options exclude each other, or after <c>--help</c>. <paramref
    /// name="complaint"/> is the text to show then.
    /// </returns>
    public static StartOptions? Read(string[] words, out string complaint)
    {
        StartOptions options = new();
        complaint = "";
        // an option and its value are two words; options without a value step back by one
        for (int i = 0; i < words.Length; i += 2)
        {
            if (words[i] == "--watch")
            {
                options = options with { Watch = true };
                i--;
                continue;
            }
            if (words[i] == "--battle")
            {
                options = options with
                {
                    Difficulty = options.Difficulty == enumDifficulty.None ? enumDifficulty.BEGINNER : options.Difficulty,
                };
                i--;
                continue;
            }
            if (words[i] == "--live")
            {
                options = options with { IsLive = true };
                i--;
                continue;
            }
            if (words[i] is "--help" or "-h")
            {
                complaint = Help;
                return null;
            }
            if (i + 1 == words.Length || options.With(words[i], words[i + 1]) is not { } next)
            {
                bool isKnown = Help.Contains($" {words[i]} ", StringComparison.Ordinal);
                complaint = $"{words[i]}: {(isKnown ? "its value is missing or wrong" : "unknown option")}{Environment.NewLine}{Help}";
                return null;
            }
            options = next;
        }
        if (options is { Watch: true, IsBattle: true })
        {
            complaint = "--watch can't be combined with --herald, --difficulty or --battle. --seed chooses the two Heralds.";
            return null;
        }
        return options;
    }

    private StartOptions? With(string option, string value) =>
        option switch
        {
            "--difficulty"
                when Enum.TryParse(value, true, out enumDifficulty difficulty)
                    && difficulty != enumDifficulty.None
                    && Enum.IsDefined(difficulty) => this with
            {
                Difficulty = difficulty,
            },
            "--herald" => this with { Herald = value },
            "--seed" when int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out int seed) => this with
            {
                Seed = seed,
            },
            "--speed" when IsPositive(value, out float speed) => this with { Speed = speed },
            "--after" when IsPositive(value, out float after) => this with { After = after },
            "--model" => this with { Model = value },
            "--demo" => this with { Demo = value },
            "--layout" => this with { Layout = value },
            // make the path absolute now, because the working directory changes before the file is written
            "--shot" => this with { Shot = Path.GetFullPath(value) },
            "--link" => this with { Link = value },
            "--film" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int film) && film > 0 => this with
            {
                Film = film,
            },
            "--every" when IsPositive(value, out float every) => this with { Every = every },
            "--built-in" => this with { BuiltIn = Path.GetFullPath(value) },
            "--agent" => this with { Agent = Path.GetFullPath(value) },
            "--data" => this with { Data = Path.GetFullPath(value) },
            "--size"
                when value.Split('x') is [var wide, var high]
                    && int.TryParse(wide, out int width)
                    && int.TryParse(high, out int height)
                    && width > 0
                    && height > 0 => this with
            {
                Width = width,
                Height = height,
            },
            _ => null,
        };

    private static bool IsPositive(string value, out float number) =>
        float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && number > 0 && float.IsFinite(number);
}
