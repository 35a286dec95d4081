/*
 * Turns the ground layers of a map's two halves into one bitmap. Paint sets up coordinates in
 * squares with the origin in the middle, then paints the layers from the lowest to the highest,
 * the joint if the halves differ, and last the dark spots below objects. PaintLayer fills the
 * half, draws a form from ReadForm, or lets Dab scatter strokes along or within it. The strokes
 * share one random sequence, so a change to the dabs of one layer also changes the strokes painted
 * after it.
 */
using System.Text.Json;
using SkiaSharp;

namespace RuneClash.ContentTool.Figurines.Maps;

/// <summary>Paints the ground of a map with brush strokes. The second half is turned by 180 degrees.</summary>
internal sealed class GroundPainter(Palette palette)
{
    // Half the size of the ground in squares, with the margin under the rim.
    public const float HalfX = 13;
    /// <summary>
    /// MapBaker lays the picture on the ground with these same sizes, so picture and model stay
    /// aligned. At 48 pixels for each square, the bitmap has 1248 x 2304 pixels.
    /// </summary>
    public const float HalfZ = 24;
    private const int PixelsPerNode = 48;

    /// <summary>
    /// The sequence goes on from one call of Paint to the next, so a repeatable picture needs a new
    /// painter, as FigurineContent creates for each ground.
    /// </summary>
    private readonly System.Random chance = new(7); // a fixed seed, so that each run paints the same strokes

