using System.IO;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Art;

/// <summary>Layouts and fonts: taken over as they are.</summary>
public sealed class InterfaceContent : IContentKind
{
    /// <summary>Folder below <c>content/</c> and where its files go.</summary>
    public static readonly (string Room, string AssetFolder)[] Rooms = [("layouts", ""), ("fonts", "fonts/")];

    public string Rules => "1";

    public IEnumerable<Product> Products(string contentFolder)
    {
        foreach ((string room, string assetFolder) in Rooms)
        {
            string folder = Path.Combine(contentFolder, room);
            if (!Directory.Exists(folder))
                continue;
            foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
                if (!file.EndsWith(".md", StringComparison.Ordinal))
                    yield return Product.CopyOf(file, assetFolder + Path.GetRelativePath(folder, file).Replace('\\', '/'));
        }
    }
}
