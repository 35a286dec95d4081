using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Draws most small figures when there is no graphics chip. The software driver calculates all corners on a single thread, and again for
/// the outline and the shadow, although most triangles face away or cover no pixel. This class calculates several corners at a time with
/// SIMD instructions, and gives the driver only the triangles that may be visible.
/// </summary>
internal sealed class Throng : IDisposable
{
    /// <summary>Largest number of figures that are drawn in one call.</summary>
    private const int Squad = 16;

    /// <summary>Largest number of corners in one buffer, because triangles refer to them with 16 bits.</summary>
    private const int Room = ushort.MaxValue;

    /// <summary>A margin in pixels, because the driver rounds positions.</summary>
    private const float Slack = 1 / 64f;

    /// <summary>Share of the sunlight that is left in a shadow.</summary>
    private const float Shade = 0.25f;

    private static readonly int Wide = CornerRows.Wide;

    private readonly IGraphicsDevice device;
    private readonly ShaderProgram body;
    private readonly ShaderProgram flat;
    private readonly Heap bodies;
    private readonly Heap lines;
    private readonly Heap shadows;

    // Values of the figure that is being added. The arrays are used again for the next one.
    // position of each corner in the world
    private float[] x = [];
    private float[] y = [];
    private float[] z = [];

    // position in the picture: x and y in pixels, the depth from −1 to 1
    private float[] acrossX = [];
    private float[] acrossY = [];
    private float[] depth = [];

    // packed colours in the sun and in a shadow
    private uint[] lit = [];
    private uint[] shaded = [];

    // for Choose: the call that last used the corner, and the corner's new index
    private int[] seenIn = [];
    private ushort[] places = [];

    // results of Choose: the corners in use, and the triangles as indexes into them
    private ushort[] used = [];
    private ushort[] chosen = [];

    // for Choose: x, y, −x and −y of each corner in the picture, and where the visible triangles begin in the list of all triangles
    private Vector128<float>[] across = [];
    private int[] fronts = [];
    private int turn;
    private int usedCount;
    private int chosenCount;

    /// <summary>A corner as the driver reads it, 20 bytes.</summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    private readonly record struct PaintedCorner(Vec3 Place, uint Lit, uint Shaded);

    /// <summary>Values that all figures in a camera's picture share.</summary>
    /// <param name="LineWidth">Width of the outlines, as a share of half the picture's width and height.</param>
    public readonly record struct Scene(View View, Vec2 LineWidth, bool HasLines, bool HasShadows, Vec2 ShadowPixels);

    /// <param name="Line">Packed colour of the outline; null = none.</param>
    public readonly record struct Look(
        int Side,
        uint? Line,
        Color Tint,
        float Flash,
        float Grey,
        bool IsShaded,
        bool CastsShadow,
        bool IsMirrored
    );

    public Throng(IGraphicsDevice device)
    {
        this.device = device;
        body = new ShaderProgram(device, "throng.vert", "throng.frag");
        flat = new ShaderProgram(device, "throng.vert", "throng.frag", "FLAT");
        bodies = new Heap(device);
        lines = new Heap(device);
        shadows = new Heap(device);
    }

    public void Clear()
    {
        bodies.Clear();
        lines.Clear();
        shadows.Clear();
    }

    /// <returns>
    /// False when a part of the figure lies behind the camera or very close to it. Then <see cref="FigurePainter"/> has to draw it by
    /// itself.
    /// </returns>
    public bool Add(CornerRows rows, ReadOnlySpan<Vec4> parts, in Look look, in Scene scene)
    {
        if (x.Length < rows.Count + Wide)
            MakeRoom(rows.Count + Wide);
        if (!Place(rows, parts, scene.View))
            return false;
        float front = look.IsMirrored ? -1 : 1;
        Choose(rows.Body, rows.Count, front, scene.View.Pixels);
        if (usedCount > 0)
        {
            Light(rows, parts, look, scene.View);
            Span<PaintedCorner> to = bodies.Take(usedCount);
            float[] x = this.x;
            float[] y = this.y;
            float[] z = this.z;
            uint[] lit = this.lit;
            uint[] shaded = this.shaded;
            ushort[] used = this.used;
            for (int i = 0; i < to.Length; i++)
            {
                int from = used[i];
                to[i] = new PaintedCorner(new Vec3(x[from], y[from], z[from]), lit[from], shaded[from]);
            }
            bodies.Take(chosen.AsSpan(0, chosenCount));
        }
        if (scene.HasLines && look.Line is { } line)
        {
            Grow(rows, parts, scene);
            Choose(rows.Shell, rows.Count, -front, scene.View.Pixels);
            Paint(lines, scene.View.Pixels, line, depth);
        }
        if (scene.HasShadows && look.CastsShadow)
        {
            Flatten(rows, scene);
            Choose(rows.Shell, rows.Count, front, scene.ShadowPixels);
            Paint(shadows, scene.ShadowPixels, uint.MaxValue, null);
        }
        return true;
    }

