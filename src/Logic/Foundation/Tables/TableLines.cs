using System;

namespace K.Logic;

/// <summary>
/// Goes through the lines of a table and skips empty ones. <see cref="FileLine"/> is the line number that an editor shows.
/// </summary>
internal ref struct TableLines
{
    private const char ByteOrderMark = '\uFEFF';

    private readonly char end;
    private ReadOnlySpan<char> rest;

    public TableLines(string text)
    {
        rest = text.AsSpan();
        if (rest.Length > 0 && rest[0] == ByteOrderMark)
            rest = rest[1..];
        // Some old editors write only a carriage return at the end of a line. In files with line feeds a carriage return doesn't end a
        // line.
        end = rest.Contains('\n') ? '\n' : '\r';
    }

    public ReadOnlySpan<char> Current { get; private set; }

    /// <summary>0 for the header, then 1, 2 and so on. Empty lines are not counted.</summary>
    public int Index { get; private set; } = -1;

    public int FileLine { get; private set; }

    public bool MoveNext()
    {
        while (!rest.IsEmpty)
        {
            int length = rest.IndexOf(end);
            ReadOnlySpan<char> line = length < 0 ? rest : rest[..length];
            rest = length < 0 ? default : rest[(length + 1)..];
            FileLine++;
            if (end == '\n' && length >= 0 && line.Length > 0 && line[^1] == '\r')
                line = line[..^1];
            if (!line.IsEmpty)
            {
                Index++;
                Current = line;
                return true;
            }
        }
        return false;
    }
}
