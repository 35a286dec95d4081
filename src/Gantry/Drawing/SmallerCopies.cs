using System.Runtime.CompilerServices;

namespace Gantry.Drawing;

/// <summary>
/// Creates mipmaps: the picture at half its size, a quarter and so on, one after the other in memory. The driver could do this, too, but
/// without a graphics chip it would take much longer.
/// </summary>
internal static class SmallerCopies
{
    private const int Channels = 4;

    /// <summary>Number of mipmaps that follow the picture itself.</summary>
    public static int Count(int width, int height) => int.Log2(Math.Max(width, height));

    /// <summary>Size in bytes of the picture with all its mipmaps.</summary>
    public static int Size(int width, int height)
    {
        int size = width * height * Channels;
        for (int left = Count(width, height); left > 0; left--)
        {
            (width, height) = Half(width, height);
            size += width * height * Channels;
        }
        return size;
    }

    /// <param name="pixels">Begins with the picture and has space for the mipmaps after it.</param>
    public static void Fill(Span<byte> pixels, int width, int height)
    {
        for (int left = Count(width, height); left > 0; left--)
        {
            (int smallWidth, int smallHeight) = Half(width, height);
            Span<byte> next = pixels[(width * height * Channels)..];
            Shrink(pixels, width, height, next, smallWidth, smallHeight);
            pixels = next;
            (width, height) = (smallWidth, smallHeight);
        }
    }

    private static (int Width, int Height) Half(int width, int height) => (Math.Max(width / 2, 1), Math.Max(height / 2, 1));

    /// <summary>This runs while the game starts, so the first call must already use optimised code.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Shrink(ReadOnlySpan<byte> from, int width, int height, Span<byte> to, int smallWidth, int smallHeight)
    {
        int right = width > 1 ? Channels : 0;
        int down = height > 1 ? width * Channels : 0;
        for (int y = 0; y < smallHeight; y++)
        {
            ReadOnlySpan<byte> above = from[(y * 2 * width * Channels)..];
            ReadOnlySpan<byte> below = from[(y * 2 * width * Channels + down)..];
            Span<byte> row = to.Slice(y * smallWidth * Channels, smallWidth * Channels);
            for (int x = 0; x < smallWidth; x++)
            {
                int at = x * 2 * Channels;
                for (int channel = 0; channel < Channels; channel++, at++)
                    row[x * Channels + channel] = (byte)((above[at] + above[at + right] + below[at] + below[at + right] + 2) >> 2);
            }
        }
    }
}
