using System.Globalization;
using System.IO;
using System.Xml;
using SkiaSharp;
using Svg.Skia;

namespace RuneClash.ContentTool.Art;

/// <summary>One number for each side of a rectangle.</summary>
internal readonly record struct Sides(int Left, int Top, int Right, int Bottom);

/// <summary>A picture file and what its header says.</summary>
/// <param name="Width">In layout units, like <c>Height</c>.</param>
/// <param name="Border">
/// The borders that a sliced sprite doesn't stretch, in layout units: left, top, right, bottom. Only drawings can have them.
/// </param>
public sealed record ArtSprite(string File, string Name, float Width, float Height, float[] Border) : IDisposable
{
    private SKSvg? drawing;

    /// <summary>Drawings (.svg) are scaled by <see cref="ArtPainter.Density"/>. Screenshots (.png) are used as they are.</summary>
    public bool IsDrawing => File.EndsWith(".svg", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// The content of an .svg file. It is read only once, even if it is drawn several times before <see cref="Dispose"/>.
    /// </summary>
    public SKPicture Drawing
    {
        get
        {
            drawing ??= new SKSvg();
            return drawing.Picture ?? drawing.Load(File) ?? throw new ContentFault(File, "it can't be drawn");
        }
    }

    public static bool IsPictureFile(string file) => Path.GetExtension(file).ToLowerInvariant() is ".svg" or ".png";

    /// <exception cref="ContentFault">The file is no picture, its header is wrong, or the picture is too large.</exception>
    public static ArtSprite Read(string file)
    {
        if (Path.GetExtension(file).Equals(".png", StringComparison.OrdinalIgnoreCase))
        {
            using SKCodec codec = SKCodec.Create(file) ?? throw new ContentFault(file, "it can't be read");
            return CheckSize(
                new ArtSprite(
                    file,
                    Path.GetFileNameWithoutExtension(file),
                    codec.Info.Width / (float)ArtPainter.Density,
                    codec.Info.Height / (float)ArtPainter.Density,
                    [0, 0, 0, 0]
                )
            );
        }
        try
        {
            using XmlReader reader = XmlReader.Create(file, new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore });
            reader.MoveToContent();
            if (reader.LocalName != "svg")
                throw new ContentFault(file, "a drawing must begin with <svg>");
            float width = Length(reader, "width", file);
            float height = Length(reader, "height", file);
            float[] border = reader.GetAttribute("data-border") is { } text ? Numbers(text, file) : [0, 0, 0, 0];
            if (border[0] + border[2] > width || border[1] + border[3] > height)
                throw new ContentFault(file, "the borders are larger than the drawing");
            return CheckSize(new ArtSprite(file, Path.GetFileNameWithoutExtension(file), width, height, border));
        }
        catch (XmlException error)
        {
            throw new ContentFault(file, error.LineNumber, error.Message);
        }
    }

    /// <summary>The sprite can still be drawn afterwards. Its file is then read again.</summary>
    public void Dispose()
    {
        drawing?.Dispose();
        drawing = null;
    }

    private static ArtSprite CheckSize(ArtSprite picture)
    {
        const int most = PageLayout.Largest / ArtPainter.Density;
        if (Math.Max(picture.Width, picture.Height) <= most)
            return picture;
        string size = string.Create(CultureInfo.InvariantCulture, $"{picture.Width} × {picture.Height}");
        throw new ContentFault(picture.File, $"a picture of {size} units is too large: the largest side can have {most}");
    }

    private static float Length(XmlReader reader, string side, string file) =>
        float.TryParse(reader.GetAttribute(side), CultureInfo.InvariantCulture, out float value) && value > 0
            ? value
            : throw new ContentFault(file, $"{side}=\"…\" must say the size in layout units");

    private static float[] Numbers(string text, string file)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        float[] numbers = [.. words.Select(word => float.TryParse(word, CultureInfo.InvariantCulture, out float number) ? number : -1)];
        return numbers.Length == 4 && numbers.All(number => number >= 0)
            ? numbers
            : throw new ContentFault(file, $"data-border=\"{text}\" must be four numbers: left, top, right, bottom");
    }
}