    /// <summary>Adds the triangles that <see cref="Choose"/> has found, in a single colour.</summary>
    /// <param name="far">Depth of each corner; null = 0 for all.</param>
    private void Paint(Heap heap, Vec2 pixels, uint colour, float[]? far)
    {
        Vec2 half = pixels / 2;
        Span<PaintedCorner> to = heap.Take(usedCount);
        for (int i = 0; i < to.Length; i++)
        {
            int from = used[i];
            to[i] = new PaintedCorner(
                new Vec3(acrossX[from] / half.X - 1, acrossY[from] / half.Y - 1, far == null ? 0 : far[from]),
                colour,
                0
            );
        }
        heap.Take(chosen.AsSpan(0, chosenCount));
    }

    public void PaintBodies(in View view, in TargetHandle shadows, in Mat4 toShadows)
    {
        if (bodies.IsEmpty)
            return;
        body.Use();
        device.Set(body["toPicture"], view.ToPicture);
        device.Set(body["toLight"], view.ToLight);
        device.Set(body["toShadows"], toShadows);
        device.Set(body["shadows"], 0, shadows.Depth);
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        bodies.Draw(hurries: true);
    }

    public void PaintLines()
    {
        if (lines.IsEmpty)
            return;
        flat.Use();
        device.Use(Blend.None, Cull.None, DepthUse.TestAndWrite);
        lines.Draw();
    }

    public void PaintShadows()
    {
        if (shadows.IsEmpty)
            return;
        flat.Use();
        device.Use(Blend.None, Cull.None, DepthUse.None);
        shadows.Draw();
    }

    private void MakeRoom(int count)
    {
        x = new float[count];
        y = new float[count];
        z = new float[count];
        acrossX = new float[count];
        acrossY = new float[count];
        depth = new float[count];
        lit = new uint[count];
        shaded = new uint[count];
        seenIn = new int[count];
        places = new ushort[count];
        used = new ushort[count];
        across = new Vector128<float>[count];
    }

    /// <summary>
    /// Calculates where the corners are in the world and in the picture. Returns false when one of them lies behind the camera or very
    /// close to it.
    /// </summary>
    private bool Place(CornerRows rows, ReadOnlySpan<Vec4> parts, in View view)
    {
        Mat4 m = view.ToPicture;
        Vector<float> halfX = new(view.Pixels.X / 2);
        Vector<float> halfY = new(view.Pixels.Y / 2);
        Vector<float> nearest = new(float.MaxValue);
        float[] px = rows.Place[0];
        float[] py = rows.Place[1];
        float[] pz = rows.Place[2];
        foreach (CornerRows.Run run in rows.Runs)
        {
            (Vec4 a, Vec4 b, Vec4 c) = (parts[run.Part * 3], parts[run.Part * 3 + 1], parts[run.Part * 3 + 2]);
            // Each step calculates `Wide` corners. The last one may reach into the next part, whose corners are calculated again
            // afterwards.
            for (int i = run.First; i < run.End; i += Wide)
            {
                Vector<float> fromX = new(px, i);
                Vector<float> fromY = new(py, i);
                Vector<float> fromZ = new(pz, i);
                Vector<float> toX = fromX * a.X + fromY * a.Y + fromZ * a.Z + new Vector<float>(a.W);
                Vector<float> toY = fromX * b.X + fromY * b.Y + fromZ * b.Z + new Vector<float>(b.W);
                Vector<float> toZ = fromX * c.X + fromY * c.Y + fromZ * c.Z + new Vector<float>(c.W);
                toX.CopyTo(x, i);
                toY.CopyTo(y, i);
                toZ.CopyTo(z, i);
                Vector<float> far = toX * m.M14 + toY * m.M24 + toZ * m.M34 + new Vector<float>(m.M44);
                nearest = Vector.Min(nearest, far);
                Vector<float> share = Vector<float>.One / far;
                // position in the picture, whose edges are at −1 and 1
                Vector<float> right = (toX * m.M11 + toY * m.M21 + toZ * m.M31 + new Vector<float>(m.M41)) * share;
                Vector<float> up = (toX * m.M12 + toY * m.M22 + toZ * m.M32 + new Vector<float>(m.M42)) * share;
                ((right + Vector<float>.One) * halfX).CopyTo(acrossX, i);
                ((up + Vector<float>.One) * halfY).CopyTo(acrossY, i);
            }
        }
        for (int i = 0; i < Wide; i++)
            if (!(nearest[i] > 0.1f))
                return false;
        return true;
    }

