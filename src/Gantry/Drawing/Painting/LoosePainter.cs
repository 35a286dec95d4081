using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws what has no body: effects, lines and pictures.</summary>
internal sealed class LoosePainter(QuadPainter quads)
{
    private readonly QuadSheet flat = new();
    private readonly QuadSheet upright = new();
    private readonly QuadSheet pictures = new();
    private readonly QuadSheet lines = new();
    private Texture? sprites;
    private int flatQuads;
    private QuadPainter.Loaded effects;

    /// <summary>
    /// Calculates the quads of all effects, pictures and lines of this frame, and marks in <paramref name="traces"/> where they will be
    /// drawn.
    /// </summary>
    public void Gather(Seen seen, SceneCamera camera, in View view, Traces traces)
    {
        EffectBits.Eye eye = EyeOf(camera);
        if (quads.Device.IsSoftware)
        {
            Mat4 m = view.ToPicture;
            eye = eye with { Far = new Vec4(m.M14, m.M24, m.M34, m.M44), Scale = camera.Projection.M22 * view.Pixels.Y / 2 };
        }
        Gather(seen.Effects, eye);
        pictures.Clear();
        SortFarFirst(seen.Pictures, view.Eye);
        foreach (MeshView picture in seen.Pictures)
            AddPicture(picture, pictures);
        lines.Clear();
        foreach (LineStrip strip in seen.Lines)
            strip.AddTo(lines, view.Eye);
        foreach (QuadSheet sheet in (ReadOnlySpan<QuadSheet>)[flat, pictures, lines])
            traces.Add(sheet.Corners.AsSpan(0, sheet.CornerCount), view);
    }

    public void PaintGround(in View view) => PaintEffects(view, 0, flatQuads);

    public void PaintAir(Seen seen, in View view)
    {
        if (seen.Pictures.Count + seen.Lines.Count > 0)
            quads.Begin(view.ToPicture, DepthUse.Test);
        PaintPictures(seen.Pictures);
        PaintLines(seen.Lines);
        PaintEffects(view, flatQuads, flat.CornerCount / 4 - flatQuads);
    }

    private void PaintEffects(in View view, int first, int count)
    {
        if (count == 0)
            return;
        quads.Begin(view.ToPicture, DepthUse.Test);
        quads.Paint(sprites, copy: quads.Device.IsSoftware ? 0 : null);
        quads.Draw(effects, first, count);
    }

    /// <summary>Draws a single effect, picture or line. Used for the interface, which sorts these by render queue.</summary>
    public void Paint(Drawable one, SceneCamera camera)
    {
        ReadOnlySpan<QuadCorner> shape = Shape(one, camera);
        if (shape.IsEmpty)
            return;
        QuadPainter.Loaded loaded = quads.Load(shape);
        Material? material = one.Used.Count > 0 ? one.Used[0] : null;
        if (one is Particles)
            quads.Paint(Sprites(), clipRange: material?.ClipRange ?? default, clipSharpness: material?.ClipArgs);
        else
            quads.Paint(material);
        quads.Draw(loaded, 0, shape.Length / 4);
    }

    /// <summary>The quads of a single effect, picture or line. They are valid until the next call.</summary>
    public ReadOnlySpan<QuadCorner> Shape(Drawable one, SceneCamera camera)
    {
        flat.Clear();
        switch (one)
        {
            case Particles particles:
                EffectBits.Add(particles.Now(), EyeOf(camera), flat, flat);
                break;
            case MeshView picture:
                AddPicture(picture, flat);
                break;
            // An interface camera looks in the same direction at every point, like a camera that is very far away.
            case LineStrip line:
                line.AddTo(flat, camera.Transform.Position - camera.Transform.Forward * 1e6f);
                break;
        }
        return flat.Corners.AsSpan(0, flat.CornerCount);
    }

    private void Gather(List<Particles> particles, in EffectBits.Eye eye)
    {
        flat.Clear();
        upright.Clear();
        flatQuads = 0;
        if (particles.Count == 0)
            return;
        foreach (Particles one in particles)
            EffectBits.Add(one.Now(), eye, flat, upright);
        flatQuads = flat.CornerCount / 4;
        upright.Corners.AsSpan(0, upright.CornerCount).CopyTo(flat.Take(upright.CornerCount));
        effects = quads.Load(flat.Corners.AsSpan(0, flat.CornerCount));
        Sprites();
    }

