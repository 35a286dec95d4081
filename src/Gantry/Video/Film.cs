using System.IO;
using SkiaSharp;

namespace Gantry;

/// <summary>
/// Decodes the pictures of an animated WebP file. Each picture builds on the one before it. So going forward is quick, and going back
/// starts again at the first picture.
/// </summary>
internal sealed class Film : IDisposable
{
    private readonly SKCodec codec;
    private readonly SKBitmap canvas;

    /// <summary>The current picture in the size that was asked for; null = it is shown in its own size.</summary>
    private readonly SKBitmap? fitted;

    /// <summary>The time in seconds at which each picture is replaced by the next one.</summary>
    private readonly double[] ends;

    private int read = -1;

    private Film(SKCodec codec, int? width, int? height)
    {
        this.codec = codec;
        SKImageInfo info = new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        canvas = new(info);
        if (width is { } wide && height is { } high && (wide, high) != (info.Width, info.Height))
            fitted = new(info.WithSize(wide, high));
        // stored in a variable, because each access creates the list of all pictures again
        SKCodecFrameInfo[] pictures = codec.FrameInfo;
        ends = new double[pictures.Length];
        double end = 0;
        for (int i = 0; i < ends.Length; i++)
        {
            end += pictures[i].Duration / 1000.0;
            ends[i] = end;
        }
    }

    public double Length => ends[^1];

    public int Count => ends.Length;

    /// <summary>The picture that was read last: rows from the top, red first.</summary>
    public ReadOnlySpan<byte> Pixels => (fitted ?? canvas).GetPixelSpan();

    /// <param name="width">Width and height in which the pictures are wanted; null = their own size.</param>
    /// <exception cref="InvalidDataException">The file is missing, or it is not a film.</exception>
    public static Film Open(SKData? data, int? width, int? height)
    {
        SKCodec? codec = data == null ? null : SKCodec.Create(data);
        if (codec is { FrameCount: > 1 })
            return new(codec, width, height);
        codec?.Dispose();
        throw new InvalidDataException(data == null ? "there is no such file" : "this is no film");
    }

    /// <summary>The index of the picture that is shown at that time.</summary>
    public int At(double seconds)
    {
        int i = Array.BinarySearch(ends, seconds);
        i = i < 0 ? ~i : i;
        // A picture that ends at exactly this time is over. The next one can be stored in several parts: all but the last have no duration
        // and are skipped, too.
        while (i < ends.Length - 1 && ends[i] <= seconds)
            i++;
        return Math.Min(i, ends.Length - 1);
    }

    public double StartOf(int picture) => picture == 0 ? 0 : ends[picture - 1];

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public void Read(int picture)
    {
        if (picture < read)
            read = -1;
        while (read < picture)
        {
            SKCodecOptions which = new(read + 1, read);
            if (codec.GetPixels(canvas.Info, canvas.GetPixels(), which) is not SKCodecResult.Success and var result)
                throw new InvalidDataException($"the file is damaged ({result})");
            read++;
        }
        if (fitted != null)
            _ = canvas.ScalePixels(fitted, new SKSamplingOptions(SKFilterMode.Linear));
    }

    public void Dispose()
    {
        codec.Dispose();
        canvas.Dispose();
        fitted?.Dispose();
    }
}
