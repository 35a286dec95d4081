using System.Globalization;
using System.IO;
using System.Text;
using System.Text.Json;
using Gantry;
using RuneClash.ContentTool.Levels;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks a whole content folder and reports as many faults as possible in one run. It reads the source files instead of the packed ones,
/// so that it can name the line of a fault, and can also check content that the game can't load.
/// </summary>
public sealed class ContentCheck
{
    private readonly string folder;
    private readonly List<Finding> findings = [];
    private readonly HashSet<Finding> added = [];

    public ContentCheck(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        Tables = new TableSet(name => ReadOrNull($"tables/{name}.csv"));
        Texts = new StringTexts(FilesOf("strings/en", "*.csv").Select(file => ReadOrNull(file)!));
    }

    public TableSet Tables { get; }

    public StringTexts Texts { get; }

    public IReadOnlyList<Finding> Findings => findings;

    /// <summary>
    /// False if a file in <c>content/sounds/</c> can't be read. The check doesn't know all sounds then, so it can't find out which ones are
    /// missing.
    /// </summary>
    public bool KnowsSounds { get; set; } = true;

    public static IReadOnlyList<Finding> Run(string folder)
    {
        ContentCheck check = new(folder);
        new TableCheck(check).Run();
        new GoodsCheck(check).Run();
        new HouseCheck(check).Run();
        new CollectionCheck(check).Run();
        new LinkCheck(check).Run();
        new SkillCheck(check).Run();
        new DeckCheck(check).Run();
        new TextCheck(check, folder).Run();
        new TreeCheck(check).Run();
        new PreviewCheck(check).Run();
        check.CheckCurves();
        check.CheckLevels();
        SoundCheck sounds = new(check, folder);
        sounds.Run();
        new ModelCheck(check, folder).Run();
        new PictureCheck(check, folder).Run();
        new LayoutCheck(check, folder).Run();
        if (check.Findings.Count == 0)
            sounds.CheckMade();
        return check.Findings;
    }

    public string? ReadOrNull(string file)
    {
        string path = Path.Combine(folder, file);
        if (!File.Exists(path))
            return null;
        using StreamReader reader = new(path);
        string text = reader.ReadToEnd();
        // The game reads everything as UTF-8. The reader replaces other bytes by this character.
        int unreadable = text.IndexOf('\uFFFD');
        if (reader.CurrentEncoding is not UTF8Encoding)
            Add(file, 1, "", "", "is not saved as UTF-8");
        else if (unreadable >= 0)
            Add(file, text.AsSpan(0, unreadable).Count('\n') + 1, "", "", "is not saved as UTF-8");
        return text;
    }

    /// <summary>Reads a JSON file. Returns null and adds a finding if the file is empty, saved as UTF-16, or no valid JSON.</summary>
    public DocNode? ReadDocument(string file)
    {
        byte[] bytes = File.ReadAllBytes(Path.Combine(folder, file));
        if (bytes.Length == 0)
        {
            Add(file, 0, "", "", "the file is empty");
            return null;
        }
        if (bytes is [0xFF, 0xFE, ..] or [0xFE, 0xFF, ..])
        {
            Add(file, 1, "", "", "is not saved as UTF-8");
            return null;
        }
        try
        {
            DocNode root = DocNode.Parse(bytes);
            ReportDuplicates(file, root);
            return root;
        }
        catch (JsonException error)
        {
            Add(Finding.NoJson(file, error));
            return null;
        }
    }

    /// <summary>Reports members that appear twice in one object, because usually only one of them has an effect.</summary>
    private void ReportDuplicates(string file, DocNode node)
    {
        HashSet<string> names = new(StringComparer.Ordinal);
        foreach ((string name, DocNode member) in node.Members)
        {
            if (!names.Add(name))
                Add(file, member.Line, "", name, "appears twice in the same object");
            ReportDuplicates(file, member);
        }
        foreach (DocNode item in node.Items)
            ReportDuplicates(file, item);
    }

    public bool Has(string file) => File.Exists(Path.Combine(folder, file));

    /// <summary>The files of a folder, as paths below the content folder.</summary>
    public IEnumerable<string> FilesOf(string subfolder, string pattern)
    {
        string path = Path.Combine(folder, subfolder);
        return Directory.Exists(path)
            ? Directory.GetFiles(path, pattern).Order(StringComparer.Ordinal).Select(file => subfolder + "/" + Path.GetFileName(file))
            : [];
    }

