using System.IO;
using System.Text;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Views;

namespace RuneClash.ContentTool.Tables;

/// <summary>The tables as the game loads them. They contain what authors wrote, and what the tool adds by rules.</summary>
public sealed class GameTables : IContentKind
{
    private const string AssetFolder = "logics/table/";

    /// <summary>The tables to which the tool adds rows or columns.</summary>
    private static readonly string[] Completed =
    [
        "unit",
        "skill",
        "ability",
        "upgrade",
        "upgrade_hr",
        "upgrade_guardian",
        "summon",
        "sacrifice",
        "skill_charge",
        "slot_info",
        "slot_layout",
    ];

    /// <summary>The tables with the scores by which AI players choose cards. <see cref="ScoreTables"/> creates them.</summary>
    private static readonly string[] Scores = ["ai_survive_score", "ai_destroy_score", "ai_etc"];

    /// <summary>The texts of the completed tables and of those with scores, by name.</summary>
    public static Dictionary<string, string> Complete(Func<string, string?> read, Func<string, string?> readSignals)
    {
        TableSet tables = new(read);
        StateRule.AddTo(tables);
        Costumes.AddTo(tables);
        AddTowerPictures(tables["unit"]);
        SkillSigns.AddTo(tables);
        CardLevels.AddTo(tables);
        CardFacts.AddTo(tables, new ActionTimes(tables, readSignals));
        Dictionary<string, string> texts = Completed.ToDictionary(name => name, name => tables[name].ToText());
        (texts["ai_survive_score"], texts["ai_destroy_score"], texts["ai_etc"]) = ScoreTables.Make(tables);
        return texts;
    }

    /// <summary>Sets the picture that tells players which tower is hit while they don't see it.</summary>
    private static void AddTowerPictures(Sheet units)
    {
        const string column = "BUBBLE_THUMBNAIL";
        units.Add(column, "");
        foreach (Sheet.Row unit in units.Rows)
            if (unit.Int("UNIT_TYPE") == (int)enumUnitType.TOWER && unit[column] == "")
                unit[column] = unit["MODEL"] == "main-tower" ? "tower_main" : "tower_side";
    }

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "tables");
        if (!Directory.Exists(folder))
            yield break;
        string[] files = Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal).ToArray();
        string[] signals = GameTexts.SignalFiles(contentFolder);
        Lazy<Dictionary<string, string>> complete = new(() =>
            Complete(name => ReadOrNull(Path.Combine(folder, name + ".csv")), GameTexts.ReadSignals(contentFolder))
        );
        foreach (string name in files.Select(file => Path.GetFileNameWithoutExtension(file)).Union(Scores))
        {
            if (Completed.Contains(name) || Scores.Contains(name))
                yield return new Product(
                    AssetFolder + name + ".csv",
                    [.. files, .. signals],
                    to => to.Write(Encoding.UTF8.GetBytes(complete.Value[name]))
                );
            else
                yield return Product.CopyOf(Path.Combine(folder, name + ".csv"), AssetFolder + name + ".csv");
        }
    }

    internal static string? ReadOrNull(string file) => File.Exists(file) ? File.ReadAllText(file) : null;
}
