using Gantry;
using SkiaSharp;

namespace Trellis;

/// <summary>Identifies the picture of a letter. Each size, outline and position within a pixel has its own picture.</summary>
/// <param name="Size">In quarters of a pixel, like <paramref name="Outline"/> and <paramref name="Shift"/>.</param>
internal readonly record struct GlyphKey(int Face, ushort Glyph, ushort Size, ushort Outline, byte Shift);

/// <summary>
/// Place of a letter's picture on the page, in pixels. Left and Top lead from the letter's start on the baseline to the top left corner of
/// the picture. Top counts upwards. The width is 0 if there is nothing to draw, as for a space.
/// </summary>
internal readonly record struct GlyphSpot(ushort X, ushort Y, ushort Width, ushort Height, short Left, short Top);

/// <summary>
/// A texture with pictures of letters for all labels. A label takes all its letters from one page, so that it needs only one draw call. New
/// letters go to the newest page. If there are more than <see cref="KeptPages"/>, the older ones are deleted when no visible label uses
/// them any more.
/// </summary>
internal sealed class GlyphPage
{
    public const int Side = 2048;
    private const int KeptPages = 2;
    private const int Gap = 1;

    private static readonly List<GlyphPage> All = [];
    private static byte[] scratch = [];
    private static int frame;

    private readonly Dictionary<GlyphKey, GlyphSpot> spots = [];
    private readonly List<(int Y, int Height, int Used)> rows = [];
    private int bottom;

    /// <summary>The last frame in which a label used the page.</summary>
    private int seenIn = frame;

    private GlyphPage()
    {
        Texture = Texture.NewWhitePage("letters", Side, Side);
        Material = new(Shader.Find("Unlit/Transparent Colored")) { Name = "letters", MainTexture = Texture };
    }

    /// <summary>The page to which new letters are added.</summary>
    public static GlyphPage Newest => All.Count > 0 ? All[^1] : Add();

    public static int Count => All.Count;

    public Texture Texture { get; }
    public Material Material { get; }

    /// <summary>Whether the page was deleted. Labels that used it must be filled again.</summary>
    public bool IsGone { get; private set; }

    public static GlyphPage Add()
    {
        All.Add(new());
        return All[^1];
    }

    public static void BeginFrame()
    {
        frame++;
        for (int i = 0; i < All.Count - 1 && All.Count > KeptPages; )
        {
            if (All[i].seenIn >= frame - 2)
            {
                i++;
                continue;
            }
            All[i].IsGone = true;
            Engine.DestroyNow(All[i].Texture);
            All.RemoveAt(i);
        }
    }

    /// <summary>
    /// Number of positions within a pixel at which a letter can be drawn. Small letters need more, because their distances would look
    /// uneven otherwise.
    /// </summary>
    /// <param name="size">Type size in pixels.</param>
    public static int StepsFor(float size) =>
        size < 28 ? 4
        : size < 56 ? 2
        : 1;

    /// <summary>Called when a label uses the page in this frame.</summary>
    public void See() => seenIn = frame;

    /// <returns>false when the page has no room for the letter.</returns>
    public bool TryGet(FontFace face, in GlyphKey key, out GlyphSpot spot)
    {
        if (spots.TryGetValue(key, out spot))
            return true;
        // The size can be 0 in a very small window.
        using SKPath? outline = key.Size == 0 ? null : face.OutlineOf(key.Glyph, key.Size / 4f);
        if (outline == null || outline.IsEmpty)
        {
            spots[key] = spot = default;
            return true;
        }
        float wider = key.Outline / 4f;
        SKRect bounds = outline.Bounds;
        bounds.Inflate(wider, wider);
        bounds.Offset(key.Shift / 4f, 0);
        int left = (int)MathF.Floor(bounds.Left);
        int top = (int)MathF.Floor(bounds.Top);
        int width = (int)MathF.Ceiling(bounds.Right) - left;
        int height = (int)MathF.Ceiling(bounds.Bottom) - top;
        if (!TryPlace(width, height, out int x, out int y))
            return false;
        Paint(outline, key, width, height, left, top);
        Texture.Write(x, y, width, height, scratch.AsSpan(0, width * height));
        spots[key] = spot = new((ushort)x, (ushort)y, (ushort)width, (ushort)height, (short)left, (short)-top);
        return true;
    }

    private static void Paint(SKPath outline, in GlyphKey key, int width, int height, int left, int top)
    {
        int bytes = width * height;
        if (scratch.Length < bytes)
            scratch = new byte[bytes * 2];
        Array.Clear(scratch, 0, bytes);
        unsafe
        {
            fixed (byte* pixels = scratch)
            {
                using SKSurface surface = SKSurface.Create(
                    new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul),
                    (nint)pixels,
                    width
                );
                using SKPaint paint = new()
                {
                    IsAntialias = true,
                    Color = SKColors.White,
                    Style = key.Outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
                    StrokeWidth = key.Outline / 2f,
                    StrokeJoin = SKStrokeJoin.Round,
                };
                surface.Canvas.Translate(key.Shift / 4f - left, -top);
                surface.Canvas.DrawPath(outline, paint);
            }
        }
    }

    /// <summary>Finds room on the page. Letters of similar height share a row.</summary>
    private bool TryPlace(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        width += Gap;
        height += Gap;
        if (width > Side || height > Side)
            return false;
        int best = -1;
        for (int i = 0; i < rows.Count; i++)
        {
            (int Y, int Height, int Used) row = rows[i];
            bool hasSimilarHeight = row.Height >= height && row.Height <= height * 5 / 4 + 2;
            bool isLowest = best < 0 || row.Height < rows[best].Height;
            if (hasSimilarHeight && isLowest && row.Used + width <= Side)
                best = i;
        }
        if (best < 0)
        {
            if (bottom + height > Side)
                return false;
            best = rows.Count;
            rows.Add((bottom, height, 0));
            bottom += height;
        }
        (int rowY, int rowHeight, int used) = rows[best];
        (x, y) = (used, rowY);
        rows[best] = (rowY, rowHeight, used + width);
        return true;
    }
}
