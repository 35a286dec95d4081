using System.Text.Json;

namespace Gantry;

/// <summary>A fault that <see cref="DocumentCheck"/> has found.</summary>
/// <param name="Document">Path of the document with the fault. It may be one that the checked document uses.</param>
/// <param name="Object">Path of the object with the fault; "" = the document itself.</param>
public readonly record struct DocumentFault(string Document, int Line, string Object, string Message);

/// <summary>
/// Reads documents only to find their faults. A document is a JSON file, such as a layout, a template, a clip or a material. The pictures,
/// sounds and models that it names have to exist, but may be empty files.
/// </summary>
public static class DocumentCheck
{
    /// <returns>The root of the template in the document; null when it holds something else or can't be read.</returns>
    public static SceneObject? Run(string name, byte[] bytes, List<DocumentFault> faults)
    {
        Document.Faults = faults;
        try
        {
            DocNode root = DocNode.Parse(bytes);
            if (root.IsList)
                DocValues.Curve(root);
            else if (DataIn(root) is { } type)
                Document.ReadData(type, name, bytes);
            else if (root["tracks"] is not null)
                ClipReader.Read(root);
            else if (root["shader"] is not null)
                Drawing.MaterialReader.Read(name, bytes);
            else
                return Document.ReadTemplate(name, bytes)?.Root;
        }
        catch (Exception error) when (error is JsonException or DocError or System.IO.InvalidDataException)
        {
            (int line, string message) = Split(error.Message);
            faults.Add(new(name, line, "", message));
        }
        finally
        {
            Document.Faults = null;
        }
        return null;
    }

    private static Type? DataIn(DocNode root)
    {
        foreach ((string key, _) in root.Members)
            if (ClassTable.Find(key) is { } type && type.IsSubclassOf(typeof(DataAsset)))
                return type;
        return null;
    }

    /// <summary>Takes the line from messages that begin with "line 7: ".</summary>
    private static (int Line, string Message) Split(string message) =>
        message.StartsWith("line ", StringComparison.Ordinal)
        && message.IndexOf(": ", StringComparison.Ordinal) is > 5 and var end
        && int.TryParse(message.AsSpan(5, end - 5), out int line)
            ? (line, message[(end + 2)..])
            : (1, message);
}
