using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.Json;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// A skill acts only where its animation carries a signal for it: one that does not would neither hit nor cool down, and
/// nobody would be told.
/// </summary>
internal sealed class SkillCheck(ContentCheck check)
{
    private static readonly string[] SignalLists = ["signalList_skill", "signalList_projectile"];

    private sealed record Signals(HashSet<string> Actions, HashSet<string> Acting);

    private readonly Dictionary<string, Signals?> models = [];

    public void Run()
    {
        CheckAbilityValues();
        foreach (Sheet.Row unit in check.Tables["unit"].Rows)
        {
            string model = unit["MODEL"];
            if (!check.Has($"models/recipes/{model}.json"))
                check.AddCell("unit", unit, "MODEL", "there is no figure of this name" + Names.DidYouMean(model, check.FilesOf("models/recipes", "*.json").Select(NameOf)));
            Signals? signals = Find(model, unit);
            if (signals == null)
                continue;
            foreach (string column in CardLevels.SkillColumns)
                CheckMotion(unit, column, model, signals);
        }
    }

    private static string NameOf(string file) => System.IO.Path.GetFileNameWithoutExtension(file);

    private void CheckAbilityValues()
    {
        foreach (Sheet.Row skill in check.Tables["skill"].Rows)
        {
            HashSet<int> used = [];
            for (int slot = 1; slot <= 4; slot++)
            {
                int id = skill.Int($"ABILITY_ID{slot}");
                if (id != 0 && !used.Add(id))
                    check.AddCell("skill", skill, $"ABILITY_ID{slot}", "stands in this skill already; its second slot would repeat the first: give it an ability of its own");
                foreach (AbilityReference reference in AbilityReference.Of(check.Tables["ability"].Find(id)?.Int("ABILITY_TYPE") ?? 0))
                {
                    string column = $"VALUE{slot}{reference.Value}";
                    int value = skill.Int(column);
                    Sheet target = check.Tables[reference.Table];
                    if (value != 0 && !target.Rows.Any(row => row.Int(reference.Column) == value))
                        check.AddCell("skill", skill, column, $"names no {reference.Column} of {reference.Table}" + Names.Nearest(value, target.Rows.Select(row => row.Int(reference.Column))));
                }
            }
        }
    }

    private void CheckMotion(Sheet.Row unit, string column, string model, Signals signals)
    {
        Sheet.Row? skill = check.Tables["skill"].Find(unit.Int(column));
        string motion = skill?["MOTION_ID"] ?? "";
        if (motion.Length == 0)
            return;
        if (!signals.Actions.Contains(motion))
            check.AddCell("skill", skill!, "MOTION_ID", $"{model} has no such action" + Names.DidYouMean(motion, signals.Actions));
        else if (!signals.Acting.Contains(motion))
            check.AddCell("skill", skill!, "MOTION_ID", $"this action of {model} carries no skill or projectile signal, so the skill would never act");
    }

    private Signals? Find(string model, Sheet.Row unit)
    {
        if (models.TryGetValue(model, out Signals? known))
            return known;
        string file = $"signals/{model}_signal.json";
        string? text = check.ReadOrNull(file);
        Signals? signals = null;
        if (text == null)
        {
            check.AddCell("unit", unit, "MODEL", $"there is no {file}");
        }
        else
        {
            try
            {
                signals = Read(file, JsonDocument.Parse(text).RootElement);
            }
            catch (Exception e) when (e is JsonException or InvalidOperationException or KeyNotFoundException)
            {
                check.Add(file, e is JsonException json ? $"line {json.LineNumber + 1}" : "file", "", e.Message);
            }
        }
        models.Add(model, signals);
        return signals;
    }

    private Signals Read(string file, JsonElement root)
    {
        HashSet<string> actions = root.GetProperty("actionList").EnumerateArray().Select(action => action.GetProperty("actionName").GetString()!).ToHashSet();
        HashSet<string> acting = [];
        foreach (JsonProperty list in root.EnumerateObject().Where(property => property.Name.StartsWith("signalList", StringComparison.Ordinal)))
        {
            int number = 0;
            foreach (JsonElement signal in list.Value.EnumerateArray())
            {
                number++;
                string action = signal.GetProperty("aniName").GetString()!;
                if (!actions.Contains(action))
                    check.Add(file, $"{list.Name}, entry {number}", action, "no such action" + Names.DidYouMean(action, actions));
                if (SignalLists.Contains(list.Name))
                    acting.Add(action);
                if (signal.TryGetProperty("destroySkillID", out JsonElement skill) && check.Tables["skill"].Find(skill.GetInt32()) == null)
                    check.Add(file, $"{list.Name}, entry {number}", skill.ToString(), "names no row of skill");
            }
        }
        return new Signals(actions, acting);
    }
}
