using System.IO;
using System.Runtime.InteropServices;
using System.Threading.Tasks;
using Gantry.Device;
using Gantry.Drawing;
using SkiaSharp;

namespace Gantry;

/// <summary>A picture. Its size is known without a graphics chip; it goes there when it is first drawn.</summary>
public sealed class Texture : Asset
{
    private const int CheckersSide = 64;

    /// <summary>
    /// Pictures of the interface are drawn for twice the size of the design. Without a chip they lie in the processor's own memory:
    /// there the larger ones are kept at half their size while the window shows no more of them.
    /// </summary>
    private const int LargePixels = 3_000_000;
    private const int RowsOfHalf = 900;

    /// <summary>The last one that is unpacked whole. They wait for each other: all at once they would take the processor from the game.</summary>
    private static Task growing = Task.CompletedTask;

    /// <summary>The frame that brought the last one to the screen: each takes its time.</summary>
    private static int grownAt;

    private IGraphicsDevice? home;
    private TargetHandle target;
    private Task<PixelBlock>? decoding;
    private byte[]? file;
    private bool isHalved;

    /// <summary>Bands of rows that the chip does not know yet. Letters of one height lie side by side, so a few thin ones do.</summary>
    private readonly List<(int First, int End)> changed = [];
    private byte[]? pixels;
    private int handle;
    private bool hasDepth;
    private bool isTarget;
    private bool isSeldom;
    private bool isWhite;
    private int changes;

