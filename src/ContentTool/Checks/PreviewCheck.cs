/*
 * Reads the preview scripts from one text file and compares what each script names with the tables
 * and texts of the content. Run parses the file and hands each script to Check, which adds a
 * finding for each unknown name.
 */
using System.Globalization;
using RuneClash.ContentTool.Previews;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Checks whether the cards, boards and titles that the preview scripts name exist.</summary>
internal sealed class PreviewCheck(ContentCheck check)
{
    private const string File = PreviewContent.Source;

    public void Run()
    {
        // Without the file there is nothing to compare, so the check ends here.
        if (check.ReadOrNull(File) is not { } text)
            return;
        try
        {
            foreach ((string key, PreviewScript script) in PreviewScript.Read(File, text.Split('\n')))
                Check(key, script);
        }
        catch (ContentFault fault)
        {
            // A script that can't be parsed ends the loop, so one run reports at most one such
            // fault.
            check.Add(fault);
        }
    }

    private void Check(string key, PreviewScript script)
    {
        Sheet cards = check.Tables["card"];
        // A key may be a kind of card, a board's PREVIEW_NAME or a card's CARD_BASE_ID.
        string[] owners =
        [
            .. PreviewContent.CardKinds,
            .. check.Tables["map"].Rows.Select(static map => map["PREVIEW_NAME"]),
            .. cards.Rows.Select(static card => card["CARD_BASE_ID"]),
        ];
        if (!owners.Contains(key))
            check.Add(File, script.Line, "", key, "there is no such card, kind of card or board" + Nearest.Hint(key, owners));
        foreach (int card in script.Cards.Where(card => cards.Find(card) == null))
            check.Add(
                File,
                script.Line,
                "",
                card.ToString(CultureInfo.InvariantCulture),
                "there is no such card" + Names.Nearest(card, cards.Rows.Select(static row => row.Id))
            );
        // A phase's name is a key into the texts, not the title itself.
        foreach ((string name, _) in script.Phases.Where(phase => !check.Texts.All.ContainsKey(phase.Name)))
            check.Add(File, script.Line, "phase", name, "has no text in strings/en" + Nearest.Hint(name, check.Texts.All.Keys));
    }
}
