using System;
using System.Collections.Generic;

namespace RuneClash.ContentTool.Tables;

/// <summary>The texts of one language. Only the first comma of a line separates; a missing key shows as itself.</summary>
public sealed class StringTexts
{
    private readonly Dictionary<string, string> texts = new(StringComparer.Ordinal);

    public StringTexts(string file)
    {
        foreach (string line in file.Split('\n'))
        {
            int comma = line.IndexOf(',');
            if (comma > 0)
                texts.TryAdd(line[..comma], line[(comma + 1)..].TrimEnd('\r'));
        }
    }

    public IReadOnlyDictionary<string, string> All => texts;

    public string Get(string key) => texts.GetValueOrDefault(key, key);
}