    private Texture(string name, int width, int height)
    {
        Name = name;
        Width = width;
        Height = height;
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Also kept in smaller copies, so that it stays calm when shown smaller than it is. Counts from the first drawing.</summary>
    public bool Shrinks { get; set; } = true;

    /// <summary>Another number whenever it may look different.</summary>
    internal int Changes => isTarget && !isSeldom || IsTooSmall ? Clock.Frame : changes;

    private bool IsTooSmall => isHalved && Display.Height > RowsOfHalf;

    /// <summary>A picture that a camera draws into.</summary>
    public static Texture NewTarget(int width, int height, bool depth) =>
        new("target", width, height) { isTarget = true, hasDepth = depth };

    /// <summary>One that the renderer fills now and then, and says so by <see cref="Refilled"/>.</summary>
    internal static Texture NewPicture(int width, int height) =>
        new("picture", width, height)
        {
            isTarget = true,
            isSeldom = true,
            Shrinks = false,
        };

    internal void Refilled() => changes++;

    /// <summary>An empty picture to write into, such as a page of letters.</summary>
    public static Texture NewPage(string name, int width, int height) =>
        new(name, width, height) { pixels = new byte[width * height * 4], Shrinks = false };

    /// <summary>An empty picture for white shapes alone: one byte says how much of a pixel they cover.</summary>
    public static Texture NewWhitePage(string name, int width, int height) =>
        new(name, width, height)
        {
            pixels = new byte[width * height],
            isWhite = true,
            Shrinks = false,
        };

    /// <summary>From the bytes of a PNG or WebP file. With a renderer it is unpacked aside, without one never.</summary>
    /// <exception cref="InvalidDataException">No picture that can be read.</exception>
    public static Texture Decode(string name, byte[] file)
    {
        // loading the picture library can wait for the unpacking
        (int width, int height) = PictureSize.Of(file);
        Texture texture = new(name, width, height);
        if (Engine.Renderer != null || Engine.AwaitsRenderer)
            texture.decoding = Task.Run(() => Unpack(file));
        if (width * height > LargePixels)
            texture.file = file;
        return texture;
    }

    /// <summary>What nobody overlooks: checkers in pink and black.</summary>
    internal static Texture MakeStandIn() => new("stand-in", CheckersSide, CheckersSide) { pixels = Checkers() };

    /// <summary>Rows from the top, red first, alpha multiplied in; on a white page one byte for each pixel.</summary>
    public void Write(int x, int y, int width, int height, ReadOnlySpan<byte> from)
    {
        if (pixels == null)
            throw new InvalidOperationException($"\"{Name}\" is no page to write into.");
        if (x < 0 || y < 0 || x + width > Width || y + height > Height)
            throw new ArgumentOutOfRangeException(
                nameof(x),
                $"{width} × {height} at {x}, {y} is outside of \"{Name}\" ({Width} × {Height})."
            );
        changes++;
        for (int row = 0; row < height; row++)
            from.Slice(row * width * PixelSize, width * PixelSize).CopyTo(pixels.AsSpan(((y + row) * Width + x) * PixelSize));
        for (int i = 0; i < changed.Count; i++)
        {
            if (y > changed[i].End || y + height < changed[i].First)
                continue;
            changed[i] = (Math.Min(changed[i].First, y), Math.Max(changed[i].End, y + height));
            return;
        }
        changed.Add((y, y + height));
    }

    private int PixelSize => isWhite ? 1 : 4;

    /// <summary>What a page holds.</summary>
    internal ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>Pixels that there are of it to choose from.</summary>
    internal Vec2 SizeOn(IGraphicsDevice device)
    {
        _ = On(device);
        return new Vec2(Width, Height) / (isHalved ? 2 : 1);
    }

    /// <summary>The picture on the chip, brought there if need be.</summary>
    internal int On(IGraphicsDevice device)
    {
        if (isTarget)
            return TargetOn(device).Color;
        if (IsTooSmall)
        {
            // the window has grown: the half one stays until the whole one is unpacked
            byte[] whole = file!;
            if (decoding == null)
                growing = decoding = growing.ContinueWith(_ => Unpack(whole), TaskScheduler.Default);
            if (decoding.IsCompleted && grownAt != Clock.Frame)
            {
                Released();
                grownAt = Clock.Frame;
                changes++;
            }
        }
        if (handle == 0 || home != device)
        {
            home = device;
            isHalved = file != null && Shrinks && device.IsSoftware && Display.Height <= RowsOfHalf;
            using PixelBlock? unpacked =
                pixels == null ? Unpacked()
                : isWhite ? Widened(pixels)
                : null;
            decoding = null;
            handle =
                pixels != null && !isWhite ? Bring(device, pixels)
                : unpacked != null ? Bring(device, unpacked.Bytes)
                : device.MakeTexture(CheckersSide, CheckersSide, Checkers(), true);
        }
        else
            foreach ((int first, int end) in changed)
            {
                ReadOnlySpan<byte> band = pixels.AsSpan(first * Width * PixelSize, (end - first) * Width * PixelSize);
                using PixelBlock? widened = isWhite ? Widened(band) : null;
                device.WriteTexture(handle, 0, first, Width, end - first, widened == null ? band : widened.Bytes);
            }
        changed.Clear();
        return handle;
    }

    private static PixelBlock Widened(ReadOnlySpan<byte> white)
    {
        PixelBlock pixels = new(white.Length * 4);
        Span<uint> to = MemoryMarshal.Cast<byte, uint>(pixels.Bytes);
        for (int i = 0; i < white.Length; i++)
            to[i] = white[i] * 0x01010101u;
        return pixels;
    }

    private int Bring(IGraphicsDevice device, ReadOnlySpan<byte> bytes) =>
        isHalved
            ? device.MakeTexture(Width / 2, Height / 2, bytes[(Width * Height * 4)..], Shrinks)
            : device.MakeTexture(Width, Height, bytes, Shrinks);

    internal TargetHandle TargetOn(IGraphicsDevice device)
    {
        if (target.Id == 0 || home != device)
        {
            home = device;
            target = device.MakeTarget(Width, Height, hasDepth ? TargetKind.ColorAndDepth : TargetKind.Color);
        }
        return target;
    }

    internal override void Released()
    {
        if (home != null)
            Free(home, handle, target);
        handle = 0;
        isHalved = false;
        target = default;
    }

    /// <summary>Assets that nobody uses are simply forgotten; the chip must hear of it.</summary>
    ~Texture()
    {
        if (home is not { } device || handle == 0 && target.Id == 0)
            return;
        (int left, TargetHandle leftTarget) = (handle, target);
        Engine.Post(() => Free(device, left, leftTarget));
    }

    private static void Free(IGraphicsDevice device, int handle, TargetHandle target)
    {
        if (handle != 0)
            device.FreeTexture(handle);
        if (target.Id != 0)
            device.FreeTarget(target);
    }

    /// <summary>None when the picture is damaged.</summary>
    private PixelBlock? Unpacked()
    {
        try
        {
            return decoding?.GetAwaiter().GetResult();
        }
        catch (InvalidDataException e)
        {
            Log.Error($"The picture \"{Name}\": {e.Message}");
            return null;
        }
    }

    private static PixelBlock Unpack(byte[] file)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec codec = SKCodec.Create(data) ?? throw new InvalidDataException("no picture that can be read");
        SKImageInfo info = new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        PixelBlock pixels = new(SmallerCopies.Size(info.Width, info.Height));
        unsafe
        {
            fixed (byte* to = pixels.Bytes)
                if (codec.GetPixels(info, (nint)to) is not SKCodecResult.Success and var result)
                {
                    pixels.Dispose();
                    throw new InvalidDataException($"the file is damaged ({result})");
                }
        }
        SmallerCopies.Fill(pixels.Bytes, info.Width, info.Height);
        return pixels;
    }

    /// <summary>Stands in for a picture that cannot be shown: nobody overlooks it.</summary>
    private static byte[] Checkers()
    {
        byte[] pixels = new byte[CheckersSide * CheckersSide * 4];
        for (int i = 0; i < CheckersSide * CheckersSide; i++)
        {
            bool dark = (i % CheckersSide / 16 + i / CheckersSide / 16) % 2 == 0;
            (pixels[i * 4], pixels[i * 4 + 2], pixels[i * 4 + 3]) = dark
                ? ((byte)0, (byte)0, (byte)255)
                : ((byte)255, (byte)255, (byte)255);
        }
        return pixels;
    }
}
