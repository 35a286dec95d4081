using Gantry;

namespace Trellis;

/// <summary>One picture of an atlas.</summary>
[Authored]
public sealed class AtlasSprite
{
    public string name = "";

    /// <summary>x, y from the top left, width, height in pixels of the page.</summary>
    public Vec4 rect;

    /// <summary>Left, top, right, bottom in units: what a sliced sprite keeps.</summary>
    public Vec4 border;

    /// <summary>Left, top, right, bottom in pixels of the page: what is drawn over the edges, such as the tip of a crown.</summary>
    public Vec4 overhang;
}

/// <summary>Stands beside an atlas that a newer one may replace; asked before a sprite is first drawn from it.</summary>
public interface IAtlasChanger
{
    void Change(bool isForce);
}

/// <summary>Many pictures on one page. It stands on an object of its own name and is loaded by path.</summary>
public class Atlas : Component
{
    public Texture? texture;

    /// <summary>Pixels of the page for a layout unit.</summary>
    public float density = 2;

    public List<AtlasSprite> sprites = [];

    private Dictionary<string, AtlasSprite>? byName;
    private Material? ownMaterial;
    private Atlas? ownReplacement;

    /// <summary>Rises when any atlas was replaced: sprites then look again.</summary>
    internal static int Version { get; private set; }

    /// <summary>Stands in for this one from now on, for all its users.</summary>
    public Atlas? replacement
    {
        get => ownReplacement.OrNone();
        set
        {
            for (Atlas? at = value; at is not null; at = at.replacement)
                if (at == this)
                    return;
            ownReplacement = value;
            Version++;
        }
    }

    public Material spriteMaterial =>
        replacement?.spriteMaterial
        ?? (ownMaterial ??= new Material(Shader.Find("Unlit/Transparent Colored")) { Name = Obj.Name, MainTexture = texture });

    /// <summary>Itself, or what stands in for it.</summary>
    internal Atlas Shown => replacement?.Shown ?? this;

    internal IEnumerable<string> Names => Shown.sprites.ConvertAll(static sprite => sprite.name);

    public bool Has(string sprite) => Find(sprite) is not null;

    public AtlasSprite? Find(string sprite)
    {
        if (replacement is { } other)
            return other.Find(sprite);
        if (byName == null)
        {
            byName = new(StringComparer.Ordinal);
            foreach (AtlasSprite own in sprites)
                byName.TryAdd(own.name, own);
        }
        return byName.GetValueOrDefault(sprite);
    }
}
