using System.Collections.Generic;
using Gantry;

namespace Trellis;

/// <summary>A whole texture, also one that a camera draws into; none draws nothing.</summary>
public class UITexture : UIWidget
{
    /// <summary>Pixels for a layout unit in pictures made from drawings.</summary>
    private const float Density = 2;

    private static readonly Material Plain = new(Shader.Find("Unlit/Transparent Colored")) { Name = "picture" };

    private Texture? picture, cutout;

    [Authored]
    public new Texture? mainTexture
    {
        get => picture.OrNone();
        set
        {
            picture = value;
            FollowPicture();
            Redraw();
        }
    }

    /// <summary>Its red is laid over the alpha.</summary>
    [Authored]
    public Texture? alphaTexture
    {
        get => cutout.OrNone();
        set => cutout = value;
    }

    public Shader? shader
    {
        get => material?.Shader;
        set => material = value == null || value == Plain.Shader ? null : new Material(value) { Name = value.Name };
    }

    protected override Texture? ShownTexture => mainTexture;

    protected internal override Texture? AlphaTexture => alphaTexture;

    protected override Material? PictureMaterial => Plain;

    protected override Vec2 PictureSize => mainTexture is { } shown ? new Vec2(shown.Width, shown.Height) / Density : default;

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        if (mainTexture == null)
            return;
        Vec4 area = drawingDimensions;
        new QuadList(vertices, uvs, colors, area, Tint, Tint).Add(area, new(0, 0, 1, 1), area);
    }
}

/// <summary>A picture of its own, outside of any atlas.</summary>
public class ImageSprite : UITexture;
