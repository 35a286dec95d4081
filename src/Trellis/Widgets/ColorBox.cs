using Gantry;

namespace Trellis;

/// <summary>A rectangle of one colour, for example a line, or a cover that darkens what is behind it.</summary>
public class ColorBox : UIWidget
{
    private static readonly Material Plain = new(Shader.Find("Unlit/Transparent Colored")) { Name = "plain" };

    protected override Texture? ShownTexture => null;

    protected override Material? PictureMaterial => Plain;

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        Vec4 area = drawingDimensions;
        Add(new(area.X, area.Y, area.Z - area.X, area.W - area.Y), Tint, vertices, uvs, colors);
    }

    /// <param name="box">Left, bottom, width, height.</param>
    protected static void Add(Vec4 box, Color color, List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        vertices.AddRange([
            new(box.X, box.Y, 0),
            new(box.X, box.Y + box.W, 0),
            new(box.X + box.Z, box.Y + box.W, 0),
            new(box.X + box.Z, box.Y, 0),
        ]);
        uvs.AddRange([default, default, default, default]);
        colors.AddRange([color, color, color, color]);
    }
}
