/*
 * Lists the .webp and .smi files that lie directly in the films folder as products to copy, or
 * nothing if the folder is missing.
 */
using System.IO;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Films;

/// <summary>Films and their captions, which are copied without changes.</summary>
public sealed class FilmContent : IContentKind
{
    private static readonly string[] Extensions = [".webp", ".smi"];

    public string Rules => "1";

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "films");
        if (!Directory.Exists(folder))
            return [];
        IEnumerable<string> files = Directory.GetFiles(folder).Where(static file => Extensions.Contains(Path.GetExtension(file)));
        // Ordinal sorting makes the order independent of the file system and the culture.
        return files.Order(StringComparer.Ordinal).Select(static file => Product.CopyOf(file, $"films/{Path.GetFileName(file)}"));
    }
}
