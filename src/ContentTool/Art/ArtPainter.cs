using System;
using System.IO;
using SkiaSharp;
using Svg.Skia;

namespace RuneClash.ContentTool.Art;

/// <summary>Turns drawings into pixels.</summary>
internal static class ArtPainter
{
    /// <summary>Pixels for a layout unit: sharp on windows of up to twice the design size.</summary>
    public const int Density = 2;

    public static void Paint(SKCanvas canvas, ArtSprite sprite, int x, int y)
    {
        canvas.Save();
        canvas.Translate(x, y);
        if (!sprite.IsDrawing)
        {
            using SKImage image = SKImage.FromEncodedData(sprite.File) ?? throw new ContentFault(sprite.File, $"it can't be read");
            canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default);
            canvas.Restore();
            return;
        }
        using var drawing = new SKSvg();
        if (drawing.Load(sprite.File) is not { } picture)
            throw new ContentFault(sprite.File, $"it can't be drawn");
        canvas.ClipRect(new SKRect(0, 0, MathF.Ceiling(sprite.Width * Density), MathF.Ceiling(sprite.Height * Density)));
        canvas.Scale(Density);
        canvas.DrawPicture(picture);
        canvas.Restore();
    }

    /// <summary>Repeats the outermost pixels beyond the edges, or a picture that fills its whole area would fade out there.</summary>
    public static void Prolong(SKBitmap page, SKRectI area, int by)
    {
        Span<uint> pixels = page.PeekPixels()!.GetPixelSpan<uint>();
        int left = Math.Max(0, area.Left - by), right = Math.Min(page.Width, area.Right + by);
        for (int y = area.Top; y < area.Bottom; y++)
        {
            Span<uint> row = pixels.Slice(y * page.Width, page.Width);
            row[left..area.Left].Fill(row[area.Left]);
            row[area.Right..right].Fill(row[area.Right - 1]);
        }
        Span<uint> first = pixels.Slice(area.Top * page.Width, page.Width)[left..right], last = pixels.Slice((area.Bottom - 1) * page.Width, page.Width)[left..right];
        for (int y = Math.Max(0, area.Top - by); y < area.Top; y++)
            first.CopyTo(pixels[(y * page.Width + left)..]);
        for (int y = area.Bottom; y < Math.Min(page.Height, area.Bottom + by); y++)
            last.CopyTo(pixels[(y * page.Width + left)..]);
    }

    public static void Save(SKBitmap picture, Stream to)
    {
        using var pixels = picture.PeekPixels();
        // Less effort than usual: a few more bytes for seconds saved.
        using var data = pixels!.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub | SKPngEncoderFilterFlags.Up, 4));
        data!.SaveTo(to);
    }
}
