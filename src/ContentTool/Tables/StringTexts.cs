using System.IO;

namespace RuneClash.ContentTool.Tables;

/// <summary>The texts of one language, by their keys. Only the first comma of a line separates the key from the text.</summary>
public sealed class StringTexts
{
    private readonly Dictionary<string, string> texts = new(StringComparer.Ordinal);

    /// <param name="areas">The contents of the language's files.</param>
    public StringTexts(params IEnumerable<string> areas)
    {
        foreach (string line in areas.SelectMany(area => area.Split('\n').Skip(1)))
            if (KeyOf(line) is { } key)
                texts.TryAdd(key, line[(key.Length + 1)..].TrimEnd('\r'));
    }

    public IReadOnlyDictionary<string, string> All => texts;

    /// <summary>The languages. Each one is a folder with a file for each area of the game.</summary>
    public static IEnumerable<string> Languages(string contentFolder)
    {
        DirectoryInfo strings = new(Path.Combine(contentFolder, "strings"));
        return strings.Exists ? strings.GetDirectories().Select(folder => folder.Name).Order(StringComparer.Ordinal) : [];
    }

    /// <summary>The text before the first comma. null if there is none.</summary>
    public static string? KeyOf(string line)
    {
        int comma = line.IndexOf(',');
        return comma > 0 ? line[..comma] : null;
    }

    public string Get(string key) => texts.GetValueOrDefault(key, key);
}
