namespace Gantry;

/// <summary>A shader and the values of its properties. The Set methods ignore properties that the shader doesn't have.</summary>
public sealed class Material : Asset
{
    private static readonly Dictionary<string, int> Ids = new(StringComparer.Ordinal);
    private static readonly int MainColor = PropertyId("_MainColor");
    private static readonly int TintColor = PropertyId("_TintColor");
    private static readonly int EmisColor = PropertyId("_EmisColor");
    private static readonly int MainTex = PropertyId("_MainTex");
    private static readonly int RampTex = PropertyId("_RampTex");
    private static readonly int Intensity = PropertyId("_DiffuseRampIntensity");
    private static readonly int GrayColor = PropertyId("_GrayColor");
    private static readonly int CutoutShare = PropertyId("_Cutout");
    private static readonly int ClipRangeValue = PropertyId("_ClipRange");
    private static readonly int ClipArgsValue = PropertyId("_ClipArgs");

    private readonly Dictionary<int, Vec4> values = [];
    private readonly Dictionary<int, Texture?> textures = [];

    public Material(Shader? shader) => Shader = shader;

    /// <summary>A copy with values of its own.</summary>
    public Material(Material other)
    {
        Name = other.Name;
        Shader = other.Shader;
        RenderQueue = other.RenderQueue;
        foreach ((int id, Vec4 value) in other.values)
            values[id] = value;
        foreach ((int id, Texture? texture) in other.textures)
            textures[id] = texture;
    }

    /// <summary>Changing it keeps the values.</summary>
    public Shader? Shader { get; set; }

    /// <summary>The order in which effects, pictures and lines are drawn in the user interface: lower numbers first.</summary>
    public int RenderQueue { get; set; }

    /// <summary>The drawn colours are multiplied by this colour; alpha is the opacity.</summary>
    public Color Color
    {
        get => ToColor(values.TryGetValue(MainColor, out Vec4 v) ? v : Vec4.One);
        set => values[MainColor] = ToVector(value);
    }

    public Texture? MainTexture
    {
        get => textures.GetValueOrDefault(MainTex).OrNone();
        set => textures[MainTex] = value;
    }

    /// <summary>Pictures, lines and effects are multiplied by this colour.</summary>
    internal Color Tint => Color * ToColor(ValueOf(TintColor, Vec4.One)) * ToColor(ValueOf(EmisColor, Vec4.One));

    internal Vec2 MainOffset => GetTextureOffset(MainTex);

    /// <summary>Strength of a white flash, from 0 to 1. The game flashes a unit by raising <c>_DiffuseRampIntensity</c> above 1.</summary>
    internal float Flash => Math.Clamp(ValueOf(Intensity, Vec4.One).X - 1, 0, 1);

    internal float Grey => Math.Clamp(ValueOf(GrayColor, default).X, 0, 1);

    /// <summary>Share of the surface that has crumbled away, from 0 to 1.</summary>
    internal float Cutout => Math.Clamp(ValueOf(CutoutShare, default).X, 0, 1);

    /// <summary>
    /// A texture whose colours replace those of the surface: dark ones by the colours at its left end, bright ones by those at its right
    /// end. null = none. A texture that is one pixel wide counts as none.
    /// </summary>
    internal Texture? Ramp => textures.GetValueOrDefault(RampTex) is { Width: > 1 } ramp && ramp.IsAlive() ? ramp : null;

    internal Vec4 ClipRange => ValueOf(ClipRangeValue, default);

    internal Vec2 ClipArgs => ValueOf(ClipArgsValue, new Vec4(1000)) is var args ? new Vec2(args.X, args.Y) : default;

    /// <summary>The id of a property name. It stays the same until the program ends.</summary>
    public static int PropertyId(string name)
    {
        lock (Ids)
        {
            if (!Ids.TryGetValue(name, out int id))
                Ids[name] = id = Ids.Count + 1;
            return id;
        }
    }

    public bool Has(int property) => Shader?.Has(property) == true;

    public Color GetColor(int property) => ToColor(GetVector(property));

    public float GetFloat(int property) => GetVector(property).X;

    public Vec4 GetVector(int property) => ValueOf(property, Shader?.RestOf(property) ?? default);

    public Texture? GetTexture(int property) => textures.GetValueOrDefault(property);

    public Vec2 GetTextureOffset(int property) => values.TryGetValue(OffsetOf(property), out Vec4 v) ? new Vec2(v.X, v.Y) : default;

    public void SetColor(int property, Color value)
    {
        if (Has(property))
            values[property] = ToVector(value);
    }

    /// <summary>Does nothing for <c>_MainColor</c>, <c>_TintColor</c> and <c>_EmisColor</c>, which are colours.</summary>
    public void SetFloat(int property, float value)
    {
        if (Has(property) && property != MainColor && property != TintColor && property != EmisColor)
            values[property] = new Vec4(value);
    }

    public void SetVector(int property, Vec4 value)
    {
        if (Has(property))
            values[property] = value;
    }

    public void SetTexture(int property, Texture? value)
    {
        if (Has(property))
            textures[property] = value;
    }

    public void SetTextureOffset(int property, Vec2 value)
    {
        if (Has(property))
            values[OffsetOf(property)] = new Vec4(value, 0, 0);
    }

    /// <summary>Offsets are stored among the other values, under the negative id of their texture.</summary>
    private static int OffsetOf(int property) => -property;

    private Vec4 ValueOf(int property, Vec4 otherwise) => values.TryGetValue(property, out Vec4 value) ? value : otherwise;

    private static Color ToColor(Vec4 v) => new(v.X, v.Y, v.Z, v.W);

    private static Vec4 ToVector(Color c) => new(c.R, c.G, c.B, c.A);
}
