using System.IO;

namespace RuneClash.ContentTool.Tables;

/// <summary>The texts of one language. Only the first comma of a line separates; a missing key shows as itself.</summary>
public sealed class StringTexts
{
    private readonly Dictionary<string, string> texts = new(StringComparer.Ordinal);

    /// <param name="areas">The texts of its files.</param>
    public StringTexts(params IEnumerable<string> areas)
    {
        foreach (string line in areas.SelectMany(area => area.Split('\n').Skip(1)))
            if (KeyOf(line) is { } key)
                texts.TryAdd(key, line[(key.Length + 1)..].TrimEnd('\r'));
    }

    public IReadOnlyDictionary<string, string> All => texts;

    /// <summary>Each is a folder with one file for each area of the game.</summary>
    public static IEnumerable<string> Languages(string contentFolder)
    {
        DirectoryInfo strings = new(Path.Combine(contentFolder, "strings"));
        return strings.Exists ? strings.GetDirectories().Select(folder => folder.Name).Order(StringComparer.Ordinal) : [];
    }

    /// <summary>What stands before the first comma; none in an empty line.</summary>
    public static string? KeyOf(string line) => line.IndexOf(',') is > 0 and var comma ? line[..comma] : null;

    public string Get(string key) => texts.GetValueOrDefault(key, key);
}
