/*
 * Plays battles under bad conditions to show that the simulation does not depend on what is drawn
 * or heard. One test plays seed 5 twice, first with the real assets and then with a temporary
 * folder that lacks or damages those named in Shown, and compares the texts that Ended receives.
 * The other queues 300 creatures and kills 40 of them early. Complaints must hold entries after
 * the first and none after the second.
 */
using System.IO;
using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;

namespace RuneClash.Tests.Battle;

/// <summary>
/// Errors in models, effects and sounds must be logged, and the battle must go on. A battle of 300 units must cause no errors.
/// </summary>
public sealed class BadContentTests : BattleTest, IDisposable
{
    private static readonly string[] Shown = ["models", "unit", "fx", "effects", "sound"];
    private readonly string folder = Directory.CreateTempSubdirectory("bad-content").FullName;

    [Theory]
    [InlineData("gone", null)]
    [InlineData("without nodes, meshes and clips", """{ "name": "nothing" }""")]
    [InlineData("cut off", """{ "name": """)]
    public void A_battle_without_any_models_and_effects_has_the_same_result(string how, string? text)
    {
        string? wanted = null;
        string? line = null;
        Watch(5, speed: 20).Ended = said => wanted = said;
        StepUntil(() => wanted != null);
        // Kept before the switch, because the loop below still needs the real folder for its links
        // and relative paths.
        string content = Folders.Assets;
        Engine.Reset();

        Folders.Assets = folder;
        // Folders outside Shown are linked whole. With a null text neither branch applies to the
        // others, so they are missing from the new folder.
        foreach (string path in Directory.EnumerateDirectories(content))
            if (!Shown.Contains(Path.GetFileName(path)))
                Directory.CreateSymbolicLink(Path.Combine(folder, Path.GetFileName(path)), path);
            else if (text != null)
                foreach (string file in Directory.EnumerateFiles(path, "*.json", SearchOption.AllDirectories))
                {
                    string damaged = Path.Combine(folder, Path.GetRelativePath(content, file));
                    Directory.CreateDirectory(Path.GetDirectoryName(damaged)!);
                    File.WriteAllText(damaged, text);
                }
        Watch(5, speed: 20).Ended = said => line = said;
        StepUntil(() => line != null);

        Assert.Equal(wanted, line);
        // Without this check the test would also pass if the damage had gone unnoticed.
        Assert.True(Complaints.Length > 0, how);
    }

    [Fact]
    public void Three_hundred_units_fight_and_some_die_as_they_are_born()
    {
        Watch(5);
        UnitManager units = MainSystem.GameMain.UnitManager_;
        UnitProperty[] kinds = [.. DB.Instance.UnitTable.Values.Where(unit => unit is { UNIT_TYPE: enumUnitType.CREATURE, MAX_HP: > 0 })];
        // The grid has 120 places, x from -9 to 9 and z from -12 to 10. Unit 125 stands at (1, 0,
        // -12), like unit 5.
        for (int i = 0; i < 300; i++)
        {
            enumTeam team = i % 2 == 0 ? enumTeam.Blue : enumTeam.Red;
            units.EnqueueForUnitCreate(
                new UnitCreateParam
                {
                    team = team,
                    ownerUserId = (long)team,
                    level = 1,
                    unitProp = kinds[i % kinds.Length],
                    pos = new K.Vector3(-9 + i % 10 * 2, 0, -12 + i / 10 % 12 * 2),
                }
            );
        }
        while (units.UnitList.Count < 300)
            Engine.Step(1 / 30.0);
        // The copy keeps the loop valid if OnDie changes UnitList.
        foreach (Unit born in units.UnitList.Where(unit => unit.UnitProp.UNIT_TYPE == enumUnitType.CREATURE).Take(40).ToArray())
            born.OnDie();
        Steps(300);

        Assert.True(Scene.IsPlayingGame);
        Assert.Empty(Complaints);
    }

    void IDisposable.Dispose()
    {
        base.Dispose();
        // A recursive delete removes the links, not the real assets behind them.
        Directory.Delete(folder, true);
    }
}
