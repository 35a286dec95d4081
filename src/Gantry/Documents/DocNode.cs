/*
 * Turns the bytes of a JSON document into a tree of nodes that can be searched in any order and
 * still know their lines. Parse moves one Utf8JsonReader through the bytes; Read builds a node
 * from the token it stands on and calls itself for nested values. The reader and the line count
 * are passed by reference, because an outer call has to go on where the inner one stopped. Numbers
 * stay text until DocValues converts them.
 */
using System.Text.Json;

namespace Gantry;

/// <summary>A value in a JSON document, with its line for error messages. Comments and trailing commas are allowed.</summary>
public sealed class DocNode(JsonTokenType type, int line)
{
    /// <summary>
    /// Deeper nesting makes the reader throw, which also bounds the recursion of Read. Objects
    /// nested through "children" take two levels each, a brace and a bracket.
    /// </summary>
    private const int Deepest = 256;

    public JsonTokenType Type { get; } = type;
    public int Line { get; } = line;

    /// <summary>The content of a string or a number; "" for all other values.</summary>
    public string Text { get; private init; } = "";
    public List<DocNode> Items { get; } = [];
    public List<(string Key, DocNode Value)> Members { get; } = [];

    public bool IsObject => Type == JsonTokenType.StartObject;
    public bool IsList => Type == JsonTokenType.StartArray;
    public bool IsText => Type == JsonTokenType.String;
    public bool IsNumber => Type == JsonTokenType.Number;
    public bool IsNull => Type == JsonTokenType.Null;

    /// <summary>
    /// Compares case-sensitively and returns the first of duplicate keys, whereas a loop over
    /// Members meets both. A missing key gives null, a key with the value null gives a node with
    /// IsNull.
    /// </summary>
    public DocNode? this[string key]
    {
        get
        {
            foreach ((string own, DocNode value) in Members)
                if (own == key)
                    return value;
            return null;
        }
    }

    public static DocNode Number(float value, int line) =>
        new(JsonTokenType.Number, line) { Text = value.ToString("R", System.Globalization.CultureInfo.InvariantCulture) };

    /// <exception cref="JsonException">The document is not valid JSON. The message names the line, counted from 1.</exception>
    public static DocNode Parse(ReadOnlySpan<byte> bytes)
    {
        if (bytes.StartsWith("\uFEFF"u8))
            bytes = bytes[3..];
        Utf8JsonReader reader = new(
            bytes,
            new JsonReaderOptions
            {
                CommentHandling = JsonCommentHandling.Skip,
                AllowTrailingCommas = true,
                MaxDepth = Deepest,
            }
        );
        int line = 1;
        int counted = 0;
        try
        {
            reader.Read();
            DocNode root = Read(ref reader, bytes, ref line, ref counted);
            // Needed although its result is unused: it makes the reader throw if anything but
            // white space and comments follows the root value.
            reader.Read();
            return root;
        }
        catch (JsonException error)
        {
            throw new JsonException($"line {error.LineNumber + 1}: {Bare(error.Message)}", error);
        }
    }

    public override string ToString() =>
        Type switch
        {
            JsonTokenType.StartObject => "{…}",
            JsonTokenType.StartArray => "[…]",
            JsonTokenType.String => $"\"{Text}\"",
            JsonTokenType.Number => Text,
            _ => Type.ToString().ToLowerInvariant(),
        };

    /// <summary>
    /// Expects the reader on the first token of a value and leaves it on the last, so the loops
    /// below can go on with their own Read.
    /// </summary>
    private static DocNode Read(ref Utf8JsonReader reader, ReadOnlySpan<byte> bytes, ref int line, ref int counted)
    {
        CountLines(reader, bytes, ref line, ref counted);
        DocNode node = new(reader.TokenType, line)
        {
            Text = reader.TokenType switch
            {
                JsonTokenType.String => TextOf(reader, line),
                JsonTokenType.Number => System.Text.Encoding.UTF8.GetString(reader.ValueSpan),
                _ => "",
            },
        };
        if (node.IsObject)
        {
            while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
            {
                CountLines(reader, bytes, ref line, ref counted);
                string key = TextOf(reader, line);
                reader.Read();
                node.Members.Add((key, Read(ref reader, bytes, ref line, ref counted)));
            }
        }
        else if (node.IsList)
        {
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                node.Items.Add(Read(ref reader, bytes, ref line, ref counted));
        }
        return node;
    }

    private static void CountLines(in Utf8JsonReader reader, ReadOnlySpan<byte> bytes, ref int line, ref int counted)
    {
        int start = (int)reader.TokenStartIndex;
        // Scans just the bytes since the last counted token, so newlines inside skipped comments
        // count too. If a brace, a newline and a key open the document, the key starts at 2 and
        // the line goes from 1 to 2.
        line += bytes[counted..start].Count((byte)'\n');
        counted = start;
    }

    private static string TextOf(in Utf8JsonReader reader, int line)
    {
        try
        {
            return reader.GetString()!;
        }
        catch (InvalidOperationException)
        {
            // Parse adds 1 to zero-based line numbers, so the line counted here goes in one lower.
            throw new JsonException("a text is not saved as UTF-8", null, line - 1, null);
        }
    }

    /// <summary>The message without the position that the parser adds, because the parser counts lines from 0.</summary>
    private static string Bare(string message) => message.Split(" LineNumber:")[0];
}
