using System.Text.Json;

namespace RuneClash.ContentTool.Checks;

/// <summary>A fault: the file, the place in it, the value, and what is wrong with it.</summary>
/// <param name="Line">Counted from 1. 0 if the finding names no line.</param>
/// <param name="Place">Where the fault is in the file, such as a column, a node or a sound. May be empty.</param>
public sealed record Finding(string File, int Line, string Place, string Value, string Message)
{
    public static Finding NoJson(string file, JsonException error)
    {
        // DocNode wraps the parser's exception, which knows the line.
        JsonException cause = error.InnerException as JsonException ?? error;
        return new Finding(
            file,
            (int)(cause.LineNumber ?? 0) + 1,
            Place: "",
            Value: "",
            "can't be read as JSON: " + cause.Message.Split(" LineNumber:")[0]
        );
    }

    /// <summary>Begins with file:line if the line is known, because editors and terminals can jump to such a place.</summary>
    public override string ToString()
    {
        string where = Line > 0 ? $"{File}:{Line}" : File;
        string what = Value.Length > 0 ? $"{Place} '{Value}'".TrimStart() : Place;
        return what.Length > 0 ? $"{where}: {what}: {Message}" : $"{where}: {Message}";
    }
}
