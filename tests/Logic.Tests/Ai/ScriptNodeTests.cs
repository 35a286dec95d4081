/*
 * Checks script nodes by loading small trees from JSON and updating them by hand. A node that
 * finishes lets its children start, while one that has to wait stays in RunningNodes and is
 * updated again. Some nodes raise an event on the root, and the test's handler plays the part of
 * the game's screen. Handlers and stored values must be in place before the first update, because
 * a single update can run through a whole chain of nodes.
 */
using System.Linq;
using K.Logic;
using K.Logic.BT;
using K.NetworkPackets;
using Xunit;

namespace RuneClash.Logic.Tests.Ai;

/// <summary>
/// Tests the nodes of scripts. Each node is a step of a tutorial, a card training or a preview. Once started, it runs until it is done.
/// </summary>
public class ScriptNodeTests
{
    /// <summary>
    /// Loads a script for Blue and updates it at once. Tests that must set values or add handlers
    /// first load the tree themselves.
    /// </summary>
    private static BT_Root Run(string text, TestBattle battle, int updates = 1)
    {
        BT_Root root = TreeText.Load(text);
        root.Initialize(battle.Blue);
        for (int i = 0; i < updates; i++)
            root.OnUpdateSequenceProcess(0.1f, battle.Main);
        return root;
    }

    [Fact]
    public void Values_are_set_changed_and_converted_in_one_update()
    {
        using TestBattle battle = new();
        // Sets a to 5, multiplies it by 0.5, and converts the result to an int. Types of values: 1 = int, 3 = float.
        BT_Root root = Run(
            """
            {"data":[{"nodeType":11,"nodeId":1}],
             "setvalue":[{"nodeId":2,"parentIds":[1],"valueType":3,"value_key":"a","value_float":5}],
             "changeValue":[{"nodeId":3,"parentIds":[2],"valueType":3,"changeValueType":3,
              "operatorCalculate":2,"value_Name":"a","param_float":0.5}],
             "changeValueType":[{"nodeId":4,"parentIds":[3],"valueName":"a","valueType":3,"changeValueType":1}]}
            """,
            battle
        );
        // The float survives the conversion, so the two types of value are stored separately under
        // the same name. 5 * 0.5 gives 2.5, which becomes the int 2.
        Assert.Equal(2.5f, root.GetValue_Float("a"));
        Assert.Equal(2, root.GetValue_int("a"));
        Assert.Empty(root.RunningNodes);
    }

    [Theory]
    [InlineData(1e20f, int.MaxValue)]
    [InlineData(-1e20f, int.MinValue)]
    [InlineData(float.NaN, 0)]
    [InlineData(3.5f, 4)]
    public void Numbers_outside_the_range_of_int_are_limited_to_it(float value, int expected)
    {
        using TestBattle battle = new();
        // A plain cast has no defined result in C# for NaN or for values beyond the range of int,
        // so the node has to handle them. Together with 2.5 becoming 2 in the test above, 3.5
        // becoming 4 shows that halves go to the even neighbour.
        BT_Root root = TreeText.Load("""{"changeValueType":[{"nodeId":1,"valueName":"a","valueType":3,"changeValueType":1}]}""");
        root.SetValue_Float("a", value);
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        Assert.Equal(expected, root.GetValue_int("a"));
    }

    /// <summary>
    /// The node checks whether 3 is greater than the stored value. If it has no child for the result, it checks again in the next update.
    /// </summary>
    [Theory]
    [InlineData(2, 10, 0)]
    [InlineData(5, 0, 1)]
    public void A_check_takes_its_branch_or_waits_for_it(int stored, int branch, int waiting)
    {
        using TestBattle battle = new();
        // Only `yes_ChildId` is given. With 2 stored, 3 > 2 holds and node 10 runs. With 5 stored
        // the check fails, there is no child for that result, and node 1 keeps running.
        BT_Root root = TreeText.Load(
            """
            {"checkvalue":[{"nodeId":1,"valueType":1,"value_key":"a","value_int":3,"operator_":1,"yes_ChildId":10}],
             "tutorialScript":[{"nodeId":10,"parentIds":[1]}]}
            """
        );
        root.SetValue_int("a", stored);
        int taken = 0;
        root.on_BT_TutorialScript += node => taken = node.NodeId;
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        Assert.Equal(branch, taken);
        Assert.Equal(waiting, root.RunningNodes.Count);
    }

