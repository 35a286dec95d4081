using Gantry;

namespace Trellis;

/// <summary>
/// Writes the widgets for a camera, grouped into few draw calls ("runs"). A widget joins an earlier run with the same <see cref="Look"/> if
/// no run in between covers the same part of the screen. So a page of buttons with labels takes two calls, not two for each button.
/// </summary>
internal sealed class SheetWriter
{
    private const int FirstQueue = 3000;

    /// <summary>Number of earlier runs that are searched for one that a widget can join.</summary>
    private const int Memory = 24;

    private const uint ButtonGrey = 0xff707e8c;

    /// <summary>Opacity of pictures on a disabled button in percent.</summary>
    private const uint PalePictures = 60;

    /// <summary>
    /// How much of its own colour a letter keeps on a disabled button. 256 = all of it. The rest is the grey of the button.
    /// </summary>
    private const uint PaleLetters = 136;

    private static readonly Vec2 NotClipped = new(1000, 1000);

    /// <summary>All that widgets must have in common to be drawn by one call.</summary>
    private readonly record struct Look(Material Material, Texture? Texture, Texture? AlphaTexture, Vec4 Clip, Vec2 ClipArgs);

    private sealed class Run
    {
        public Look Look;
        public readonly List<UIWidget> Widgets = [];
        public readonly ScreenCells Cells = new();
        public readonly DrawCall Call = new();

        /// <summary>Contains a widget with <see cref="UIWidget.onRender"/>, which is never drawn together with others.</summary>
        public bool IsAlone;
    }

    private readonly List<Run> runs = [];

    /// <summary>Number of runs for the current camera. The list may have more, which are used again.</summary>
    private int count;

    public void Write(SceneCamera camera, List<Panel> panels)
    {
        int former = count;
        count = 0;
        View view = new(camera);
        for (int i = 0; i < panels.Count; i++)
            Sort(panels[i], camera, view);
        QuadSheet sheet = camera.Quads ??= new();
        sheet.Clear();
        for (int i = 0; i < count; i++)
            Write(runs[i], sheet, view, FirstQueue + i);
        // Runs that are not used now must not keep destroyed widgets in memory.
        for (int i = count; i < former; i++)
            runs[i].Widgets.Clear();
        // The callbacks read the render queues, so call them when all widgets have theirs.
        for (int i = 0; i < count; i++)
        {
            if (!runs[i].IsAlone)
                continue;
            UIWidget widget = runs[i].Widgets[0];
            if (widget.IsAlive() && widget.onRender is { } callback)
                Call(callback, runs[i].Look.Material, widget);
        }
    }

    private void Sort(Panel panel, SceneCamera camera, in View view)
    {
        Vec4 clip = default;
        Vec2 clipArgs = NotClipped;
        Vec4 seen = view.Seen;
        if (panel.Clipping is { } clipping)
        {
            (clip, clipArgs) = ClipOf(clipping);
            // Convert the values for the shader back to a rectangle: left, bottom, right, top.
            Vec2 middle = new(-clip.X, -clip.Y);
            Vec2 half = new(MathF.Abs(1 / clip.Z), MathF.Abs(1 / clip.W));
            seen = new(
                MathF.Max(seen.X, middle.X - half.X),
                MathF.Max(seen.Y, middle.Y - half.Y),
                MathF.Min(seen.Z, middle.X + half.X),
                MathF.Min(seen.W, middle.Y + half.Y)
            );
            if (!(seen.X < seen.Z && seen.Y < seen.W))
                return;
        }
        List<UIWidget> widgets = panel.Widgets;
        for (int i = 0; i < widgets.Count; i++)
        {
            UIWidget widget = widgets[i];
            if (widget.FrameAlpha <= 0.001f || (camera.Layers & 1 << widget.Obj.Layer) == 0)
                continue;
            // `IsOutdated` must come first, so that it also runs when the filling is stale: labels count there how long they have not
            // moved.
            if (widget.IsOutdated() || widget.Filling.IsStale)
                widget.Fill();
            if (widget.Filling.Count == 0 || widget.material is not { } material)
                continue;
            Vec4 covered = Covered(widget);
            bool isAlone = widget.onRender is not null;
            if (!isAlone && (covered.Z <= seen.X || covered.X >= seen.Z || covered.W <= seen.Y || covered.Y >= seen.W))
                continue;
            Look look = new(material, widget.mainTexture, widget.AlphaTexture, clip, clipArgs);
            Run run = Find(look, view.CellsOf(covered), isAlone);
            run.Widgets.Add(widget);
            widget.drawCall = run.Call;
        }
    }

