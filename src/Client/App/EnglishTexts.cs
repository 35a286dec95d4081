/*
 * Finds the English text for a key in a table that is read from the CSV asset on the first lookup
 * and then kept; an unknown key gives null.
 */
using System;
using System.Collections.Generic;
using Gantry;

namespace RuneClash.App;

/// <summary>The texts that layouts name by key, for looking at layouts and demos.</summary>
internal static class EnglishTexts
{
    private static readonly Lazy<Dictionary<string, string>> All = new(Read);

    public static string? Find(string key) => All.Value.GetValueOrDefault(key);

    private static Dictionary<string, string> Read()
    {
        Dictionary<string, string> texts = [];
        // Only the first comma splits: `a,b,c` gives key `a` and text `b,c`.
        foreach (string line in Assets.Load<TextAsset>("string/en.csv")?.Text.Split('\n') ?? [])
            if (line.IndexOf(',') is > 0 and var comma)
                texts[line[..comma]] = line[(comma + 1)..];
        return texts;
    }
}