    private Texture? Sprites()
    {
        if (sprites == null && Assets.LoadOrStandIn<Texture>("effects/sprites") is { } loaded)
        {
            sprites = loaded;
            sprites.Shrinks = false; // without a graphics chip, smaller copies of the sprites replace mipmaps, see `Effect.SmallerSheets`
        }
        return sprites;
    }

    private static EffectBits.Eye EyeOf(SceneCamera camera) => new(camera.Transform.Right, camera.Transform.Up, camera.Transform.Forward);

    private void PaintPictures(List<MeshView> views)
    {
        if (views.Count == 0)
            return;
        QuadPainter.Loaded loaded = quads.Load(pictures.Corners.AsSpan(0, pictures.CornerCount));
        DrawRuns(views, loaded);
    }

    private static void AddPicture(MeshView view, QuadSheet to)
    {
        Vec2 half = view.Mesh!.QuadSize / 2;
        Vec2[] spots = view.Mesh.QuadSpots;
        Vec2 Spot(int i) => new(spots[i].X, 1 - spots[i].Y); // rows of textures are stored from the top
        ref readonly Mat4 place = ref view.Transform.Matrix;
        Span<QuadCorner> corners = to.Take(4);
        // The corners go around the quad. `QuadSpots` has another order: bottom left, top right, bottom right, top left.
        corners[0] = new QuadCorner(Vec3.Transform(new Vec3(-half.X, -half.Y, 0), place), Spot(0), uint.MaxValue);
        corners[1] = new QuadCorner(Vec3.Transform(new Vec3(-half.X, half.Y, 0), place), Spot(3), uint.MaxValue);
        corners[2] = new QuadCorner(Vec3.Transform(new Vec3(half.X, half.Y, 0), place), Spot(1), uint.MaxValue);
        corners[3] = new QuadCorner(Vec3.Transform(new Vec3(half.X, -half.Y, 0), place), Spot(2), uint.MaxValue);
    }

    /// <summary>
    /// Sorts the pictures by <see cref="Drawable.SortingOrder"/>, and those with the same one by their distance, the farthest first. They
    /// may be translucent, so what lies behind them must be drawn before.
    /// </summary>
    private static void SortFarFirst(List<MeshView> views, Vec3 eye)
    {
        for (int i = 1; i < views.Count; i++)
        {
            MeshView view = views[i];
            int to = i;
            for (; to > 0 && IsBehind(view, views[to - 1], eye); to--)
                views[to] = views[to - 1];
            views[to] = view;
        }
    }

    private static bool IsBehind(MeshView a, MeshView b, Vec3 eye) =>
        a.SortingOrder != b.SortingOrder
            ? a.SortingOrder < b.SortingOrder
            : Vec3.DistanceSquared(a.Transform.Position, eye) > Vec3.DistanceSquared(b.Transform.Position, eye);

    private void PaintLines(List<LineStrip> strips)
    {
        if (strips.Count == 0)
            return;
        QuadPainter.Loaded loaded = quads.Load(lines.Corners.AsSpan(0, lines.CornerCount));
        int first = 0;
        foreach (LineStrip strip in strips)
        {
            quads.Paint(strip.Used.Count > 0 ? strip.Used[0] : null);
            quads.Draw(loaded, first, strip.Count - 1);
            first += strip.Count - 1;
        }
    }

    /// <summary>Draws neighbouring pictures with the same material in one call.</summary>
    private void DrawRuns(List<MeshView> views, QuadPainter.Loaded loaded)
    {
        for (int from = 0; from < views.Count; )
        {
            Material? material = MaterialOf(views[from]);
            int to = from + 1;
            while (to < views.Count && MaterialOf(views[to]) == material)
                to++;
            quads.Paint(material);
            quads.Draw(loaded, from, to - from);
            from = to;
        }
    }

    private static Material? MaterialOf(MeshView view) => view.Used.Count > 0 ? view.Used[0] : null;
}