    private Run Find(in Look look, in CellBlock covered, bool isAlone)
    {
        if (!isAlone)
        {
            for (int i = count - 1; i >= Math.Max(0, count - Memory); i--)
            {
                Run earlier = runs[i];
                if (earlier.IsAlone)
                    break;
                if (earlier.Look == look)
                {
                    earlier.Cells.Add(covered);
                    return earlier;
                }
                if (earlier.Cells.Touches(covered))
                    break;
            }
        }
        if (count == runs.Count)
            runs.Add(new());
        Run run = runs[count++];
        run.Look = look;
        run.IsAlone = isAlone;
        run.Widgets.Clear();
        run.Cells.Clear();
        run.Cells.Add(covered);
        return run;
    }

    private static void Write(Run run, QuadSheet sheet, in View view, int queue)
    {
        int first = sheet.CornerCount / 4;
        foreach (UIWidget widget in run.Widgets)
            Write(widget, sheet, view);
        run.Call.renderQueue = queue;
        run.Call.material = run.Look.Material;
        Look look = run.Look;
        sheet.Runs.Add(
            new(first, sheet.CornerCount / 4 - first, look.Material, look.Texture, look.AlphaTexture, look.Clip, look.ClipArgs, queue)
        );
    }

    private static void Write(UIWidget widget, QuadSheet sheet, in View view)
    {
        ReadOnlySpan<QuadCorner> from = widget.Filling.Corners;
        Span<QuadCorner> to = sheet.Take(from.Length);
        ref readonly Mat4 place = ref widget.Transform.Matrix;
        uint alpha = (uint)(float.Clamp(widget.FrameAlpha, 0, 1) * 256 + 0.5f);
        if (widget.IsPale && widget is not UILabel)
            alpha = alpha * PalePictures / 100;
        // Without rotation the corners can be calculated faster.
        if (place.M12 == 0 && place.M21 == 0 && place.M31 == 0 && place.M32 == 0)
        {
            float x = place.M41;
            float y = place.M42 - widget.Sunk * place.M22;
            float z = place.M43;
            if (widget.IsSharp)
                (x, y) = view.OnPixels(x, y);
            for (int i = 0; i < from.Length; i++)
            {
                ref readonly QuadCorner corner = ref from[i];
                to[i] = new(
                    new(corner.Position.X * place.M11 + x, corner.Position.Y * place.M22 + y, corner.Position.Z * place.M33 + z),
                    corner.Uv,
                    Faded(corner.Color, alpha)
                );
            }
        }
        else
        {
            Vec3 sunk = new(0, widget.Sunk, 0);
            for (int i = 0; i < from.Length; i++)
                to[i] = new(Vec3.Transform(from[i].Position - sunk, place), from[i].Uv, Faded(from[i].Color, alpha));
        }
        // Transparent letters would show their dark outline. So mix the letters with the grey of the button instead of fading them.
        if (widget.IsPale && widget is UILabel)
        {
            foreach (ref QuadCorner corner in to)
            {
                uint opacity = corner.Color >> 24;
                corner.Color = Faded(corner.Color, PaleLetters) + Faded(ButtonGrey, (256 - PaleLetters) * opacity / 255);
            }
        }
    }

    /// <summary>Multiplies all four bytes of a colour by <paramref name="alpha"/> / 256, two at a time.</summary>
    private static uint Faded(uint color, uint alpha) =>
        alpha == 256 ? color : ((color & 0xff00ff) * alpha >> 8 & 0xff00ff) | ((color >> 8 & 0xff00ff) * alpha & 0xff00ff00);

