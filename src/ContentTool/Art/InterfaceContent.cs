using System.IO;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Art;

/// <summary>Layouts and fonts, which are copied without changes.</summary>
public sealed class InterfaceContent : IContentKind
{
    /// <summary>The folders below <c>content/</c>, and the asset folder that their files are copied to.</summary>
    public static readonly (string Folder, string AssetFolder)[] Folders = [("layouts", ""), ("fonts", "fonts/")];

    public string Rules => "1";

    public IEnumerable<Product> Products(string contentFolder)
    {
        foreach ((string name, string assetFolder) in Folders)
        {
            string folder = Path.Combine(contentFolder, name);
            if (!Directory.Exists(folder))
                continue;
            foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
                if (!file.EndsWith(".md", StringComparison.Ordinal))
                    yield return Product.CopyOf(file, assetFolder + Path.GetRelativePath(folder, file).Replace('\\', '/'));
        }
    }
}
