using System.Collections.Generic;
using System.Linq;
using K.Logic.BT;
using Xunit;

namespace RuneClash.Logic.Tests.Ai;

public class FlowNodeTests
{
    // Condition 102 is met while at least `param1` milliseconds of the battle are left. Condition 0 is never met.
    private const string Yes = """{"nodeId":NODE,"parentIds":[2],"condition_":102,"param1":0}""";
    private const string No = """{"nodeId":NODE,"parentIds":[2],"condition_":0}""";

    /// <summary>
    /// Runs a group of nodes of a behaviour tree. Its children succeed (Y) or fail (N). `asked` is the number of children that run.
    /// </summary>
    [Theory]
    // Node type 2, a selector, runs its children until one succeeds.
    [InlineData("""{"nodeType":2,"nodeId":2,"parentIds":[1]}""", "NYY", RunState.Success, 2)]
    [InlineData("""{"nodeType":2,"nodeId":2,"parentIds":[1]}""", "NN", RunState.Failure, 2)]
    // Node type 3, a sequence, runs them until one fails. It always fails itself.
    [InlineData("""{"nodeType":3,"nodeId":2,"parentIds":[1]}""", "YNY", RunState.Failure, 2)]
    [InlineData("""{"nodeType":3,"nodeId":2,"parentIds":[1]}""", "YY", RunState.Failure, 2)]
    // A parallel node succeeds if all children do (1), or if one does (0).
    [InlineData("parallel 1", "YY", RunState.Success, 2)]
    [InlineData("parallel 1", "NY", RunState.Failure, 1)]
    [InlineData("parallel 0", "NYY", RunState.Success, 2)]
    // One child runs, chosen at random by the weights. There must be as many weights as children.
    [InlineData("weights 0,5", "NY", RunState.Success, 1)]
    [InlineData("weights 0,5,1", "NY", RunState.Failure, 0)]
    public void Groups_decide_by_their_children(string group, string children, RunState expected, int asked)
    {
        string nodes = string.Join(',', children.Select((child, i) => (child == 'Y' ? Yes : No).Replace("NODE", $"{i + 10}")));
        // In the JSON of a behaviour tree, some kinds of groups have a list of their own. The others belong to the list "data". Node type
        // 11 is the start of the tree.
        string ownList = group.Split(' ') switch
        {
            ["parallel", string policy] => $$"""  ,"parallel":[{"nodeId":2,"parentIds":[1],"policy":{{policy}}}] """,
            ["weights", string weights] => $$"""  ,"oneofchildren":[{"nodeId":2,"parentIds":[1],"probabilities":[{{weights}}]}] """,
            _ => "",
        };
        string data = ownList.Length == 0 ? "," + group : "";
        BT_Root root = TreeText.Load($$"""{"condition":[{{nodes}}],"data":[{"nodeType":11,"nodeId":1}{{data}}]{{ownList}}}""");
        using TestBattle battle = new();
        root.Initialize(battle.Blue);
        root.OnUpdateTick(0.1f, battle.Main);
        Assert.Equal(expected, root.FindBTNode(2)!.lastStatus);
        Assert.Equal(asked, root.BtTree_!.Values.Count(node => node.NodeId >= 10 && node.currentFrame == 1));
    }

    /// <summary>Condition 202 with operator 2 waits for `param1` mana. A lower maximum must not make it wait for ever.</summary>
    [Theory]
    [InlineData(0, 6, RunState.Failure)]
    [InlineData(0, 7, RunState.Success)]
    [InlineData(4, 5, RunState.Failure)]
    [InlineData(4, 6, RunState.Success)]
    public void An_AI_player_does_not_wait_for_more_mana_than_he_can_have(int lowered, int mana, RunState expected)
    {
        using TestBattle battle = new();
        battle.Blue.AddGaugeLimitValueFromMax(lowered);
        battle.Blue.ConsumeCost(battle.Blue.CostGauge);
        battle.Blue.AddCost(mana);
        BT_Root root = TreeText.Load("""{"condition":[{"nodeId":1,"condition_":202,"operator_":2,"param1":7}]}""");
        root.Initialize(battle.Blue);
        root.OnUpdateTick(0.1f, battle.Main);
        Assert.Equal(expected, root.FindBTNode(1)!.lastStatus);
    }

    /// <summary>
    /// A node that waits for one second is updated 80 times, every 1/30 s. `open` lists the updates in which it succeeds.
    /// </summary>
    [Theory]
    [InlineData("", "30-80")]
    // With `isLoop` the node waits again after each success.
    [InlineData(""" ,"isLoop":true """, "30 60")]
    // Here each success lasts for 100 ms before the node waits again.
    [InlineData(""" ,"isLoop":true,"resetDelayTimeMs":100 """, "30-33 63-66")]
    // Succeeds once after `waitStartDurationMs`. Then it waits for the usual second.
    [InlineData(""" ,"isStartTimer":true,"waitStartDurationMs":500 """, "16 45-80")]
    public void A_wait_node_succeeds_after_its_time(string settings, string open)
    {
        using TestBattle battle = new();
        BT_Root root = TreeText.Load($$"""{"wait":[{"nodeId":1,"waitTimeMs":1000{{settings}}}]}""");
        root.Initialize(battle.Blue);
        bool[] opened = new bool[81];
        for (int tick = 1; tick <= 80; tick++)
        {
            root.OnUpdateTick(1f / 30f, battle.Main);
            opened[tick] = root.FindBTNode(1)!.lastStatus == RunState.Success;
        }
        Assert.Equal(open, SpansOf(opened));
    }

    /// <summary>The updates in which the node succeeded, for example "16 45-80".</summary>
    private static string SpansOf(bool[] opened)
    {
        List<string> spans = [];
        for (int tick = 1; tick < opened.Length; tick++)
        {
            if (!opened[tick])
                continue;
            int from = tick;
            while (tick + 1 < opened.Length && opened[tick + 1])
                tick++;
            spans.Add(tick == from ? $"{from}" : $"{from}-{tick}");
        }
        return string.Join(' ', spans);
    }
}
