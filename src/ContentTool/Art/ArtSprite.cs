using System.Globalization;
using System.IO;
using System.Xml;
using SkiaSharp;
using Svg.Skia;

namespace RuneClash.ContentTool.Art;

/// <summary>One number for each side of a rectangle.</summary>
internal readonly record struct Sides(int Left, int Top, int Right, int Bottom);

/// <summary>What the head of a picture says: its size in layout units and, in a drawing, the borders that a sliced sprite keeps.</summary>
public sealed record ArtSprite(string File, string Name, float Width, float Height, float[] Border) : IDisposable
{
    private SKSvg? drawing;

    /// <summary>Drawn anew at the density of the page; painted pictures are taken as they are.</summary>
    public bool IsDrawing => File.EndsWith(".svg", StringComparison.OrdinalIgnoreCase);

    /// <summary>Read once, however often it is drawn.</summary>
    public SKPicture Drawing =>
        (drawing ??= new SKSvg()).Picture ?? drawing.Load(File) ?? throw new ContentFault(File, $"it can't be drawn");

    public static bool IsOne(string file) => Path.GetExtension(file).ToLowerInvariant() is ".svg" or ".png";

    /// <exception cref="ContentFault">It is no picture, or its head is wrong.</exception>
    public static ArtSprite Read(string file)
    {
        if (Path.GetExtension(file).Equals(".png", StringComparison.OrdinalIgnoreCase))
        {
            using SKCodec codec = SKCodec.Create(file) ?? throw new ContentFault(file, $"it can't be read");
            return Sized(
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
                throw new ContentFault(file, $"a drawing begins with <svg>");
            float width = Length(reader, "width", file);
            float height = Length(reader, "height", file);
            float[] border = reader.GetAttribute("data-border") is { } text ? Numbers(text, file) : [0, 0, 0, 0];
            if (border[0] + border[2] > width || border[1] + border[3] > height)
                throw new ContentFault(file, $"the borders are larger than the drawing");
            return Sized(new ArtSprite(file, Path.GetFileNameWithoutExtension(file), width, height, border));
        }
        catch (XmlException error)
        {
            throw new ContentFault(file, error.LineNumber, error.Message);
        }
    }

    /// <summary>It can be drawn again, and is then read anew.</summary>
    public void Dispose()
    {
        drawing?.Dispose();
        drawing = null;
    }

    private static ArtSprite Sized(ArtSprite picture)
    {
        const int most = PageLayout.Largest / ArtPainter.Density;
        return Math.Max(picture.Width, picture.Height) <= most
            ? picture
            : throw new ContentFault(
                picture.File,
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"a picture of {picture.Width} × {picture.Height} units is too large: {most} is the most"
                )
            );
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
