/*
 * Follows commands from the input queue into the match: their order, the frame in which they run,
 * and what happens to mana and card when they are late, unpaid or malformed. `Summon` builds a
 * packet for frame 60 by default, so several tests step to frame 50, push it and count steps: the
 * 11th step runs the command and the unit appears in the 12th. `Hash` reduces a match to one
 * number, which lets a test compare two battles frame by frame.
 */
using System.Collections.Generic;
using System.Linq;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Battle;

public class CommandTests
{
    private const int FrameOfCommand = 60;

    public static TheoryData<string, GamePacket> RefusedCommands =>
        new()
        {
            { "a card that is in no deck", Summon(slot: 77) },
            { "a transformed card that is not there", Summon(slot: 305) },
            { "no number for a place", Summon(x: float.NaN) },
            { "an endless place", Summon(x: float.NegativeInfinity) },
            { "a place far from the field", Summon(x: 1e9f) },
            { "a player who does not take part", Summon(user: 99) },
            { "a kind that does not exist", Summon(type: 42) },
            { "a frame that is over", Summon(atFrame: 10) },
            { "a time before the match", Summon(atFrame: -100_000) },
            { "a Herald's skill without a Herald", Summon(type: (int)GamePacket.Type.HrSkill) },
        };

    [Theory]
    [MemberData(nameof(RefusedCommands))]
    public void A_bad_command_changes_nothing(string why, GamePacket command)
    {
        using TestBattle troubled = new();
        using TestBattle quiet = new();
        troubled.Step(30);
        quiet.Step(30);

        // Both battles stand at frame 30 here. The 90 steps below lead past frame 60, the default
        // frame of a command, so an effect that comes later would show as well.
        troubled.Main.InputQueue_.Push(command.Clone());

        for (int i = 0; i < 90; i++)
        {
            troubled.Step();
            quiet.Step();
            Assert.True(Hash(troubled) == Hash(quiet), $"{why} changed frame {troubled.Main.Simulator_.CurrentFrameCount}");
        }
    }

    [Fact]
    public void Commands_of_a_frame_run_by_user_and_then_in_the_order_they_came()
    {
        using TestBattle battle = new();
        GameInputQueue queue = battle.Main.InputQueue_;
        (long User, int Frame)[] pushed = [(7, 30), (3, 30), (7, 20), (3, 30), (7, 30), (3, 30), (7, 30)];
        for (int i = 0; i < pushed.Length; i++)
            queue.Push(Summon(user: pushed[i].User, atFrame: pushed[i].Frame, slot: i));

        // `int1` carries the slot, used here as the number of the push. Command 2 comes first
        // because of its frame 20; in frame 30, user 3 (1, 3, 5) goes before user 7 (0, 4, 6).
        Assert.Equal([2, 1, 3, 5, 0, 4, 6], queue.packets_input.DataList.Select(command => command.int1));

        GameInputQueue replay = new() { gameMain_ = battle.Main };
        // `OrderBy` is stable, so commands of one frame reach the replay in queue order and have
        // to stay in it.
        replay.SetReplayData([.. queue.packets_input.DataList.OrderBy(command => command.eventFrame)]);
        Assert.Equal([2, 1, 3, 5, 0, 4, 6], replay.packets_input.DataList.Select(command => command.int1));
    }

    [Fact]
    public void A_summoned_unit_appears_in_the_frame_after_its_command()
    {
        using TestBattle battle = new();
        battle.Step(FrameOfCommand - 10);
        int units = battle.Main.UnitManager_.UnitList.Count;
        battle.Main.InputQueue_.Push(Summon(slot: battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!.handCardArray[0]!.slotUniqueId));

        battle.Step(11);
        Assert.Equal(units, battle.Main.UnitManager_.UnitList.Count);
        battle.Step();
        Assert.True(battle.Main.UnitManager_.UnitList.Count > units);
    }

    [Fact]
    public void A_card_whose_command_came_too_late_can_be_played_again()
    {
        using TestBattle battle = new();
        battle.Step(300);
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        UnitCardData card = hand.handCardArray[0]!;
        int returned = -1;
        hand.returnCard_ = (_, slot) => returned = slot;
        battle.Blue.SetPacketCostGauge(card.ActuallyCost);

        // The match is at frame 300, so 299 is over. No step follows: `Push` itself has to call
        // `returnCard_` and release the reserved mana before it returns.
        battle.Main.InputQueue_.Push(Summon(slot: card.slotUniqueId, atFrame: 299));

        Assert.Equal(card.slotUniqueId, returned);
        Assert.Equal(0, battle.Blue.PacketCostGauge);
        Assert.Same(card, hand.handCardArray[0]);
        Assert.Empty(battle.Main.InputQueue_.GetRunList());
    }

