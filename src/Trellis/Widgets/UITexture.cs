using Gantry;

namespace Trellis;

/// <summary>A whole texture, also one that a camera draws into.</summary>
public class UITexture : UIWidget
{
    [Authored] public override Texture? mainTexture { get; set; }

    [Authored] public Texture? alphaTexture { get; set; }

    public Shader? shader { get; set; }
}

/// <summary>A picture of its own, outside of any atlas.</summary>
public class ImageSprite : UIWidget
{
    [Authored] public Texture? sprite { get; set; }
}
