using Gantry;
using HarfBuzzSharp;
using SkiaSharp;

namespace Trellis;

/// <summary>A font file, which is opened only once. HarfBuzz measures its text, and Skia gives the outlines of its letters.</summary>
internal sealed class FontFace
{
    private static readonly Dictionary<string, FontFace> Opened = new(StringComparer.OrdinalIgnoreCase);
    private static readonly HashSet<string> Missing = new(StringComparer.OrdinalIgnoreCase);

    private readonly Font shaper;
    private readonly Dictionary<int, bool> known = [];
    private readonly SKFont drawn;

    private FontFace(SKData file, SKTypeface typeface)
    {
        // HarfBuzz uses the same memory as Skia.
        Face face = new(new Blob(file.Data, (int)file.Size, MemoryMode.ReadOnly, file.Dispose), 0);
        UnitsPerEm = face.UnitsPerEm;
        shaper = new Font(face);
        shaper.SetScale(UnitsPerEm, UnitsPerEm);
        shaper.SetFunctionsOpenType();
        drawn = new(typeface, 1000)
        {
            Hinting = SKFontHinting.None,
            Subpixel = true,
            LinearMetrics = true,
        };
        CapHeight = drawn.Metrics.CapHeight / 1000;
        Number = Opened.Count;
    }

    public int UnitsPerEm { get; }

    public float CapHeight { get; }

    /// <summary>Identifies the face in a <see cref="GlyphKey"/>.</summary>
    public int Number { get; }

    /// <summary>
    /// Returns the face of a font file. null = the file is missing or can't be read. The file is mapped into memory and not read
    /// completely, because a font with Chinese characters is large, and few of them are used.
    /// </summary>
    public static FontFace? Open(string path)
    {
        if (Opened.TryGetValue(path, out FontFace? face))
            return face;
        // A missing file is looked for at each call, but reported only once.
        if (Assets.FileOf(path) is { } name && SKData.Create(name) is { } file && SKTypeface.FromData(file) is { } typeface)
            return Opened[path] = new(file, typeface);
        if (Missing.Add(path))
            Log.Error($"The font \"{path}\" is missing or can't be read.");
        return null;
    }

    public bool Has(int character)
    {
        if (!known.TryGetValue(character, out bool has))
            known[character] = has = drawn.ContainsGlyph(character);
        return has;
    }

    public void Shape(HarfBuzzSharp.Buffer text, Feature[] features) => shaper.Shape(text, features);

    /// <summary>null or empty for characters without outline, such as a space.</summary>
    public SKPath? OutlineOf(ushort glyph, float size)
    {
        drawn.Size = size;
        return drawn.GetGlyphPath(glyph);
    }
}
