/*
 * Paints a square picture of wooden planks, from left to right. Each plank gets its ground colour,
 * then its grain, then a dark gap and a light edge at its left, so later strokes cover earlier
 * ones. One random sequence with a fixed seed drives all variation, so each run draws the same
 * planks.
 */
using SkiaSharp;

namespace RuneClash.ContentTool.Figurines.Maps;

/// <summary>The wooden table on which every board lies: planks with grain.</summary>
internal static class TablePainter
{
    /// <summary>
    /// Side / Plank is whole, 100 / 6.25 = 16, so no plank is cut off. The grain's offsets below
    /// are written for this width and don't follow it.
    /// </summary>
    private const float Plank = 6.25f;
    private const float Side = 100;

    public static SKBitmap Paint()
    {
        const int pixels = 2048;
        SKBitmap picture = new(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using SKCanvas canvas = new(picture);
        canvas.Scale(pixels / Side);
        using SKPaint brush = new() { IsAntialias = true };
        // Adding or reordering draws from this sequence changes everything painted after them.
        System.Random chance = new(3);
        float Share() => (float)chance.NextDouble();

        for (float x = 0; x < Side; x += Plank)
        {
            float tone = 0.86f + 0.24f * Share();
            brush.Style = SKPaintStyle.Fill;
            brush.Color = new SKColor((byte)(132 * tone), (byte)(82 * tone), (byte)(48 * tone));
            canvas.DrawRect(x, 0, Plank + 0.05f, Side, brush);
            brush.Style = SKPaintStyle.Stroke;
            for (int i = 0; i < 46; i++)
            {
                float at = x + 0.2f + 5.9f * Share();
                float phase = Share() * 6;
                float swing = 0.05f + 0.16f * Share();
                using SKPathBuilder way = new();
                // Lines run from -5 to 105, so their ends lie outside the picture. The clamp keeps
                // them in their plank: 6.1 + 0.21 would pass 6.25.
                way.MoveTo(at, -5);
                for (float y = -3; y < 107; y += 2)
                    way.LineTo(Math.Clamp(at + MathF.Sin(y * 0.09f + phase) * swing, x + 0.1f, x + 6.15f), y);
                using SKPath grain = way.Detach();
                brush.Color =
                    chance.Next(3) > 0
                        ? new SKColor(70, 38, 22, (byte)chance.Next(18, 60))
                        : new SKColor(214, 150, 92, (byte)chance.Next(14, 44));
                brush.StrokeWidth = 0.04f + 0.12f * Share();
                canvas.DrawPath(grain, brush);
            }
            brush.Color = new SKColor(40, 20, 12, 200);
            brush.StrokeWidth = 0.12f;
            // Half the stroke falls on the plank before, which is already painted.
            canvas.DrawLine(x, 0, x, Side, brush);
            brush.Color = new SKColor(220, 160, 104, 60);
            brush.StrokeWidth = 0.06f;
            canvas.DrawLine(x + 0.13f, 0, x + 0.13f, Side, brush);
        }
        return picture;
    }
}
