using System.IO;
using System.Threading;
using SkiaSharp;

namespace RuneClash.Tests;

/// <summary>
/// Puts screenshots side by side on one page and saves it to the file that the environment variable PICTURES names. Does nothing without
/// this variable.
/// </summary>
/// <param name="part">The part of the screen that is saved.</param>
internal sealed class Album(VirtualDisplay display, SKRectI part, int columns, int width)
{
    private const int Margin = 12;

    /// <summary>Milliseconds before each screenshot, in which animations end.</summary>
    private const int Settling = 1500;

    private static readonly string? Page = Environment.GetEnvironmentVariable("PICTURES");

    /// <summary>Whether the screenshots are saved, so that the game should draw in full quality.</summary>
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
