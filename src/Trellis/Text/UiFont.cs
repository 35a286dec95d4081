using Gantry;
using HarfBuzzSharp;

namespace Trellis;

/// <summary>Faces in the order in which a character is looked for. System fonts are never used: every machine measures the same.</summary>
public sealed class UiFont : DataAsset
{
    public List<string> faces = [];

    /// <summary>Features of the letter shapes, such as "lnum", separated by blanks.</summary>
    public string features = "";

    /// <summary>From line to line, in shares of the size. Letters that only another face has get <see cref="RoomyLine"/> at least.</summary>
    public float lineHeight = RoomyLine;

    private const float RoomyLine = 1.28f;

    private static UiFont? body;
    private FontFace?[]? opened;
    private Feature[]? parsed;

    /// <summary>For labels that name no font.</summary>
    internal static UiFont Body =>
        body ??= new() { Name = "body", faces = ["fonts/NotoSans-Bold", "fonts/NotoSansThai-Bold", "fonts/NotoSansCJK-Bold"] };

    internal Feature[] Features =>
        parsed ??= Array.ConvertAll(
            features.Split(' ', StringSplitOptions.RemoveEmptyEntries),
            static name => new Feature(Tag.Parse(name), 1)
        );

    internal float LineHeightOf(ShapedText text) => text.IsMixed ? MathF.Max(lineHeight, RoomyLine) : lineHeight;

    /// <summary>Height of a capital, in shares of the size.</summary>
    internal float CapHeight => Face(0)?.CapHeight ?? 0.7f;

    /// <summary>The first face that has the character; the first of all when none has it.</summary>
    internal FontFace? FaceFor(int character)
    {
        for (int i = 0; i < faces.Count; i++)
            if (Face(i) is { } face && face.Has(character))
                return face;
        return Face(0);
    }

    internal bool Has(int character)
    {
        for (int i = 0; i < faces.Count; i++)
            if (Face(i)?.Has(character) == true)
                return true;
        return false;
    }

    internal FontFace? Face(int index)
    {
        if (index >= faces.Count)
            return null;
        opened ??= new FontFace?[faces.Count];
        return opened[index] ??= FontFace.Open(faces[index]);
    }
}
