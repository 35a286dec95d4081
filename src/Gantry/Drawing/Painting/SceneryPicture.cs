using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// What never moves is drawn once for each camera place and window size, at double size and with its depth.
/// While the camera moves it is drawn anew each frame, plainly if need be; only what is blurred then comes from the last fine one.
/// </summary>
internal sealed class SceneryPicture : IDisposable
{
    private const int ShadowSide = 2048;
    private const float ShadowReach = 34;

    /// <summary>Frames that the camera must rest before the fine picture is worth its time.</summary>
    private const int RestFrames = 4;

    /// <summary>Wider windows are sharp enough as they are.</summary>
    private const int LargestDoubled = 2048;

    /// <summary>What stays sharp: the board with its rim.</summary>
    private static readonly Vec4 Board = new(0, 0, 13.4f, 24.4f);

    /// <summary>All that the picture hangs on.</summary>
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
    private (int Pictures, int Width, int Height, ScreenPainter.Tone Tone) finishedAs;
    private (int Pictures, int Width, int Height, ScreenPainter.Tone Tone) wished;
    private int pictures;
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

    /// <summary>As large as the world is drawn. Colours, and in alpha how much light moving shadows can take away.</summary>
    public ref readonly TargetHandle Picture => ref picture;

    /// <summary>Half as large: how dark moving shadows make it in this frame.</summary>
    public ref readonly TargetHandle Dimmed => ref dimmed;

    /// <summary>The picture alone as the last pass leaves it. Made once it has stayed the same for a frame; until then the default handle.</summary>
    public TargetHandle Finished(ScreenPainter screen, in TargetHandle shownOn, ScreenPainter.Tone tone)
    {
        (int, int, int, ScreenPainter.Tone) now = (pictures, shownOn.Width, shownOn.Height, tone);
        if (finishedAs == now)
            return finished;
        bool isSettled = wished == now;
        wished = now;
        if (!isSettled)
            return default;
        Fit(ref finished, shownOn.Width, shownOn.Height, TargetKind.Color);
        device.UseTarget(finished);
        screen.Finish(picture, finished with { Id = 0 }, default, tone, null);
        device.UseTarget(shownOn);
        finishedAs = now;
        return finished;
    }

    /// <returns>The picture is another one now.</returns>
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
        // drawn by the processor the fine one takes long: the first picture on the screen need not wait for it
        isFine = isSame || !device.IsSoftware && (isFirst || Display.Quality == Quality.High);
        shown = wanted;
        pictures++;
        Fit(ref picture, width, height, TargetKind.ColorAndDepth);
        Fit(ref dimmed, (width + 1) / 2, (height + 1) / 2, TargetKind.Grey);
        if (wanted == softenedMoment)
        {
            // a camera that was shaken comes to rest where it was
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

    /// <summary>The deepest place that a shadow can fall on, when it would lie there at height 0.</summary>
    public float LowestBelow(in Extent shadow)
    {
        // what lies deeper than the field can only be seen beside it
        Vec3 reach = new(-lowest, 0, -lowest);
        Vec3 from = field.Min + reach;
        Vec3 to = field.Max - reach;
        bool isOnField = shadow.Min.X > from.X && shadow.Min.Z > from.Z && shadow.Max.X < to.X && shadow.Max.Z < to.Z;
        return isOnField ? field.Min.Y : lowest;
    }

    /// <summary>The field is the highest of the flat pictures, with what is sunk into it.</summary>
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
        // from 50 nodes up the light, 100 nodes deep
        toShadows = new Mat4(
            right.X / ShadowReach,
            up.X / ShadowReach,
            ahead.X / 50,
            0,
            right.Y / ShadowReach,
            up.Y / ShadowReach,
            ahead.Y / 50,
            0,
            right.Z / ShadowReach,
            up.Z / ShadowReach,
            ahead.Z / 50,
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
