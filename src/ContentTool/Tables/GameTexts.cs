using System.IO;
using System.Text;
using RuneClash.ContentTool.Packing;

namespace RuneClash.ContentTool.Tables;

/// <summary>
/// Packs the texts of all languages, and inserts numbers from the tables into them. Curves, levels, behaviour trees, lessons, lists of
/// forbidden words and the list of languages are only copied.
/// </summary>
public sealed class GameTexts : IContentKind
{
    private static readonly (string Folder, string AssetFolder)[] Folders =
    [
        ("curves", "logics/curve/"),
        ("levels", "logics/levels/"),
        ("trees", "logics/ai/"),
        ("lessons", "tutorial/Senario/"),
    ];

    /// <summary>
    /// Lists of forbidden words. Names (<c>ID</c>) and chat messages (<c>CHAT</c>) each get a copy of the words that are forbidden even as
    /// parts of other words. Both use <c>CHAT_LogicB</c>, the words that are forbidden only as whole words.
    /// </summary>
    private static readonly (string Folder, string List)[] BadWords =
    [
        ("words/anywhere", "ID_LogicA"),
        ("words/anywhere", "CHAT_LogicA"),
        ("words/whole", "CHAT_LogicB"),
    ];

    public IEnumerable<Product> Products(string contentFolder)
    {
        foreach ((string subfolder, string assetFolder) in Folders)
        {
            foreach (string file in FilesOf(contentFolder, subfolder, "*.json"))
                yield return Product.CopyOf(file, assetFolder + Path.GetFileName(file));
        }

        foreach ((string subfolder, string list) in BadWords)
        {
            foreach (string file in FilesOf(contentFolder, subfolder, "*.csv"))
                yield return Product.CopyOf(file, $"string/bad_ids/{list}_{Path.GetFileNameWithoutExtension(file).ToUpperInvariant()}.csv");
        }

        foreach (string file in FilesOf(contentFolder, "strings", "*.json"))
            yield return Product.CopyOf(file, "string/" + Path.GetFileName(file));

        string[] tables = FilesOf(contentFolder, "tables", "*.csv");
        string[] signals = SignalFiles(contentFolder);
        Lazy<TextNumbers> numbers = new(() =>
        {
            TableSet set = new(name => File.ReadAllText(Path.Combine(contentFolder, "tables", name + ".csv")));
            return new TextNumbers(set, new ActionTimes(set, ReadSignals(contentFolder)));
        });
        foreach (string language in StringTexts.Languages(contentFolder))
        {
            string[] areas =
            [
                .. FilesOf(contentFolder, "strings/" + Translation.Source, "*.csv"),
                .. FilesOf(contentFolder, "strings/" + language, "*.csv"),
            ];
            yield return new Product(
                $"string/{language}.csv",
                [.. areas.Distinct(), .. tables, .. signals],
                to =>
                {
                    StringBuilder text = new("KEY,TEXT\n");
                    foreach ((string key, string value) in Translation.Read(contentFolder, language).Texts)
                        text.Append(key).Append(',').Append(value).Append('\n');
                    lock (numbers)
                        to.Write(Encoding.UTF8.GetBytes(numbers.Value.FillFile(text.ToString(), language)));
                }
            );
        }
    }

    internal static string[] SignalFiles(string contentFolder) => FilesOf(contentFolder, "signals", "*.json");

    internal static Func<string, string?> ReadSignals(string contentFolder) =>
        model => GameTables.ReadOrNull(Path.Combine(contentFolder, "signals", model + "_signal.json"));

    private static string[] FilesOf(string contentFolder, string subfolder, string pattern)
    {
        string folder = Path.Combine(contentFolder, subfolder);
        return Directory.Exists(folder) ? Directory.GetFiles(folder, pattern).Order(StringComparer.Ordinal).ToArray() : [];
    }
}
