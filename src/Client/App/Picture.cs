using System.IO;
using SkiaSharp;

namespace RuneClash.App;

internal static class Picture
{
    /// <param name="rgba">Rows from the top.</param>
    public static void Save(string file, int width, int height, byte[] rgba)
    {
        using var image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), rgba);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        using var to = File.Create(file);
        data.SaveTo(to);
    }
}