    /// <summary>
    /// Enlarges the shell (see <see cref="MeshLevel"/>) by the width of the outline and calculates where its corners are in the picture,
    /// like outline.vert.
    /// </summary>
    private void Grow(CornerRows rows, ReadOnlySpan<Vec4> parts, in Scene scene)
    {
        // Each corner is first moved outwards by this distance, only to find out in which direction it moves in the picture.
        const float step = 0.05f;
        Mat4 m = scene.View.ToPicture;
        Vector<float> halfX = new(scene.View.Pixels.X / 2);
        Vector<float> halfY = new(scene.View.Pixels.Y / 2);
        Vector<float> one = Vector<float>.One;
        foreach (CornerRows.Run run in rows.Runs)
        {
            (Vec4 a, Vec4 b, Vec4 c) = (parts[run.Part * 3] * step, parts[run.Part * 3 + 1] * step, parts[run.Part * 3 + 2] * step);
            for (int i = run.First; i < run.ShellEnd; i += Wide)
            {
                Vector<float> outX = new(rows.Outwards[0], i);
                Vector<float> outY = new(rows.Outwards[1], i);
                Vector<float> outZ = new(rows.Outwards[2], i);
                Vector<float> atX = new(x, i);
                Vector<float> atY = new(y, i);
                Vector<float> atZ = new(z, i);
                Vector<float> toX = atX + outX * a.X + outY * a.Y + outZ * a.Z;
                Vector<float> toY = atY + outX * b.X + outY * b.Y + outZ * b.Z;
                Vector<float> toZ = atZ + outX * c.X + outY * c.Y + outZ * c.Z;
                Vector<float> At(Vector<float> x, Vector<float> y, Vector<float> z, Vec4 column) =>
                    x * column.X + y * column.Y + z * column.Z + new Vector<float>(column.W);
                Vec4 columnX = new(m.M11, m.M21, m.M31, m.M41);
                Vec4 columnY = new(m.M12, m.M22, m.M32, m.M42);
                Vec4 columnZ = new(m.M13, m.M23, m.M33, m.M43);
                Vec4 columnW = new(m.M14, m.M24, m.M34, m.M44);
                Vector<float> share = one / At(atX, atY, atZ, columnW);
                Vector<float> shareFurther = one / At(toX, toY, toZ, columnW);
                Vector<float> fromX = At(atX, atY, atZ, columnX) * share;
                Vector<float> fromY = At(atX, atY, atZ, columnY) * share;
                Vector<float> wayX = At(toX, toY, toZ, columnX) * shareFurther - fromX;
                Vector<float> wayY = At(toX, toY, toZ, columnY) * shareFurther - fromY;
                // length of that way in the picture; where it is very short, the outline is narrower
                Vector<float> far = Vector.Max(Vector.SquareRoot(wayX * wayX + wayY * wayY), new Vector<float>(0.000001f));
                Vector<float> reach = Vector.Min(one, far * 400) / far;
                ((fromX + wayX * reach * scene.LineWidth.X + one) * halfX).CopyTo(acrossX, i);
                ((fromY + wayY * reach * scene.LineWidth.Y + one) * halfY).CopyTo(acrossY, i);
                // slightly farther away, so that no lines appear in the creases between parts
                (At(atX, atY, atZ, columnZ) * share + new Vector<float>(0.0003f)).CopyTo(depth, i);
            }
        }
    }

