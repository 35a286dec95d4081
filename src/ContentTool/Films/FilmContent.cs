using System.IO;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Films;

/// <summary>Films and their captions: taken over as they are.</summary>
public sealed class FilmContent : IContentKind
{
    private static readonly string[] Extensions = [".webp", ".smi"];

    public string Rules => "1";

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "films");
        return !Directory.Exists(folder)
            ? []
            : Directory
                .GetFiles(folder)
                .Where(static file => Extensions.Contains(Path.GetExtension(file)))
                .Order(StringComparer.Ordinal)
                .Select(static file => Product.CopyOf(file, $"films/{Path.GetFileName(file)}"));
    }
}
