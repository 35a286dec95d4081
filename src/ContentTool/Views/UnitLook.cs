using System.IO;
using System.Text.Json;
using RuneClash.ContentTool.Figurines;

namespace RuneClash.ContentTool.Views;

/// <summary>What the recipe of a figure, its file in <c>content/models/recipes</c>, says about how it moves, sounds and attacks.</summary>
internal sealed class UnitLook
{
    private static readonly string[] Heralds = ["maud", "corvin", "tallowick", "brask", "yarrow"];

    private readonly Dictionary<string, string> clips;
    private readonly Dictionary<string, string> sounds;
    private readonly Dictionary<string, string> effects;

    public UnitLook(string file)
    {
        JsonElement text = Recipe.Read(file).Root;
        Id = Path.GetFileNameWithoutExtension(file);
        Colour = text.Text("color", "white");
        string size = text.Text("size", "normal");
        IsHerald = size == "herald";
        IsTower = text.Text("kind", "unit") == "tower";
        IsSpell = size == "none";
        IsBuilding = size == "building" && !IsTower;
        Size = size switch
        {
            "small" or "large" => size,
            _ when IsBuilding => "large",
            _ => "normal",
        };
        BaseRadius = FigureMaker.BaseRadiusOf(text);
        Move = text.Text("move", "walk");
        clips = Texts(text, "clips");
        sounds = Texts(text, "sounds");
        effects = Texts(text, "effects");
        IsGreat = IsHerald || text.Flag("great");
        if (text.TryGetProperty("parts", out JsonElement parts) && parts.TryGetProperty("body", out JsonElement body))
            Middle = body.Vector("at", Vec3.Zero).Y;
        if (text.TryGetProperty("nodes", out JsonElement nodes))
            Muzzle = Array.Find(["hand", "FIRE_OFFSET_0"], name => nodes.TryGetProperty(name, out _));
    }

    public string Id { get; }

    public string Colour { get; }

    /// <summary>small, normal or large, as in the names of sounds.</summary>
    public string Size { get; }

    public float BaseRadius { get; }

    public string Move { get; }

    public bool IsHerald { get; }

    /// <summary>
    /// Whether the unit is a Herald or its recipe has the flag <c>great</c>. Its arrival and its skill then look more impressive.
    /// </summary>
    public bool IsGreat { get; }

    public bool IsTower { get; }

    public bool IsBuilding { get; }

    public bool IsSpell { get; }

    /// <summary>The name with which the sound files of a Herald's voice begin. null for other units.</summary>
    public string? Voice => IsHerald ? Array.Find(Heralds, name => Id.Split('-').Contains(name)) : null;

    /// <summary>The height of the joint of the part <c>body</c>. If the figure is a shot, its glow and its streak are there.</summary>
    public float Middle { get; }

    /// <summary>The name of the point (node) of the figure at which shots start. null if there is none.</summary>
    public string? Muzzle { get; }

    /// <summary>The clip that the recipe names for this action. The name of the action if it names none.</summary>
    public string ClipOf(string action) => clips.GetValueOrDefault(action, action);

    /// <summary>Whether the unit's skill is a dash at an enemy.</summary>
    public bool Rushes => clips.GetValueOrDefault("skill") == "dash";

    /// <summary>The figure's own effect for this action, without its colour. null if it has none.</summary>
    public string? EffectOf(string action) => effects.GetValueOrDefault(action);

    /// <summary>The figure's own sound for this action. null if it has none.</summary>
    public string? SoundOf(string action) => sounds.GetValueOrDefault(action);

    private static Dictionary<string, string> Texts(JsonElement text, string key) =>
        text.TryGetProperty(key, out JsonElement members)
            ? members.EnumerateObject().ToDictionary(member => member.Name, member => member.Value.GetString() ?? "")
            : [];
}
