using System.Text.Json;
using RuneClash.ContentTool.Figurines;

namespace RuneClash.ContentTool.Tables;

/// <summary>How long a figure needs for an attack or a skill. The cool time starts only afterwards.</summary>
/// <param name="readSignals">Returns the text of a model's signal file, or null.</param>
public sealed class ActionTimes(TableSet tables, Func<string, string?> readSignals)
{
    private readonly Dictionary<string, Dictionary<string, float>> seconds = new(StringComparer.Ordinal);

    /// <summary>The seconds from one use of a skill to the next.</summary>
    public float Period(Sheet.Row unit, Sheet.Row skill) => skill.Number("COOLTIME") + Seconds(unit["MODEL"], skill["MOTION_ID"]);

    /// <summary>
    /// The seconds from one use of a skill to the next if its unit isn't given. Takes the first unit with this skill, or only the cool time
    /// if there is none.
    /// </summary>
    public float Period(Sheet.Row skill) =>
        tables["unit"].Rows.Find(row => CardLevels.SkillColumns.Any(column => row.Int(column) == skill.Id)) is { } unit
            ? Period(unit, skill)
            : skill.Number("COOLTIME");

    private float Seconds(string model, string action)
    {
        if (action.Length == 0)
            return 0f;
        if (!seconds.TryGetValue(model, out Dictionary<string, float>? actions))
            seconds.Add(model, actions = Read(readSignals(model)));
        return actions.GetValueOrDefault(action);
    }

    private static Dictionary<string, float> Read(string? text)
    {
        Dictionary<string, float> actions = new(StringComparer.Ordinal);
        if (text == null)
            return actions;
        using JsonDocument signals = JsonDocument.Parse(text, JsonText.Relaxed);
        foreach (JsonElement action in signals.RootElement.GetProperty("actionList").EnumerateArray())
            actions.TryAdd(
                action.GetProperty("actionName").GetString()!,
                action.GetProperty("totalFrame").GetInt32() / (float)GameConfig.FramesPerSecond
            );
        return actions;
    }
}
