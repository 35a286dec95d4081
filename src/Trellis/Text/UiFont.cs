using Gantry;
using HarfBuzzSharp;

namespace Trellis;

/// <summary>
/// A font that consists of several files ("faces"). A letter is looked for in each of them in order. System fonts are never used, so that
/// text has the same size on all computers.
/// </summary>
public sealed class UiFont : DataAsset
{
    public List<string> faces = [];

    /// <summary>OpenType features, such as "lnum", separated by spaces.</summary>
    public string features = "";

    /// <summary>
    /// Distance between lines as a share of the type size. For a text that also has letters from another face than the first, it is at
    /// least <see cref="RoomyLine"/>.
    /// </summary>
    public float lineHeight = RoomyLine;

    private const float RoomyLine = 1.28f;

    private static UiFont? body;
    private FontFace?[]? opened;
    private Feature[]? parsed;

    /// <summary>The font of labels that name none.</summary>
    internal static UiFont Body =>
        body ??= new() { Name = "body", faces = ["fonts/NotoSans-Bold", "fonts/NotoSansThai-Bold", "fonts/NotoSansCJK-Bold"] };

    internal Feature[] Features =>
        parsed ??= Array.ConvertAll(
            features.Split(' ', StringSplitOptions.RemoveEmptyEntries),
            static name => new Feature(Tag.Parse(name), 1)
        );

    internal float LineHeightOf(ShapedText text) => text.IsMixed ? MathF.Max(lineHeight, RoomyLine) : lineHeight;

    /// <summary>Height of a capital letter as a share of the type size.</summary>
    internal float CapHeight => Face(0)?.CapHeight ?? 0.7f;

    /// <summary>The first face that has the character, or the first one of all if none has it.</summary>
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
