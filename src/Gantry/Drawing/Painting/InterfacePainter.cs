using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Draws the quads of the interface toolkit, and between them the effects, pictures and lines that stand in panels. All are sorted by
/// render queue.
/// </summary>
internal sealed class InterfacePainter(QuadPainter quads, LoosePainter loose) : IDisposable
{
    /// <summary>
    /// Quads whose indexes differ by up to this number are drawn in one call, even if those between them need not be drawn. That is faster
    /// than a second draw call.
    /// </summary>
    private const int Gap = 6;

    /// <summary>
    /// The window reaches from −1 to 1. The centres of its outermost pixels lie within this value, so a quad that reaches this far covers
    /// all pixels.
    /// </summary>
    private const float Edge = 0.9999f;

    private readonly List<Drawable> between = [];
    private readonly Dictionary<SceneCamera, StillTiles> still = [];

    /// <summary>
    /// Finds a blurred picture behind a window (see <see cref="Behind"/>) that covers the whole screen and has faded in completely. It
    /// hides everything that is drawn before it.
    /// </summary>
    /// <returns>Index of its run in <see cref="QuadSheet.Runs"/>; −1 = there is none.</returns>
    public static int FindCover(SceneCamera camera)
    {
        if (camera.Quads is not { } sheet || camera.Target.IsAlive())
            return -1;
        Mat4 toPicture = camera.View * camera.Projection;
        for (int i = sheet.Runs.Count - 1; i >= 0; i--)
        {
            QuadRun run = sheet.Runs[i];
            if (Behind.Shows(run.Texture) && HidesAll(sheet.Corners.AsSpan(run.FirstQuad * 4, 4), toPicture))
                return i;
        }
        return -1;
    }

    private static bool HidesAll(ReadOnlySpan<QuadCorner> corners, in Mat4 toPicture) =>
        corners[0].Color >> 24 == byte.MaxValue
        && Vec3.Transform(corners[0].Position, toPicture) is { X: < -Edge, Y: < -Edge }
        && Vec3.Transform(corners[2].Position, toPicture) is { X: > Edge, Y: > Edge };

    /// <param name="to">The window or a texture. Textures are drawn upside down, because their rows are stored from the top.</param>
    /// <param name="ground">Colour with which the target is cleared first; null = it isn't cleared.</param>
    /// <param name="from">Index of the first <see cref="QuadRun"/> that is drawn.</param>
    /// <param name="until">Drawing stops before the first run that shows this texture; null = everything is drawn.</param>
    /// <returns>Whether drawing stopped at <paramref name="until"/>.</returns>
    public bool Paint(SceneCamera camera, Seen seen, in TargetHandle to, Color? ground = null, int from = 0, Texture? until = null)
    {
        Mat4 toPicture = camera.View * camera.Projection;
        ShownSizes sizes = new(toPicture, new Vec2(to.Width, to.Height), quads.Device);
        if (to.Id != 0)
            toPicture *= Mat4.CreateScale(1, -1, 1);
        between.Clear();
        foreach (Particles one in seen.Effects)
            Sort(one);
        foreach (MeshView one in seen.Pictures)
            Sort(one);
        foreach (LineStrip one in seen.Lines)
            Sort(one);
        int next = 0;
        if (camera.Quads is { CornerCount: > 0 } sheet)
        {
            if (from > 0)
            {
                sheet.Runs.RemoveRange(0, from);
                int first = sheet.Runs[0].RenderQueue;
                between.RemoveAll(one => QueueOf(one) < first);
            }
            QuadPainter.Loaded loaded = quads.Load(sheet.Corners.AsSpan(0, sheet.CornerCount));
            // Without a graphics chip, only those tiles of the window are drawn that have changed lately. The others are copied from a kept
            // picture. `Floor` is the number of runs that are drawn completely below this picture, because most of their quads have just
            // changed.
            StillTiles? tiles = quads.Device.IsSoftware && to.Id == 0 ? Look(camera, sheet, toPicture) : null;
            // Add tiles that no longer change to the kept picture.
            if (tiles?.BeginKeeping(to) == true)
            {
                quads.Begin(toPicture, DepthUse.Test);
                for (int i = tiles.Floor; i < sheet.Runs.Count; i++)
                    Paint(sheet, sheet.Runs[i], loaded, sizes, tiles, StillTiles.Mark.Wanted);
                tiles.EndKeeping(to);
            }
            int floor = tiles?.Floor ?? sheet.Runs.Count;
            bool isGround = floor == 0 && ground is { R: 0, G: 0, B: 0 };
            if (!isGround && ground is { } color)
                quads.Device.Clear(color);
            quads.Begin(toPicture, DepthUse.None);
            for (int i = 0; i < sheet.Runs.Count; i++)
            {
                if (i == floor)
                {
                    tiles!.Show(isGround);
                    quads.Begin(toPicture, DepthUse.Test);
                }
                QuadRun run = sheet.Runs[i];
                if (until != null && run.Texture == until)
                    return true;
                for (; next < between.Count && QueueOf(between[next]) < run.RenderQueue; next++)
                    loose.Paint(between[next], camera);
                Paint(sheet, run, loaded, sizes, i < floor ? null : tiles, StillTiles.Mark.Restless);
            }
        }
        else
        {
            if (ground is { } color)
                quads.Device.Clear(color);
            quads.Begin(toPicture, DepthUse.None);
        }
        for (; next < between.Count; next++)
            loose.Paint(between[next], camera);
        return false;
    }

