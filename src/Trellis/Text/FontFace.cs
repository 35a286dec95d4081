using Gantry;
using HarfBuzzSharp;
using SkiaSharp;

namespace Trellis;

/// <summary>One font file, opened once for a whole run: it measures with HarfBuzz and gives the outlines of its letters.</summary>
internal sealed class FontFace
{
    private static readonly Dictionary<string, FontFace> Opened = new(StringComparer.OrdinalIgnoreCase);
    private static readonly HashSet<string> Missing = new(StringComparer.OrdinalIgnoreCase);

    private readonly Font shaper;
    private readonly Dictionary<int, bool> known = [];
    private readonly SKFont drawn;

    private FontFace(SKData file, SKTypeface typeface)
    {
        // It reads the same memory, which lives as long as the face.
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

    /// <summary>Tells faces apart in keys.</summary>
    public int Number { get; }

    /// <summary>The file is mapped, not read: one with all Chinese characters is large, and few of them are seen.</summary>
    public static FontFace? Open(string path)
    {
        if (Opened.TryGetValue(path, out FontFace? face))
            return face;
        // A miss is asked for again: the content folder may still be coming.
        if (Assets.FileOf(path) is { } name && SKData.Create(name) is { } file && SKTypeface.FromData(file) is { } typeface)
            return Opened[path] = new(file, typeface);
        if (Missing.Add(path))
            Log.Error($"There is no font \"{path}\" that can be read.");
        return null;
    }

    public bool Has(int character)
    {
        if (!known.TryGetValue(character, out bool has))
            known[character] = has = drawn.ContainsGlyph(character);
        return has;
    }

    public void Shape(HarfBuzzSharp.Buffer text, Feature[] features) => shaper.Shape(text, features);

    /// <summary>None for a blank.</summary>
    public SKPath? OutlineOf(ushort glyph, float size)
    {
        drawn.Size = size;
        return drawn.GetGlyphPath(glyph);
    }
}
