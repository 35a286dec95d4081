using System.IO;
using System.Runtime.InteropServices;
using System.Threading.Tasks;
using Gantry.Device;
using Gantry.Drawing;
using SkiaSharp;

namespace Gantry;

/// <summary>A picture. It is copied to the graphics device when it is first drawn. Its size is known before that.</summary>
public sealed class Texture : Asset
{
    private const int CheckersSide = 64;

    /// <summary>
    /// Without a graphics chip textures lie in the computer's own memory. Those with mipmaps and more pixels than this are kept there at
    /// half their size until the window has more than <see cref="RowsOfHalf"/> rows. They are made for a much larger window, so no
    /// difference can be seen.
    /// </summary>
    private const int LargePixels = 3_000_000;

    /// <summary>The largest height of the window, in pixels, for which half the size is enough.</summary>
    private const int RowsOfHalf = 900;

    /// <summary>
    /// The last task that decodes a halved texture again in full size. These tasks run one after the other, because all at once would slow
    /// down the game.
    /// </summary>
    private static Task growing = Task.CompletedTask;

    /// <summary>
    /// The frame in which the last texture was replaced by its full size. That takes time, so only one is replaced in a frame.
    /// </summary>
    private static int grownAt;

    private IGraphicsDevice? home;
    private TargetHandle target;
    private Task<PixelBlock>? decoding;
    private byte[]? file;
    private bool isHalved;

    /// <summary>
    /// Ranges of rows that changed since the last drawing. There are only a few, even after many new letters, because `GlyphPage` puts
    /// letters of similar height side by side.
    /// </summary>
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

    /// <summary>Creates mipmaps, so that the texture doesn't flicker when it is drawn smaller. Set it before the first drawing.</summary>
    public bool Shrinks { get; set; } = true;

    /// <summary>
    /// Changes whenever the texture may look different. <see cref="StillTiles"/> compares it to find out what to draw again.
    /// </summary>
    internal int Changes => isTarget && !isSeldom || IsTooSmall ? Clock.Frame : changes;

    private bool IsTooSmall => isHalved && Display.Height > RowsOfHalf;

    /// <summary>A picture that a camera draws into.</summary>
    public static Texture NewTarget(int width, int height, bool depth) =>
        new("target", width, height) { isTarget = true, hasDepth = depth };

    /// <summary>A picture that the renderer fills now and then. It calls <see cref="Refilled"/> each time.</summary>
    internal static Texture NewPicture(int width, int height) =>
        new("picture", width, height)
        {
            isTarget = true,
            isSeldom = true,
            Shrinks = false,
        };

    internal void Refilled() => changes++;

    /// <summary>An empty picture to write into, such as the page that shows a film.</summary>
    public static Texture NewPage(string name, int width, int height) =>
        new(name, width, height) { pixels = new byte[width * height * 4], Shrinks = false };

    /// <summary>An empty picture for white shapes. Each pixel is one byte, which says how much of it is covered.</summary>
    public static Texture NewWhitePage(string name, int width, int height) =>
        new(name, width, height)
        {
            pixels = new byte[width * height],
            isWhite = true,
            Shrinks = false,
        };

    /// <summary>
    /// Creates a texture from a PNG or WebP file. It is decoded on a background thread, but only if there is a renderer or a window is
    /// being opened.
    /// </summary>
    /// <exception cref="InvalidDataException">The file is neither PNG nor WebP.</exception>
    public static Texture Decode(string name, byte[] file)
    {
        // PictureSize doesn't need the picture library, which is loaded by the background thread
        (int width, int height) = PictureSize.Of(file);
        Texture texture = new(name, width, height);
        if (Engine.Renderer != null || Engine.AwaitsRenderer)
            texture.decoding = Task.Run(() => Unpack(file));
        if (width * height > LargePixels)
            texture.file = file;
        return texture;
    }

    /// <summary>Shown in place of a missing or damaged picture.</summary>
    internal static Texture MakeStandIn() => new("stand-in", CheckersSide, CheckersSide) { pixels = Checkers() };

    /// <summary>
    /// Copies pixels into the picture: rows from the top, red first, premultiplied by alpha. A white page takes one byte for each pixel.
    /// </summary>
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

    internal ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>
    /// Size in pixels of the texture on the device. It is half of <see cref="Width"/> and <see cref="Height"/> for some large textures.
    /// </summary>
    internal Vec2 SizeOn(IGraphicsDevice device)
    {
        _ = On(device);
        return new Vec2(Width, Height) / (isHalved ? 2 : 1);
    }

    /// <summary>The handle of the texture on the device. If necessary, the texture is copied there first.</summary>
    internal int On(IGraphicsDevice device)
    {
        if (isTarget)
            return TargetOn(device).Color;
        if (IsTooSmall)
        {
            // The window has grown. The texture with half the size is shown until the full one is decoded.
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
            if (pixels != null && !isWhite)
                handle = Bring(device, pixels);
            else
            {
                using PixelBlock? unpacked = pixels == null ? Unpacked() : Widened(pixels);
                decoding = null;
                handle =
                    unpacked != null ? Bring(device, unpacked.Bytes) : device.MakeTexture(CheckersSide, CheckersSide, Checkers(), true);
            }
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

    /// <summary>
    /// Frees the memory on the graphics device when the garbage collector removes an unused texture. This has to happen on the main thread.
    /// </summary>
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

    /// <summary>null when the picture is damaged, was never decoded, or was already copied to a device.</summary>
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

    /// <summary>Checkers in pink and black, which nobody overlooks.</summary>
    private static byte[] Checkers()
    {
        byte[] pixels = new byte[CheckersSide * CheckersSide * 4];
        for (int i = 0; i < CheckersSide * CheckersSide; i++)
        {
            bool dark = (i % CheckersSide / 16 + i / CheckersSide / 16) % 2 == 0;
            byte pink = dark ? (byte)0 : (byte)255;
            pixels[i * 4] = pink;
            pixels[i * 4 + 2] = pink;
            pixels[i * 4 + 3] = 255;
        }
        return pixels;
    }
}
