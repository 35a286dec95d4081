using Gantry;

namespace Trellis;

/// <summary>One picture of an atlas.</summary>
[Authored]
public sealed class AtlasSprite
{
    public string name = "";

    /// <summary>Left, top, width and height in pixels of the texture.</summary>
    public Vec4 rect;

    /// <summary>
    /// Left, top, right and bottom border in layout units. Borders keep their size when the sprite is drawn as <see
    /// cref="UISprite.Kind.Sliced"/>.
    /// </summary>
    public Vec4 border;

    /// <summary>
    /// Left, top, right and bottom margin around <see cref="rect"/>, in pixels of the texture. It contains parts of the picture that stick
    /// out of the widget, such as the tip of a crown. Only sprites of <see cref="UISprite.Kind.Simple"/> draw it.
    /// </summary>
    public Vec4 overhang;
}

/// <summary>Replaces the atlas on its object when a patch has brought a newer version. At present no atlas has such a component.</summary>
public interface IAtlasChanger
{
    /// <summary>Called when a sprite that uses the atlas is created. Later calls do nothing, unless <paramref name="isForce"/>.</summary>
    void Change(bool isForce);
}

/// <summary>A texture with many named pictures. Its object has the name of the file from which it is loaded.</summary>
public class Atlas : Component
{
    public Texture? texture;

    /// <summary>Pixels of the texture per layout unit.</summary>
    public float density = 2;

    public List<AtlasSprite> sprites = [];

    private Dictionary<string, AtlasSprite>? byName;
    private Material? ownMaterial;
    private Atlas? ownReplacement;

    /// <summary>Grows when an atlas is replaced. Sprites compare it to find out that they have to look up their picture again.</summary>
    internal static int Version { get; private set; }

    /// <summary>The atlas that sprites use instead of this one. A replacement that would lead back to this atlas is ignored.</summary>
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

    /// <summary>The atlas to draw from: this one, or the last one in the chain of replacements.</summary>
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
