/*
 * Breaks a temporary copy of the game's content in known ways, runs the content check over the
 * whole folder once and compares its findings with the faults put in. Faults outside the layouts
 * must give one finding per broken file, while those in layouts must be found with their line and
 * a telling part of the message. All files have to be written before the check runs, and the final
 * count rules out findings beyond the expected ones.
 */
using System.IO;
using RuneClash.ContentTool.Checks;
using Xunit;

namespace RuneClash.ContentTool.Tests.Checks;

public sealed class LayoutCheckTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so faults written here never reach
    /// another test; Dispose deletes the folder.
    /// </summary>
    private readonly ContentCopy copy = new();

    public void Dispose() => copy.Dispose();

    /// <summary>If a file can't be read, only this file is reported, not those that refer to something in it.</summary>
    [Fact]
    public void Unreadable_files_are_reported_once_and_wrong_names_in_layouts_with_their_lines()
    {
        File.WriteAllText(copy.PathOf("tables/formation.csv"), "");
        File.WriteAllText(copy.PathOf("tables/cards.csv"), "CARD_ID\n");
        File.WriteAllText(copy.PathOf("trees/2101.json"), "");
        File.WriteAllText(copy.PathOf("sounds/interface.json"), "{\n \"voices\": {");
        File.WriteAllBytes(copy.PathOf("trees/2102.json"), [.. "{\n\""u8, 0xE9, .. "\": [] }"u8]);
        File.WriteAllText(
            copy.PathOf("layouts/ui/bad.json"),
            """
            { "name": "bad", "Panle": {},
              "UISprite": { "atlas": "@ui/atlas/Ui_Common", "spriteName": "panel_poppup", "widht": 7 },
              "UIButton": { "normalSprite": "btn_primry_nor", "onClick": "Closed" },
              "children": [
                { "use": "@ui/common/buton_close" },
                { "UITexture": { "mainTexture": "@ui/pictures/bg_tabel" },
                  "UILabel": { "font": "@fonts/tite", "overflow": "Shirnk" }, "UILocalizeEx": { "key": "BTN_KO" } } ],
              "HrInfoResource": { "videoPath": "films/openning.webp" }, "ClipPlayer": { "default": "shwo", "clips": [ { "name": "show", "events": [[0.4, "PlayFoward"]], "tracks": [
                { "set": "UISprite.alhpa", "keys": [[0, 0], [1, 1]] },
                { "at": "nowhere", "set": "pos", "keys": [[0, [0, 0]]] } ] } ] }, "AlphaTween": {} }
            """
        );
        File.WriteAllText(copy.PathOf("layouts/ui/torn.json"), "{\n \"name\": \"torn\"");
        File.WriteAllText(
            copy.PathOf("layouts/ui/shut.json"),
            "{ \"PopupMastery\": {}, \"children\": [\n { \"use\": \"@ui/common/popup\" } ] }"
        );
        ILookup<bool, Finding> told = ContentCheck
            .Run(copy.Folder)
            .ToLookup(static finding => finding.File.StartsWith("layouts/", StringComparison.Ordinal));
        // Splitting at a colon with a space keeps "file:line" whole and drops the message.
        // Comparing the full sorted list also fails on a second finding for a file or one in a
        // file that only refers to a broken one.
        Assert.Equal(
            ["sounds/interface.json:2", "tables/cards.csv", "tables/formation.csv", "trees/2101.json", "trees/2102.json:2"],
            told[false].Select(static finding => finding.ToString().Split(": ")[0]).Order()
        );
        Finding[] findings = [.. told[true]];
        // Names in single quotes are those that the check suggests instead of the misspelled ones.
        (int Line, string Message)[] expected =
        [
            (1, "'Panel'"),
            (2, "'panel_popup'"),
            (2, "'width'"),
            (3, "'btn_primary_nor'"),
            (3, "Closed"),
            (5, "'ui/common/button_close'"),
            (6, "'ui/pictures/bg_table'"),
            (7, "'fonts/title'"),
            (7, "'Shrink'"),
            (7, "'BTN_OK'"),
            (8, "'films/opening'"),
            (8, "'show'"),
            (8, "'PlayForward'"),
            (9, "'alpha'"),
            (10, "\"nowhere\""),
        ];
        Assert.All(
            expected,
            fault =>
                Assert.Contains(
                    findings,
                    finding =>
                        finding.File == "layouts/ui/bad.json" && finding.Line == fault.Line && finding.Message.Contains(fault.Message)
                )
        );
        Assert.Contains(findings, finding => finding.File == "layouts/ui/torn.json" && finding.Line == 2);
        Assert.Contains(
            findings,
            static finding => finding.File == "layouts/ui/shut.json" && finding.Line == 2 && finding.Message.Contains("close button")
        );
        // The 15 faults of bad.json plus one each for torn.json and shut.json make 17; the checks
        // above would let extra findings pass.
        Assert.Equal(expected.Length + 2, findings.Length);
    }
}
