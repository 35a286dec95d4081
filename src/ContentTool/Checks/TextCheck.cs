using System;
using System.Collections.Generic;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Every key has its text, once, and every number in a text comes from a cell that exists.</summary>
internal sealed class TextCheck(ContentCheck check, string contentFolder)
{
    public void Run()
    {
        foreach ((string table, string column) in TableRules.TextKeys)
        {
            foreach (Sheet.Row row in check.Tables[table].Rows)
            {
                string key = row[column];
                if (key.Length > 0 && !check.Texts.All.ContainsKey(key))
                    check.AddCell(table, row, column, "has no text in strings/en" + Names.DidYouMean(key, check.Texts.All.Keys));
            }
        }
        foreach (string file in check.FilesOf("strings", "*.csv"))
            check.Add(file, "file", file, "belongs into the folder of its language, such as strings/en");
        foreach (string language in StringTexts.Languages(contentFolder))
            CheckLanguage("strings/" + language);
    }

    private void CheckLanguage(string folder)
    {
        TextNumbers numbers = new(check.Tables);
        Dictionary<string, string> places = new(StringComparer.Ordinal);
        foreach (string file in check.FilesOf(folder, "*.csv"))
        {
            string[] lines = check.ReadOrNull(file)!.Split('\n');
            for (int i = 1; i < lines.Length; i++)
            {
                numbers.Fill(lines[i], place => check.Add(file, $"line {i + 1}", place, "names no number of the tables"));
                if (StringTexts.KeyOf(lines[i]) is { } key && !places.TryAdd(key, $"{file} line {i + 1}"))
                    check.Add(file, $"line {i + 1}", key, $"stands already in {places[key]}");
            }
        }
    }
}
