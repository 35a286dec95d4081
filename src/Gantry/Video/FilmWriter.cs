using System.Buffers.Binary;
using System.IO;
using System.Text;
using SkiaSharp;

namespace Gantry;

/// <summary>
/// Makes a film from single pictures. For each picture only the parts that have changed are stored, so films with a still background are
/// small.
/// </summary>
/// <param name="quality">From 0 to 100.</param>
public sealed class FilmWriter(int width, int height, int quality) : IDisposable
{
    /// <summary>Changes are searched in squares of this size, in pixels. The file format uses the same squares.</summary>
    private const int Square = 16;

    /// <summary>A square has changed when one of its colour values (0 to 255) differs by more than this.</summary>
    private const int MostOff = 24;

    /// <summary>A square has also changed when its colour values differ by more than this on average.</summary>
    private const int MeanOff = 3;

    private const int HeadLength = 12;
    private const int FrameHead = 16;
    private const int NameLength = 4;

    /// <summary>Sizes, positions and times are stored with 24 bits, which are three bytes.</summary>
    private const int ByteBits = 8;
    private const int NumberLength = 3;

    private const byte IsFilm = 0x02;

    private readonly MemoryStream frames = new();
    private readonly SKBitmap picture = new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
    private readonly int columns = (width + Square - 1) / Square;
    private readonly int rows = (height + Square - 1) / Square;

    /// <summary>The content of each square when it was last stored.</summary>
    private readonly byte[] written = new byte[width * height * 4];

    /// <summary>Position in <see cref="frames"/> where the duration of the last picture is stored; −1 = there is no picture yet.</summary>
    private long timeAt = -1;

    /// <summary>Duration of the last picture in milliseconds.</summary>
    private int time;

    /// <param name="rgba">Rows from the top.</param>
    public void Add(ReadOnlySpan<byte> rgba, int milliseconds)
    {
        rgba.CopyTo(picture.GetPixelSpan());
        List<SKRectI> parts = timeAt < 0 ? [new(0, 0, width, height)] : FindChanges(rgba);
        if (parts.Count == 0)
        {
            // nothing has changed, so the last picture is shown longer
            frames.Position = timeAt;
            time += milliseconds;
            Write24Bits(frames, time);
            return;
        }
        for (int i = 0; i < parts.Count; i++)
            Write(parts[i], i == parts.Count - 1 ? milliseconds : 0);
    }

    public void Save(Stream to)
    {
        using MemoryStream head = new();
        WriteHead(head, "VP8X", 10);
        head.Write([IsFilm, 0, 0, 0]);
        Write24Bits(head, width - 1);
        Write24Bits(head, height - 1);
        WriteHead(head, "ANIM", 6);
        // no background colour; played once
        head.Write([0, 0, 0, 0, 1, 0]);
        WriteHead(to, "RIFF", (int)(NameLength + head.Length + frames.Length));
        to.Write("WEBP"u8);
        head.WriteTo(to);
        frames.WriteTo(to);
    }

    public void Dispose()
    {
        picture.Dispose();
        frames.Dispose();
    }

    private void Write(SKRectI part, int milliseconds)
    {
        for (int y = part.Top; y < part.Bottom; y++)
        {
            Range line = ((y * width + part.Left) * 4)..((y * width + part.Right) * 4);
            picture.GetPixelSpan()[line].CopyTo(written.AsSpan(line));
        }
        using SKBitmap cut = new();
        picture.ExtractSubset(cut, part);
        using SKPixmap pixels = cut.PeekPixels();
        using SKData packed =
            pixels.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, quality))
            ?? throw new InvalidOperationException("The picture can't be packed.");
        byte[] body = BodyOf(packed.AsSpan());
        frames.Seek(0, SeekOrigin.End);
        WriteHead(frames, "ANMF", FrameHead + body.Length);
        // the format stores half of each position, and one less than each size
        Write24Bits(frames, part.Left / 2);
        Write24Bits(frames, part.Top / 2);
        Write24Bits(frames, part.Width - 1);
        Write24Bits(frames, part.Height - 1);
        timeAt = frames.Position;
        time = milliseconds;
        Write24Bits(frames, time);
        // flags: the part is drawn over the picture and stays there
        frames.WriteByte(0);
        frames.Write(body);
    }

    /// <summary>
    /// Returns rectangles that together contain all changed squares. Rectangles that touch each other are joined, so none overlap.
    /// </summary>
    private List<SKRectI> FindChanges(ReadOnlySpan<byte> rgba)
    {
        List<SKRectI> parts = [];
        for (int y = 0; y < rows; y++)
        {
            for (int x = 0; x < columns; x++)
            {
                SKRectI square = new(x * Square, y * Square, Math.Min((x + 1) * Square, width), Math.Min((y + 1) * Square, height));
                if (!parts.Exists(part => part.Contains(square)) && IsOff(rgba, square))
                    Join(parts, square);
            }
        }
        return parts;
    }

    private static void Join(List<SKRectI> parts, SKRectI part)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            if (!parts[i].IntersectsWithInclusive(part))
                continue;
            part = SKRectI.Union(parts[i], part);
            parts.RemoveAt(i);
            // the larger rectangle may touch others
            i = -1;
        }
        parts.Add(part);
    }

    private bool IsOff(ReadOnlySpan<byte> rgba, SKRectI square)
    {
        int sum = 0;
        for (int y = square.Top; y < square.Bottom; y++)
        {
            for (int i = (y * width + square.Left) * 4, end = (y * width + square.Right) * 4; i < end; i++)
            {
                int off = i % 4 == 3 ? 0 : Math.Abs(rgba[i] - written[i]);
                if (off > MostOff)
                    return true;
                sum += off;
            }
        }
        return sum > MeanOff * 3 * square.Width * square.Height;
    }

    /// <summary>Takes the encoded picture out of a WebP file that contains only one, without the file's headers.</summary>
    private static byte[] BodyOf(ReadOnlySpan<byte> file)
    {
        using MemoryStream body = new();
        for (int at = HeadLength; at < file.Length; )
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(file[(at + NameLength)..]);
            int end = at + 2 * NameLength + length + (length & 1);
            if (file.Slice(at, NameLength).StartsWith("VP8 "u8))
                body.Write(file[at..end]);
            at = end;
        }
        return body.ToArray();
    }

    private static void WriteHead(Stream to, string name, int length)
    {
        to.Write(Encoding.ASCII.GetBytes(name));
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(number, length);
        to.Write(number);
    }

    private static void Write24Bits(Stream to, int number)
    {
        for (int i = 0; i < NumberLength; i++)
            to.WriteByte((byte)(number >> (i * ByteBits)));
    }
}
