using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws quads: interface, effects, pictures and lines. They are copied to the graphics chip again in each frame.</summary>
internal sealed class QuadPainter
{
    /// <summary>Indexes have 16 bits and a quad has four corners.</summary>
    private const int QuadsInBuffer = 16384;

    /// <summary>Default of <c>clipSharpness</c>. The larger the numbers, the harder the edges of the clipped area.</summary>
    private static readonly Vec2 NotClipped = new(1000, 1000);

    private readonly IGraphicsDevice device;

    /// <summary>
    /// One variant of the shader for each combination of "CUTOUT" (a second texture makes parts transparent) and "ONE_COPY" (the mipmap is
    /// given), because steps that aren't needed would still take time for each pixel.
    /// </summary>
    private readonly Program[] programs;

    /// <summary>
    /// The fastest variant, for quads with a given mipmap that have no second texture and are neither clipped, grey nor scrolled.
    /// </summary>
    private readonly Program plain;
    private readonly ushort[] indexes = new ushort[QuadsInBuffer * 6];
    private readonly int white;

    // Two sets of buffers are used in turn, one in each frame. The graphics chip may still read those of the last frame, and writing into
    // them would have to wait for it.
    private readonly List<int>[] buffers =
    [
        [],
        [],
    ];
    private int frame;
    private int used;
    private Mat4 toPicture;
    private int views;

    private sealed class Program(IGraphicsDevice device, params string[] variant)
    {
        public readonly ShaderProgram Shader = new(device, "quad.vert", "quad.frag", variant);
        public int View;
    }

    public QuadPainter(IGraphicsDevice device)
    {
        this.device = device;
        programs = [new(device), new(device, "CUTOUT"), new(device, "ONE_COPY"), new(device, "CUTOUT", "ONE_COPY")];
        plain = new(device, "ONE_COPY", "PLAIN");
        white = device.MakeTexture(1, 1, [255, 255, 255, 255], false);
        for (int i = 0; i < QuadsInBuffer; i++)
        {
            int corner = i * 4;
            int to = i * 6;
            (indexes[to], indexes[to + 1], indexes[to + 2]) = ((ushort)corner, (ushort)(corner + 1), (ushort)(corner + 2));
            (indexes[to + 3], indexes[to + 4], indexes[to + 5]) = ((ushort)corner, (ushort)(corner + 2), (ushort)(corner + 3));
        }
    }

    public IGraphicsDevice Device => device;

    public void BeginFrame()
    {
        frame ^= 1;
        used = 0;
    }

    public void Begin(in Mat4 toPicture, DepthUse depth)
    {
        device.Use(Blend.Premultiplied, Cull.None, depth);
        this.toPicture = toPicture;
        views++;
    }

    /// <summary>Copies corners to the graphics chip. Their quads can then be drawn by index until the end of the frame.</summary>
    public Loaded Load(ReadOnlySpan<QuadCorner> corners)
    {
        int first = used;
        for (int from = 0; from < corners.Length; from += QuadsInBuffer * 4)
        {
            ReadOnlySpan<QuadCorner> part = corners.Slice(from, Math.Min(QuadsInBuffer * 4, corners.Length - from));
            if (used == buffers[frame].Count)
                buffers[frame].Add(device.MakeMesh(CornerLayout.Quad, default, indexes, QuadsInBuffer * 4 * Marshal.SizeOf<QuadCorner>()));
            device.WriteMesh(buffers[frame][used++], MemoryMarshal.AsBytes(part));
        }
        return new Loaded(first);
    }

    public readonly record struct Loaded(int FirstBuffer);

    /// <summary>Sets the texture, colour and clipping for the following calls of <see cref="Draw"/>.</summary>
    /// <param name="copy">The mipmap that is shown, 0 = the full size; null = the shader chooses it for each pixel.</param>
    /// <param name="cutout">Its red channel is multiplied with the opacity; null = none.</param>
    public void Paint(
        Texture? surface,
        Texture? cutout = null,
        Color? tint = null,
        Vec4 clipRange = default,
        Vec2? clipSharpness = null,
        bool grey = false,
        Vec2 scroll = default,
        float? copy = null
    )
    {
        if (surface is not { Shrinks: true })
            copy = 0;
        bool isPlain = copy != null && cutout == null && !grey && clipRange == default && scroll == default;
        Program program = isPlain ? plain : programs[(cutout != null ? 1 : 0) + (copy != null ? 2 : 0)];
        ShaderProgram at = program.Shader;
        at.Use();
        if (program.View != views)
        {
            program.View = views;
            device.Set(at["toPicture"], toPicture);
        }
        device.Set(at["surface"], 0, surface?.On(device) ?? white);
        if (cutout != null)
            device.Set(at["cutout"], 1, cutout.On(device));
        if (copy is { } known)
            device.Set(at["copy"], known);
        Color c = tint ?? Color.White;
        device.Set(at["tint"], new Vec4(c.R * c.A, c.G * c.A, c.B * c.A, c.A));
        if (isPlain)
            return;
        device.Set(at["clipRange"], clipRange);
        device.Set(at["clipSharpness"], clipSharpness ?? NotClipped);
        device.Set(at["grey"], grey ? 1f : 0);
        device.Set(at["scroll"], new Vec2(scroll.X, -scroll.Y)); // rows of textures are stored from the top
    }

    /// <summary>Sets the values of a material for the following calls of <see cref="Draw"/>.</summary>
    public void Paint(Material? material) =>
        Paint(
            material?.MainTexture,
            tint: material?.Tint,
            clipRange: material?.ClipRange ?? default,
            clipSharpness: material?.ClipArgs,
            grey: material?.Shader?.IsGrey == true,
            scroll: material?.MainOffset ?? default
        );

    public void Draw(Loaded corners, int firstQuad, int count)
    {
        while (count > 0)
        {
            int inBuffer = firstQuad % QuadsInBuffer;
            int now = Math.Min(count, QuadsInBuffer - inBuffer);
            device.Draw(buffers[frame][corners.FirstBuffer + firstQuad / QuadsInBuffer], inBuffer * 6, now * 6);
            firstQuad += now;
            count -= now;
        }
    }
}
