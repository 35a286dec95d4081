using System.IO;
using System.Text;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Views;

namespace RuneClash.ContentTool.Tables;

/// <summary>The tables as the game loads them: what authors wrote, and what follows from it by a rule.</summary>
public sealed class GameTables : IContentKind
{
    private const string AssetFolder = "logics/table/";

    private static readonly string[] Grown =
        ["unit", "skill", "ability", "upgrade", "upgrade_hr", "upgrade_guardian", "summon", "sacrifice", "skill_charge", "slot_info", "slot_layout"];

    private static readonly string[] Scores = ["ai_survive_score", "ai_destroy_score", "ai_etc"];

    /// <summary>The texts of all tables that the tool adds to or makes, by name.</summary>
    public static Dictionary<string, string> Complete(Func<string, string?> read, Func<string, string?> readSignals)
    {
        TableSet tables = new(read);
        StateRule.AddTo(tables);
        Costumes.AddTo(tables);
        AddTowerPictures(tables["unit"]);
        AddHighlights(tables["skill"]);
        AddReaches(tables["skill"], tables["ability"]);
        AddTexts(tables["skill"]);
        AddClocks(tables["unit"], tables["skill"]);
        CardLevels.AddTo(tables);
        CardFacts.AddTo(tables, new ActionTimes(tables, readSignals));
        Dictionary<string, string> texts = Grown.ToDictionary(name => name, name => tables[name].ToText());
        (texts["ai_survive_score"], texts["ai_destroy_score"], texts["ai_etc"]) = ScoreTables.Make(tables);
        return texts;
    }

    /// <summary>A tower that is hit out of sight is told by its picture.</summary>
    private static void AddTowerPictures(Sheet units)
    {
        const string column = "BUBBLE_THUMBNAIL";
        units.Add(column, "");
        foreach (Sheet.Row unit in units.Rows)
            if (unit.Int("UNIT_TYPE") == (int)enumUnitType.TOWER && unit[column] == "")
                unit[column] = unit["MODEL"] == "main-tower" ? "tower_main" : "tower_side";
    }

    /// <summary>Where it is shown how far a skill reaches, those whom it would reach light up.</summary>
    private static void AddHighlights(Sheet skills)
    {
        const string column = "GUIDE_IS_TARGETCHECK";
        skills.Add(column, "0");
        foreach (Sheet.Row skill in skills.Rows)
            if (skill.Int("GUIDE_TYPE") != (int)enumGuideType.None)
                skill[column] = "1";
    }

    /// <summary>As long as an aura lasts, the ground shows how far it reaches, and whose it is. The ring of one that reaches over half the board would lie over all the others.</summary>
    private static void AddReaches(Sheet skills, Sheet abilities)
    {
        const float widest = 5;
        const string shown = "GUIDE_USEGUIDE_ABILITY_ID", shape = "GUIDE_USEGUIDE_INDEX";
        skills.Add(shown, "0");
        skills.Add(shape, "0");
        foreach (Sheet.Row skill in skills.Rows)
        {
            if (skill.Int("AURA_DURATION") == 0 || abilities.Find(skill.Int("ABILITY_ID1")) is not { } ability || ability.Number("APPLY_RADIUS") > widest)
                continue;
            skill[shown] = skill["ABILITY_ID1"];
            skill[shape] = ability.Int("APPLY_SHAPE") == (int)enumApplyShape.Sector ? "1" : "0";
        }
    }

    /// <summary>A Herald's skill lies in the hand as a card, and tells there what his page tells.</summary>
    private static void AddTexts(Sheet skills)
    {
        string[] descriptions = ["SKILL_DESC", "SKILL_TOOLTIP_DESC"];
        foreach (string column in (string[])["SKILL_NAME", .. descriptions])
            skills.Add(column, "");
        foreach (Sheet.Row skill in skills.Rows)
        {
            if (skill.Int("HRSKILL_COST") == 0)
                continue;
            skill["SKILL_NAME"] = "HERALD_SKILL_" + skill["SKILL_ID"];
            foreach (string column in descriptions)
                skill[column] = "HERALD_SKILL_DESC_" + skill["SKILL_ID"];
        }
    }

    /// <summary>Over who does something every so many seconds, whoever stands before him, a gauge shows how long it takes.</summary>
    private static void AddClocks(Sheet units, Sheet skills)
    {
        const float longest = 60;
        units.Add("TIMER_SKILL", "0");
        units.Add("TIMER_TYPE", "0");
        foreach (Sheet.Row unit in units.Rows)
            for (enumTimerSkill place = enumTimerSkill.SKILL_ID4; place >= enumTimerSkill.SKILL_ID1; place--)
                if (skills.Find(unit.Int(place.ToString())) is { } skill && skill.Int("SKILL_TYPE") == (int)enumSkillType.Passive
                    && skill["MOTION_ID"] != "" && skill.Int("CONDITION_GROUP_ID") == 0 && skill.Number("COOLTIME") is > 0 and <= longest)
                {
                    unit.Set("TIMER_SKILL", (int)place);
                    unit.Set("TIMER_TYPE", (int)enumTimerType.COOLTIME);
                }
    }

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "tables");
        if (!Directory.Exists(folder))
            yield break;
        string[] files = Directory.GetFiles(folder, "*.csv").Order(StringComparer.Ordinal).ToArray();
        string[] signals = GameTexts.SignalFiles(contentFolder);
        Lazy<Dictionary<string, string>> complete = new(() => Complete(name => ReadOrNull(Path.Combine(folder, name + ".csv")), GameTexts.ReadSignals(contentFolder)));
        foreach (string name in files.Select(file => Path.GetFileNameWithoutExtension(file)).Union(Scores))
        {
            if (Grown.Contains(name) || Scores.Contains(name))
                yield return new Product(AssetFolder + name + ".csv", [.. files, .. signals], to => to.Write(Encoding.UTF8.GetBytes(complete.Value[name])));
            else
                yield return Product.CopyOf(Path.Combine(folder, name + ".csv"), AssetFolder + name + ".csv");
        }
    }

    internal static string? ReadOrNull(string file) => File.Exists(file) ? File.ReadAllText(file) : null;
}
