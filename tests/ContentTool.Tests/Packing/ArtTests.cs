/*
 * Checks how drawings and pictures become the packed images of the user interface. Each test fills
 * a temporary folder with small files, asks ArtContent for its products and makes them in memory.
 * Pictures in a folder below atlas share one page plus a JSON file that tells where each sprite
 * lies, while a file below pictures becomes an image of its own. The faulty drawings must lead to
 * a ContentFault that says what is wrong.
 */
using System.IO;
using System.Text.Json;
using RuneClash.ContentTool.Art;
using RuneClash.ContentTool.Packing;
using SkiaSharp;

namespace RuneClash.ContentTool.Tests.Packing;

public sealed class ArtTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so each has its own folder, which Dispose
    /// deletes.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("art").FullName;

    [Fact]
    public void The_pictures_of_a_folder_become_one_atlas()
    {
        Draw("atlas/Ui_Test/red.svg", 20, 10, "#ff0000", "data-border=\"4 3 2 1\"");
        // The width of 30.5 units must give 61 pixels. Rounding before doubling would give 60 or
        // 62.
        Draw("atlas/Ui_Test/blue.svg", 30.5, 40, "#0000ff");
        using (SKBitmap green = new(12, 12))
        {
            green.Erase(SKColors.Lime);
            using FileStream file = File.Create(PathOf("atlas/Ui_Test/green.png"));
            green.Encode(file, SKEncodedImageFormat.Png, 100);
        }
        Draw("pictures/wide.svg", 900, 5, "#ff0000");

        Dictionary<string, Product> products = new ArtContent()
            .Products(folder)
            .ToDictionary(product => product.Target, product => product);
        // Three products come from four files, because the three in Ui_Test share one page and one
        // JSON file.
        Assert.Equal(
            ["ui/atlas/Ui_Test.json", "ui/atlas/Ui_Test.webp", "ui/pictures/wide.webp"],
            products.Keys.Order(StringComparer.Ordinal)
        );
        using SKBitmap page = SKBitmap.Decode(Make(products["ui/atlas/Ui_Test.webp"]));
        JsonElement atlas = JsonDocument.Parse(Make(products["ui/atlas/Ui_Test.json"])).RootElement.GetProperty("Atlas");
        Dictionary<string, JsonElement> sprites = atlas
            .GetProperty("sprites")
            .EnumerateArray()
            .ToDictionary(sprite => sprite.GetProperty("name").GetString()!, sprite => sprite);
        Assert.Equal([4, 3, 2, 1], Numbers(sprites["red"], "border"));
        // Width and height in pixels. Each unit of a drawing becomes two pixels, but a .png file keeps its size.
        foreach (
            (string? name, float width, float height, SKColor color) in new[]
            {
                ("red", 40f, 20f, SKColors.Red),
                ("blue", 61f, 80f, SKColors.Blue),
                ("green", 12f, 12f, SKColors.Lime),
            }
        )
        {
            // The rectangle holds left, top, width and height in pixels of the page.
            float[] rect = Numbers(sprites[name], "rect");
            Assert.Equal((width, height), (rect[2], rect[3]));
            // also one pixel beyond the edges, because the graphics chip mixes neighbouring pixels
            for (int x = Math.Max(0, (int)rect[0] - 1); x <= rect[0] + width; x++)
            for (int y = Math.Max(0, (int)rect[1] - 1); y <= rect[1] + height; y++)
                Assert.InRange(Distance(color, page.GetPixel(x, y)), 0, 48);
        }
    }

    /// <summary>
    /// In the third case the border numbers 5 and 5 add up to 10, more than both the width of 9 and
    /// the height of 5. The fourth drawing is not closed, so the complaint gives the file and line.
    /// </summary>
    [Theory]
    [InlineData("<svg height=\"5\"/>", "width")]
    [InlineData("<svg width=\"9\" height=\"5\" data-border=\"1 2 3\"/>", "four numbers")]
    [InlineData("<svg width=\"9\" height=\"5\" data-border=\"5 0 5 0\"/>", "larger than the drawing")]
    [InlineData("<svg width=\"9\"", "bad.svg:1")]
    [InlineData("<html/>", "<svg>")]
    public void A_fault_in_a_drawing_is_reported(string text, string complaint)
    {
        File.WriteAllText(PathOf("atlas/Ui_Test/bad.svg"), text);
        // Products is called outside Assert.Throws, so listing must succeed even with a faulty
        // drawing. The fault may come only when the product is made.
        Product page = new ArtContent().Products(folder).First();
        Assert.Contains(complaint, Assert.Throws<ContentFault>(() => Make(page)).Message);
    }

    /// <summary>The difference of the channel that differs most.</summary>
    private static int Distance(SKColor one, SKColor other) =>
        Math.Max(Math.Abs(one.Red - other.Red), Math.Max(Math.Abs(one.Green - other.Green), Math.Abs(one.Blue - other.Blue)));

    /// <summary>
    /// Reads a list of numbers of a sprite, such as its border or rectangle. A missing key throws
    /// and fails the test.
    /// </summary>
    private static float[] Numbers(JsonElement sprite, string key) =>
        [.. sprite.GetProperty(key).EnumerateArray().Select(number => number.GetSingle())];

    /// <summary>
    /// Lets the product write into memory, so no packed file is needed to look at the result.
    /// </summary>
    private static byte[] Make(Product product)
    {
        using MemoryStream stream = new();
        product.Make(stream);
        return stream.ToArray();
    }

    /// <summary>
    /// Writes a drawing that is one filled rectangle, so each pixel of its sprite has a known
    /// colour. The invariant format keeps the point in 30.5 on computers whose language writes a
    /// comma.
    /// </summary>
    private void Draw(string name, double width, double height, string color, string more = "") =>
        File.WriteAllText(
            PathOf(name),
            FormattableString.Invariant(
                $"<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{width}\" height=\"{height}\" {more}><rect width=\"{width}\" height=\"{height}\" fill=\"{color}\"/></svg>"
            )
        );

    /// <summary>
    /// Gives the path below art/ui and creates its folder, so callers can write at once.
    /// </summary>
    private string PathOf(string name)
    {
        string path = Path.Combine(folder, "art", "ui", name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        return path;
    }

    public void Dispose() => Directory.Delete(folder, true);
}
