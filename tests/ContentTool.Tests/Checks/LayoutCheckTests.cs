using System;
using System.Collections.Generic;
using System.IO;
using RuneClash.ContentTool.Checks;
using RuneClash.ContentTool.Host;
using Xunit;

namespace RuneClash.ContentTool.Tests.Checks;

public sealed class LayoutCheckTests : IDisposable
{
    private readonly string copy = Directory.CreateTempSubdirectory("content").FullName;

    public LayoutCheckTests()
    {
        string content = ContentFolder.FindRepositoryFolder("content");
        foreach (string file in Directory.GetFiles(content, "*", SearchOption.AllDirectories))
        {
            // Letters are not looked at, and these would be most of the copy.
            if (file.EndsWith(".ttc", StringComparison.Ordinal))
                continue;
            string to = Path.Combine(copy, Path.GetRelativePath(content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(to)!);
            File.Copy(file, to);
        }
    }

    public void Dispose() => Directory.Delete(copy, true);

    [Fact]
    public void What_a_layout_names_wrongly_is_told_with_its_line_and_the_right_name()
    {
        File.WriteAllText(Path.Combine(copy, "layouts/ui/bad.json"), """
            { "name": "bad", "Panle": {},
              "UISprite": { "atlas": "@ui/atlas/Ui_Common", "spriteName": "panel_poppup", "widht": 7 },
              "UIButton": { "normalSprite": "btn_primry_nor", "onClick": "Closed" },
              "children": [
                { "use": "@ui/common/buton_close" },
                { "UITexture": { "mainTexture": "@ui/pictures/bg_tabel" },
                  "UILabel": { "font": "@fonts/tite", "overflow": "Shirnk" }, "UILocalizeEx": { "key": "BTN_KO" } } ],
              "ClipPlayer": { "clips": [ { "name": "show", "events": [[0.4, "PlayFoward"]], "tracks": [
                { "set": "UISprite.alhpa", "keys": [[0, 0], [1, 1]] },
                { "at": "nowhere", "set": "pos", "keys": [[0, [0, 0]]] } ] } ] }, "AlphaTween": {} }
            """);
        File.WriteAllText(Path.Combine(copy, "layouts/ui/torn.json"), "{\n \"name\": \"torn\"");
        IReadOnlyList<Finding> findings = ContentCheck.Run(copy);
        (string Place, string Message)[] expected =
        [
            ("line 1", "\"Panel\""), ("line 2", "'panel_popup'"), ("line 2", "\"width\""), ("line 3", "'btn_primary_nor'"), ("line 3", "Closed"),
            ("line 5", "\"ui/common/button_close\""), ("line 6", "\"ui/pictures/bg_table\""), ("line 7", "\"fonts/title\""), ("line 7", "\"Shrink\""), ("line 7", "'BTN_OK'"),
            ("line 8", "\"PlayForward\""), ("line 9", "\"alpha\""), ("line 10", "\"nowhere\""),
        ];
        Assert.All(expected, fault => Assert.Contains(findings, finding => finding.File == "layouts/ui/bad.json" && finding.Place == fault.Place && finding.Message.Contains(fault.Message)));
        Assert.Contains(findings, finding => finding.File == "layouts/ui/torn.json" && finding.Place == "line 2");
        Assert.Equal(expected.Length + 1, findings.Count);
    }
}
