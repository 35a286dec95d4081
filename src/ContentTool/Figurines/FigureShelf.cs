using System.Collections.Concurrent;
using System.IO;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Keeps the figures that are built for maps, so that things that stand on several maps are built only once.</summary>
internal sealed class FigureShelf(string recipeFolder, FigureBaker baker)
{
    private readonly ConcurrentDictionary<string, Lazy<Figure>> figures = new(StringComparer.Ordinal);

    public Figure this[string id] => figures.GetOrAdd(id, name => new Lazy<Figure>(() => baker.MakeFull(Recipe.Read(FileOf(name))))).Value;

    public string FileOf(string id) => Path.Combine(recipeFolder, id + ".json");
}
