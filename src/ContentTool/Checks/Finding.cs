using System.Text.Json;

namespace RuneClash.ContentTool.Checks;

/// <summary>Something in <c>content/</c> that is wrong: in which file, where in it, which value, and what would be right.</summary>
/// <param name="Line">From 1; 0 when the whole file is meant.</param>
/// <param name="Place">The column, node or sound that the line belongs to; may be empty.</param>
public sealed record Finding(string File, int Line, string Place, string Value, string Message)
{
    public static Finding NoJson(string file, JsonException error)
    {
        // Documents tell the line in their text; the parser's own error lies within.
        JsonException cause = error.InnerException as JsonException ?? error;
        return new Finding(
            file,
            (int)(cause.LineNumber ?? 0) + 1,
            "",
            "",
            "can't be read as JSON: " + cause.Message.Split(" LineNumber:")[0]
        );
    }

    /// <summary>Editors and terminals jump to a place that is written as file:line.</summary>
    public override string ToString()
    {
        string where = Line > 0 ? $"{File}:{Line}" : File;
        string what = Value.Length > 0 ? $"{Place} '{Value}'".TrimStart() : Place;
        return what.Length > 0 ? $"{where}: {what}: {Message}" : $"{where}: {Message}";
    }
}
