/*
 * Gates a branch of the tree: Tick asks Check whether the configured condition holds and goes on
 * through Pass only if it does. Check reads the player and the match rule without changing them,
 * and leaves comparisons with an operator to BT_Helper.
 */
using System;

namespace K.Logic.BT;

/// <summary>Checks a condition of the match, for the tree of an AI player.</summary>
public sealed class BT_Condition(BT_ExportConditionData data) : BT_Composite(data)
{
    /// <summary>
    /// The time events are combined as bits in TimeEventMode, so they are tested with a mask and
    /// not for equality.
    /// </summary>
    private const int ManaDoubleBit = (int)enumGameTimeEvent.ManaDoubleTime;
    private const int ExtraTimeBit = (int)enumGameTimeEvent.ExtraTime;

    public readonly BT_ExportConditionData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Condition;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        return Check(gameMain) ? Pass(deltaTime, gameMain) : lastStatus;
    }

    public bool Check(GameMain gameMain)
    {
        if (gameUser == null)
            return false;
        GameRule rule = gameMain.Rule_;
        // The operator counts only for the time events, Mana and Royalty. Time_RemainMs holds from
        // param1 upwards, the limit included. State_DisAdvantage is the plain opposite of
        // State_Advantage, so it also holds when neither team leads. For Mana with param1 10 and a
        // maximum lowered to 8, GreaterAndEqual compares with 8, the other operators with 10.
        return btData.condition_ switch
        {
            BT_ConditionType.Difficulty_Easy => gameUser.Difficulty == BT_Difficulty.Easy,
            BT_ConditionType.Difficulty_Normal => gameUser.Difficulty == BT_Difficulty.Normal,
            BT_ConditionType.Difficulty_Hard => gameUser.Difficulty == BT_Difficulty.Hard,
            BT_ConditionType.Time_ManaDouble => BT_Helper.CompareTimeState(btData.operator_, (int)rule.TimeEventMode, ManaDoubleBit),
            BT_ConditionType.Time_Extra => BT_Helper.CompareTimeState(btData.operator_, (int)rule.TimeEventMode, ExtraTimeBit),
            BT_ConditionType.Time_RemainMs => rule.RemainTimeMs >= btData.param1,
            BT_ConditionType.ManaFull => gameUser.CostIsFull,
            BT_ConditionType.Mana => BT_Helper.CompareValue(
                btData.operator_,
                gameUser.CostGauge - gameUser.PacketCostGauge,
                ManaToCompare(gameUser)
            ),
            BT_ConditionType.RoyaltyFull => gameUser.RoyaltyIsFull,
            BT_ConditionType.Royalty => BT_Helper.CompareValue(btData.operator_, gameUser.Royalty, btData.param1),
            BT_ConditionType.State_Advantage => rule.GetAdvantageTeam() == gameUser.Team,
            BT_ConditionType.State_DisAdvantage => rule.GetAdvantageTeam() != gameUser.Team,
            _ => false,
        };
    }

    /// <summary>
    /// An ability can lower the maximum of the mana. A player who waits for more than that would never act again, so full mana is enough
    /// then.
    /// </summary>
    private float ManaToCompare(GameUser user) =>
        btData.operator_ == BT_Operator.GreaterAndEqual ? Math.Min(btData.param1, user.CostGaugeMax) : btData.param1;
}
