using System.IO;
using SkiaSharp;

namespace RuneClash.App;

internal static class Picture
{
    /// <param name="rgba">Rows from the top.</param>
    /// <returns>False after saying why it could not be saved.</returns>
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
