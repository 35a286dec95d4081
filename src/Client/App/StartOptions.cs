using System;

namespace RuneClash.App;

/// <summary>What the command line asks for.</summary>
internal sealed record StartOptions(string? Model, string? Demo, string? Shot)
{
    public const string Help = """
        play                 starts the game
        play --model NAME    turns one figure and plays its clips
        play --demo NAME     shows one thing in one state
        with --shot FILE     saves the picture to FILE and ends
        """;

    /// <returns>None and the reason when it asks for something unknown.</returns>
    public static StartOptions? Read(string[] words, out string complaint)
    {
        var options = new StartOptions(null, null, null);
        complaint = "";
        for (int i = 0; i < words.Length; i++)
        {
            string? value = i + 1 < words.Length ? words[i + 1] : null;
            switch (words[i])
            {
                case "--model" when value != null: options = options with { Model = value }; break;
                case "--demo" when value != null: options = options with { Demo = value }; break;
                case "--shot" when value != null: options = options with { Shot = value }; break;
                default:
                    complaint = words[i] is "--help" or "-h" ? Help : $"{words[i]}: {(words[i] is "--model" or "--demo" or "--shot" ? "needs a value" : "unknown option")}{Environment.NewLine}{Help}";
                    return null;
            }
            i++;
        }
        return options;
    }
}