    /// <summary>Left, bottom, right and top of the widget's quads in world space.</summary>
    private static Vec4 Covered(UIWidget widget)
    {
        ref readonly Mat4 place = ref widget.Transform.Matrix;
        Vec2 min = widget.Filling.Min;
        Vec2 max = widget.Filling.Max;
        Vec2 middle = (min + max) / 2 - new Vec2(0, widget.Sunk);
        Vec2 half = (max - min) / 2;
        float x = middle.X * place.M11 + middle.Y * place.M21 + place.M41;
        float y = middle.X * place.M12 + middle.Y * place.M22 + place.M42;
        float wide = half.X * MathF.Abs(place.M11) + half.Y * MathF.Abs(place.M21);
        float high = half.X * MathF.Abs(place.M12) + half.Y * MathF.Abs(place.M22);
        return new(x - wide, y - high, x + wide, y + high);
    }

    /// <summary>
    /// Returns the clip values for the shader. It draws a point p only if |(p + Range.xy) * Range.zw| is below 1 in both x and y. Args say
    /// how steeply the content fades out before that limit; 1000 = hard edges.
    /// </summary>
    private static (Vec4 Range, Vec2 Args) ClipOf(Panel panel)
    {
        Vec4 range = panel.drawRange;
        Vec2 soft = panel.clipSoftness;
        Vec3 place = panel.Transform.Position;
        Vec3 scale = panel.Transform.WorldScale;
        float wide = MathF.Max(range.Z * MathF.Abs(scale.X), 1e-4f);
        float high = MathF.Max(range.W * MathF.Abs(scale.Y), 1e-4f);
        return (
            new(-(place.X + range.X * scale.X), -(place.Y + range.Y * scale.Y), 1 / wide, 1 / high),
            new(soft.X > 0 ? range.Z / soft.X : 1000, soft.Y > 0 ? range.W / soft.Y : 1000)
        );
    }

    private static void Call(Action<Material> onRender, Material material, UIWidget widget)
    {
        try
        {
            onRender(material);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{widget.Obj.Path}, onRender");
        }
    }

    /// <summary>The part of the world that a camera shows.</summary>
    private readonly struct View
    {
        /// <summary>Makes areas a little smaller, so that an area doesn't cover the cell that begins exactly where it ends.</summary>
        private const float Touching = 0.001f;

        private readonly float left;
        private readonly float bottom;

        private readonly float pixelsPerUnit;

        /// <summary>Size of a cell of <see cref="ScreenCells"/> in units.</summary>
        private readonly Vec2 cellSize;

        public View(SceneCamera camera)
        {
            Vec3 middle = camera.Transform.Position;
            float high = camera.Size;
            float wide = high * camera.Aspect;
            (left, bottom) = (middle.X - wide, middle.Y - high);
            Seen = new(left, bottom, middle.X + wide, middle.Y + high);
            pixelsPerUnit = (camera.Target is { } target ? target.Height : Display.Height) / (2 * high);
            cellSize = new(2 * wide / ScreenCells.Columns, 2 * high / ScreenCells.Rows);
        }

        /// <summary>Left, bottom, right and top of the visible part.</summary>
        public Vec4 Seen { get; }

        /// <summary>Moves a position to the nearest whole pixel.</summary>
        public (float X, float Y) OnPixels(float x, float y) =>
            (
                MathF.Round((x - left) * pixelsPerUnit) / pixelsPerUnit + left,
                MathF.Round((y - bottom) * pixelsPerUnit) / pixelsPerUnit + bottom
            );

        public CellBlock CellsOf(Vec4 area) =>
            new(
                Cell((area.X - left) / cellSize.X, ScreenCells.Columns),
                Cell((area.Y - bottom) / cellSize.Y, ScreenCells.Rows),
                Cell((area.Z - left) / cellSize.X - Touching, ScreenCells.Columns),
                Cell((area.W - bottom) / cellSize.Y - Touching, ScreenCells.Rows)
            );

        private static int Cell(float place, int count) => (int)float.Clamp(place, 0, count - 1);
    }
}
