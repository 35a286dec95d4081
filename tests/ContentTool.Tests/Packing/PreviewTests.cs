/*
 * Writes a small content folder with a list of previews and a card table without rows, and checks
 * which files PreviewContent makes from it.
 */
using System.IO;
using RuneClash.ContentTool.Previews;

namespace RuneClash.ContentTool.Tests.Packing;

/// <summary>The packed previews of cards and boards.</summary>
public sealed class PreviewTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void Each_board_can_have_a_preview_of_its_own()
    {
        Directory.CreateDirectory(Path.Combine(folder, "trees"));
        Directory.CreateDirectory(Path.Combine(folder, "tables"));
        // The entries board and ponds each give a file of their own, while creature and 2503 add
        // none to the expected list.
        File.WriteAllText(Path.Combine(folder, "trees/previews.txt"), "creature: 1 end\n2503: 1 end\nboard: 1 end\nponds: 1 end\n");
        File.WriteAllText(Path.Combine(folder, "tables/card.csv"), "CARD_ID,CARD_BASE_ID,CARD_TYPE,USEABLE,CARD_DESC\n");

        Assert.Equal(
            ["Preview/board.json", "Preview/ponds.json", "logics/table/card_preview.csv"],
            new PreviewContent().Products(folder).Select(static product => product.Target)
        );
    }

    public void Dispose() => Directory.Delete(folder, true);
}
