namespace Gantry;

/// <summary>How a surface is drawn. Known by name; an unknown name gives none.</summary>
public sealed class Shader : Asset
{
    public static Shader? Find(string name) => null;
}
