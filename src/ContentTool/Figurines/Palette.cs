using System.Globalization;
using System.Text.Json;
using Gantry;

namespace RuneClash.ContentTool.Figurines;

/// <summary>
/// Which faces of a mesh show a colour of the owner's team: its main colour or its lighter one. A unit's owner is known only in a battle,
/// so the shader colours units. Objects on maps are coloured by <see cref="Maps.MapBaker"/>.
/// </summary>
public enum TeamPaint : byte
{
    None = 0,
    Light = 128,
    Main = 255,
}

/// <summary>A colour, and how much its surface shines and glows.</summary>
public readonly record struct Paint(Vec3 Colour, float Shine, float Glow, TeamPaint Team);

/// <summary>The named colours that all figures and maps share.</summary>
public sealed class Palette
{
    private readonly Dictionary<string, Paint> paints = new()
    {
        ["team"] = new Paint(Vec3.One, 0.35f, 0, TeamPaint.Main),
        ["team2"] = new Paint(Vec3.One, 0.2f, 0, TeamPaint.Light),
    };

    public Palette(string file)
    {
        foreach (JsonProperty entry in JsonText.Read(file).Need("paints").EnumerateObject())
            paints[entry.Name] = JsonText.Guard(file, () => Read(entry.Value), $"paint '{entry.Name}'");
    }

    public Paint this[string name] =>
        paints.TryGetValue(name, out Paint paint)
            ? paint
            : throw new FormatException($"no paint '{name}'{Nearest.Hint(name, paints.Keys)}");

    /// <summary>A colour by its name in the palette, or written as "#rrggbb".</summary>
    public Vec3 Colour(string nameOrHex) => nameOrHex.StartsWith('#') ? Hex(nameOrHex) : this[nameOrHex].Colour;

    public static Vec3 Hex(string text)
    {
        ReadOnlySpan<char> digits = text.AsSpan().TrimStart('#');
        if (digits.Length != 6 || !int.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out int rgb))
            throw new FormatException($"'{text}' is no colour; write six hexadecimal digits");
        return new Vec3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255;
    }

    private static Paint Read(JsonElement value)
    {
        int given = value.GetArrayLength();
        return new Paint(
            Hex(value[0].GetString()!),
            given > 1 ? value[1].GetSingle() : 0.15f,
            given > 2 ? value[2].GetSingle() : 0,
            TeamPaint.None
        );
    }
}
