using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Reads all of a content folder and tells every fault in one run. It works on the texts themselves, so that it can name
/// the line, and never needs the content to be sound enough to load.
/// </summary>
public sealed class ContentCheck
{
    private readonly string folder;
    private readonly List<Finding> findings = [];

    public ContentCheck(string folder)
    {
        this.folder = folder;
        Tables = new TableSet(name => ReadOrNull($"tables/{name}.csv"));
        Texts = new StringTexts(FilesOf("strings/en", "*.csv").Select(file => ReadOrNull(file)!));
    }

    public TableSet Tables { get; }

    public StringTexts Texts { get; }

    public IReadOnlyList<Finding> Findings => findings;

    public static IReadOnlyList<Finding> Run(string folder)
    {
        ContentCheck check = new(folder);
        new TableCheck(check).Run();
        new SkillCheck(check).Run();
        new DeckCheck(check).Run();
        new TextCheck(check, folder).Run();
        new TreeCheck(check).Run();
        check.CheckLevels();
        new SoundCheck(check, folder).Run();
        new LayoutCheck(check, folder).Run();
        return check.Findings;
    }

    public string? ReadOrNull(string file)
    {
        string path = Path.Combine(folder, file);
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }

    public bool Has(string file) => File.Exists(Path.Combine(folder, file));

    /// <summary>The files of a room, as paths below the content folder.</summary>
    public IEnumerable<string> FilesOf(string room, string pattern)
    {
        string path = Path.Combine(folder, room);
        return Directory.Exists(path)
            ? Directory.GetFiles(path, pattern).Order(StringComparer.Ordinal).Select(file => room + "/" + Path.GetFileName(file))
            : [];
    }

    public void Add(Finding finding) => findings.Add(finding);

    public void Add(string file, string place, string value, string message) => findings.Add(new Finding(file, place, value, message));

    /// <summary>A fault in one cell of a table.</summary>
    public void AddCell(string table, Sheet.Row row, string column, string message) =>
        Add($"tables/{table}.csv", $"line {row.Line}, {column}", row[column], message);

    private void CheckLevels()
    {
        HashSet<int> towers = Tables["upgrade_guardian"].Rows.Select(row => row.Int("CARD_ID")).ToHashSet();
        foreach (Sheet.Row map in Tables["map"].Rows)
        {
            string file = $"levels/level{map.Id}.json";
            if (ReadOrNull(file) is { } text)
                findings.AddRange(LevelCheck.Run(file, text, towers.Contains));
            else
                AddCell("map", map, "LEVEL_ID", $"there is no {file}");
        }
    }
}