    [Theory]
    [InlineData("can be paid", false)]
    [InlineData("cannot be paid", true)]
    [InlineData("has left the hand", false)]
    public void Mana_that_was_reserved_for_a_card_is_released_when_the_card(string then, bool comesBack)
    {
        using TestBattle battle = new();
        battle.Step(FrameOfCommand - 10);
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        UnitCardData card = hand.handCardArray[0]!;
        int returned = -1;
        hand.returnCard_ = (_, slot) => returned = slot;
        battle.Blue.PromiseCost(card.slotUniqueId, card.ActuallyCost);
        battle.Main.InputQueue_.Push(Summon(slot: card.slotUniqueId));
        // The cost changes after the promise. The reserve gets back to 0 only if the promised
        // amount is released and not the cost at the time of play.
        card.SetEffectCost(-1);
        if (then == "cannot be paid")
            battle.Blue.ConsumeCost(battle.Blue.CostGauge);
        if (then == "has left the hand")
            hand.handCardArray[0] = null;

        battle.Step(11);

        Assert.Equal(0, battle.Blue.PacketCostGauge);
        // Just the card that cannot be paid comes back through `returnCard_`. The other two cases
        // release the mana without that call.
        Assert.Equal(comesBack ? card.slotUniqueId : -1, returned);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(60000)]
    public void A_lesson_that_sets_the_clock_does_not_hold_up_a_card_on_its_way(int playTimeMs)
    {
        using TestBattle battle = new();
        battle.Step(FrameOfCommand - 10);
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        UnitCardData card = hand.handCardArray[0]!;
        battle.Main.InputQueue_.Push(Summon(slot: card.slotUniqueId));

        // The clock jumps back to 0 or ahead to 60000 ms, but the command still runs in the 11th
        // step. Its turn depends on the frames that have been stepped, not on the play time.
        battle.Main.Simulator_.ChangeGameTime(playTimeMs);
        battle.Step(10);
        Assert.Same(card, hand.handCardArray[0]);
        battle.Step();
        Assert.Null(hand.handCardArray[0]);
    }

    [Fact]
    public void A_card_that_cannot_be_paid_summons_nothing_and_stays_in_the_hand()
    {
        using TestBattle battle = new();
        battle.Step(FrameOfCommand - 10);
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        UnitCardData card = hand.handCardArray[0]!;
        battle.Blue.ConsumeCost(battle.Blue.CostGauge);
        int before = battle.Main.UnitManager_.UnitList.Count;
        bool told = false;
        hand.onSummonAlert_ = (_, _) => told = true;
        battle.Main.InputQueue_.Push(Summon(slot: card.slotUniqueId));

        // This leads to frame 80, well past the command, so the card has been tried and refused
        // and is not merely waiting.
        battle.Step(30);

        Assert.Equal(before, battle.Main.UnitManager_.UnitList.Count);
        Assert.Same(card, hand.handCardArray[0]);
        Assert.False(told);
    }

    [Fact]
    public void Mana_that_is_reserved_only_in_the_senders_game_does_not_change_the_gauge()
    {
        using TestBattle sender = new();
        using TestBattle other = new();
        foreach (TestBattle battle in new[] { sender, other })
        {
            // Just one of the two games knows of the reserve. If lowering the limit took it into
            // account, the gauges would differ and the games would drift apart.
            if (battle == sender)
                battle.Blue.PromiseCost(0, 9);
            battle.Blue.AddGaugeLimitValueFromMax(3);
        }
        Assert.Equal(other.Blue.CostGauge, sender.Blue.CostGauge);
    }

    [Fact]
    public void A_replayed_card_is_picked_charged_dragged_and_let_go()
    {
        using TestBattle battle = new();
        GamePacket command = Summon(slot: 2, atFrame: 600);
        // The card is played at 20 seconds. Before that, it was charged with two points of mana, one after the other.
        command.int3 = 2;
        command.eventTimeMs = 20000;
        // The rows count back from 20000 in steps of one second: the last charge and the drag at
        // 19000, the first charge at 18000, the pick at 17000. The command for the Herald's skill
        // adds no row.
        battle.Main.InputQueue_.SetCardSelectData([command, Summon(type: (int)GamePacket.Type.HrSkill)]);

        // Each row has the type, the time in milliseconds and `int3`. For `XManaCharge` that is the charged mana, for `CardPick` 1 when the
        // card is picked and 0 when it is let go. The packets are not sorted by time.
        Assert.Equal(
            [
                (GamePacket.Type.XManaCharge, 18000, 1),
                (GamePacket.Type.XManaCharge, 19000, 2),
                (GamePacket.Type.CardPick, 17000, 1),
                (GamePacket.Type.CardDrag, 19000, 0),
                (GamePacket.Type.CardPick, 20000, 0),
            ],
            battle.Main.InputQueue_.packets_cardselect.DataList.Select(hand => (hand.Type_, hand.eventTimeMs, hand.int3))
        );
    }

    /// <summary>
    /// The integer division rounds down: frame 10 gives 1000 / 3 = 333, which still lies in frame
    /// 9. The added millisecond makes it 334 and so frame 10. The default frame 60 gives 2001 ms.
    /// </summary>
    private static GamePacket Summon(int slot = 0, float x = 0, long user = TestBattle.BlueId, int type = 1, int atFrame = FrameOfCommand)
    {
        GamePacket command = GameUserAction.CreateUnit(x, -3, slot, user, 0, 1, enumTeam.Blue, false);
        command.type = type;
        // just after the start of the frame, which lasts 33 1/3 ms
        command.eventTimeMs = atFrame * 100 / 3 + 1;
        return command;
    }

    private static ulong Hash(TestBattle battle)
    {
        List<MatchValue> values = new();
        MatchState.Read(battle.Main, values);
        return MatchState.Hash(values);
    }
}