    /// <summary>
    /// The caller owns the bitmap and must dispose of it.
    /// </summary>
    public SKBitmap Paint(MapText map, IEnumerable<(Vec3 At, float Radius)> spots)
    {
        SKBitmap picture = new(
            new SKImageInfo((int)(HalfX * 2 * PixelsPerNode), (int)(HalfZ * 2 * PixelsPerNode), SKColorType.Rgba8888, SKAlphaType.Premul)
        );
        using SKCanvas canvas = new(picture);
        canvas.Scale(PixelsPerNode);
        // Since the scale is set first, this shift counts in squares: x = -13 lands on pixel 0 and
        // x = 0 on pixel 624.
        canvas.Translate(HalfX, HalfZ);
        // width of the strip at the edge that stays unpainted, because it lies under the rim
        const float edge = 0.65f;
        // This clip is set before any Save, so it holds for the layers, the joint and the spots
        // alike.
        canvas.ClipRoundRect(
            new SKRoundRect(new SKRect(edge - HalfX, edge - HalfZ, HalfX - edge, HalfZ - edge), map.Root.Number("corner", 3) + 0.3f),
            SKClipOperation.Intersect,
            true
        );
        JsonElement[][] layers = [.. map.Halves.Select(static half => half.Need("ground").EnumerateArray().ToArray())];
        // Layer i of both halves comes before layer i + 1 of either. The halves may have different
        // numbers of layers; the shorter one just runs out.
        for (int i = 0; i < Math.Max(layers[0].Length, layers[1].Length); i++)
        for (int half = 0; half < 2; half++)
        {
            if (i >= layers[half].Length)
                continue;
            JsonElement layer = layers[half][i];
            if (map.IsMixed && layer.Flag("whole"))
                continue;
            // Restore takes back the turn, the shift and the clip of this layer. Without it, they
            // would add up from layer to layer.
            canvas.Save();
            if (half == 1)
                canvas.RotateDegrees(180);
            // Layers give positions as columns and rows of their half. The field has 22 of each, and the rows end at the middle line.
            // Beyond the other edges, the ground goes on for 2 squares.
            canvas.Translate(-MapText.HalfColumns, -MapText.HalfRows);
            // Keeps strokes out of the other half, except for 0.02 squares beyond the middle line,
            // so that no gap is left between the halves.
            canvas.ClipRect(new SKRect(-3, -3, 25, MapText.HalfRows + 0.02f), SKClipOperation.Intersect, false);
            PaintLayer(canvas, layer);
            canvas.Restore();
        }

        if (map.IsMixed)
            PaintJoint(canvas);

        using SKPaint dark = new()
        {
            IsAntialias = true,
            Color = new SKColor(40, 30, 45, 105),
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 0.22f),
        };
        // The spots use the coordinates of the whole map, where Z runs down the picture and the
        // height Y plays no part. Spots is an iterator, so figures that aren't on the shelf yet
        // are built during this loop.
        foreach ((Vec3 at, float radius) in spots)
            canvas.DrawCircle(at.X, at.Z, radius, dark);
        return picture;
    }

    /// <summary>Paints a strip of wood and brass at the middle line, where the different boards of two players meet.</summary>
    private static void PaintJoint(SKCanvas canvas)
    {
        const float plank = 4.4f;
        using SKPaint brush = new() { IsAntialias = true };
        void Strip(string colour, float from, float to, float blur = 0)
        {
            brush.Color = SKColor.Parse(colour);
            using SKMaskFilter? soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
            brush.MaskFilter = soft;
            canvas.DrawRect(-HalfX, from, HalfX * 2, to - from, brush);
            brush.MaskFilter = null;
        }

        // The strips lie on top of each other, so their order matters. The first is a soft shadow,
        // whose colour starts with its alpha (a0). The fourth starts 0.07 lower than the third,
        // which leaves a light edge on one side only.
        Strip("#a0281a12", -0.62f, 0.62f, 0.16f);
        Strip("#3c2214", -0.46f, 0.46f);
        Strip("#a06c3f", -0.41f, 0.41f);
        Strip("#7a4c2b", -0.34f, 0.41f);
        Strip("#4a2a16", -0.1f, 0.1f);
        Strip("#d9a94a", -0.06f, 0.06f);
        Strip("#f4d88c", -0.06f, -0.02f);
        // The seams lie at -11, -6.6, -2.2, 2.2, 6.6 and 11, and the studs halfway between them.
        // The last stud, at 13.2, is cut off by the clip of Paint.
        for (float x = -plank * 2.5f; x < HalfX; x += plank)
        {
            brush.Color = SKColor.Parse("#4a2a16");
            canvas.DrawRect(x - 0.03f, -0.41f, 0.06f, 0.82f, brush);
            // From the largest to the smallest, so that each circle leaves a ring of the one
            // before.
            foreach (
                (string colour, float radius) in (ReadOnlySpan<(string, float)>)[("#4a2a16", 0.3f), ("#c8963c", 0.25f), ("#f0cf80", 0.13f)]
            )
            {
                brush.Color = SKColor.Parse(colour);
                canvas.DrawCircle(x + plank / 2, 0, radius, brush);
            }
        }
    }

    private void PaintLayer(SKCanvas canvas, JsonElement layer)
    {
        float alpha = layer.Number("alpha", 1);
        float blur = layer.Number("blur", 0);
        float wide = layer.Number("wide", 1);
        // The list needs at least one paint. Only dabs choose among several; a fill or a whole
        // form takes the first.
        string[] paints = layer.TryGetProperty("paints", out JsonElement list)
            ? list.EnumerateArray().Select(p => p.GetString()!).ToArray()
            : [layer.Text("paint", "grass")];
        using SKPaint brush = new()
        {
            IsAntialias = true,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
            Color = Colour(paints[0], alpha),
        };
        if (blur > 0)
            brush.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        // A fill covers the whole half, and any form or dabs of the same layer are ignored.
        if (layer.Flag("fill"))
        {
            canvas.DrawRect(-3, -3, 28, 26, brush);
            return;
        }

        (SKPath? form, bool isLine) = ReadForm(layer);
        using (form)
        {
            int strokes = layer.Whole("dabs", 0);
            if (strokes > 0)
                Dab(canvas, layer, form, isLine, wide, strokes, paints, alpha, brush);
            else if (form != null)
            {
                // A line is always a stroke, 1 square wide by default. A closed form is filled,
                // unless the layer gives a width: then only its outline is drawn.
                if (isLine || layer.TryGetProperty("wide", out _))
                {
                    brush.Style = SKPaintStyle.Stroke;
                    brush.StrokeWidth = wide;
                }
                canvas.DrawPath(form, brush);
            }
        }
    }

    /// <summary>
    /// If a layer has several forms, line wins over blob, and blob over poly. Without any, the path
    /// is null, and dabs go over the whole half. The caller disposes of the path.
    /// </summary>
    private static (SKPath? Form, bool IsLine) ReadForm(JsonElement layer)
    {
        static SKPoint[] Points(JsonElement e) => e.EnumerateArray().Select(p => new SKPoint(p[0].GetSingle(), p[1].GetSingle())).ToArray();
        if (layer.TryGetProperty("line", out JsonElement line))
            return (Smooth(Points(line), closed: false), true);
        if (layer.TryGetProperty("blob", out JsonElement blob))
            return (Smooth(Points(blob), closed: true), false);
        if (!layer.TryGetProperty("poly", out JsonElement poly))
            return (null, false);
        bool closed = layer.Flag("closed");
        using SKPathBuilder path = new();
        path.AddPoly(Points(poly), closed);
        return (path.Detach(), !closed);
    }

    /// <summary>Paints many small strokes over the whole half, along a line or within a form.</summary>
    private void Dab(
        SKCanvas canvas,
        JsonElement layer,
        SKPath? form,
        bool isLine,
        float wide,
        int strokes,
        string[] paints,
        float alpha,
        SKPaint brush
    )
    {
        // Length and width of a stroke in squares, and below the range of its angle in degrees. A
        // list in the text needs two numbers for each.
        float[] size = layer.TryGetProperty("size", out JsonElement s) ? JsonText.ToNumbers(s) : [0.4f, 0.12f];
        float[] turn = layer.TryGetProperty("turn", out JsonElement t) ? JsonText.ToNumbers(t) : [0f, 360f];
        SKRect box = form == null ? new SKRect(-2.2f, -2.2f, 24.2f, 22) : form.Bounds;
        using SKPathMeasure? way = isLine ? new SKPathMeasure(form) : null;
        brush.Style = SKPaintStyle.Fill;
        for (int i = 0; i < strokes; i++)
        {
            SKPoint at;
            if (way != null)
            {
                way.GetPositionAndTangent(Chance() * way.Length, out at, out SKPoint along);
                // The sum of two random numbers, less 1, lies between -1 and 1 and is mostly near
                // 0, so strokes crowd along the line. With a width of 2, they stray up to 1
                // square, but three quarters stay within half a square.
                float aside = (float)(chance.NextDouble() + chance.NextDouble() - 1) * wide / 2;
                at = new SKPoint(at.X - along.Y * aside, at.Y + along.X * aside);
            }
            else
            {
                at = new SKPoint(box.Left + Chance() * box.Width, box.Top + Chance() * box.Height);
                // A miss still uses up its turn, so a form that covers half of its box gets about
                // half of the strokes.
                if (form != null && !form.Contains(at.X, at.Y))
                    continue;
            }
            float scale = 0.7f + 0.6f * Chance();
            brush.Color = Colour(paints[chance.Next(paints.Length)], alpha * (0.7f + 0.3f * Chance()));
            canvas.Save();
            canvas.Translate(at.X, at.Y);
            // The angle is relative to the half, not to the line that the stroke lies on.
            canvas.RotateDegrees(turn[0] + (turn[1] - turn[0]) * Chance());
            canvas.DrawOval(0, 0, size[0] * scale / 2, size[1] * scale / 2, brush);
            canvas.Restore();
        }
    }

    /// <summary>A smooth curve through all points (a Catmull-Rom spline).</summary>
    private static SKPath Smooth(SKPoint[] p, bool closed)
    {
        int n = p.Length;
        // A closed curve takes the neighbours of its ends from the other end; an open one repeats
        // its end points.
        SKPoint At(int i) => closed ? p[(i + n) % n] : p[Math.Clamp(i, 0, n - 1)];
        using SKPathBuilder path = new();
        path.MoveTo(p[0]);
        for (int i = 0; i < (closed ? n : n - 1); i++)
        {
            SKPoint before = At(i - 1);
            SKPoint from = At(i);
            SKPoint to = At(i + 1);
            SKPoint after = At(i + 2);
            // Each control point lies a sixth of the way between the neighbours of its point. For
            // x = 0, 6, 12, 18, the piece from 6 to 12 gets the controls 8 and 10.
            path.CubicTo(
                from.X + (to.X - before.X) / 6,
                from.Y + (to.Y - before.Y) / 6,
                to.X - (after.X - from.X) / 6,
                to.Y - (after.Y - from.Y) / 6,
                to.X,
                to.Y
            );
        }
        if (closed)
            path.Close();
        return path.Detach();
    }

    private float Chance() => (float)chance.NextDouble();

    /// <summary>
    /// Expects an alpha from 0 to 1. The casts cut off decimals, so 0.5 becomes 127.
    /// </summary>
    private SKColor Colour(string paint, float alpha)
    {
        Vec3 c = palette.Colour(paint) * 255;
        return new SKColor((byte)c.X, (byte)c.Y, (byte)c.Z, (byte)(alpha * 255));
    }
}
