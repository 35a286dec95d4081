/*
 * Turns the calls of `IGraphicsDevice` into OpenGL calls through `Rlgl` and hands out OpenGL's own
 * object numbers as handles. To draw, a caller chooses a target, the state with `Use` and a
 * program, sets its uniforms, calls `Draw` for its meshes, and ends the frame with `Show`. OpenGL
 * keeps such choices between calls, so `Use` remembers the last state and skips what is already
 * set, while `Clear` makes it forget the depth state. With the software driver, methods that may
 * end a part of the frame also hold a fence, which `Show` clears up after.
 */
using System.Runtime.InteropServices;
using System.Text;
using Gantry.Drawing;
using Raylib_cs;

namespace Gantry.Device;

/// <summary>Draws with OpenGL, by functions of the window library. The window has to be open.</summary>
public sealed unsafe class GraphicsDevice : IGraphicsDevice
{
    /// <summary>The texture slot in which textures are created and changed, so that those in other slots stay in use.</summary>
    private const int ScratchSlot = 7;

    /// <summary>
    /// These numbers are defined by OpenGL and reach the driver as they are, so they can't be
    /// renumbered.
    /// </summary>
    private const int Float = 0x1406;
    private const int SignedByte = 0x1400;
    private const int UnsignedByte = 0x1401;
    private const int VertexStage = 0x8B31;
    private const int FragmentStage = 0x8B30;
    private const int ShrinkFilter = 0x2801;
    private const int GrowFilter = 0x2800;
    private const int WrapX = 0x2802;
    private const int WrapY = 0x2803;
    private const int Linear = 0x2601;
    private const int LinearInNearestCopy = 0x2701;
    private const int LinearBetweenCopies = 0x2703;
    private const int Clamp = 0x812F;

    /// <summary>
    /// Passed straight to `glDepthFunc`. With `LessOrEqual`, a pixel at exactly the stored depth is
    /// still drawn, so the same surface can be drawn twice.
    /// </summary>
    private const int LessOrEqual = 0x203;
    private const int Always = 0x207;

    /// <summary>Functions of OpenGL that the window library doesn't offer.</summary>
    private static readonly delegate* unmanaged<int, void> DepthRule = (delegate* unmanaged<int, void>)Find("glDepthFunc");
    /// <summary>
    /// Found, like `DepthRule`, when the static fields are initialized; a missing library or
    /// function throws there, not at the call.
    /// </summary>
    private static readonly delegate* unmanaged<void> Flush = (delegate* unmanaged<void>)Find("glFlush");

    /// <summary>
    /// Deleting a vertex array doesn't delete its buffers, and rewriting a mesh needs the buffer
    /// numbers, so all three are kept. `Array` is also the handle of the mesh.
    /// </summary>
    private readonly record struct MeshParts(uint Array, uint Corners, uint Indexes);

    private readonly Dictionary<int, MeshParts> meshes = [];
    private readonly DriverFences fences = new();
    /// <summary>
    /// 255 is no member of these enums, so the first call of `Use` differs from all three fields
    /// and sets the whole state.
    /// </summary>
    private Blend usedBlend = (Blend)255;
    private Cull usedCull = (Cull)255;
    private DepthUse usedDepth = (DepthUse)255;

    /// <summary>
    /// True if the processor draws instead of a graphics chip. <see cref="GameWindow"/> finds that out from the name of the driver.
    /// </summary>
    public bool IsSoftware { get; init; }

