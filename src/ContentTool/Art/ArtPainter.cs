using System.IO;
using SkiaSharp;

namespace RuneClash.ContentTool.Art;

/// <summary>Turns drawings into pixels.</summary>
internal static class ArtPainter
{
    /// <summary>Pixels for each layout unit. Pictures are sharp in windows of up to twice the design size.</summary>
    public const int Density = 2;

    private const int Quality = 92;

    /// <summary>
    /// Drawings can reach beyond their edges by less than this number of layout units, for example with the tip of a crown.
    /// </summary>
    private const int Reach = 24;

    /// <param name="overhang">How far the drawing is painted beyond its edges, in pixels.</param>
    public static void Paint(SKCanvas canvas, ArtSprite sprite, int x, int y, Sides overhang = default)
    {
        canvas.Save();
        canvas.Translate(x, y);
        if (!sprite.IsDrawing)
        {
            using SKImage image = SKImage.FromEncodedData(sprite.File) ?? throw new ContentFault(sprite.File, "it can't be read");
            canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default);
            canvas.Restore();
            return;
        }
        canvas.ClipRect(
            new SKRect(
                -overhang.Left,
                -overhang.Top,
                MathF.Ceiling(sprite.Width * Density) + overhang.Right,
                MathF.Ceiling(sprite.Height * Density) + overhang.Bottom
            )
        );
        canvas.Scale(Density);
        Draw(canvas, sprite);
        canvas.Restore();
    }

    /// <summary>
    /// How far a drawing reaches beyond its edges, in pixels. 0 on a side where it reaches <see cref="Reach"/> units or farther, because
    /// such a drawing is meant to be cut off there. 0 also for sliced sprites and for .png files.
    /// </summary>
    public static Sides OverhangOf(ArtSprite sprite)
    {
        if (!sprite.IsDrawing || Array.Exists(sprite.Border, side => side > 0))
            return default;
        int width = (int)MathF.Ceiling(sprite.Width);
        int height = (int)MathF.Ceiling(sprite.Height);
        using SKBitmap picture = new(width + 2 * Reach, height + 2 * Reach, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (SKCanvas canvas = new(picture))
        {
            canvas.Clear();
            canvas.Translate(Reach, Reach);
            Draw(canvas, sprite);
        }
        int left = 0;
        int top = 0;
        int right = picture.Width;
        int bottom = picture.Height;
        while (left < Reach && IsEmpty(left, 0, left + 1, picture.Height))
            left++;
        while (top < Reach && IsEmpty(0, top, picture.Width, top + 1))
            top++;
        while (right > Reach + width && IsEmpty(right - 1, 0, right, picture.Height))
            right--;
        while (bottom > Reach + height && IsEmpty(0, bottom - 1, picture.Width, bottom))
            bottom--;
        return new Sides(Over(Reach - left), Over(Reach - top), Over(right - Reach - width), Over(bottom - Reach - height));

        bool IsEmpty(int fromX, int fromY, int toX, int toY)
        {
            const int faintest = 6;
            ReadOnlySpan<uint> pixels = picture.PeekPixels()!.GetPixelSpan<uint>();
            for (int y = fromY; y < toY; y++)
                foreach (uint pixel in pixels.Slice(y * picture.Width + fromX, toX - fromX))
                    if (pixel >> 24 > faintest)
                        return false;
            return true;
        }

        static int Over(int units) => units == Reach ? 0 : units * Density;
    }

    private static void Draw(SKCanvas canvas, ArtSprite sprite)
    {
        canvas.DrawPicture(sprite.Drawing);
    }

    /// <summary>
    /// Repeats the outermost pixels beyond the edges of a picture. Without them, a picture that fills its whole area would fade out at the
    /// edges.
    /// </summary>
    public static void Prolong(SKBitmap page, SKRectI area, int by)
    {
        Span<uint> pixels = page.PeekPixels()!.GetPixelSpan<uint>();
        int left = Math.Max(0, area.Left - by);
        int right = Math.Min(page.Width, area.Right + by);
        for (int y = area.Top; y < area.Bottom; y++)
        {
            Span<uint> row = pixels.Slice(y * page.Width, page.Width);
            row[left..area.Left].Fill(row[area.Left]);
            row[area.Right..right].Fill(row[area.Right - 1]);
        }
        Span<uint> first = pixels.Slice(area.Top * page.Width, page.Width)[left..right];
        Span<uint> last = pixels.Slice((area.Bottom - 1) * page.Width, page.Width)[left..right];
        for (int y = Math.Max(0, area.Top - by); y < area.Top; y++)
            first.CopyTo(pixels[(y * page.Width + left)..]);
        for (int y = area.Bottom; y < Math.Min(page.Height, area.Bottom + by); y++)
            last.CopyTo(pixels[(y * page.Width + left)..]);
    }

    /// <param name="small">
    /// Compresses the picture with losses that nobody sees. The file has about a third of the size, but packing takes longer.
    /// </param>
    public static void Save(SKBitmap picture, Stream to, bool small)
    {
        using SKPixmap pixels = picture.PeekPixels();
        using SKData? data = pixels!.Encode(
            small
                ? new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, Quality)
                : new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossless, 0)
        );
        data!.SaveTo(to);
    }
}
