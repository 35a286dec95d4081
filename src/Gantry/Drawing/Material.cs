namespace Gantry;

/// <summary>A shader with its values. Writing a property that the shader lacks is skipped silently.</summary>
public sealed class Material : Asset
{
    public Material(Shader? shader) => Shader = shader;

    /// <summary>A copy with values of its own.</summary>
    public Material(Material other) => Shader = other.Shader;

    /// <summary>Changing it keeps the values.</summary>
    public Shader? Shader { get; set; }
    public Color Color { get; set; } = Color.White;
    public Texture? MainTexture { get; set; }
    public int RenderQueue { get; set; }

    /// <summary>The number of a property name, the same for a whole run.</summary>
    public static int PropertyId(string name) => 0;

    public bool Has(int property) => false;
    public Color GetColor(int property) => default;
    public float GetFloat(int property) => 0;
    public Vec4 GetVector(int property) => default;
    public Texture? GetTexture(int property) => null;
    public Vec2 GetTextureOffset(int property) => default;
    public void SetColor(int property, Color value) { }
    public void SetFloat(int property, float value) { }
    public void SetVector(int property, Vec4 value) { }
    public void SetTexture(int property, Texture? value) { }
    public void SetTextureOffset(int property, Vec2 value) { }
}
