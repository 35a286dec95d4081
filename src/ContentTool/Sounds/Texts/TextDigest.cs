using System.Security.Cryptography;
using System.Text;
using Gantry;

namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// Calculates a hash of the text of a sound, including the voices, bodies and waves that it names (see <see cref="Shelf"/>). So after a
/// change of a voice, only the sounds that use it are made again. Comments in the texts don't count.
/// </summary>
internal sealed class TextDigest(Shelf shelf, TextPlace place)
{
    private readonly StringBuilder all = new();

    public static string Of(DocNode text, double loud, Shelf shelf, TextPlace place)
    {
        TextDigest digest = new(shelf, place);
        digest.all.Append(System.Globalization.CultureInfo.InvariantCulture, $"{loud} {place.Color} {place.Size} ");
        digest.Add(text);
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(digest.all.ToString())).AsSpan(0, 8));
    }

    private void Add(DocNode node)
    {
        if (!node.IsObject && !node.IsList)
        {
            all.Append(node.IsText ? place.Fill(node.Text) : node.ToString()).Append(' ');
            return;
        }
        all.Append('(');
        foreach (DocNode item in node.Items)
            Add(item);
        foreach ((string key, DocNode value) in node.Members)
        {
            all.Append(key).Append(' ');
            Add(value.IsText && shelf.TextOf(key, place.Fill(value.Text)) is { } named ? named : value);
        }
        all.Append(')');
    }
}
