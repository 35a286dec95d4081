using System;
using System.Collections.Generic;
using System.Linq;
using K.Logic;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Every key has its text, once, and every number in a text comes from a cell that exists.</summary>
internal sealed class TextCheck(ContentCheck check, string contentFolder)
{
    /// <summary>Keys whose line was told already: their text is there, but the comma is not.</summary>
    private readonly HashSet<string> torn = new(StringComparer.Ordinal);

    private readonly HashSet<(string Table, string Column)> lacking = [];

    public void Run()
    {
        foreach (string file in check.FilesOf("strings", "*.csv"))
            check.Add(file, 0, "", "", "belongs into the folder of its language, such as strings/en");
        foreach (string language in StringTexts.Languages(contentFolder))
            CheckLanguage("strings/" + language);
        CheckKeys();
    }

    private void CheckKeys()
    {
        HashSet<(Sheet.Row, string)> told = [];
        foreach ((string table, string column) in TableRules.TextKeys)
        {
            foreach (Sheet.Row row in check.Tables[table].Rows)
            {
                string key = row[column];
                if (key.Length > 0 && !check.Texts.All.ContainsKey(key) && !torn.Contains(key) && told.Add((row, key)))
                    check.AddCell(table, row, column, "has no text in strings/en" + Names.DidYouMean(key, check.Texts.All.Keys));
            }
        }
    }

    private void TellNumber(Finding place, Sheet table, int id, string column)
    {
        string? reason = table.Find(id) == null ? $"{table.Name} has no such row" + Names.Nearest(id, table.Rows.Select(row => row.Id))
            : table.Has(column) ? "this cell holds no number"
            // A column that is missing from the table itself has one fault, not one for each text.
            : IsMember(table.Name, column) && !lacking.Add((table.Name, column)) ? null
            : $"{table.Name} has no such column" + Names.DidYouMean(column, table.Columns);
        if (reason != null)
            check.Add(place with { Message = reason });
    }

    private static bool IsMember(string table, string column) => TableRules.Rows.TryGetValue(table, out Type? row) && RowMember.Of(row).ContainsKey(column);

    private void CheckLanguage(string folder)
    {
        TextNumbers numbers = new(check.Tables);
        Dictionary<string, string> places = new(StringComparer.Ordinal);
        foreach (string file in check.FilesOf(folder, "*.csv"))
        {
            string[] lines = check.ReadOrNull(file)!.Split('\n');
            for (int i = 1; i < lines.Length; i++)
            {
                string line = lines[i].TrimEnd('\r');
                numbers.Fill(line, (place, table, id, column) => TellNumber(new Finding(file, i + 1, "", place, ""), table, id, column));
                if (line.Contains('\uFFFD'))
                    check.Add(file, i + 1, "", line, "is not saved as UTF-8");
                if (StringTexts.KeyOf(line) is { } key)
                {
                    if (!places.TryAdd(key, $"{file}:{i + 1}"))
                        check.Add(file, i + 1, "", key, $"stands already in {places[key]}");
                }
                else if (line.Length > 0)
                {
                    torn.Add(line);
                    check.Add(file, i + 1, "", line, "a key, a comma and its text must stand here");
                }
            }
        }
    }
}
