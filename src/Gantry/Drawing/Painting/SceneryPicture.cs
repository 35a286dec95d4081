using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// Keeps a picture of the objects that rarely move (<see cref="MeshView.Still"/>), so that they need not be drawn in each frame. A fine
/// picture is drawn at up to double size and blurred beyond the board. While the camera moves, that can take too long. Then a plain picture
/// is drawn, which gets its blurred part from the last fine one.
/// </summary>
internal sealed class SceneryPicture : IDisposable
{
    private const int ShadowSide = 2048;

    /// <summary>Half the width and height of the shadow map in nodes (squares of the board).</summary>
    private const float ShadowReach = 34;

    /// <summary>The shadow map covers this many nodes in both directions along the light.</summary>
    private const float ShadowDepth = 50;

    /// <summary>
    /// Number of frames that the camera must rest after a plain picture before a fine one is drawn, because that takes long.
    /// </summary>
    private const int RestFrames = 4;

    /// <summary>Up to this width in pixels the fine picture has double size. Larger pictures are sharp enough without.</summary>
    private const int LargestDoubled = 2048;

    /// <summary>
    /// The part that isn't blurred, which is the board with its rim: X and Y = its middle on the ground, Z and W = half its size.
    /// </summary>
    private static readonly Vec4 Board = new(0, 0, 13.4f, 24.4f);

    /// <summary>The picture has to be drawn again when one of these values changes.</summary>
    private readonly record struct Moment(Mat4 ToPicture, int Moves, int Width, int Height);

    private readonly IGraphicsDevice device;
    private readonly SceneryPainter painter;
    private readonly TargetHandle shadows;
    private TargetHandle picture;
    private TargetHandle plain;
    private TargetHandle doubled;
    private TargetHandle softened;
    private TargetHandle finished;
    private TargetHandle dimmed;

    /// <summary>The values for which <see cref="finished"/> was made.</summary>
    private (int Version, int Width, int Height, ScreenPainter.Tone Tone) finishedAs;

    /// <summary>
    /// The last values for which <see cref="finished"/> was outdated. A new picture is drawn only if the next call of
    /// <see cref="Finished"/> has the same values.
    /// </summary>
    private (int Version, int Width, int Height, ScreenPainter.Tone Tone) lastWanted;

    /// <summary>Number of times that <see cref="picture"/> was drawn.</summary>
    private int version;
    private Mat4 toShadows;
    private Mat4 toSoftened;
    private Vec3 shadowLight;
    private Extent field;
    private float lowest;
    private Moment shown;
    private Moment softenedMoment;
    private int rested;
    private bool isFine;

    public SceneryPicture(IGraphicsDevice device, SceneryPainter painter)
    {
        this.device = device;
        this.painter = painter;
        shadows = device.MakeTarget(ShadowSide, ShadowSide, TargetKind.Depth);
        device.UseTarget(shadows);
        device.Clear(Color.Clear);
    }

    public TargetHandle Shadows => shadows;

    public ref readonly Mat4 ToShadows => ref toShadows;

    /// <summary>
    /// The scenery in the size in which the world is drawn. Alpha holds how much direct light the shadows of figures can take away.
    /// </summary>
    public ref readonly TargetHandle Picture => ref picture;

    /// <summary>How much the shadows of figures darken the scenery, at half the size.</summary>
    public ref readonly TargetHandle Dimmed => ref dimmed;

    /// <summary>
    /// The scenery after the last pass of <see cref="ScreenPainter"/>, for places where nothing else is drawn. It is made once the picture
    /// has stayed the same for a frame. Until then the default handle is returned.
    /// </summary>
    public TargetHandle Finished(ScreenPainter screen, in TargetHandle shownOn, ScreenPainter.Tone tone)
    {
        (int, int, int, ScreenPainter.Tone) now = (version, shownOn.Width, shownOn.Height, tone);
        if (finishedAs == now)
            return finished;
        bool isSettled = lastWanted == now;
        lastWanted = now;
        if (!isSettled)
            return default;
        Fit(ref finished, shownOn.Width, shownOn.Height, TargetKind.Color);
        device.UseTarget(finished);
        // With the id 0 of the window, the pass stores the rows in the order that the window needs. The picture is later copied there.
        screen.Finish(picture, finished with { Id = 0 }, shine: default, tone, lens: null);
        device.UseTarget(shownOn);
        finishedAs = now;
        return finished;
    }

