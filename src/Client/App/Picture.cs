using System.IO;
using SkiaSharp;

namespace RuneClash.App;

internal static class Picture
{
    /// <summary>Saves a picture as a PNG file.</summary>
    /// <param name="rgba">Four bytes for each pixel, row by row from the top.</param>
    /// <returns>False if the picture can't be saved. The reason is written to the console.</returns>
    public static bool Save(string file, int width, int height, byte[] rgba)
    {
        using SKImage image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), rgba);
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 100);
        try
        {
            using FileStream to = File.Create(file);
            data.SaveTo(to);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"The picture can't be saved: {e.Message}");
            return false;
        }
    }
}
