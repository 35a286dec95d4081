using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using RuneClash.ContentTool.Checks;
using RuneClash.ContentTool.Host;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Tables;
using Xunit;

namespace RuneClash.ContentTool.Tests.Checks;

public sealed class ContentCheckTests : IDisposable
{
    private readonly string copy = Directory.CreateTempSubdirectory("content").FullName;

    public ContentCheckTests()
    {
        string content = ContentFolder.FindRepositoryFolder("content");
        foreach (string room in new[] { "tables", "levels", "trees", "signals", "strings/en", "curves", "sounds", "models/recipes" })
        {
            Directory.CreateDirectory(Path.Combine(copy, room));
            foreach (string file in Directory.GetFiles(Path.Combine(content, room)))
                File.Copy(file, Path.Combine(copy, room, Path.GetFileName(file)));
        }
    }

    public void Dispose() => Directory.Delete(copy, true);

    private void Change(string file, string from, string to)
    {
        string path = Path.Combine(copy, file);
        string text = File.ReadAllText(path);
        Assert.Contains(from, text);
        int at = text.IndexOf(from, StringComparison.Ordinal);
        File.WriteAllText(path, text[..at] + to + text[(at + from.Length)..]);
    }

    [Fact]
    public void Our_own_content_is_sound() => Assert.Empty(ContentCheck.Run(ContentFolder.FindRepositoryFolder("content")));

    /// <summary>Each fault is told with its file, its place, the wrong value and the nearest right one, all in one run.</summary>
    [Fact]
    public void Faults_of_every_kind_are_told_in_one_run()
    {
        (string File, string From, string To, string Place, string Value, string Message)[] faults =
        [
            ("tables/card.csv", "CARD_RARITY", "CARD_RARTY", "line 1", "CARD_RARTY", "'CARD_RARITY'"),
            ("tables/unit.csv", ",thimble-watch,", ",thimble-wach,", "MODEL", "thimble-wach", "'thimble-watch'"),
            ("tables/unit.csv", "210201,UNIT_210201", "210201,UNIT_21020", "UNIT_NAME", "UNIT_21020", "did you mean"),
            ("tables/skill.csv", "\n22021,1,5,", "\n22021,1,far,", "RANGE", "far", "number"),
            ("tables/skill.csv", ",hrskill,", ",hrskil,", "MOTION_ID", "hrskil", "'hrskill'"),
            ("tables/upgrade.csv", "2101,210101,", "2101,210191,", "UNIT_ID", "210191", "nearest is 210201"),
            ("tables/deck_default.csv", "1101,2101,", "1101,2401,", "CARD_ID_1", "2401", "shares no colour"),
            ("signals/moth-widow_signal.json", "\"aniName\": \"attack\"", "\"aniName\": \"atack\"", "signalList_skill, entry 1", "atack", "'attack'"),
            ("trees/judge.json", "\"fieldcheck\"", "\"fieldchek\"", "file", "fieldchek", "'fieldcheck'"),
            ("trees/2101.json", "\"parentIds\":[1]", "\"parentIds\":[7]", "node 2", "7", "no such parent"),
            ("strings/en/cards.csv", "{skill.22021.DURATION2s}", "{skill.22021.DURATON2s}", "line", "{skill.22021.DURATON2s}", "no number"),
            ("sounds/interface.json", "\"voice\": \"peg\"", "\"voice\": \"pig\"", "press, layer 1", "pig", "'peg'"),
            ("sounds/sound_list.csv", "/scene_change", "/scene_chnge", "line 2", "sound/UI/scene_chnge", "'sound/UI/scene_change'"),
            ("levels/level1.json", "\"defeatWhenDestroy\":true", "\"defeatWhenDestroy\":false", "", "", ""),
        ];
        foreach (var fault in faults)
            Change(fault.File, fault.From, fault.To);
        IReadOnlyList<Finding> findings = ContentCheck.Run(copy);
        Assert.All(faults, fault => Assert.Contains(findings, finding =>
            finding.File == fault.File && finding.Place.Contains(fault.Place) && finding.Value.Contains(fault.Value) && finding.Message.Contains(fault.Message)));
    }

    [Fact]
    public void Nothing_is_packed_while_something_is_wrong()
    {
        string packed = Path.Combine(copy, "packed");
        IContentKind[] kinds = [new GameTables(), new GameTexts()];
        Packer packer = new(copy, packed, kinds, () => ContentCheck.Run(copy).Select(finding => finding.ToString()));
        Assert.Empty(packer.Run().Faults);
        string table = Path.Combine(packed, "logics/table/card.csv");
        string before = File.ReadAllText(table);
        Change("tables/card.csv", "2101,2101,", "2101,9999,");
        Assert.NotEmpty(packer.Run().Faults);
        Assert.Equal(before, File.ReadAllText(table));
    }

    /// <summary>Each level adds 8 %, also to what a card summons, and to fixed amounts.</summary>
    [Fact]
    public void Higher_levels_follow_from_the_first()
    {
        _ = RealContent.Host;
        K.Logic.UnitProperty first = K.Logic.DB.Instance.FindUnitProperty(230501)!, tenth = K.Logic.DB.Instance.FindUnitProperty(230510)!;
        Assert.Equal(MathF.Round(first.MAX_HP * 1.72f), tenth.MAX_HP);
        int group = K.Logic.DB.Instance.FindSkillProperty(tenth.SKILL_ONDIE)!.VALUE11;
        int rat = K.Logic.DB.Instance.FindSummonProperty(group)![0].UNIT_ID;
        Assert.Equal((int)MathF.Round(55 * 1.72f), K.Logic.DB.Instance.FindUnitProperty(rat)!.MAX_HP);
    }
}
