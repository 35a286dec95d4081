using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Knows on which tiles of a camera's picture something is drawn over the scenery. Shadows of figures are calculated only on tiles that
/// they can reach. Where nothing is drawn, the finished scenery can be copied as it is.
/// </summary>
internal sealed class Traces(IGraphicsDevice device) : IDisposable
{
    private const int Columns = 80;
    private const int Rows = 45;

    /// <summary>
    /// Shadows of figures fall only on scenery below this height, in world units. They fade out towards it, see dim.frag.
    /// </summary>
    private const float HighestShadow = 1.1f;

    [Flags]
    private enum Trace : byte
    {
        None = 0,
        Figure = 1,
        Shadow = 2,
        Effect = 4,
        Any = 7,

        /// <summary>
        /// The tile needs the scenery again, because the last frame has drawn something there or the scenery itself has changed.
        /// </summary>
        Former = 8,
    }

    private readonly Trace[] tiles = new Trace[Columns * Rows];
    private readonly TileMesh groups = new(device, Columns, Rows);
    private TileMesh.Group shadowed;
    private TileMesh.Group stale;
    private TileMesh.Group edged;
    private TileMesh.Group smooth;
    private TileMesh.Group untouched;

    /// <summary>Whether shadows of figures can fall on any part of the scenery.</summary>
    public bool HasShadows => shadowed.Count > 0;

    /// <summary>Begins a frame.</summary>
    /// <param name="isNew">The whole picture has to be drawn again.</param>
    public void Clear(bool isNew)
    {
        for (int i = 0; i < tiles.Length; i++)
            tiles[i] = isNew || (tiles[i] & Trace.Any) != 0 ? Trace.Former : Trace.None;
    }

    /// <summary>Marks the tiles on which these effects, pictures or lines are drawn.</summary>
    public void Add(ReadOnlySpan<QuadCorner> quads, in View view)
    {
        for (int i = 0; i + 3 < quads.Length; i += 4)
        {
            Frame frame = Frame.None;
            for (int corner = i; corner < i + 4; corner++)
                frame.Add(quads[corner].Position, view);
            Mark(frame, default, Trace.Effect);
        }
    }

    /// <param name="line">How far outlines reach beyond the bodies, as a share of half the picture.</param>
    /// <param name="ground">The scenery on which shadows fall; null = there are no shadows.</param>
    public void Add(List<MeshView> figures, in View view, Vec2 line, SceneryPicture? ground)
    {
        foreach (MeshView figure in figures)
        {
            ReadOnlySpan<Vec4> places = figure.Rows();
            Extent[] parts = figure.Mesh!.Extents;
            // part by part, because the box around a whole figure is mostly empty
            for (int i = 0; i < parts.Length && i * 3 < places.Length; i++)
            {
                ReadOnlySpan<Vec4> place = places.Slice(i * 3, 3);
                // a hidden part has a matrix of zeros
                if (!parts[i].IsEmpty && place[0] != default)
                    Add(parts[i], place, view, line, figure.CastsShadow ? ground : null);
            }
        }
    }

    private void Add(in Extent part, ReadOnlySpan<Vec4> place, in View view, Vec2 line, SceneryPicture? ground)
    {
        Frame body = Frame.None;
        Frame shadow = Frame.None;
        Extent flattened = Extent.None;
        Vec3 perHeight = view.ToLight / view.ToLight.Y;
        for (int i = 0; i < 8; i++)
        {
            Vec3 at = Extent.Place(part.Corner(i), place);
            body.Add(at, view);
            flattened.Add(at - perHeight * MathF.Max(at.Y, 0));
        }
        Mark(body, line, Trace.Figure);
        if (ground == null)
            return;
        // Shadows have soft edges (see dim.frag), so they reach a little farther. How far depends on the size of the ground that gets
        // shadows (`Sheet`).
        Vec3 soft = new(view.Sheet.Z * 0.0074f, 0, view.Sheet.W * 0.0038f);
        float lowest = ground.LowestBelow(flattened);
        flattened.Min -= soft;
        flattened.Max += soft;
        flattened.Min.Y = lowest;
        flattened.Max.Y = HighestShadow;
        // The box `flattened` now covers the shadow as it falls on ground at height 0, and contains all heights at which it can fall. On
        // higher ground the shadow lies nearer to the light. So shift each corner towards the light, in proportion to its height.
        for (int i = 0; i < 8; i++)
        {
            Vec3 corner = flattened.Corner(i);
            shadow.Add(corner + perHeight * corner.Y - new Vec3(0, corner.Y, 0), view);
        }
        Mark(shadow, default, Trace.Shadow);
    }

