using System.Linq;
using K.Logic.BT;
using Xunit;

namespace RuneClash.Logic.Tests.Ai;

public class FlowNodeTests
{
    private const string Yes = """{"nodeId":NODE,"parentIds":[2],"condition_":102,"param1":0}""";
    private const string No = """{"nodeId":NODE,"parentIds":[2],"condition_":0}""";

    /// <summary>Tests the result of a group node and how many of its children it runs. The children succeed (Y) or fail (N).</summary>
    [Theory]
    [InlineData("""{"nodeType":2,"nodeId":2,"parentIds":[1]}""", "NYY", RunState.Success, 2)]
    [InlineData("""{"nodeType":2,"nodeId":2,"parentIds":[1]}""", "NN", RunState.Failure, 2)]
    [InlineData("""{"nodeType":3,"nodeId":2,"parentIds":[1]}""", "YNY", RunState.Failure, 2)]
    [InlineData("""{"nodeType":3,"nodeId":2,"parentIds":[1]}""", "YY", RunState.Failure, 2)]
    [InlineData("parallel 1", "YY", RunState.Success, 2)]
    [InlineData("parallel 1", "NY", RunState.Failure, 1)]
    [InlineData("parallel 0", "NYY", RunState.Success, 2)]
    [InlineData("weights 0,5", "NY", RunState.Success, 1)]
    [InlineData("weights 0,5,1", "NY", RunState.Failure, 0)]
    public void Groups_decide_by_their_children(string group, string children, RunState expected, int asked)
    {
        string nodes = string.Join(',', children.Select((child, i) => (child == 'Y' ? Yes : No).Replace("NODE", $"{i + 10}")));
        string own = group switch
        {
            ['p', ..] => $$"""  ,"parallel":[{"nodeId":2,"parentIds":[1],"policy":{{group[9..]}}}] """,
            ['w', ..] => $$"""  ,"oneofchildren":[{"nodeId":2,"parentIds":[1],"probabilities":[{{group[8..]}}]}] """,
            _ => "",
        };
        string data = own.Length == 0 ? "," + group : "";
        BT_Root root = TreeText.Load($$"""{"condition":[{{nodes}}],"data":[{"nodeType":11,"nodeId":1}{{data}}]{{own}}}""");
        using TestBattle battle = new();
        root.Initialize(battle.Blue);
        root.OnUpdateTick(0.1f, battle.Main);
        Assert.Equal(expected, root.FindBTNode(2)!.lastStatus);
        Assert.Equal(asked, root.BtTree_!.Values.Count(node => node.NodeId >= 10 && node.currentFrame == 1));
    }

    /// <summary>Tests in which of the first 80 ticks of 1/30 s a node that waits for one second succeeds.</summary>
    [Theory]
    [InlineData("", "30-80")]
    [InlineData(""" ,"isLoop":true """, "30 60")]
    [InlineData(""" ,"isLoop":true,"resetDelayTimeMs":100 """, "30-33 63-66")]
    [InlineData(""" ,"isStartTimer":true,"waitStartDurationMs":500 """, "16 45-80")]
    public void A_gate_opens_after_its_time(string settings, string open)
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
        string spans = string.Join(
            ' ',
            Enumerable
                .Range(1, 80)
                .Where(i => opened[i] && !opened[i - 1])
                .Select(from =>
                {
                    int to = from;
                    while (to < 80 && opened[to + 1])
                        to++;
                    return to == from ? $"{from}" : $"{from}-{to}";
                })
        );
        Assert.Equal(open, spans);
    }
}