    /// <summary>
    /// Projects the corners along the light onto the ground, like sheet.vert, and calculates their pixels in the picture of the shadows.
    /// </summary>
    private void Flatten(CornerRows rows, in Scene scene)
    {
        Vec3 perHeight = scene.View.ToLight / scene.View.ToLight.Y;
        // the ground that this picture shows: X and Y = its middle, Z and W = half its size
        Vec4 sheet = scene.View.Sheet;
        Vec2 scale = scene.ShadowPixels / 2 / new Vec2(sheet.Z, sheet.W);
        for (int i = 0; i < rows.Count; i += Wide)
        {
            Vector<float> height = Vector.Max(new Vector<float>(y, i), Vector<float>.Zero);
            Vector<float> right = new Vector<float>(x, i) - height * perHeight.X - new Vector<float>(sheet.X);
            Vector<float> up = new Vector<float>(z, i) - height * perHeight.Z - new Vector<float>(sheet.Y);
            (right * scale.X + new Vector<float>(scene.ShadowPixels.X / 2)).CopyTo(acrossX, i);
            (up * scale.Y + new Vector<float>(scene.ShadowPixels.Y / 2)).CopyTo(acrossY, i);
        }
    }

    /// <summary>
    /// Finds the triangles that face the camera and may cover the centre of a pixel, and the corners that they use. For outlines it finds
    /// those that face away, for shadows those that face the light.
    /// </summary>
    private void Choose(ushort[] triangles, int corners, float front, Vec2 pixels)
    {
        // local variables, because a loop would read fields again in each step
        float[] right = acrossX;
        float[] up = acrossY;
        // Each position is stored together with its negative value. So one Min finds the smallest and the largest coordinates of a
        // triangle.
        Vector128<float>[] across = this.across;
        for (int i = 0; i < corners; i++)
            across[i] = Vector128.Create(right[i], up[i], -right[i], -up[i]);
        if (this.chosen.Length < triangles.Length)
        {
            this.chosen = new ushort[triangles.Length];
            this.fronts = new int[triangles.Length / 3 + 1];
        }
        int[] fronts = this.fronts;
        Vector128<float> toMiddle = Vector128.Create(-0.5f, -0.5f, 0.5f, 0.5f) - Vector128.Create(Slack);
        Vector128<float> edges = Vector128.Create(0, 0, -pixels.X, -pixels.Y);
        // About half of the triangles face away. Adding 0 or 1 avoids a branch that the processor would often predict wrongly.
        int count = 0;
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            Vector128<float> a = across[triangles[i]];
            Vector128<float> b = across[triangles[i + 1]];
            Vector128<float> c = across[triangles[i + 2]];
            Vector128<float> toB = b - a;
            Vector128<float> toC = c - a;
            // the first column and row of pixels that the triangle can cover, then the last ones as negative numbers
            Vector128<float> least = Vector128.Max(Vector128.Ceiling(Vector128.Min(a, Vector128.Min(b, c)) + toMiddle), edges);
            // first − last pixel; more than 0 when there is none
            Vector128<float> missing = least + Vector128.Shuffle(least, Vector128.Create(2, 3, 0, 1));
            float turned = (toB[0] * toC[1] - toB[1] * toC[0]) * front;
            fronts[count] = i;
            count += (turned > 0 ? 1 : 0) & (missing[0] <= 0 ? 1 : 0) & (missing[1] <= 0 ? 1 : 0);
        }
        int now = ++turn;
        int last = 0;
        int needed = 0;
        int[] seenIn = this.seenIn;
        ushort[] places = this.places;
        ushort[] used = this.used;
        ushort[] chosen = this.chosen;
        for (int i = 0; i < count; i++)
        for (int k = fronts[i]; k < fronts[i] + 3; k++)
        {
            int corner = triangles[k];
            if (seenIn[corner] != now)
            {
                seenIn[corner] = now;
                places[corner] = (ushort)needed;
                used[needed] = (ushort)corner;
                needed++;
            }
            chosen[last++] = places[corner];
        }
        (chosenCount, usedCount) = (last, needed);
    }

    /// <summary>Calculates the colours of the corners in the sun and in a shadow, like light.glsl and dressed.glsl.</summary>
    private void Light(CornerRows rows, ReadOnlySpan<Vec4> parts, in Look look, in View view)
    {
        Vector<float> one = Vector<float>.One;
        Vector<float> none = Vector<float>.Zero;
        // the figure is small, so the direction to the camera is nearly the same for all its corners
        Vec3 toLight = view.ToLight;
        Vec3 toEye = Vec3.Normalize(view.Eye - new Vec3(parts[0].W, parts[1].W, parts[2].W));
        Vec3 halfway = Vec3.Normalize(toLight + toEye);
        float flash = look.Flash;
        float[][] paints = rows.Paint[look.Side];
        foreach (CornerRows.Run run in rows.Runs)
        {
            (Vec4 a, Vec4 b, Vec4 c) = (parts[run.Part * 3], parts[run.Part * 3 + 1], parts[run.Part * 3 + 2]);
            for (int i = run.First; i < run.End; i += Wide)
            {
                Vector<float> nx = new(rows.Normal[0], i);
                Vector<float> ny = new(rows.Normal[1], i);
                Vector<float> nz = new(rows.Normal[2], i);
                (nx, ny, nz) = (nx * a.X + ny * a.Y + nz * a.Z, nx * b.X + ny * b.Y + nz * b.Z, nx * c.X + ny * c.Y + nz * c.Z);
                Vector<float> length = one / Vector.SquareRoot(Vector.Max(nx * nx + ny * ny + nz * nz, new Vector<float>(1e-12f)));
                (nx, ny, nz) = (nx * length, ny * length, nz * length);
                Vector<float> open = new(rows.Openness, i);
                Vector<float> glow = new(rows.Glow, i);
                Vector<float> direct =
                    Limit((nx * toLight.X + ny * toLight.Y + nz * toLight.Z) * 0.86f + new Vector<float>(0.14f))
                    * (one - (one - open) * 0.45f);
                Vector<float> up = ny * 0.5f + new Vector<float>(0.5f);
                Vector<float> sky = open * open * 0.65f + open * 0.35f;
                Vector<float> aside = one - Vector.Max(nx * toEye.X + ny * toEye.Y + nz * toEye.Z, none);
                Vector<float> rim = aside * aside * aside * (new Vector<float>(0.35f) + Vector.Max(ny, none) * 0.65f) * open * 0.34f;
                Vector<float> gloss = none;
                if (rows.Shines)
                {
                    Vector<float> shine = new(rows.Shine, i);
                    Vector<float> mirrored = Vector.Max(nx * halfway.X + ny * halfway.Y + nz * halfway.Z, new Vector<float>(0.0001f));
                    gloss = Power(mirrored, new Vector<float>(10) + shine * 80) * shine * open * 0.75f;
                }
                Vector<float> red = new(paints[0], i);
                Vector<float> green = new(paints[1], i);
                Vector<float> blue = new(paints[2], i);
                Vector<float> deep = one - open;
                Vector<float> redAround =
                    red * ((new Vector<float>(0.25f) + up * 0.13f) * sky + red * deep * 0.27f)
                    + (red * 0.55f + new Vector<float>(0.36f)) * rim;
                Vector<float> greenAround =
                    green * ((new Vector<float>(0.20f) + up * 0.22f) * sky + green * deep * 0.12f)
                    + (green * 0.55f + new Vector<float>(0.387f)) * rim;
                Vector<float> blueAround =
                    blue * ((new Vector<float>(0.19f) + up * 0.32f) * sky + blue * deep * 0.07f)
                    + (blue * 0.55f + new Vector<float>(0.45f)) * rim;
                Vector<float> redSun = red * direct * 1.22f + gloss;
                Vector<float> greenSun = green * direct * 1.10f + gloss * 0.95f;
                Vector<float> blueSun = blue * direct * 0.90f + gloss * 0.86f;
                Vector<float> redGlow = red * 1.22f + new Vector<float>(0.05f);
                Vector<float> greenGlow = green * 1.22f + new Vector<float>(0.02f);
                Vector<float> blueGlow = blue * 1.22f;
                // the colours of the side stay visible on a grey figure
                Vector<float> grey = (one - new Vector<float>(rows.Worn, i)) * look.Grey;
                Vector<uint> bright = Pack(
                    OnScreen(redAround + redSun, redGlow, glow, flash),
                    OnScreen(greenAround + greenSun, greenGlow, glow, flash),
                    OnScreen(blueAround + blueSun, blueGlow, glow, flash),
                    grey,
                    look.Tint
                );
                bright.CopyTo(lit, i);
                if (look.IsShaded)
                    bright = Pack(
                        OnScreen(redAround + redSun * Shade, redGlow, glow, flash),
                        OnScreen(greenAround + greenSun * Shade, greenGlow, glow, flash),
                        OnScreen(blueAround + blueSun * Shade, blueGlow, glow, flash),
                        grey,
                        look.Tint
                    );
                bright.CopyTo(shaded, i);
            }
        }
    }

    /// <summary>
    /// Approximates <paramref name="share"/> to the power of <paramref name="power"/>, for shares from 0 to 1 and high powers.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> Power(Vector<float> share, Vector<float> power)
    {
        Vector<float> one = Vector<float>.One;
        // the natural logarithm of the share: the first two terms of its series
        Vector<float> near = (share - one) / (share + one);
        Vector<float> logarithm = near * (near * near * 0.6667f + new Vector<float>(2));
        // e^x is about (1 + x / 256)^256, and squaring eight times gives the power of 256
        Vector<float> root = Vector.Max(one + logarithm * power * (1 / 256f), Vector<float>.Zero);
        for (int i = 0; i < 8; i++)
            root *= root;
        return root;
    }

    /// <summary>
    /// Mixes a colour with its glow and with the white of a flash, and converts it for the screen like toScreen in light.glsl.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> OnScreen(Vector<float> colour, Vector<float> glowing, Vector<float> glow, float flash)
    {
        colour += (glowing - colour) * glow;
        colour = (colour + (Vector<float>.One - colour) * flash) * 1.02f;
        return Vector.SquareRoot(
            Limit(colour / (Vector<float>.One + Vector.Max(colour - new Vector<float>(0.78f), Vector<float>.Zero) * 0.55f))
        );
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<uint> Pack(Vector<float> red, Vector<float> green, Vector<float> blue, Vector<float> grey, Color tint)
    {
        Vector<float> bright = red * 0.3f + green * 0.59f + blue * 0.11f;
        return Byte((red + (bright - red) * grey) * tint.R)
            | Byte((green + (bright - green) * grey) * tint.G) << 8
            | Byte((blue + (bright - blue) * grey) * tint.B) << 16
            | new Vector<uint>(0xff000000);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> Limit(Vector<float> share) => Vector.Min(Vector.Max(share, Vector<float>.Zero), Vector<float>.One);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<uint> Byte(Vector<float> share) =>
        Vector.AsVectorUInt32(Vector.ConvertToInt32Native(Limit(share) * 255 + new Vector<float>(0.5f)));

    public void Dispose()
    {
        bodies.Dispose();
        lines.Dispose();
        shadows.Dispose();
    }

    /// <summary>Collects the triangles of several figures and draws them together.</summary>
    private sealed class Heap(IGraphicsDevice device) : IDisposable
    {
        private readonly List<(int Mesh, int Count)> loads = [];
        private readonly PaintedCorner[] corners = new PaintedCorner[Room];
        private readonly ushort[] triangles = new ushort[Room * 3];
        private int cornerCount;
        private int first;
        private int count;
        private int figures;
        private int used;

        public bool IsEmpty => used == 0 && count == 0;

        public void Clear() => cornerCount = count = figures = used = 0;

        /// <summary>Reserves space for the corners of one more figure.</summary>
        public Span<PaintedCorner> Take(int more)
        {
            if (figures == Squad || cornerCount + more > Room)
                Load();
            figures++;
            first = cornerCount;
            cornerCount += more;
            return corners.AsSpan(first, more);
        }

        /// <summary>Adds the triangles of that figure.</summary>
        public void Take(ReadOnlySpan<ushort> more)
        {
            foreach (ushort corner in more)
                triangles[count++] = (ushort)(first + corner);
        }

        /// <param name="hurries">True: the driver already draws each buffer while the next one is submitted.</param>
        public void Draw(bool hurries = false)
        {
            Load();
            for (int i = 0; i < used; i++)
            {
                device.Draw(loads[i].Mesh, 0, loads[i].Count);
                if (hurries)
                    device.Hurry();
            }
        }

        private void Load()
        {
            if (count > 0)
            {
                if (used == loads.Count)
                    loads.Add((device.MakeMesh(CornerLayout.Painted, default, triangles, Room * Marshal.SizeOf<PaintedCorner>()), 0));
                loads[used] = loads[used] with { Count = count };
                device.WriteMesh(loads[used].Mesh, MemoryMarshal.AsBytes(corners.AsSpan(0, cornerCount)), triangles.AsSpan(0, count));
                used++;
            }
            cornerCount = count = figures = 0;
        }

        public void Dispose()
        {
            foreach ((int mesh, _) in loads)
                device.FreeMesh(mesh);
        }
    }
}
