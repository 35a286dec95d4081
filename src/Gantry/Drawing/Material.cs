using System;
using System.Collections.Generic;

namespace Gantry;

/// <summary>A shader with its values. Writing a property that the shader lacks is skipped silently.</summary>
public sealed class Material : Asset
{
    private static readonly Dictionary<string, int> Ids = new(StringComparer.Ordinal);
    private static readonly int MainColor = PropertyId("_MainColor"), MainTex = PropertyId("_MainTex"), Intensity = PropertyId("_DiffuseRampIntensity");

    private readonly Dictionary<int, Vec4> values = [];
    private readonly Dictionary<int, Texture?> textures = [];

    public Material(Shader? shader) => Shader = shader;

    /// <summary>A copy with values of its own.</summary>
    public Material(Material other)
    {
        Name = other.Name;
        Shader = other.Shader;
        Color = other.Color;
        MainTexture = other.MainTexture;
        RenderQueue = other.RenderQueue;
        foreach (var (id, value) in other.values) values[id] = value;
        foreach (var (id, texture) in other.textures) textures[id] = texture;
    }

    /// <summary>Changing it keeps the values.</summary>
    public Shader? Shader { get; set; }

    /// <summary>Multiplies the result; alpha is the opacity.</summary>
    public Color Color { get; set; } = Color.White;
    public Texture? MainTexture { get; set; }
    public int RenderQueue { get; set; }

    /// <summary>Share of white that a flash lays over the surface.</summary>
    internal float Flash { get; private set; }

    /// <summary>The number of a property name, the same for a whole run.</summary>
    public static int PropertyId(string name)
    {
        lock (Ids)
        {
            if (!Ids.TryGetValue(name, out int id)) Ids[name] = id = Ids.Count + 1;
            return id;
        }
    }

    public bool Has(int property) => Shader?.Has(property) == true;

    public Color GetColor(int property)
    {
        if (property == MainColor) return Color;
        var v = GetVector(property);
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public float GetFloat(int property) => GetVector(property).X;

    public Vec4 GetVector(int property) => values.GetValueOrDefault(property);

    public Texture? GetTexture(int property) => property == MainTex ? MainTexture : textures.GetValueOrDefault(property);

    public Vec2 GetTextureOffset(int property) => values.TryGetValue(OffsetOf(property), out var v) ? new Vec2(v.X, v.Y) : default;

    public void SetColor(int property, Color value)
    {
        if (!Has(property)) return;
        if (property == MainColor) Color = value;
        else values[property] = new Vec4(value.R, value.G, value.B, value.A);
    }

    public void SetFloat(int property, float value)
    {
        // a number written to a colour's name does no harm
        if (!Has(property) || property == MainColor) return;
        values[property] = new Vec4(value);
        if (property == Intensity) Flash = Math.Clamp(value, 0, 1);
    }

    public void SetVector(int property, Vec4 value)
    {
        if (Has(property)) values[property] = value;
    }

    public void SetTexture(int property, Texture? value)
    {
        if (!Has(property)) return;
        if (property == MainTex) MainTexture = value;
        else textures[property] = value;
    }

    public void SetTextureOffset(int property, Vec2 value)
    {
        if (Has(property)) values[OffsetOf(property)] = new Vec4(value, 0, 0);
    }

    private static int OffsetOf(int property) => -property;
}
