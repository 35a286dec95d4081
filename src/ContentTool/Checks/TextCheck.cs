using System.Linq;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Every key has its text, and every number in a text comes from a cell that exists.</summary>
internal sealed class TextCheck(ContentCheck check)
{
    public void Run()
    {
        foreach ((string table, string column) in TableRules.TextKeys)
        {
            foreach (Sheet.Row row in check.Tables[table].Rows)
            {
                string key = row[column];
                if (key.Length > 0 && !check.Texts.All.ContainsKey(key))
                    check.AddCell(table, row, column, "has no text in strings/en.csv" + Names.DidYouMean(key, check.Texts.All.Keys));
            }
        }

        TextNumbers numbers = new(check.Tables);
        foreach (string file in check.FilesOf("strings", "*.csv"))
        {
            string[] lines = check.ReadOrNull(file)!.Split('\n');
            for (int i = 0; i < lines.Length; i++)
                numbers.Fill(lines[i], place => check.Add(file, $"line {i + 1}", place, "names no number of the tables"));
        }
    }
}