    /// <summary>The JSON files of a folder and of all folders in it, as paths below the content folder.</summary>
    public IEnumerable<string> FilesBelow(string subfolder)
    {
        string path = Path.Combine(folder, subfolder);
        return Directory.Exists(path)
            ? Directory
                .GetFiles(path, "*.json", SearchOption.AllDirectories)
                .Order(StringComparer.Ordinal)
                .Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
            : [];
    }

    /// <summary>The files of a folder without path and extension, as tables name them.</summary>
    public IEnumerable<string> NamesIn(string subfolder, string pattern = "*.json") =>
        FilesOf(subfolder, pattern).Select(file => Path.GetFileNameWithoutExtension(file));

    public IEnumerable<string> FoldersIn(string subfolder)
    {
        DirectoryInfo path = new(Path.Combine(folder, subfolder));
        return path.Exists ? path.GetDirectories().Select(directory => directory.Name).Order(StringComparer.Ordinal) : [];
    }

    /// <summary>Adds a finding once, because several rows can lead to the same fault.</summary>
    public void Add(Finding finding)
    {
        if (added.Add(finding))
            findings.Add(finding);
    }

    /// <summary>Adds a fault whose path can be absolute.</summary>
    public void Add(ContentFault fault) =>
        Add(
            Path.IsPathRooted(fault.Finding.File)
                ? fault.Finding with
                {
                    File = Path.GetRelativePath(folder, fault.Finding.File).Replace('\\', '/'),
                }
                : fault.Finding
        );

    public void Add(string file, int line, string place, string value, string message) =>
        Add(new Finding(file, line, place, value, message));

    /// <summary>
    /// Adds a fault in one cell of a table. Ignores rows with a missing or additional comma, because their cells stand under wrong columns.
    /// </summary>
    public void AddCell(string table, Sheet.Row row, string column, string message)
    {
        if (row.IsWhole)
            Add($"tables/{table}.csv", row.Line, column, row[column], message);
    }

    private void CheckCurves()
    {
        foreach (string file in FilesOf("curves", "*.json"))
        {
            if (ReadDocument(file) is not { } curve)
                continue;
            MemberCheck.Run(this, file, "a curve", "", curve, MemberCheck.MembersOf(typeof(JsonContainor)));
            if (curve["jsonCurve"]?["curve"]?["keys"] is not { Items.Count: > 0 })
                Add(file, 0, "", "", "has no curve: jsonCurve.curve.keys must be a list of keys");
        }
    }

    private void CheckLevels()
    {
        Dictionary<string, string> drawn = DrawLevels();
        HashSet<int> towers = Tables["upgrade_guardian"].Rows.Select(row => row.Int("CARD_ID")).ToHashSet();
        foreach (Sheet.Row map in Tables["map"].Rows)
        {
            string file = $"levels/level{map.Id}.json";
            if (!Has(file))
            {
                AddCell(
                    "map",
                    map,
                    "LEVEL_ID",
                    $"there is no {file}"
                        + (drawn.ContainsKey(file) ? ": run the command 'levels'" : Nearest.Hint(file, FilesOf("levels", "*.json")))
                );
                continue;
            }
            if (ReadDocument(file) == null)
                continue;
            string text = ReadOrNull(file)!;
            IReadOnlyList<Finding> faults = LevelCheck.Run(file, text, towers.Contains);
            foreach (Finding fault in faults)
                Add(fault);
            if (faults.Count == 0 && drawn.TryGetValue(file, out string? wanted) && wanted != text)
                Add(file, 0, "", "", "is not the same as its sketch: run the command 'levels'");
            // the window in which players choose a board shows these towers
            foreach (string tower in (string[])["MAIN_GUARDIAN_CARD_ID", "SUB_GUARDIAN_CARD_ID"])
                if (Tables["card"].Find(map.Int(tower)) != null && !text.Contains($"\"objID\":{map[tower]},", StringComparison.Ordinal))
                    AddCell("map", map, tower, $"this tower is not in {file}");
        }
    }

    /// <summary>The contents of the level files as their sketches define them, by file.</summary>
    private Dictionary<string, string> DrawLevels()
    {
        Dictionary<string, string> drawn = [];
        foreach (string file in FilesOf("levels", "*.txt"))
        {
            try
            {
                LevelSketch sketch = new(file, ReadOrNull(file)!);
                foreach (int id in sketch.LevelIds)
                    if (!drawn.TryAdd($"levels/level{id}.json", sketch.ToJson()))
                        Add(file, 0, "levels", id.ToString(CultureInfo.InvariantCulture), "another sketch draws this level, too");
            }
            catch (ContentFault fault)
            {
                Add(fault);
            }
        }
        return drawn;
    }
}