    /// <param name="tiles">
    /// The tiles into which the window is divided. Some are copied from a kept picture, see <see cref="StillTiles"/>. Only quads that touch
    /// a tile with the given <paramref name="mark"/> have to be drawn; null = all quads are drawn.
    /// </param>
    private void Paint(
        QuadSheet sheet,
        QuadRun run,
        QuadPainter.Loaded loaded,
        in ShownSizes sizes,
        StillTiles? tiles,
        StillTiles.Mark mark
    )
    {
        for (int from = run.FirstQuad, end = from + run.Count, count; from < end; from += count)
        {
            count = sizes.CountAlike(sheet.Corners.AsSpan(from * 4, (end - from) * 4), run.Texture, out float? copy);
            int last = from + count - 1;
            int first = NextTouching(from, last, tiles, mark);
            if (first > last)
                continue;
            quads.Paint(
                run.Texture,
                run.AlphaTexture,
                run.Material.Color,
                run.ClipRange,
                run.ClipArgs,
                run.Material.Shader?.IsGrey == true,
                copy: copy
            );
            while (first <= last)
            {
                int until = first;
                int next = NextTouching(first + 1, last, tiles, mark);
                for (; next <= last && next - until <= Gap; next = NextTouching(next + 1, last, tiles, mark))
                    until = next;
                quads.Draw(loaded, first, until - first + 1);
                first = next;
            }
        }
    }

    /// <summary>
    /// The index of the first quad from <paramref name="from"/> on that has to be drawn. More than <paramref name="last"/> when there is
    /// none.
    /// </summary>
    private static int NextTouching(int from, int last, StillTiles? tiles, StillTiles.Mark mark)
    {
        while (tiles != null && from <= last && !tiles.Touches(from, mark))
            from++;
        return from;
    }

    private StillTiles Look(SceneCamera camera, QuadSheet sheet, in Mat4 toPicture)
    {
        if (!still.TryGetValue(camera, out StillTiles? tiles))
        {
            foreach ((SceneCamera gone, StillTiles left) in still)
                if (!gone.IsAlive() && still.Remove(gone))
                    left.Dispose();
            still[camera] = tiles = new StillTiles(quads.Device);
        }
        tiles.Look(sheet, toPicture);
        foreach (Drawable one in between)
            tiles.Disturb(loose.Shape(one, camera), toPicture);
        return tiles;
    }

    private void Sort(Drawable one)
    {
        int at = between.Count;
        while (at > 0 && QueueOf(between[at - 1]) > QueueOf(one))
            at--;
        between.Insert(at, one);
    }

    private static int QueueOf(Drawable one) => one.Used.Count > 0 ? one.Used[0].RenderQueue : one.SortingOrder;

    public void Dispose()
    {
        foreach (StillTiles tiles in still.Values)
            tiles.Dispose();
    }
}
