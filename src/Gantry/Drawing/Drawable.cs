namespace Gantry;

/// <summary>A component that cameras see: meshes, lines, particles. Shown while it is live.</summary>
public abstract class Drawable : Component
{
    private static readonly List<Drawable> AllLive = [];

    private List<Material>? own;

    /// <summary>All live ones, for the renderer.</summary>
    public static IReadOnlyList<Drawable> Live => AllLive;

    /// <summary>The materials as authored; changes show on every user.</summary>
    [Authored]
    public List<Material> SharedMaterials { get; set; } = [];

    /// <summary>Private copies, made at the first access. May be longer than the mesh's parts: the last part is then drawn once more.</summary>
    public List<Material> Materials
    {
        get => own ??= SharedMaterials.ConvertAll(m => new Material(m));
        set => own = value;
    }

    [Authored]
    public int SortingOrder { get; set; }

    [Authored]
    public bool CastsShadow { get; set; } = true;

    [Authored]
    public bool ReceivesShadow { get; set; } = true;

    /// <summary>What is drawn with now.</summary>
    internal List<Material> Used => own ?? SharedMaterials;

    private protected override void Switched(bool on)
    {
        if (on)
            AllLive.Add(this);
        else
            AllLive.Remove(this);
    }
}
