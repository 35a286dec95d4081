/*
 * Checks the level files of the game and the tools that write and examine them. LevelSketch turns
 * a drawing in text form into the JSON of a level, and LevelCheck lists the faults of such JSON as
 * findings with a place and a message. The tests compare each real level with its sketch, then
 * damage a good level or sketch in one way and look for the complaint that belongs to it.
 */
using System.IO;
using K.Logic;
using RuneClash.ContentTool.Checks;
using RuneClash.ContentTool.Levels;

namespace RuneClash.ContentTool.Tests.Levels;

public class LevelFileTests
{
    /// <summary>
    /// The last argument tells which ids are cards of towers. Only 3101 to 3103 and 3111 to 3113
    /// count here, so the id 3191 in a case below is refused.
    /// </summary>
    private static IReadOnlyList<Finding> Check(string text) =>
        LevelCheck.Run("level.json", text, id => id is (>= 3101 and <= 3103) or (>= 3111 and <= 3113));

    [Fact]
    public void Every_level_is_the_same_as_its_sketch_and_has_no_faults()
    {
        string levels = Path.Combine(ContentFolder.FindRepositoryFolder("content"), "levels");
        List<(LevelSketch Sketch, string LevelFile)> sketches = LevelSketch.InFolder(levels).ToList();
        // Compares the names in both directions first: a level without a sketch fails, and so does
        // a sketch whose level was never written.
        Assert.Equal(Directory.GetFiles(levels, "*.json").Order(), sketches.Select(level => level.LevelFile).Order());
        foreach ((LevelSketch sketch, string file) in sketches)
        {
            Assert.True(sketch.ToJson() == File.ReadAllText(file), $"{file} is older than its sketch: run the command 'levels'");
            Assert.Empty(Check(File.ReadAllText(file)));
        }
    }

    /// <summary>
    /// Each case gives the text to look for, its replacement, the exact place of the finding and a
    /// part of its message. Every occurrence is replaced, so the case with "y":20 blocks a whole
    /// row and not one node.
    /// </summary>
    [Theory]
    [InlineData("\"defeatWhenDestroy\":true", "\"defeatWhenDestroy\":false", "preference_UnitSpawn", "one tower with defeatWhenDestroy")]
    [InlineData("\"LostScoreWhenDestroy\":true", "\"LostScoreWhenDestroy\":false", "preference_UnitSpawn", "nobody can score")]
    [InlineData("{\"x\":0,\"y\":0,\"walkable\":true},", "", "pathNodes", "22 x 22 has 484 nodes")]
    [InlineData("{\"x\":1,\"y\":0,\"walkable\":true},", "{\"x\":2,\"y\":0,\"walkable\":true},", "pathNodes[1]", "must be the node 1, 0")]
    [InlineData("{\"x\":4,\"y\":16,\"pref", "{\"x\":4,\"y\":61,\"pref", "tile (4, 61)", "outside the field")]
    [InlineData("\"y\":20,\"walkable\":true", "\"y\":20,\"walkable\":false", "tile (10, 3)", "cut off")]
    [InlineData("\"x\":4,\"y\":21,\"walkable\":true", "\"x\":4,\"y\":21,\"walkable\":false", "tile (4, 21)", "columns 3 to 6")]
    [InlineData("\"stringArg1\":\"sub_left\"", "\"stringArg1\":\"sub_lfet\"", "tile (0, 12)", "did you mean 'sub_left'")]
    [InlineData("\"objID\":3101", "\"objID\":3191", "tile (10, 3)", "not the card of a tower")]
    [InlineData(
        "\"groupID\":2,\"pathGroupID\":2",
        "\"groupID\":1,\"pathGroupID\":2",
        "tile (17, 9)",
        "scores only when all its towers are destroyed"
    )]
    [InlineData("\"sortIndex\":3", "\"sortIndex\":1", "tile (10, 6)", "must rise")]
    [InlineData("\"sortIndex\":1", "\"sortIndex\":1,\"teamSub\":2", "preference_WayPoint", "stand still")]
    [InlineData("\"depth\":22", "\"depth\":\"22\"", "", "has the wrong type")]
    public void A_fault_in_a_level_is_reported_with_its_place(string right, string wrong, string place, string message)
    {
        string text = RealContent.Read("levels/level1.json");
        // If the level changes and no longer has this text, the replacement would do nothing. This
        // line then names the real cause.
        Assert.Contains(right, text);
        // One damage may cause several findings, so it is enough that one of them fits.
        Assert.Contains(Check(text.Replace(right, wrong)), finding => finding.Place == place && finding.Message.Contains(message));
    }

    [Theory]
    [InlineData("levels 1\n...\n", "needs a line 'levels'")]
    [InlineData("levels 1\ntowers 1 2 3\n...\n..\n", ":4: a row of 2")]
    [InlineData("levels 1\ntowers 1 2 3\n.x.\n", ":3: 'x' in column 1")]
    [InlineData("levels one\n", ":1: 'one' is no number")]
    public void A_fault_in_a_sketch_is_reported(string text, string message) =>
        Assert.Contains(message, Assert.Throws<ContentFault>(() => new LevelSketch("s.txt", text)).Message);

    [Fact]
    public void Two_sketches_of_one_level_do_not_overwrite_each_other()
    {
        DirectoryInfo levels = Directory.CreateTempSubdirectory();
        // Both sketches start with "levels 1" and would therefore be written to the same level
        // file.
        foreach (string name in (string[])["copy.txt", "old.txt"])
            File.WriteAllText(Path.Combine(levels.FullName, name), "levels 1\ntowers 1 2 3\n..\n");

        string message = Assert.Throws<ContentFault>(() => LevelSketch.InFolder(levels.FullName)).Message;

        // The message blames the later name, old.txt, and points to copy.txt, so the order must
        // not depend on the file system.
        Assert.EndsWith("old.txt: level 1 is also drawn in copy.txt", message, StringComparison.Ordinal);
        levels.Delete(true);
    }
}
