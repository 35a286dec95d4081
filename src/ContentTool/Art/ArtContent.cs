using System.IO;
using System.Text.Json;
using RuneClash.ContentTool.Packing;
using SkiaSharp;

namespace RuneClash.ContentTool.Art;

/// <summary>
/// Packs the pictures below <c>content/art/</c>. The pictures of a folder that lies in a folder "atlas" share one texture, their page.
/// Every other picture gets a file of its own.
/// </summary>
public sealed class ArtContent(bool small = false) : IContentKind
{
    /// <summary>
    /// Pixels between the pictures on a page. With less, a picture that is drawn much smaller would show the edge of its neighbour.
    /// </summary>
    private const int Gap = 16;

    /// <summary>
    /// Hash of the tool's source files that draw pictures, set by the build. With the hash of all its source files, every change of the
    /// tool would draw all pages again, which takes long.
    /// </summary>
    public string Rules { get; } = IContentKind.MarkOf("ArtRules", small);

    public IEnumerable<Product> Products(string contentFolder)
    {
        string root = Path.Combine(contentFolder, "art");
        if (!Directory.Exists(root))
            yield break;
        foreach (string folder in Directory.GetDirectories(root, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            string[] files = Directory.GetFiles(folder).Where(ArtSprite.IsPictureFile).Order(StringComparer.Ordinal).ToArray();
            if (files.Length == 0)
                continue;
            string target = Path.GetRelativePath(root, folder).Replace('\\', '/');
            if (Path.GetFileName(Path.GetDirectoryName(folder)) == "atlas")
            {
                Lazy<Page> page = new(() => new Page(folder, files));
                yield return new Product(target + ".json", files, to => page.Value.WriteTable(to, target));
                yield return new Product(target + ".webp", files, to => page.Value.Paint(to, small)) { Effort = 40 * files.Length };
                continue;
            }
            foreach (string file in files)
                yield return new Product(
                    $"{target}/{Path.GetFileNameWithoutExtension(file)}.webp",
                    [file],
                    to => PaintAlone(file, to, small)
                )
                {
                    Effort = 800,
                };
        }
    }

    private static void PaintAlone(string file, Stream to, bool small)
    {
        using ArtSprite sprite = ArtSprite.Read(file);
        using SKBitmap picture = new(Pixels(sprite.Width), Pixels(sprite.Height), SKColorType.Rgba8888, SKAlphaType.Premul);
        using (SKCanvas canvas = new(picture))
        {
            canvas.Clear();
            ArtPainter.Paint(canvas, sprite, 0, 0);
        }
        ArtPainter.Save(picture, to, small);
    }

    private static int Pixels(float units) => (int)MathF.Ceiling(units * ArtPainter.Density);

    private sealed class Page
    {
        private readonly ArtSprite[] sprites;
        private readonly Sides[] overhangs;

        /// <summary>
        /// The upper left corner of each picture on the page. Its overhang, which is drawn beyond its edges, lies around it.
        /// </summary>
        private readonly (int X, int Y)[] places;
        private readonly int width;
        private readonly int height;

        public Page(string folder, string[] files)
        {
            sprites = Array.ConvertAll(files, ArtSprite.Read);
            overhangs = [.. sprites.AsParallel().AsOrdered().Select(ArtPainter.OverhangOf)];
            (int, int)[] sizes =
            [
                .. sprites.Zip(
                    overhangs,
                    (sprite, over) =>
                        (Pixels(sprite.Width) + over.Left + over.Right + Gap, Pixels(sprite.Height) + over.Top + over.Bottom + Gap)
                ),
            ];
            (width, height, places) = PageLayout.Of(sizes, folder);
            for (int i = 0; i < places.Length; i++)
                places[i] = (places[i].X + overhangs[i].Left, places[i].Y + overhangs[i].Top);
        }

        /// <summary>
        /// Writes the layout file of the atlas: an object with an <c>Atlas</c> component, which lists the place of each sprite.
        /// </summary>
        public void WriteTable(Stream to, string target)
        {
            using Utf8JsonWriter json = new(to);
            json.WriteStartObject();
            json.WriteString("name", Path.GetFileName(target));
            json.WriteStartObject("Atlas");
            json.WriteString("texture", "@" + target);
            json.WriteNumber("density", ArtPainter.Density);
            json.WriteStartArray("sprites");
            for (int i = 0; i < sprites.Length; i++)
            {
                json.WriteStartObject();
                json.WriteString("name", sprites[i].Name);
                Write(
                    json,
                    "rect",
                    places[i].X,
                    places[i].Y,
                    sprites[i].Width * ArtPainter.Density,
                    sprites[i].Height * ArtPainter.Density
                );
                if (sprites[i].Border.Any(side => side > 0))
                    Write(json, "border", sprites[i].Border);
                Sides over = overhangs[i];
                if (over != default)
                    Write(json, "overhang", over.Left, over.Top, over.Right, over.Bottom);
                json.WriteEndObject();
            }
            json.WriteEndArray();
            json.WriteEndObject();
            json.WriteEndObject();
        }

        public void Paint(Stream to, bool small)
        {
            using SKBitmap picture = new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
            using (SKCanvas canvas = new(picture))
            {
                canvas.Clear();
                for (int i = 0; i < sprites.Length; i++)
                {
                    ArtPainter.Paint(canvas, sprites[i], places[i].X, places[i].Y, overhangs[i]);
                    sprites[i].Dispose();
                }
            }
            for (int i = 0; i < sprites.Length; i++)
            {
                ((int x, int y), Sides over) = (places[i], overhangs[i]);
                // repeat the pixels at the edges in this picture's half of the gap, so that the edges don't fade out
                ArtPainter.Prolong(
                    picture,
                    new SKRectI(
                        x - over.Left,
                        y - over.Top,
                        x + Pixels(sprites[i].Width) + over.Right,
                        y + Pixels(sprites[i].Height) + over.Bottom
                    ),
                    Gap / 2
                );
            }
            ArtPainter.Save(picture, to, small);
        }

        private static void Write(Utf8JsonWriter json, string key, params ReadOnlySpan<float> numbers)
        {
            json.WriteStartArray(key);
            foreach (float number in numbers)
                json.WriteNumberValue(number);
            json.WriteEndArray();
        }
    }
}
