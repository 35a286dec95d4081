namespace Gantry;

/// <summary>How a surface is drawn. Shaders are known by name.</summary>
public sealed class Shader : Asset
{
    private const string Clipped = "_Clip";

    /// <summary>Properties of all shaders, each with the value at which it changes nothing.</summary>
    private static readonly (string Name, Vec4 AtRest)[] Common = [("_MainColor", Vec4.One), ("_MainTex", default), ("_Color", Vec4.One)];
    private static readonly (string Name, Vec4 AtRest)[] Figure =
    [
        .. Common,
        ("_DiffuseRampIntensity", Vec4.One),
        ("_EmisColor", Vec4.One),
        ("_RampTex", default),
        ("_MaskTex", default),
        ("_Cutout", default),
        ("_GrayColor", default),
    ];
    private static readonly (string Name, Vec4 AtRest)[] Flat =
    [
        .. Common,
        ("_TintColor", Vec4.One),
        ("_EmisColor", Vec4.One),
        ("_AlphaTex", default),
        ("_ClipRange", default),
        ("_ClipArgs", new Vec4(1000, 1000, 0, 0)),
    ];

    private static readonly Dictionary<string, Shader> ByName = new(StringComparer.Ordinal);

    private readonly Dictionary<int, Vec4> properties = [];

    static Shader()
    {
        const string figure = "QRX_cha/TA_ReflSpecSkinRampMask";
        Add(figure, Figure);
        Add(figure + "_Transp", Figure);
        Add(figure + "_OutLine", Figure).IsOutlined = true;
        Add(figure + "_Transp_Outline", Figure).IsOutlined = true;
        Add("QRX_cha/m_char_low", Figure);
        Add("QRX_cha/m_char_alpha_low", Figure);
        Add("Extend/UI", Flat);
        Add("Extend/UI_RED_Gray", Flat).IsGrey = true;
        Add("Hidden/Clear Alpha", Flat);
        foreach (string effect in (ReadOnlySpan<string>)["Unlit/Transparent Colored", "Effect"])
        {
            Add(effect, Flat);
            Add(effect + Clipped, Flat);
        }
    }

    /// <summary>Whether figures with this shader can have an outline. Transparent ones have none.</summary>
    internal bool IsOutlined { get; private set; }

    internal bool IsGrey { get; private set; }

    /// <summary>
    /// Returns null for an unknown name. The shaders of effects have a twin whose name ends with "_Clip", for use in panels that clip their
    /// content.
    /// </summary>
    public static Shader? Find(string name) => ByName.GetValueOrDefault(name);

    internal bool Has(int property) => properties.ContainsKey(property);

    /// <summary>The value of a property that wasn't set.</summary>
    internal Vec4 RestOf(int property) => properties.GetValueOrDefault(property);

    private static Shader Add(string name, (string Name, Vec4 AtRest)[] properties)
    {
        Shader shader = new() { Name = name };
        foreach ((string? property, Vec4 rest) in properties)
            shader.properties.Add(Material.PropertyId(property), rest);
        return ByName[name] = shader;
    }
}
