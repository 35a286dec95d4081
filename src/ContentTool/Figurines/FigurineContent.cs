/*
 * Lists what can be made from the texts in the models folder, each product with its sources and a
 * function that writes it. Products is an iterator, so folders and texts are read while the caller
 * walks through the list, but figures are baked only when such a function runs. Palette, baker and
 * shelf are shared by the functions of one walk. Map and effect texts are read during the walk
 * itself, because they decide which sources or products there are.
 */
using System.IO;
using Gantry;
using Gantry.Drawing;
using RuneClash.ContentTool.Art;
using RuneClash.ContentTool.Figurines.Maps;
using RuneClash.ContentTool.Packing;
using SkiaSharp;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Figures, maps and effects: everything below <c>content/models/</c>.</summary>
public sealed class FigurineContent(bool small = false) : IContentKind
{
    /// <summary>
    /// Hash of the source files that make figures, maps and effects, calculated by the build. When it changes, all of them are made again.
    /// That takes long, so changes elsewhere in the tool don't count.
    /// </summary>
    public string Rules { get; } = IContentKind.MarkOf("FigurineRules", small);

    public IEnumerable<Product> Products(string contentFolder)
    {
        string folder = Path.Combine(contentFolder, "models");
        string recipes = Path.Combine(folder, "recipes");
        string paints = Path.Combine(folder, "palette.json");
        string movements = Path.Combine(folder, "clips.json");
        // Lazy runs each function once, even if several threads ask, and remembers its exception,
        // so a faulty palette gives the same fault to each product that needs it.
        Lazy<Palette> palette = new(() => JsonText.Guard(paints, () => new Palette(paints)));
        Lazy<FigureBaker> baker = new(() => new FigureBaker(palette.Value, JsonText.Guard(movements, () => new ClipTexts(movements))));
        Lazy<FigureShelf> shelf = new(() => new FigureShelf(recipes, baker.Value));

        foreach (string file in TextsIn(recipes))
        {
            string id = Path.GetFileNameWithoutExtension(file);
            yield return new Product(
                $"models/{id}.model",
                [.. Recipe.FilesOf(file), paints, movements],
                to => ModelFile.Write(to, baker.Value.Bake(Recipe.Read(file)))
            )
            {
                Effort = 150,
            };
        }

        string[] maps = [.. TextsIn(Path.Combine(folder, "maps"))];
        // Each ordered pair counts: maps a and b give a with a, a with b, b with a and b with b,
        // so 4 models and 4 grounds.
        foreach (string first in maps)
        foreach (string second in maps)
        {
            string id = MapText.IdOf(first, second);
            Lazy<MapText> map = new(() => first == second ? MapText.Read(first) : MapText.Read(first, second));
            // The recipes that the map names are sources too, so the map is read here, and a fault
            // in it ends the listing. A recipe that doesn't exist is listed by its own path,
            // without a call of FilesOf.
            string[] sources =
            [
                .. new[] { first, second }.Distinct(),
                paints,
                .. map
                    .Value.Recipes.Select(r => Path.Combine(recipes, r + ".json"))
                    .SelectMany(static recipe => File.Exists(recipe) ? Recipe.FilesOf(recipe) : [recipe])
                    .Distinct(),
            ];
            yield return new Product($"maps/{id}.model", sources, to => ModelFile.Write(to, new MapBaker(shelf.Value).Bake(map.Value, id)))
            {
                Effort = 200,
            };
            // The ground needs the recipes as well, because Spots measures the feet of the
            // figures. It takes them from the shared shelf, as the model does.
            yield return new Product(
                $"maps/{id}-ground.webp",
                sources,
                to =>
                {
                    using SKBitmap picture = new GroundPainter(palette.Value).Paint(map.Value, new MapBaker(shelf.Value).Spots(map.Value));
                    ArtPainter.Save(picture, to, small);
                }
            )
            {
                Effort = 1500,
            };
        }
        string effectFile = Path.Combine(folder, "effects.json");
        EffectTexts effects = JsonText.Guard(effectFile, () => new EffectTexts(effectFile));
        // Each quality of an effect has a file with the layers that it adds. The quality "" stands for the layers that are always drawn.
        foreach ((string? effect, string? colour) in effects.All)
        foreach (string quality in effects.PartsOf(effect))
            yield return new Product(
                $"effects/{effect}-{colour}{(quality == "" ? "" : "-" + quality)}.effect",
                [effectFile],
                to => Effect.Write(to, effects.Bake(effect, colour, quality))
            );
        yield return new Product(
            "effects/sprites.webp",
            [effectFile],
            to =>
            {
                using SKBitmap picture = effects.PaintSprites();
                ArtPainter.Save(picture, to, small);
            }
        );

        // There are no sources, because the picture comes from code alone. One table serves all
        // maps: MapBaker refers to it by a fixed name.
        yield return new Product(
            "maps/table.webp",
            [],
            to =>
            {
                using SKBitmap picture = TablePainter.Paint();
                ArtPainter.Save(picture, to, small);
            }
        )
        {
            Effort = 1000,
        };
    }

    private static IEnumerable<string> TextsIn(string folder) =>
        Directory.Exists(folder) ? Directory.EnumerateFiles(folder, "*.json") : throw new ContentFault(folder, "the folder is missing");
}
