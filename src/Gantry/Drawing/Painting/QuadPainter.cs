using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws quads that are made anew each frame: interface, effects, lines.</summary>
internal sealed class QuadPainter
{
    /// <summary>Indexes have 16 bits and a quad has four corners.</summary>
    private const int QuadsInBuffer = 16384;

    private static readonly Vec2 NotClipped = new(1000, 1000);

    private readonly IGraphicsDevice device;

    /// <summary>What a shader could look up is looked up for each pixel, needed or not, so there is a shader for each need.</summary>
    private readonly Program[] programs;

    /// <summary>For all that is neither clipped nor grey nor moving over its quad, which is most.</summary>
    private readonly Program plain;
    private readonly ushort[] indexes = new ushort[QuadsInBuffer * 6];
    private readonly int white;

    // one frame's buffers rest while the next frame fills the others, so that the chip need not be waited for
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

    /// <summary>Brings corners to the chip; their quads can then be drawn by number, until the next load.</summary>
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

    /// <summary>How quads are drawn from here on.</summary>
    /// <param name="copy">Which of the picture's smaller copies is shown; null = the shader finds out.</param>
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
        device.Set(at["scroll"], new Vec2(scroll.X, -scroll.Y)); // pictures are kept from the top
    }

    /// <summary>As a material says.</summary>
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