    /// <summary>Groups the tiles by what is drawn on them. Call it after everything in this frame has been added.</summary>
    public void Settle()
    {
        groups.Clear();
        shadowed = groups.Add(tiles, static tile => (tile & Trace.Shadow) != 0);
        stale = groups.Add(tiles, static tile => (tile & (Trace.Former | Trace.Shadow)) == Trace.Former);
        edged = groups.Add(tiles, static tile => (tile & Trace.Figure) != 0);
        smooth = groups.Add(tiles, static tile => (tile & Trace.Any) != 0 && (tile & Trace.Figure) == 0);
        untouched = groups.Add(tiles, static tile => (tile & Trace.Any) == 0);
        groups.Write();
    }

    public void DrawShadowed() => groups.Draw(shadowed);

    /// <summary>Covers the tiles on which no shadow falls and that need the scenery again, see <see cref="Trace.Former"/>.</summary>
    public void DrawStale() => groups.Draw(stale);

    /// <summary>Covers the tiles with figures.</summary>
    public void DrawEdged() => groups.Draw(edged);

    /// <summary>Covers the tiles that have shadows or effects, but no figures.</summary>
    public void DrawSmooth() => groups.Draw(smooth);

    /// <summary>Covers the tiles with figures, shadows or effects.</summary>
    public void DrawTouched()
    {
        DrawEdged();
        DrawSmooth();
    }

    /// <summary>Covers the tiles that show only the scenery.</summary>
    public void DrawUntouched() => groups.Draw(untouched);

    public void Dispose() => groups.Dispose();

    private void Mark(in Frame frame, Vec2 border, Trace trace)
    {
        // a little larger, because edges may be rounded to either side
        Vec2 size = new(Columns, Rows);
        Vec2 pixel = new(0.004f);
        Vec2 from = ((frame.Min - border - pixel) / 2 + new Vec2(0.5f)) * size;
        Vec2 to = ((frame.Max + border + pixel) / 2 + new Vec2(0.5f)) * size;
        int left = (int)Math.Clamp(from.X, 0, Columns);
        int right = (int)Math.Clamp(to.X + 1, 0, Columns);
        int top = (int)Math.Clamp(to.Y + 1, 0, Rows);
        for (int row = (int)Math.Clamp(from.Y, 0, Rows); row < top; row++)
        for (int column = left; column < right; column++)
            tiles[row * Columns + column] |= trace;
    }

    /// <summary>A rectangle in the picture of a camera. The edges of that picture are at −1 and 1.</summary>
    private record struct Frame(Vec2 Min, Vec2 Max)
    {
        public static readonly Frame None = new(new Vec2(float.PositiveInfinity), new Vec2(float.NegativeInfinity));

        public void Add(Vec3 point, in View view)
        {
            Vec4 seen = Vec4.Transform(new Vec4(point, 1), view.ToPicture);
            // a point behind the camera has no place in the picture, so the rectangle then covers the whole picture
            if (seen.W <= 0.001f)
                (Min, Max) = (new Vec2(-2), new Vec2(2));
            else
                (Min, Max) = (Vec2.Min(Min, new Vec2(seen.X, seen.Y) / seen.W), Vec2.Max(Max, new Vec2(seen.X, seen.Y) / seen.W));
        }
    }
}
