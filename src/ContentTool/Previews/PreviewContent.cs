using System.IO;
using System.Text;
using System.Text.Json;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Previews;

/// <summary>
/// The small battles that show what a card does, or how a board looks: their scripts, and a table with the phases for each card.
/// </summary>
public sealed class PreviewContent : IContentKind
{
    /// <summary>The file with the scripts, below the content folder.</summary>
    public const string Source = "trees/previews.txt";

    /// <summary>The table <c>card_preview</c> has columns for this number of phases.</summary>
    internal const int MostPhases = 5;

    private static readonly Dictionary<enumCardType, string> Kinds = new()
    {
        [enumCardType.HERALD] = "herald",
        [enumCardType.CREATURE] = "creature",
        [enumCardType.BUILDING] = "building",
        [enumCardType.SPELL] = "spell",
        [enumCardType.SPELL_SUMMON] = "spell",
    };

    /// <summary>The kinds of cards that have a common script.</summary>
    internal static IEnumerable<string> CardKinds => Kinds.Values.Distinct();

    public IEnumerable<Product> Products(string contentFolder)
    {
        string source = Path.Combine(contentFolder, Source);
        string table = Path.Combine(contentFolder, "tables", "card.csv");
        if (!File.Exists(source) || !File.Exists(table))
            yield break;
        Dictionary<string, PreviewScript> scripts = PreviewScript.Read(Source, File.ReadAllLines(source));
        SortedDictionary<int, PreviewScript> cards = [];
        Dictionary<int, string> texts = [];
        foreach (Sheet.Row row in Sheet.Parse("card", File.ReadAllText(table)).Rows)
            if (
                IsShown(row)
                && Kinds.TryGetValue((enumCardType)row.Int("CARD_TYPE"), out string? kind)
                && (scripts.GetValueOrDefault(row["CARD_BASE_ID"]) ?? scripts.GetValueOrDefault(kind)) is { } script
            )
            {
                cards[row.Id] = script;
                texts[row.Id] = row["CARD_DESC"];
            }

        foreach ((int card, PreviewScript script) in cards)
            yield return new Product(
                $"Preview/{card}.json",
                [source, table],
                to => JsonSerializer.Serialize(to, script.ToTree(card, texts[card]))
            );
        foreach ((string board, PreviewScript script) in scripts.Where(static own => IsBoard(own.Key)))
            yield return new Product($"Preview/{board}.json", [source], to => JsonSerializer.Serialize(to, script.ToTree(0, "")));
        yield return new Product("logics/table/card_preview.csv", [source, table], to => to.Write(Encoding.UTF8.GetBytes(Table(cards))));
    }

    /// <summary>Whether a script belongs to a board, and not to a card or a kind of card.</summary>
    private static bool IsBoard(string key) => !Kinds.ContainsValue(key) && !key.All(char.IsAsciiDigit);

    /// <summary>
    /// Whether the card gets a preview. Each costume of a Herald has one. Other cards have one if players can use them and they are no
    /// variant of another card.
    /// </summary>
    private static bool IsShown(Sheet.Row row) =>
        (enumCardType)row.Int("CARD_TYPE") == enumCardType.HERALD || (row["CARD_ID"] == row["CARD_BASE_ID"] && row["USEABLE"] == "1");

    private static string Table(SortedDictionary<int, PreviewScript> cards)
    {
        StringBuilder text = new("CARD_ID,PREVIEW_BT,PHASECOUNT");
        for (int i = 1; i <= MostPhases; i++)
            text.Append($",PHASENAME_{i},PHASETIME_{i}");
        text.Append('\n');
        foreach ((int card, PreviewScript script) in cards)
        {
            text.Append($"{card},{card},{script.Phases.Count}");
            for (int i = 0; i < MostPhases; i++)
                text.Append(i < script.Phases.Count ? $",{script.Phases[i].Name},{script.Phases[i].EndMs}" : ",,0");
            text.Append('\n');
        }
        return text.ToString();
    }
}
