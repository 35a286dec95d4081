using Gantry;

namespace Trellis;

/// <summary>Shows a texture, which can also be one that a camera draws into. Draws nothing without a texture.</summary>
public class UITexture : UIWidget
{
    /// <summary>Pixels per layout unit when the widget takes the size of its texture.</summary>
    private const float Density = 2;

    private static readonly Material Plain = new(Shader.Find("Unlit/Transparent Colored")) { Name = "picture" };

    /// <summary>Number of horizontal strips in which a picture with a <see cref="hole"/> is drawn.</summary>
    private const int Strips = 20;

    private Texture? picture;
    private Texture? cutout;
    private float ownHole;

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

    /// <summary>A texture whose red channel is multiplied with the alpha of the picture.</summary>
    [Authored]
    public Texture? alphaTexture
    {
        get => cutout.OrNone();
        set => cutout = value;
    }

    /// <summary>
    /// Size of a round hole in the middle, as a share of width and height. 0 means no hole. Most of the hole is not drawn, which saves time
    /// for pictures that are transparent there.
    /// </summary>
    [Authored]
    public float hole
    {
        get => ownHole;
        set
        {
            ownHole = value;
            Redraw();
        }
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
        QuadList quads = new(vertices, uvs, colors, area, Tint, Tint);
        if (hole <= 0)
        {
            quads.Add(area, new(0, 0, 1, 1), area);
            return;
        }
        float middle = (area.X + area.Z) / 2;
        float high = area.W - area.Y;
        for (int i = 0; i < Strips; i++)
        {
            float from = (float)i / Strips;
            float to = (i + 1f) / Strips;
            Vec4 strip = new(area.X, area.Y + high * from, area.Z, area.Y + high * to);
            // Vertical distance from the centre to the farther edge of the strip, as a share of the hole's radius. The hole is narrower
            // there than at the other edge.
            float off = MathF.Max(MathF.Abs(from - 0.5f), MathF.Abs(to - 0.5f)) * 2 / hole;
            float half = off < 1 ? MathF.Sqrt(1 - off * off) * hole * (area.Z - area.X) / 2 : 0;
            quads.Add(area, new(0, 0, 1, 1), strip with { Z = middle - half });
            quads.Add(area, new(0, 0, 1, 1), strip with { X = middle + half });
        }
    }
}

/// <summary>Draws the same as its base class. The only difference is that test programs see it as a sprite.</summary>
public class ImageSprite : UITexture;
