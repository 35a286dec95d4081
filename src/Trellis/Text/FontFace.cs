using System;
using System.Collections.Generic;
using Gantry;
using HarfBuzzSharp;
using SkiaSharp;

namespace Trellis;

/// <summary>One font file, opened once for a whole run: it measures with HarfBuzz and gives the outlines of its letters.</summary>
internal sealed class FontFace : Asset
{
    private static readonly Dictionary<string, FontFace> Opened = new(StringComparer.OrdinalIgnoreCase);

    private readonly Font shaper;
    private readonly Dictionary<int, bool> known = [];
    private readonly SKFont drawn;

    static FontFace()
    {
        Assets.AddReader(".ttf", static (name, bytes) => new FontFace(name, bytes));
        Assets.AddReader(".ttc", static (name, bytes) => new FontFace(name, bytes));
    }

    private FontFace(string name, byte[] bytes)
    {
        Name = name;
        SKData data = SKData.CreateCopy(bytes);
        SKTypeface typeface = SKTypeface.FromData(data) ?? throw new System.IO.InvalidDataException("no font that can be read");
        // The blob reads the same memory, which lives as long as the face.
        var face = new Face(new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly, data.Dispose), 0);
        UnitsPerEm = face.UnitsPerEm;
        shaper = new Font(face);
        shaper.SetScale(UnitsPerEm, UnitsPerEm);
        shaper.SetFunctionsOpenType();
        drawn = new(typeface, 1000) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        CapHeight = drawn.Metrics.CapHeight / 1000;
        Number = Opened.Count;
    }

    public int UnitsPerEm { get; }

    public float CapHeight { get; }

    /// <summary>Tells faces apart in keys.</summary>
    public int Number { get; }

    public static FontFace? Open(string path)
    {
        if (Opened.TryGetValue(path, out FontFace? face))
            return face;
        // A miss is asked for again: the content folder may still be coming.
        if (Assets.Load<FontFace>(path) is { } loaded)
            Opened[path] = face = loaded;
        return face;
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
