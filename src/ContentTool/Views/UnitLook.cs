using System.IO;
using System.Text.Json;
using RuneClash.ContentTool.Figurines;

namespace RuneClash.ContentTool.Views;

/// <summary>What a figure's recipe says about how it moves, sounds and strikes.</summary>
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
        Size =
            size is "small" or "large" ? size
            : IsBuilding ? "large"
            : "normal";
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

    /// <summary>small, normal or large, as sounds and effects know it.</summary>
    public string Size { get; }

    public float BaseRadius { get; }

    public string Move { get; }

    public bool IsHerald { get; }

    /// <summary>Whatever he does is an event: Heralds and mythic cards.</summary>
    public bool IsGreat { get; }

    public bool IsTower { get; }

    public bool IsBuilding { get; }

    public bool IsSpell { get; }

    /// <summary>By which name a Herald's voice is recorded.</summary>
    public string? Voice => IsHerald ? Array.Find(Heralds, name => Id.Split('-').Contains(name)) : null;

    /// <summary>Height of its body's joint.</summary>
    public float Middle { get; }

    /// <summary>The node from which its shots leave.</summary>
    public string? Muzzle { get; }

    /// <summary>What moves the figure in that action.</summary>
    public string ClipOf(string action) => clips.GetValueOrDefault(action, action);

    /// <summary>Rides at somebody faster than anybody walks.</summary>
    public bool Rushes => clips.GetValueOrDefault("skill") == "dash";

    /// <summary>An effect that this figure has for itself, without its colour.</summary>
    public string? EffectOf(string action) => effects.GetValueOrDefault(action);

    /// <summary>A sound that this figure has for itself.</summary>
    public string? SoundOf(string action) => sounds.GetValueOrDefault(action);

    private static Dictionary<string, string> Texts(JsonElement text, string key) =>
        text.TryGetProperty(key, out JsonElement members)
            ? members.EnumerateObject().ToDictionary(member => member.Name, member => member.Value.GetString() ?? "")
            : [];
}
