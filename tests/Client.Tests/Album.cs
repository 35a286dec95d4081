using System.IO;
using System.Threading;
using SkiaSharp;

namespace RuneClash.Tests;

/// <summary>Photographs of a screen side by side on one page, when PICTURES names a file for it.</summary>
/// <param name="part">Of the screen.</param>
internal sealed class Album(VirtualDisplay display, SKRectI part, int columns, int width)
{
    private const int Margin = 12;
    private const int Settling = 1500;

    private static readonly string? Page = Environment.GetEnvironmentVariable("PICTURES");

    /// <summary>Somebody will look at the pictures.</summary>
    public static bool IsWanted => Page != null;

    private readonly List<SKBitmap> photographs = [];

    public void Photograph()
    {
        if (Page == null)
            return;
        Thread.Sleep(Settling);
        photographs.Add(display.Photograph());
        int height = width * part.Height / part.Width;
        int rows = (photographs.Count + columns - 1) / columns;
        using SKBitmap page = new((columns * (width + Margin)) + Margin, (rows * (height + Margin)) + Margin);
        using SKCanvas canvas = new(page);
        canvas.Clear(new SKColor(0x2a, 0x1a, 0x10));
        for (int i = 0; i < photographs.Count; i++)
        {
            using SKImage photograph = SKImage.FromBitmap(photographs[i]);
            canvas.DrawImage(
                photograph,
                part,
                SKRect.Create(Margin + (i % columns * (width + Margin)), Margin + (i / columns * (height + Margin)), width, height),
                new SKSamplingOptions(SKCubicResampler.Mitchell)
            );
        }
        using SKData file = page.Encode(SKEncodedImageFormat.Jpeg, 85);
        File.WriteAllBytes(Page, file.ToArray());
    }
}
