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
        using var drawing = new SKSvg();
        if (drawing.Load(sprite.File) is not { } picture)
            throw new ContentFault(sprite.File, $"it can't be drawn");
        canvas.Save();
        canvas.Translate(x, y);
        canvas.ClipRect(new SKRect(0, 0, MathF.Ceiling(sprite.Width * Density), MathF.Ceiling(sprite.Height * Density)));
        canvas.Scale(Density);
        canvas.DrawPicture(picture);
        canvas.Restore();
    }

    public static void Save(SKBitmap picture, Stream to)
    {
        using var pixels = picture.PeekPixels();
        // Less effort than usual: a few more bytes for seconds saved.
        using var data = pixels!.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub | SKPngEncoderFilterFlags.Up, 4));
        data!.SaveTo(to);
    }
}
