using System;
using System.Collections.Generic;

namespace Gantry;

/// <summary>How a surface is drawn. Known by name; an unknown name gives none.</summary>
public sealed class Shader : Asset
{
    private static readonly string[] Common = ["_MainColor", "_MainTex", "_Color"];
    private static readonly string[] Figure = [.. Common, "_DiffuseRampIntensity", "_EmisColor", "_RampTex", "_MaskTex", "_Cutout", "_GrayColor"];
    private static readonly string[] Flat = [.. Common, "_TintColor", "_EmisColor", "_AlphaTex", "_Cutout"];

    private static readonly Dictionary<string, Shader> ByName = new(StringComparer.Ordinal);

    private readonly HashSet<int> properties = [];

    static Shader()
    {
        const string figure = "QRX_cha/TA_ReflSpecSkinRampMask";
        Add(figure, Figure);
        Add(figure + "_Transp", Figure);
        Add(figure + "_OutLine", Figure, outlined: true);
        Add(figure + "_Transp_Outline", Figure, outlined: true);
        Add("QRX_cha/m_char_low", Figure);
        Add("QRX_cha/m_char_alpha_low", Figure);
        Add("Unlit/Transparent Colored", Flat);
        Add("Extend/UI", Flat);
        Add("Extend/UI_RED_Gray", Flat, grey: true);
        Add("Hidden/Clear Alpha", Flat);
        Add("Effect", Flat);
    }

    /// <summary>Solid figures get a dark line round them.</summary>
    internal bool IsOutlined { get; private init; }

    internal bool IsGrey { get; private init; }

    /// <summary>Effect shaders also answer with "_Clip" at the end: the same, cut by a panel.</summary>
    public static Shader? Find(string name)
    {
        if (ByName.TryGetValue(name, out var shader)) return shader;
        return name.EndsWith("_Clip", StringComparison.Ordinal) ? Find(name[..^5]) : null;
    }

    internal bool Has(int property) => properties.Contains(property);

    private static void Add(string name, string[] properties, bool outlined = false, bool grey = false)
    {
        var shader = new Shader { Name = name, IsOutlined = outlined, IsGrey = grey };
        foreach (string property in properties) shader.properties.Add(Material.PropertyId(property));
        ByName[name] = shader;
    }
}
