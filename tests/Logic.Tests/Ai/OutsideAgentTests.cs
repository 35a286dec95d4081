/*
 * Checks the interface through which an outside agent plays: what it is offered, how its actions
 * become commands, and how bad or late ones are treated. Attach connects a Puppet to one player.
 * During battle steps the Puppet records what it is shown and hands over the action waiting in
 * Next, while other tests skip it and call PerformAction on the AIAgent to see the result code. In
 * either case Attach must run before the agent is looked up or the battle is stepped.
 */
using System.Linq;
using K.Logic;
using K.Logic.AI_ML;
using K.NetworkPackets;
using Xunit;
using Action = K.Logic.AI_ML.Action;

namespace RuneClash.Logic.Tests.Ai;

public class OutsideAgentTests
{
    /// <summary>
    /// An agent that keeps the last observations and available actions. It performs the action in <see cref="Next"/> once.
    /// </summary>
    private sealed class Puppet : IAI
    {
        /// <summary>
        /// Set by a test between steps. DoAction clears it when handing it over, so one assignment
        /// leads to one action.
        /// </summary>
        public Action? Next;
        public Observations? Seen;
        public AvailableActions? Offered;

        public void Initialize(PlayerList.Player player, PlayerList.Player? otherPlayer) { }

        /// <summary>
        /// The agent is always willing, so the tests control it through Next alone.
        /// </summary>
        public bool CanAction(GameMain gameMain) => true;

        /// <summary>
        /// Both records are replaced on each call, before the action is returned. They therefore
        /// show the state in which the action was chosen, and its effects appear only at the next
        /// call.
        /// </summary>
        public Action? DoAction(Observations observations, AvailableActions availableActions)
        {
            (Seen, Offered) = (observations, availableActions);
            Action? action = Next;
            Next = null;
            return action;
        }
    }

    private static Puppet Attach(TestBattle battle, GameUser player, GameUser opponent)
    {
        Puppet puppet = new();
        battle.Main.InitializeUserAI();
        Assert.True(battle.Main.UserAiMgr_!.Attach_WithIAI(player, opponent, puppet));
        return puppet;
    }

    [Fact]
    public void An_agent_is_offered_only_what_it_can_pay_and_its_choice_becomes_a_unit()
    {
        using TestBattle battle = new();
        Puppet puppet = Attach(battle, battle.Blue, battle.Red);
        battle.Step(60);
        AvailableAction offer = puppet.Offered!.actions.First(action =>
            action.type == (int)AvailableAction.Type.NormaCard && action.dragablePositions!.Count > 0
        );
        // The mana is read after the offer was made, in the same frame, so the two can be compared
        // directly.
        Assert.All(offer.useableCosts, cost => Assert.InRange(cost, 0, (int)battle.Blue.CostGauge));
        int units = battle.Main.UnitManager_.UnitList.Count;
        puppet.Next = new Action
        {
            type = offer.type,
            slotId = offer.slotid,
            position = offer.dragablePositions![0],
            userId = TestBattle.BlueId,
        };
        // The first step hands over the action. The second makes a new offer, which must no longer
        // contain the slot although the unit has not been checked for yet.
        battle.Step();
        battle.Step();
        Assert.DoesNotContain(puppet.Offered.actions, action => action.slotid == offer.slotid);
        // Gives the command time to take effect. 20 frames are about 667 ms.
        battle.Step(20);
        Assert.True(battle.Main.UnitManager_.UnitList.Count > units);
        Assert.Equal(battle.Main.UnitManager_.UnitList.Count, puppet.Seen!.units.Count);
    }

    [Fact]
    public void A_command_that_comes_too_late_frees_its_card_and_mana()
    {
        using TestBattle battle = new();
        Puppet puppet = Attach(battle, battle.Red, battle.Blue);
        battle.Step(60);
        AIAgent agent = battle.Main.UserAiMgr_!.FindUserAIML(TestBattle.RedId)!;
        AvailableAction offer = puppet.Offered!.actions.First(action =>
            action.type == (int)AvailableAction.Type.NormaCard && action.dragablePositions!.Count > 0
        );
        battle.Main.UserAiMgr_.RegistUserActionProcessor(
            (main, command) =>
            {
                // After 60 frames a due time of 0 lies in the past. The command is pushed from
                // within PerformAction, and no step follows.
                command.eventTimeMs = 0;
                main.InputQueue_.Push(command);
            }
        );
        Assert.Equal(
            API_Result.OK,
            agent.PerformAction(
                battle.Main,
                new Action
                {
                    type = offer.type,
                    slotId = offer.slotid,
                    position = offer.dragablePositions![0],
                }
            )
        );
        // PerformAction still reports OK, as it did send the command. The lock on the card and the
        // mana held for the command must be gone by the time it returns.
        Assert.Equal((true, 0f), (agent.IsUnLockedCard(offer.slotid), battle.Red.PacketCostGauge));
    }

    [Fact]
    public void The_Heralds_skill_costs_its_points_once()
    {
        using TestBattle battle = new();
        Attach(battle, battle.Blue, battle.Red);
        Unit herald = battle.Put(enumTeam.Blue, 11001, 0.5f, -8f);
        battle.Blue.HrUnit = herald;
        battle.Step(310);
        // Placed relative to where the Herald is now, since he may have walked during the 310
        // frames.
        battle.Put(enumTeam.Red, 12007, herald.Position.x, herald.Position.z + 2f);
        // Worked out before the skill is used. Being charged twice would leave the points one
        // whole cost below this value.
        int left = battle.Blue.SkillPoint - herald.SkillCtrl.HR_SKILL!.skillProp.HRSKILL_COST;
        AIAgent agent = battle.Main.UserAiMgr_!.FindUserAIML(TestBattle.BlueId)!;
        Assert.Equal(
            API_Result.OK,
            agent.PerformAction(
                battle.Main,
                new Action
                {
                    type = (int)AvailableAction.Type.HrSkill,
                    position = -1,
                    position_z = -6f,
                }
            )
        );
        battle.Step(90);
        Assert.Equal(left, battle.Blue.SkillPoint);
    }

    // Types: 1 is a card of the hand, 2 the Herald's card, 3 his skill, 4 the extra card. 0 and 99 don't exist.
    [Theory]
    [InlineData(0, 0, 0, API_Result.Err_UnDefinedActionType)]
    [InlineData(99, 0, 0, API_Result.Err_UnDefinedActionType)]
    [InlineData(1, 4711, 0, API_Result.Err_CardSlotEmpty)]
    [InlineData(4, 0, 0, API_Result.Err_CardSlotEmpty)]
    [InlineData(3, 0, 0, API_Result.Err_NotActive_Hr)]
    [InlineData(2, 0, int.MaxValue, API_Result.Err_DragablePositionIsNull)]
    [InlineData(2, 0, -1, API_Result.Err_DragablePositionIsNull)]
    public void Nonsense_is_refused_and_sends_nothing(int type, int slot, int position, API_Result expected)
    {
        using TestBattle battle = new();
        Attach(battle, battle.Blue, battle.Red);
        AIAgent agent = battle.Main.UserAiMgr_!.FindUserAIML(TestBattle.BlueId)!;
        // A refused action must leave the queue as it was, so the length is compared, not expected
        // to be zero.
        int before = battle.Main.InputQueue_.GetRunList().Count;
        Assert.Equal(
            expected,
            agent.PerformAction(
                battle.Main,
                new Action
                {
                    type = type,
                    slotId = slot,
                    position = position,
                    userId = 77,
                }
            )
        );
        Assert.Equal(before, battle.Main.InputQueue_.GetRunList().Count);
    }
}