    /// <returns>Whether the picture has changed.</returns>
    public bool Update(List<MeshView> things, in View view, int width, int height, Color background)
    {
        int moves = things.Count;
        foreach (MeshView thing in things)
        {
            thing.Rows();
            moves = moves * 31 + thing.Moves + thing.ObjectId;
        }
        Moment wanted = new(view.ToPicture, moves, width, height);
        bool isFirst = shown == default;
        bool isSame = wanted == shown;
        rested = isSame ? rested + 1 : 0;
        if (isSame && (isFine || rested < RestFrames))
            return false;

        if (moves != shown.Moves || shadowLight != view.ToLight)
        {
            PaintShadows(things, view.ToLight);
            FindLevels(things);
        }
        // While the camera moves, fine pictures are drawn only by a graphics chip and in high quality, because they take long. In lower
        // quality a graphics chip still draws the first picture fine.
        isFine = isSame || !device.IsSoftware && (isFirst || Display.Quality == Quality.High);
        shown = wanted;
        version++;
        Fit(ref picture, width, height, TargetKind.ColorAndDepth);
        Fit(ref dimmed, (width + 1) / 2, (height + 1) / 2, TargetKind.Grey);
        if (wanted == softenedMoment)
        {
            // The camera has come back to the place of the last fine picture, for example after it was shaken.
            isFine = true;
            painter.Shrink(softened.Color, doubled.Depth, picture);
            return true;
        }
        if (!isFine)
        {
            if (softened.Width == 0)
            {
                painter.Paint(things, view, picture, shadows, toShadows, background);
                return true;
            }
            Fit(ref plain, width, height, TargetKind.ColorAndDepth);
            painter.Paint(things, view, plain, shadows, toShadows, background);
            painter.Recall(plain, softened.Color, toSoftened, picture, view, Board);
            return true;
        }
        int scale = width <= LargestDoubled ? 2 : 1;
        Fit(ref doubled, width * scale, height * scale, TargetKind.ColorAndDepth);
        painter.Paint(things, view, doubled, shadows, toShadows, background);
        Fit(ref softened, doubled.Width, doubled.Height, TargetKind.Color);
        painter.Soften(doubled, softened, view, Board);
        (toSoftened, softenedMoment) = (view.ToPicture, wanted);
        painter.Shrink(softened.Color, doubled.Depth, picture);
        return true;
    }

    /// <summary>
    /// Height of the deepest ground that a shadow can fall on. <paramref name="shadow"/> is the area that it would cover at height 0.
    /// </summary>
    public float LowestBelow(in Extent shadow)
    {
        // Deeper ground, such as the table, is visible only outside the field (see FindLevels). The deeper a shadow falls, the farther it
        // moves sideways, but always by less than the depth. So it can reach that ground only if it is nearer to the edge of the field than
        // the greatest depth, `-lowest`.
        Vec3 reach = new(-lowest, 0, -lowest);
        Vec3 from = field.Min + reach;
        Vec3 to = field.Max - reach;
        bool isOnField = shadow.Min.X > from.X && shadow.Min.Z > from.Z && shadow.Max.X < to.X && shadow.Max.Z < to.Z;
        return isOnField ? field.Min.Y : lowest;
    }

    /// <summary>
    /// Finds the lowest point of the scenery, and the field, which is the highest flat mesh. On maps that is the painted ground of the
    /// board, with the table below it. `field.Min.Y` becomes the lowest point of all objects within the borders of the field.
    /// </summary>
    private void FindLevels(List<MeshView> things)
    {
        field = Extent.None;
        lowest = 0;
        foreach (MeshView thing in things)
            if (thing.Mesh!.Flat != null && thing.Extent() is var flat && (field.IsEmpty || flat.Min.Y > field.Min.Y))
                field = flat;
        foreach (MeshView thing in things)
        {
            Extent extent = thing.Extent();
            lowest = MathF.Min(lowest, extent.Min.Y);
            if (extent.Min.X >= field.Min.X && extent.Min.Z >= field.Min.Z && extent.Max.X <= field.Max.X && extent.Max.Z <= field.Max.Z)
                field.Min.Y = MathF.Min(field.Min.Y, extent.Min.Y);
        }
    }

    private void Fit(ref TargetHandle target, int width, int height, TargetKind kind)
    {
        if (target.Width == width && target.Height == height)
            return;
        device.FreeTarget(target);
        target = device.MakeTarget(width, height, kind);
    }

    private void PaintShadows(List<MeshView> things, Vec3 toLight)
    {
        shadowLight = toLight;
        Vec3 ahead = -toLight;
        Vec3 right = Vec3.Normalize(Vec3.Cross(Vec3.UnitY, ahead));
        Vec3 up = Vec3.Cross(ahead, right);
        // Four rows of four values. The first three rows tell how far a step along the world's x, y or z leads to the right, up and away
        // from the light in the shadow map. The last row is the offset.
        toShadows = new Mat4(
            right.X / ShadowReach,
            up.X / ShadowReach,
            ahead.X / ShadowDepth,
            0,
            right.Y / ShadowReach,
            up.Y / ShadowReach,
            ahead.Y / ShadowDepth,
            0,
            right.Z / ShadowReach,
            up.Z / ShadowReach,
            ahead.Z / ShadowDepth,
            0,
            0,
            0,
            0,
            1
        );
        painter.PaintShadows(things, shadows, toShadows);
    }

    public void Dispose()
    {
        device.FreeTarget(shadows);
        device.FreeTarget(picture);
        device.FreeTarget(plain);
        device.FreeTarget(doubled);
        device.FreeTarget(softened);
        device.FreeTarget(finished);
        device.FreeTarget(dimmed);
    }
}
