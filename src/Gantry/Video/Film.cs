using System.IO;
using SkiaSharp;

namespace Gantry;

/// <summary>The pictures of an animated WebP. Each builds upon the one before, so going on is quick and going back begins anew.</summary>
internal sealed class Film : IDisposable
{
    private readonly SKCodec codec;
    private readonly SKBitmap canvas;

    /// <summary>None when the pictures are shown as large as they are.</summary>
    private readonly SKBitmap? fitted;

    /// <summary>Seconds at which each picture gives way to the next.</summary>
    private readonly double[] ends;

    private int read = -1;

    private Film(SKCodec codec, int? width, int? height)
    {
        this.codec = codec;
        SKImageInfo info = new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        canvas = new(info);
        if (width is { } wide && height is { } high && (wide, high) != (info.Width, info.Height))
            fitted = new(info.WithSize(wide, high));
        // each question looks through the whole film
        SKCodecFrameInfo[] pictures = codec.FrameInfo;
        ends = new double[pictures.Length];
        double end = 0;
        for (int i = 0; i < ends.Length; i++)
            ends[i] = end += pictures[i].Duration / 1000.0;
    }

    public double Length => ends[^1];

    public int Count => ends.Length;

    /// <summary>Of the picture that was read last: rows from the top, red first.</summary>
    public ReadOnlySpan<byte> Pixels => (fitted ?? canvas).GetPixelSpan();

    /// <param name="width">In which it is wanted; none = as large as it is.</param>
    /// <exception cref="InvalidDataException">No film that can be played.</exception>
    public static Film Open(SKData? data, int? width, int? height)
    {
        SKCodec? codec = data == null ? null : SKCodec.Create(data);
        if (codec is { FrameCount: > 1 })
            return new(codec, width, height);
        codec?.Dispose();
        throw new InvalidDataException(data == null ? "there is no such file" : "this is no film");
    }

    /// <summary>The picture of that moment.</summary>
    public int At(double seconds)
    {
        int i = Array.BinarySearch(ends, seconds);
        i = i < 0 ? ~i : i;
        // several may change one picture: only the last of them takes time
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
