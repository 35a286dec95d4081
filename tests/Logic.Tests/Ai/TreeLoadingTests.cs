/*
 * Checks how behaviour trees load and start. Each test passes JSON to `TreeText.Load`, which gives
 * the text a path of its own, and then either ticks the root for the blue player or looks at the
 * nodes directly. A load error is not thrown. It lands in the log of the shared test host, so the
 * tests search that log for the message together with the path.
 */
using System.Linq;
using K.Logic.BT;
using Xunit;

namespace RuneClash.Logic.Tests.Ai;

public class TreeLoadingTests
{
    /// <summary>
    /// A node of type 11 takes precedence as the start: node 5 runs when it stands alone, but with
    /// node 7 of type 11 beside it, 7 is the one that has reached frame 1.
    /// </summary>
    [Theory]
    [InlineData("""{"condition":[{"nodeId":5}]}""", 5)]
    [InlineData("""{"condition":[{"nodeId":5}],"data":[{"nodeType":11,"nodeId":7}]}""", 7)]
    [InlineData("""{"dialogue":[{"nodeId":3}],"condition":[{"nodeId":3}],"data":[{"nodeType":11,"nodeId":7}]}""", 7)]
    public void A_sound_tree_runs_from_its_start(string text, int top)
    {
        using TestBattle battle = new();
        BT_Root root = TreeText.Load(text);
        root.Initialize(battle.Blue);
        root.OnUpdateTick(0.1f, battle.Main);
        Assert.Equal([top], root.BtTree_!.Values.Where(node => node.currentFrame == 1).Select(node => node.NodeId));
    }

    /// <summary>
    /// In the row for the circle, node 2 names 1 and 3 as parents and node 3 names 2, so 2 leads to
    /// 3 and back to 2.
    /// </summary>
    [Theory]
    [InlineData("""{"condition":[{"nodeId":5},{"nodeId":6}]}""", "TopNode is not one")]
    [InlineData("""{"data":[{"nodeType":11,"nodeId":1},{"nodeType":11,"nodeId":2}]}""", "StartNode is not one")]
    [InlineData("""{"condition":[{"nodeId":5},{"nodeId":5}]}""", "used twice")]
    [InlineData("""{"condition":[{"nodeId":5,"parentIds":[9]}]}""", "Parent 9")]
    [InlineData("""{"data":[{"nodeType":201,"nodeId":1}]}""", "Invalid bt nodeType. type is = Action")]
    [InlineData(
        """{"data":[{"nodeType":11,"nodeId":1},{"nodeType":2,"nodeId":2,"parentIds":[1,3]},{"nodeType":2,"nodeId":3,"parentIds":[2]}]}""",
        "circle"
    )]
    [InlineData("", "BT load failed")]
    [InlineData("{", "BT load failed. FromJson")]
    public void A_broken_tree_is_reported_and_stays_passive(string text, string message)
    {
        using TestBattle battle = new();
        BT_Root root = TreeText.Load(text, out string path);
        root.Initialize(battle.Blue);
        root.OnUpdateTick(0.1f, battle.Main);
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        Assert.Equal(0, root.UpdateFrame);
        // Other tests write to the same log. The path is different for each load, so a line about
        // another tree cannot satisfy this check.
        Assert.Contains(TestContent.Host.Log.Errors, line => line.Contains(message) && line.Contains(path));
    }

    [Fact]
    public void A_Heralds_skill_tree_cannot_load_itself()
    {
        using TestBattle battle = new();
        string path = "logics/ai/" + battle.Blue.Deck.HeraldCard!.CardProp!.HrSkillAIFileName();
        TestContent.Host.Resources.Overrides[path] =
            """{"data":[{"nodeType":11,"nodeId":1},{"nodeType":107,"nodeId":2,"parentIds":[1]}]}""";
        try
        {
            BT_Root root = TreeText.Load("""{"data":[{"nodeType":11,"nodeId":1},{"nodeType":107,"nodeId":2,"parentIds":[1]}]}""");
            root.Initialize(battle.Blue);
            root.OnUpdateTick(0.1f, battle.Main);
        }
        finally
        {
            // The overrides are shared too. If this one stayed, later tests that read the Herald's
            // skill file would get this tree.
            TestContent.Host.Resources.Overrides.TryRemove(path, out _);
        }
        Assert.Contains(TestContent.Host.Log.Errors, line => line.Contains("into itself") && line.Contains(path));
    }

    [Fact]
    public void Children_follow_the_order_of_the_lists_wherever_the_file_writes_them()
    {
        BT_Root root = TreeText.Load(
            """
            {"data":[{"nodeType":2,"nodeId":1},{"nodeType":3,"nodeId":2,"parentIds":[1]}],
             "wait":[{"nodeId":4,"parentIds":[1,1]}],"condition":[{"nodeId":3,"parentIds":[1]}]}
            """
        );
        // The file writes `data` first, but `condition` (3) comes before `wait` (4) and `data`
        // (2). Node 4 names its parent twice and so is a child twice.
        Assert.Equal([3, 4, 4, 2], ((BT_CompositeGroup)root.FindBTNode(1)!).children.Select(node => node.NodeId));
    }
}
