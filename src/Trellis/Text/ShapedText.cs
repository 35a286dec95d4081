using System.Globalization;
using HarfBuzzSharp;

namespace Trellis;

/// <summary>The shape of a letter with its advance and offset, as shares of the type size.</summary>
internal readonly record struct ShapedGlyph(FontFace Face, ushort Glyph, float Advance, float X, float Y);

/// <summary>Characters that belong together and are never separated, with their glyphs.</summary>
/// <param name="Start">Index of the first character.</param>
internal readonly record struct Cluster(int Start, int FirstGlyph, int GlyphCount, float Advance, LineBreak After);

/// <summary>
/// A measured text on a single line, before <see cref="TextLines"/> breaks it. Most texts are kept, and used again for the same font and
/// language.
/// </summary>
internal sealed class ShapedText
{
    /// <summary>Maximum number of texts that are kept.</summary>
    private const int MostKept = 4000;

    /// <summary>Longer texts are not kept.</summary>
    private const int LongestKept = 400;

    /// <summary>
    /// Number of characters in which <see cref="FirstFace"/> looks for a letter, so that digits and signs before the letter use the same
    /// face as the letter.
    /// </summary>
    private const int LetterSearch = 24;

    private static readonly Dictionary<(UiFont, string, string), ShapedText> Known = [];

    /// <summary>Word joiner, a character without width.</summary>
    private const char Joiner = '\u2060';

    /// <summary>Maximum number of marks, such as accents, on one letter. More of them would cover the lines above.</summary>
    private const int MostMarks = 3;

    private static readonly HarfBuzzSharp.Buffer Buffer = new();

    public readonly List<ShapedGlyph> Glyphs = [];
    public readonly List<Cluster> Clusters = [];

    private ShapedText() { }

    /// <summary>Whether some letters come from another face than the first one of the font. The lines can be higher then.</summary>
    public bool IsMixed { get; private set; }

    /// <summary>Width of the text on one line, as a share of the type size.</summary>
    public float Width { get; private set; }

    public static ShapedText Of(UiFont font, string text, string language)
    {
        if (Known.TryGetValue((font, text, language), out ShapedText? shaped))
            return shaped;
        shaped = new();
        shaped.Shape(font, text, language);
        if (text.Length > LongestKept)
            return shaped;
        if (Known.Count >= MostKept)
            Known.Clear();
        return Known[(font, text, language)] = shaped;
    }

    private void Shape(UiFont font, string text, string language)
    {
        text = Repaired(text);
        bool marksWords = text.Contains(BreakRules.WordEnd);
        int from = 0;
        while (from < text.Length)
        {
            if (text[from] == '\n')
            {
                Clusters.Add(new(from++, Glyphs.Count, 0, 0, LineBreak.Must));
                continue;
            }
            int to = from;
            FontFace? face = NextRun(font, text, ref to);
            if (face == null)
                return;
            IsMixed |= face != font.Face(0);
            AddRun(face, font.Features, text, from, to, language, marksWords);
            from = to;
        }
    }

    /// <summary>
    /// Moves <paramref name="at"/> behind the next characters that use the same face, and returns that face. Digits and signs use the face
    /// of the characters beside them if that face can draw them, so that fewer lines have two faces.
    /// </summary>
    private static FontFace? NextRun(UiFont font, string text, ref int at)
    {
        FontFace? face = FirstFace(font, text, at);
        do at += char.IsHighSurrogate(text[at]) ? 2 : 1;
        while (at < text.Length && text[at] != '\n' && GoesWith(font, face, text, at));
        return face;
    }

    private static FontFace? FirstFace(UiFont font, string text, int at)
    {
        int first = char.ConvertToUtf32(text, at);
        int end = Math.Min(text.Length, at + LetterSearch);
        for (int i = at; i < end && text[i] != '\n'; i += char.IsHighSurrogate(text[i]) ? 2 : 1)
        {
            if (!IsLetter(text, i))
                continue;
            FontFace? ofLetter = font.FaceFor(char.ConvertToUtf32(text, i));
            return ofLetter?.Has(first) == true ? ofLetter : font.FaceFor(first);
        }
        return font.FaceFor(first);
    }

    private static bool GoesWith(UiFont font, FontFace? face, string text, int at)
    {
        int character = char.ConvertToUtf32(text, at);
        return IsMark(text, at) || !IsLetter(text, at) && face?.Has(character) == true || font.FaceFor(character) == face;
    }

    private void AddRun(FontFace face, Feature[] features, string text, int from, int to, string language, bool marksWords)
    {
        Buffer.ClearContents();
        Buffer.AddUtf16(text.AsSpan(), from, to - from);
        Buffer.GuessSegmentProperties();
        Buffer.Direction = Direction.LeftToRight;
        if (language != "")
            Buffer.Language = new Language(language);
        face.Shape(Buffer, features);
        ReadOnlySpan<GlyphInfo> infos = Buffer.GetGlyphInfoSpan();
        ReadOnlySpan<GlyphPosition> places = Buffer.GetGlyphPositionSpan();
        float em = face.UnitsPerEm;
        for (int i = 0; i < infos.Length; )
        {
            int start = (int)infos[i].Cluster;
            int first = Glyphs.Count;
            float advance = 0;
            for (; i < infos.Length && infos[i].Cluster == start; i++)
            {
                Glyphs.Add(new(face, (ushort)infos[i].Codepoint, places[i].XAdvance / em, places[i].XOffset / em, places[i].YOffset / em));
                advance += places[i].XAdvance / em;
            }
            int next = i < infos.Length ? (int)infos[i].Cluster : to;
            Width += advance;
            Clusters.Add(new(start, first, Glyphs.Count - first, advance, BreakRules.Behind(text, start, next, marksWords)));
        }
    }

    private static bool IsLetter(string text, int at) => CharUnicodeInfo.GetUnicodeCategory(text, at) is <= UnicodeCategory.OtherLetter;

    private static bool IsMark(string text, int at) =>
        CharUnicodeInfo.GetUnicodeCategory(text, at)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Format;

    /// <summary>
    /// Replaces unpaired surrogates by U+FFFD, control characters except line breaks by spaces, and carriage returns and superfluous marks
    /// by characters without width. The indices stay the same.
    /// </summary>
    private static string Repaired(string text)
    {
        char[]? repaired = null;
        int marks = 0;
        for (int i = 0; i < text.Length; i++)
        {
            marks = IsMark(text, i) ? marks + 1 : 0;
            if (char.IsSurrogatePair(text, i))
                i++;
            else if (char.IsSurrogate(text[i]))
                (repaired ??= text.ToCharArray())[i] = '\uFFFD';
            else if (marks > MostMarks)
                (repaired ??= text.ToCharArray())[i] = Joiner;
            else if (char.IsControl(text[i]) && text[i] != '\n')
                (repaired ??= text.ToCharArray())[i] = text[i] == '\r' ? Joiner : ' ';
        }
        return repaired == null ? text : new(repaired);
    }
}