    [Fact]
    public void A_script_waits_until_the_player_has_closed_a_message()
    {
        using TestBattle battle = new();
        BT_Root root = TreeText.Load(
            """{"finger":[{"nodeId":1}],"toast":[{"nodeId":2,"parentIds":[1]}],"forceFinish":[{"nodeId":3,"parentIds":[2],"result":2}]}"""
        );
        BT_Finger? finger = null;
        int finished = 0;
        // This handler only keeps the node, like a message left open. The one for the toast ends
        // its node at once, so the finger alone holds up the script.
        root.on_BT_Finger += node => finger = node;
        root.on_BT_Toast += node => node.EndBTProcess();
        root.on_BT_ForceFinish += node => finished = (int)node.btData.result;
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        // 0 means that the last node has not run, since its result is 2.
        Assert.Equal(0, finished);
        finger!.EndBTProcess();
        // One update is enough for the remaining two nodes, because the toast ends within its own
        // event.
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        Assert.Equal(2, finished);
    }

    [Fact]
    public void A_trigger_counts_only_what_happens_after_it_is_entered()
    {
        using TestBattle battle = new();
        // The hand needs time to fill before a card can be taken from it.
        battle.Step(60);
        UnitCardData card = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!.handCardArray[0]!;
        // Two triggers, one after the other. Each waits until a card is touched (type 51).
        BT_Root root = TreeText.Load(
            $$"""
            {"trigger":[{"nodeId":1,"type":51,"param1":{{card.CardId}}},{"nodeId":2,"parentIds":[1],"type":51}],
             "tutorialScript":[{"nodeId":3,"parentIds":[2]}]}
            """
        );
        int done = 0;
        root.on_BT_TutorialScript += _ => done++;
        // Happens before the script's first update, so no trigger is listening and the touch must
        // not count.
        battle.Main.Trigger_.CardEvent_.onCardTouched?.Invoke(card, true);
        // The first update enters trigger 1, and the touch after it meets that trigger. The second
        // update enters trigger 2, which must not count the earlier touch, so `done` is still 0
        // until the next touch and one more update.
        for (int press = 1; press <= 2; press++)
        {
            root.OnUpdateSequenceProcess(0.1f, battle.Main);
            Assert.Equal(0, done);
            battle.Main.Trigger_.CardEvent_.onCardTouched?.Invoke(card, true);
        }
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        Assert.Equal(1, done);
        root.ClearTree();
        // A delegate is null only when its last handler has been removed, so this shows that the
        // triggers have let go of the event.
        Assert.Null(battle.Main.Trigger_.CardEvent_.onCardTouched);
    }

    [Fact]
    public void A_script_knows_where_a_card_was_played_before_its_units_have_come()
    {
        using TestBattle battle = new();
        battle.Step(60);
        UnitCardData card = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!.handCardArray[0]!;
        // When the card is played (type 52), the script stores the place (action 23).
        BT_Root root = Run(
            $$"""{"trigger":[{"nodeId":1,"type":52,"param1":{{card.CardId}}}],"action":[{"nodeId":2,"parentIds":[1],"action":23}]}""",
            battle
        );
        GamePacket play = GameUserAction.CreateUnit(-6, -4, card.slotUniqueId, TestBattle.BlueId, 0, 1, enumTeam.Blue, false);
        // Plays the card directly, and the battle is not stepped afterwards. The place must
        // therefore come from the command and not from a unit.
        Assert.True(CardPlay.Run(battle.Main, play));
        root.OnUpdateSequenceProcess(0.1f, battle.Main);
        Assert.Equal((-6f, -4f), (root.GetValue_Float("save_card_use_posX"), root.GetValue_Float("save_card_use_posZ")));
    }

    [Fact]
    public void Scripted_units_appear_where_the_cell_says_mirrored_for_red()
    {
        using TestBattle battle = new();
        // Plays card 2001 on the square (5, 18). Action 31 plays it for the player, 32 for the opponent.
        string Use(int kind, int id) =>
            $$"""{"action":[{"nodeId":1,"action":{{kind}},"intParam1":2001,"intParam2":5,"intParam3":18,"stringParam1":"s{{id}}"}]}""";
        // Both scripts are initialized for Blue, so the action number alone decides whose unit
        // appears. The serial names s1 and s2 tell the units apart.
        BT_Root own = Run(Use(31, 1), battle);
        BT_Root other = Run(Use(32, 2), battle);
        battle.Step(2);
        K.Vector3 blue = battle.Main.UnitManager_.FindUnitbyUnitSerialName("s1")!.Position;
        K.Vector3 red = battle.Main.UnitManager_.FindUnitbyUnitSerialName("s2")!.Position;
        // The same square gives both results. Red's place is Blue's with the signs of x and z
        // reversed.
        Assert.Equal((-5.5f, -3.5f), (blue.x, blue.z));
        Assert.Equal((5.5f, 3.5f), (red.x, red.z));
        Assert.Empty(own.RunningNodes.Concat(other.RunningNodes));
    }
}
