using System.Globalization;
using System.Text;
using Gantry;

namespace Trellis;

/// <summary>
/// A text without its colour tags, and the colours with the positions at which they begin. "[rrggbb]" sets a colour, "[-]" returns to the
/// former one, and a tag need not be closed. A backslash followed by "n" becomes a line break, because text tables have each text on one
/// line.
/// </summary>
internal readonly record struct MarkedText(string Plain, IReadOnlyList<(int From, Color? Color)> Colors)
{
    private static readonly (int, Color?)[] None = [];

    public static MarkedText Read(string text)
    {
        if (text.AsSpan().IndexOfAny('[', '\\') < 0)
            return new(text, None);
        StringBuilder plain = new(text.Length);
        List<(int, Color?)> colors = [];
        Stack<Color?> former = [];
        Color? now = null;
        for (int at = 0; at < text.Length; )
        {
            if (text[at] == '[' && at + 2 < text.Length && text[at + 1] == '-' && text[at + 2] == ']')
            {
                now = former.TryPop(out Color? back) ? back : null;
                colors.Add((plain.Length, now));
                at += 3;
            }
            else if (
                text[at] == '['
                && at + 7 < text.Length
                && text[at + 7] == ']'
                && uint.TryParse(text.AsSpan(at + 1, 6), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint hex)
            )
            {
                former.Push(now);
                now = Color.From255((int)(hex >> 16), (int)(hex >> 8) & 255, (int)hex & 255);
                colors.Add((plain.Length, now));
                at += 8;
            }
            else if (text[at] == '\\' && at + 1 < text.Length && text[at + 1] == 'n')
            {
                plain.Append('\n');
                at += 2;
            }
            else
            {
                plain.Append(text[at++]);
            }
        }
        return new(plain.ToString(), colors);
    }
}
