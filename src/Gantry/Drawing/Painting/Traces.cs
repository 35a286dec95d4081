using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Knows on which tiles of a camera's picture something is drawn over the scenery. Moving shadows are looked for only on tiles that one can reach,
/// and where nothing is drawn the finished scenery can be shown as it is kept.
/// </summary>
internal sealed class Traces(IGraphicsDevice device) : IDisposable
{
    private const int Columns = 80;
    private const int Rows = 45;

    /// <summary>Shadows fade out between the ground and this height.</summary>
    private const float HighestShadow = 1.1f;

    [Flags]
    private enum Trace : byte
    {
        None = 0,
        Figure = 1,
        Shadow = 2,
        Effect = 4,
        Any = 7,
        Former = 8,
    }

    private readonly Trace[] tiles = new Trace[Columns * Rows];
    private readonly TileMesh groups = new(device, Columns, Rows);
    private TileMesh.Group shadowed;
    private TileMesh.Group stale;
    private TileMesh.Group edged;
    private TileMesh.Group smooth;
    private TileMesh.Group untouched;

    /// <summary>Whether any scenery may lie in moving shadows.</summary>
    public bool HasShadows => shadowed.Count > 0;

    /// <summary>Begins a frame.</summary>
    /// <param name="isNew">Nothing in the picture is still of use.</param>
    public void Clear(bool isNew)
    {
        for (int i = 0; i < tiles.Length; i++)
            tiles[i] = isNew || (tiles[i] & Trace.Any) != 0 ? Trace.Former : Trace.None;
    }

    /// <summary>Something is drawn here in this frame.</summary>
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

    /// <param name="line">How far outlines reach over bodies, in shares of half the picture.</param>
    /// <param name="ground">Takes their shadows; null = there are none.</param>
    public void Add(List<MeshView> figures, in View view, Vec2 line, SceneryPicture? ground)
    {
        foreach (MeshView figure in figures)
        {
            ReadOnlySpan<Vec4> places = figure.Rows();
            Extent[] parts = figure.Mesh!.Extents;
            // part by part, since the box round a whole figure is mostly empty
            for (int i = 0; i < parts.Length && i * 3 < places.Length; i++)
            {
                ReadOnlySpan<Vec4> place = places.Slice(i * 3, 3);
                // a hidden part has shrunk to nothing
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
        // its soft edge takes samples from beside it
        Vec3 soft = new(view.Sheet.Z * 0.0074f, 0, view.Sheet.W * 0.0038f);
        flattened = new Extent(
            (flattened.Min - soft) with
            {
                Y = ground.LowestBelow(flattened),
            },
            (flattened.Max + soft) with
            {
                Y = HighestShadow,
            }
        );
        for (int i = 0; i < 8; i++)
        {
            Vec3 corner = flattened.Corner(i);
            shadow.Add(corner + perHeight * corner.Y - new Vec3(0, corner.Y, 0), view);
        }
        Mark(shadow, default, Trace.Shadow);
    }

    /// <summary>All that this frame will show is known.</summary>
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

    /// <summary>Where the last frame left something and no shadow falls now.</summary>
    public void DrawStale() => groups.Draw(stale);

    /// <summary>Where figures stand over the scenery.</summary>
    public void DrawEdged() => groups.Draw(edged);

    /// <summary>Where there are only shadows and effects.</summary>
    public void DrawSmooth() => groups.Draw(smooth);

    /// <summary>Where there is anything.</summary>
    public void DrawTouched()
    {
        DrawEdged();
        DrawSmooth();
    }

    /// <summary>Where there is only scenery.</summary>
    public void DrawUntouched() => groups.Draw(untouched);

    public void Dispose() => groups.Dispose();

    private void Mark(in Frame frame, Vec2 border, Trace trace)
    {
        // a pixel more, since edges may be rounded to either side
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

    /// <summary>A part of the picture, which reaches from −1 to 1 in both directions.</summary>
    private record struct Frame(Vec2 Min, Vec2 Max)
    {
        public static readonly Frame None = new(new Vec2(float.PositiveInfinity), new Vec2(float.NegativeInfinity));

        public void Add(Vec3 point, in View view)
        {
            Vec4 seen = Vec4.Transform(new Vec4(point, 1), view.ToPicture);
            // what reaches behind the eye may be seen anywhere
            if (seen.W <= 0.001f)
                (Min, Max) = (new Vec2(-2), new Vec2(2));
            else
                (Min, Max) = (Vec2.Min(Min, new Vec2(seen.X, seen.Y) / seen.W), Vec2.Max(Max, new Vec2(seen.X, seen.Y) / seen.W));
        }
    }
}
