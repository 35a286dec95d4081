using System;
using System.IO;

namespace RuneClash.App;

/// <summary>What the command line asks for.</summary>
internal sealed record StartOptions
{
    public const string Help = """
        play                 starts the game
        play --model NAME    turns one figure and plays its clips
        play --demo NAME     shows one thing in one state
        play --layout PATH   shows a layout, anew at each save of its file
        with --shot FILE     saves the picture to FILE and ends
        with --size 1920x1080  opens the window at that size
        with --data FOLDER   keeps settings there, for a second player on this machine
        """;

    public string? Model { get; private init; }

    public string? Demo { get; private init; }

    public string? Layout { get; private init; }

    public string? Shot { get; private init; }

    /// <summary>None = the usual place.</summary>
    public string? Data { get; private init; }

    public int Width { get; private init; } = 1280;

    public int Height { get; private init; } = 720;

    /// <returns>None and the reason when it asks for something unknown.</returns>
    public static StartOptions? Read(string[] words, out string complaint)
    {
        StartOptions options = new();
        complaint = "";
        for (int i = 0; i < words.Length; i += 2)
        {
            if (words[i] is "--help" or "-h")
            {
                complaint = Help;
                return null;
            }
            if (i + 1 == words.Length || options.With(words[i], words[i + 1]) is not { } next)
            {
                complaint = $"{words[i]}: {(Help.Contains($" {words[i]} ", StringComparison.Ordinal) ? "needs a value of that kind" : "unknown option")}{Environment.NewLine}{Help}";
                return null;
            }
            options = next;
        }
        return options;
    }

    private StartOptions? With(string option, string value) => option switch
    {
        "--model" => this with { Model = value },
        "--demo" => this with { Demo = value },
        "--layout" => this with { Layout = value },
        // the working directory changes before the file is written
        "--shot" => this with { Shot = Path.GetFullPath(value) },
        "--data" => this with { Data = Path.GetFullPath(value) },
        "--size" when value.Split('x') is [var wide, var high] && int.TryParse(wide, out int width) && int.TryParse(high, out int height) && width > 0 && height > 0 =>
            this with { Width = width, Height = height },
        _ => null,
    };
}