    public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies)
    {
        if (rgba.Length < width * height * 4)
            throw new ArgumentException($"{rgba.Length} bytes are too few for {width} × {height} pixels");
        uint texture;
        // Whether mipmaps follow the pixels is told by the length alone. If they do, the number of
        // levels passed below is their count plus one for the full-size picture.
        bool hasCopies = smallerCopies && rgba.Length >= SmallerCopies.Size(width, height);
        HoldFence();
        Rlgl.ActiveTextureSlot(ScratchSlot);
        fixed (byte* pixels = rgba)
            texture = Rlgl.LoadTexture(
                pixels,
                width,
                height,
                PixelFormat.UncompressedR8G8B8A8,
                hasCopies ? SmallerCopies.Count(width, height) + 1 : 1
            );
        // Has to come before the shrink filter for mipmaps is set below, because it sets that
        // filter to plain `Linear`.
        Smooth(texture);
        if (smallerCopies && !hasCopies)
        {
            int copies;
            // The driver computes the mipmaps from the full-size picture. The number it reports
            // isn't needed.
            Rlgl.GenTextureMipmaps(texture, width, height, PixelFormat.UncompressedR8G8B8A8, &copies);
        }
        // Blending between two mipmaps takes the processor longer. It is visible only in pictures that slowly change their size.
        if (smallerCopies)
            Rlgl.TextureParameters(texture, ShrinkFilter, IsSoftware ? LinearInNearestCopy : LinearBetweenCopies);
        return (int)texture;
    }

    /// <summary>
    /// Replaces a rectangle of the full-size picture only; mipmaps keep their content. The rows in
    /// `rgba` follow each other without gaps and are as wide as the rectangle, not the texture: 10
    /// × 4 pixels need 160 bytes.
    /// </summary>
    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (rgba.Length < width * height * 4)
            throw new ArgumentException($"{rgba.Length} bytes are too few for {width} × {height} pixels");
        HoldFence();
        Rlgl.ActiveTextureSlot(ScratchSlot);
        fixed (byte* pixels = rgba)
            Rlgl.UpdateTexture((uint)texture, x, y, width, height, PixelFormat.UncompressedR8G8B8A8, pixels);
    }

    public void FreeTexture(int texture) => Rlgl.UnloadTexture((uint)texture);

    /// <summary>
    /// Afterwards the window is the target again, but the viewport is unchanged, so `UseTarget` has
    /// to be called before drawing goes on.
    /// </summary>
    public TargetHandle MakeTarget(int width, int height, TargetKind kind)
    {
        uint id = Rlgl.LoadFramebuffer();
        uint color = 0;
        uint depth = 0;
        Rlgl.ActiveTextureSlot(ScratchSlot);
        Rlgl.EnableFramebuffer(id);
        if (kind != TargetKind.Depth)
        {
            // With null, memory is reserved but not filled. The content is undefined until the
            // target is cleared or drawn over.
            color = Rlgl.LoadTexture(
                null,
                width,
                height,
                kind == TargetKind.Grey ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8,
                1
            );
            Smooth(color);
            Rlgl.FramebufferAttach(id, color, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
        if (kind is TargetKind.Depth or TargetKind.ColorAndDepth)
        {
            // False asks for a texture instead of a render buffer, so that shaders can read the
            // depth through the returned handle.
            depth = Rlgl.LoadTextureDepth(width, height, false);
            Rlgl.FramebufferAttach(id, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        }
        // A refusal is only logged; the caller gets the handle in either case.
        if (!Rlgl.FramebufferComplete(id))
            Log.Error($"the graphics chip refuses a target of {width} × {height} ({kind})");
        Rlgl.DisableFramebuffer();
        return new TargetHandle((int)id, width, height, (int)color, (int)depth);
    }

    public void FreeTarget(in TargetHandle target)
    {
        // 0 stands for the window or for no picture, and neither owns anything that could be
        // freed.
        if (target.Id == 0)
            return;
        Rlgl.UnloadFramebuffer((uint)target.Id); // also frees the depth texture
        if (target.Color != 0)
            Rlgl.UnloadTexture((uint)target.Color);
    }

    public byte[] ReadTarget(in TargetHandle target)
    {
        int row = target.Width * 4;
        byte[] pixels = new byte[row * target.Height];
        // The rows of the window come from top to bottom, those of a texture from bottom to top.
        bool isWindow = target.Id == 0;
        HoldFence();
        void* read = isWindow
            ? Rlgl.ReadScreenPixels(target.Width, target.Height)
            : Rlgl.ReadTexturePixels((uint)target.Color, target.Width, target.Height, PixelFormat.UncompressedR8G8B8A8);
        // When reading fails, the caller gets an array of the full size with all bytes 0, not
        // null.
        if (read == null)
            return pixels;
        for (int y = 0; y < target.Height; y++)
        {
            // For a texture of 3 rows, y = 0, 1, 2 reads the rows 2, 1, 0.
            int from = isWindow ? y : target.Height - 1 - y;
            new ReadOnlySpan<byte>((byte*)read + from * row, row).CopyTo(pixels.AsSpan(y * row));
        }
        // The library allocated this memory, so its own function has to free it, and only after
        // the rows are copied.
        Raylib.MemFree(read);
        return pixels;
    }

    /// <summary>
    /// Stops at the first stage that fails, so `reason` is about one stage or about linking, and is
    /// empty on success.
    /// </summary>
    public int MakeProgram(string vertex, string fragment, out string reason)
    {
        uint vertexShader = Compile(vertex, VertexStage, out reason);
        if (vertexShader == 0)
            return 0;
        uint fragmentShader = Compile(fragment, FragmentStage, out reason);
        if (fragmentShader == 0)
            return 0;
        // Takes earlier messages and drops them, so that they don't end up in the reason if
        // linking fails.
        GameWindow.TakeComplaints();
        uint program = Rlgl.LoadShaderProgram(vertexShader, fragmentShader);
        reason = program == 0 ? GameWindow.TakeComplaints() : "";
        return (int)program;
    }

    private static uint Compile(string text, int stage, out string reason)
    {
        GameWindow.TakeComplaints();
        uint id;
        // The library expects text that ends with a zero byte; "ab" becomes 3 bytes.
        fixed (byte* code = Encoding.UTF8.GetBytes(text + '\0'))
            id = Rlgl.CompileShader((sbyte*)code, stage);
        string complaints = GameWindow.TakeComplaints();
        // An id alone doesn't count as success: any message taken after compiling makes the stage
        // fail, even if the driver returned a shader.
        reason = id == 0 || complaints.Length > 0 ? $"{(stage == VertexStage ? "vertex" : "fragment")} stage: {complaints}" : "";
        return reason.Length > 0 ? 0 : id;
    }

    /// <summary>
    /// A result of −1 can be passed to the `Set` methods that send values, since OpenGL ignores
    /// values for that location.
    /// </summary>
    public int PlaceOf(int program, string value)
    {
        fixed (byte* name = Encoding.UTF8.GetBytes(value + '\0'))
            return Rlgl.GetLocationUniform((uint)program, (sbyte*)name);
    }

    public void FreeProgram(int program) => Rlgl.UnloadShaderProgram((uint)program);

    public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0)
    {
        uint array = Rlgl.LoadVertexArray();
        uint cornerBuffer;
        uint indexBuffer;
        // The vertex array records the attributes and the index buffer set while it is in use. It
        // has to be enabled before them and disabled only after the indexes are loaded.
        Rlgl.EnableVertexArray(array);
        // Empty corners give a null pointer, so `room` bytes are reserved without content. A
        // `room` above 0 also tells the driver to expect changes.
        fixed (byte* data = corners)
            cornerBuffer = Rlgl.LoadVertexBuffer(data, Math.Max(corners.Length, room), room > 0);
        // The columns: place in the shader, number of values, their type, bytes of a whole corner, offset of the values in it.
        switch (layout)
        {
            // Offsets and sizes have to match the bytes of the corners exactly. In `Quad`, 3
            // floats fill bytes 0 to 11, 2 floats 12 to 19 and 4 single bytes 20 to 23, which
            // makes 24.
            case CornerLayout.Screen:
                Attribute(0, 2, Float, 8, 0);
                break;
            case CornerLayout.Quad:
                Attribute(0, 3, Float, 24, 0);
                Attribute(1, 2, Float, 24, 12);
                Attribute(2, 4, UnsignedByte, 24, 20);
                break;
            case CornerLayout.Painted:
                Attribute(0, 3, Float, 20, 0);
                Attribute(1, 4, UnsignedByte, 20, 12);
                Attribute(2, 4, UnsignedByte, 20, 16);
                break;
            default:
                // Used for `Solid` and for any layout without a case of its own: 12 bytes of
                // position and four groups of 4 bytes make 28.
                Attribute(0, 3, Float, 28, 0);
                Attribute(1, 4, SignedByte, 28, 12);
                Attribute(2, 4, SignedByte, 28, 16);
                Attribute(3, 4, UnsignedByte, 28, 20);
                Attribute(4, 4, UnsignedByte, 28, 24);
                break;
        }
        // An index takes 2 bytes, so a mesh can address at most 65,536 corners.
        fixed (ushort* data = indexes)
            indexBuffer = Rlgl.LoadVertexBufferElement(data, indexes.Length * 2, false);
        Rlgl.DisableVertexArray();
        meshes[(int)array] = new MeshParts(array, cornerBuffer, indexBuffer);
        return (int)array;

        static void Attribute(uint place, int size, int type, int stride, int offset)
        {
            // Types other than `Float` are normalized: the shader sees an unsigned 255 as 1 and a
            // signed −127 as −1.
            Rlgl.SetVertexAttribute(place, size, type, type != Float, stride, offset);
            Rlgl.EnableVertexAttribute(place);
        }
    }

    /// <summary>
    /// Overwrites from the start of the buffer, which doesn't grow: the corners have to fit into
    /// the larger of the first corners and `room`. Corners behind the written ones stay. An unknown
    /// handle throws.
    /// </summary>
    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners)
    {
        fixed (byte* data = corners)
            Rlgl.UpdateVertexBuffer(meshes[mesh].Corners, data, corners.Length, 0);
    }

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes)
    {
        WriteMesh(mesh, corners);
        Rlgl.EnableVertexArray((uint)mesh); // otherwise the triangles would be assigned to the mesh that is in use
        fixed (ushort* data = indexes)
            Rlgl.UpdateVertexBufferElements(meshes[mesh].Indexes, data, indexes.Length * 2, 0);
    }

    public void FreeMesh(int mesh)
    {
        // Removing the entry first makes a second call, or one with an unknown handle, do nothing.
        if (!meshes.Remove(mesh, out MeshParts parts))
            return;
        Rlgl.UnloadVertexArray(parts.Array);
        Rlgl.UnloadVertexBuffer(parts.Corners);
        Rlgl.UnloadVertexBuffer(parts.Indexes);
    }

    public void UseTarget(in TargetHandle target)
    {
        HoldFence();
        if (target.Id == 0)
            Rlgl.DisableFramebuffer();
        else
            Rlgl.EnableFramebuffer((uint)target.Id);
        // OpenGL keeps the viewport when the target changes, so it has to be set to the new size
        // each time.
        Rlgl.Viewport(0, 0, target.Width, target.Height);
    }

    public void Clear(Color color)
    {
        // Rounds to the nearest byte: 0.5 gives 127.5 + 0.5 = 128. 1 would give 255.5 and is
        // clamped to 255.
        static byte Byte(float f) => (byte)Math.Clamp(f * 255 + 0.5f, 0, 255);
        // OpenGL clears the depth only while writing it is allowed, and the last `Use` may have
        // forbidden that.
        Rlgl.EnableDepthMask();
        // The depth mask no longer matches what `Use` remembers. Without this, a following `Use`
        // with the same `DepthUse.Test` would return early and depth would be written.
        usedDepth = (DepthUse)255;
        Rlgl.ClearColor(Byte(color.R), Byte(color.G), Byte(color.B), Byte(color.A));
        Rlgl.ClearScreenBuffers();
        // With the software driver, this ends a part of the frame (see `HoldFence`). Otherwise the driver may end the part later by itself,
        // when a new texture is first used, and the game would not hold its fence.
        HoldFence();
    }

    public void ClearDepth()
    {
        // With all colour channels locked, `Clear` changes only the depth. They have to be
        // unlocked afterwards, or later draws would leave no colour.
        Rlgl.ColorMask(false, false, false, false);
        Clear(default);
        Rlgl.ColorMask(true, true, true, true);
    }

    /// <summary>
    /// Compares with the remembered state, so blending, culling and depth have to be changed only
    /// through this class; a change made elsewhere would go unnoticed.
    /// </summary>
    public void Use(Blend blend, Cull cull, DepthUse depth)
    {
        if (blend != usedBlend)
        {
            usedBlend = blend;
            if (blend == Blend.None)
                Rlgl.DisableColorBlend();
            else
            {
                Rlgl.EnableColorBlend();
                // Expects colours already multiplied by their opacity: drawn + present × (1 −
                // alpha). A red of 0.5 with alpha 0.5 over 0.4 gives 0.7.
                Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
            }
        }
        if (cull != usedCull)
        {
            usedCull = cull;
            if (cull == Cull.None)
                Rlgl.DisableBackfaceCulling();
            else
            {
                Rlgl.EnableBackfaceCulling();
                // The library counts front as 0 and back as 1, the reverse of `Cull`, so the value
                // can't simply be cast.
                Rlgl.SetCullFace(cull == Cull.Front ? 0 : 1);
            }
        }
        if (depth == usedDepth)
            return;
        usedDepth = depth;
        if (depth == DepthUse.None)
            Rlgl.DisableDepthTest();
        else
            Rlgl.EnableDepthTest();
        // `Overwrite` keeps the test enabled with a rule that lets every pixel pass, because
        // OpenGL writes no depth while the test is disabled.
        DepthRule(depth == DepthUse.Overwrite ? Always : LessOrEqual);
        // Relies on the order of `DepthUse`: the members that write have to come last.
        if (depth >= DepthUse.TestAndWrite)
            Rlgl.EnableDepthMask();
        else
            Rlgl.DisableDepthMask();
    }

    /// <summary>
    /// Has to come before the `Set` calls, since OpenGL assigns uniforms to the program in use.
    /// </summary>
    public void UseProgram(int program) => Rlgl.EnableShader((uint)program);

    public void Set(int place, float value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Float, 1);

    public void Set(int place, Vec2 value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Vec2, 1);

    public void Set(int place, Vec3 value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Vec3, 1);

    public void Set(int place, Vec4 value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Vec4, 1);

    /// <summary>System.Numerics and the window library store matrices in different order.</summary>
    public void Set(int place, in Mat4 value) => Rlgl.SetUniformMatrix(place, Mat4.Transpose(value));

    public void Set(int place, ReadOnlySpan<Vec4> values)
    {
        fixed (Vec4* data = values)
            Rlgl.SetUniform(place, data, (int)ShaderUniformDataType.Vec4, values.Length);
    }

    /// <summary>
    /// The slot stays active afterwards, which is why methods that create or change textures first
    /// switch to `ScratchSlot`. A texture put into that slot would be displaced by them.
    /// </summary>
    public void Set(int place, int slot, int texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture((uint)texture);
        Rlgl.SetUniform(place, &slot, (int)ShaderUniformDataType.Int, 1);
    }

    /// <summary>
    /// `firstIndex` and `count` are numbers of indexes, three per triangle: 6 and 3 draw the third
    /// triangle. The null below means that the indexes come from the mesh's own buffer.
    /// </summary>
    public void Draw(int mesh, int firstIndex, int count)
    {
        Rlgl.EnableVertexArray((uint)mesh);
        Rlgl.DrawVertexArrayElements(firstIndex, count, null);
    }

    public void Hurry()
    {
        if (IsSoftware)
            Flush();
        // Comes after the flush, which may itself end a part of the frame.
        HoldFence();
    }

    public void Show()
    {
        // The swap may end the last part, so the fence is held before it, and older fences are
        // freed only after it.
        HoldFence();
        Raylib.SwapScreenBuffer();
        fences.FreeAllButLast();
    }

    /// <summary>
    /// Prevents a crash of the software driver, which draws a frame in parts. Has to be called wherever the driver may end a part. See
    /// <see cref="DriverFences"/>.
    /// </summary>
    private void HoldFence()
    {
        if (IsSoftware)
            fences.Hold();
    }

    /// <summary>
    /// Frees nothing on the graphics chip; textures, targets, programs and meshes are released by
    /// their own `Free` methods.
    /// </summary>
    public void Dispose() { }

    /// <summary>
    /// On Windows, `opengl32` exports only the functions of OpenGL 1.1. `glDepthFunc` and `glFlush`
    /// are among them; newer ones couldn't be found this way.
    /// </summary>
    private static nint Find(string call) => NativeLibrary.GetExport(OpenGL(), call);

    /// <returns>Handle of the OpenGL library.</returns>
    internal static nint OpenGL() =>
        NativeLibrary.Load(
            OperatingSystem.IsWindows() ? "opengl32"
            : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
            : "libGL.so.1"
        );

    /// <summary>
    /// `Linear` needs no mipmaps, so it suits textures with a single level. Clamping keeps the edge
    /// pixels from blending with those of the opposite edge.
    /// </summary>
    private static void Smooth(uint texture)
    {
        Rlgl.TextureParameters(texture, GrowFilter, Linear);
        Rlgl.TextureParameters(texture, ShrinkFilter, Linear);
        Rlgl.TextureParameters(texture, WrapX, Clamp);
        Rlgl.TextureParameters(texture, WrapY, Clamp);
    }
}
