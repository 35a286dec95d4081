using System;

namespace RuneClash.App;

/// <summary>What the command line asks for.</summary>
internal sealed record StartOptions(string? Model, string? Demo, string? Layout, string? Shot, int Width, int Height)
{
    public const string Help = """
        play                 starts the game
        play --model NAME    turns one figure and plays its clips
        play --demo NAME     shows one thing in one state
        play --layout PATH   shows a layout, anew at each save of its file
        with --shot FILE     saves the picture to FILE and ends
        with --size 1920x1080  opens the window at that size
        """;

    /// <returns>None and the reason when it asks for something unknown.</returns>
    public static StartOptions? Read(string[] words, out string complaint)
    {
        StartOptions options = new(null, null, null, null, 1280, 720);
        complaint = "";
        for (int i = 0; i < words.Length; i++)
        {
            string? value = i + 1 < words.Length ? words[i + 1] : null;
            switch (words[i])
            {
                case "--model" when value != null: options = options with { Model = value }; break;
                case "--demo" when value != null: options = options with { Demo = value }; break;
                case "--layout" when value != null: options = options with { Layout = value }; break;
                case "--size" when value?.Split('x') is [var wide, var high] && int.TryParse(wide, out int width) && int.TryParse(high, out int height) && width > 0 && height > 0:
                    options = options with { Width = width, Height = height };
                    break;
                case "--shot" when value != null: options = options with { Shot = value }; break;
                default:
                    complaint = words[i] is "--help" or "-h" ? Help : $"{words[i]}: {(words[i] is "--model" or "--demo" or "--layout" or "--size" or "--shot" ? "needs a value of that kind" : "unknown option")}{Environment.NewLine}{Help}";
                    return null;
            }
            i++;
        }
        return options;
    }
}
