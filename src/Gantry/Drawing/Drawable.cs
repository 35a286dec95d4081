using System.Collections.Generic;

namespace Gantry;

/// <summary>A component that cameras see: meshes, lines, particles. Shown while it is live.</summary>
public abstract class Drawable : Component
{
    /// <summary>All live ones, for the renderer.</summary>
    public static IReadOnlyList<Drawable> Live => [];

    /// <summary>Private copies, made at the first access. May be longer than the mesh's parts: the last part is then drawn once more.</summary>
    public List<Material> Materials => [];

    /// <summary>The materials as authored; changes show on every user.</summary>
    public List<Material> SharedMaterials => [];
    public int SortingOrder { get; set; }
    public bool CastsShadow { get; set; } = true;
    public bool ReceivesShadow { get; set; } = true;
}
