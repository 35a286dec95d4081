namespace Gantry;

/// <summary>A component that cameras draw while <see cref="Component.IsLive"/> is true: a mesh, a line or particles.</summary>
public abstract class Drawable : Component
{
    private static readonly List<Drawable> AllLive = [];

    private List<Material>? own;

    /// <summary>All live drawables, for the renderer.</summary>
    public static IReadOnlyList<Drawable> Live => AllLive;

    /// <summary>
    /// The object is drawn with these until the first access to <see cref="Materials"/>, which copies them. Other objects may use the same
    /// ones, so a change can show there, too.
    /// </summary>
    [Authored]
    public List<Material> SharedMaterials { get; set; } = [];

    /// <summary>
    /// Copies of <see cref="SharedMaterials"/> for this object alone, made at the first access. A figure with several materials is drawn
    /// several times, once with each.
    /// </summary>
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

    /// <summary>The materials that are drawn with: the copies if there are any, else the shared ones.</summary>
    internal List<Material> Used => own ?? SharedMaterials;

    private protected override void Switched(bool on)
    {
        if (on)
            AllLive.Add(this);
        else
            AllLive.Remove(this);
    }
}
