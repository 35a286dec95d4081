/*
 * Carries out the card recommendation that RecommandCardAnalysis has stored, so that analysis must
 * have left a BestRecommand before this node ticks. Tick looks up the card and its agent, then
 * hands both to UseCardToTarget. That method walks the unit list, filters it through
 * ContainCondition and MeetsFieldCondition, and tries to play the card near each unit that passes,
 * until one attempt works. ContainBaseInfo holds the team and type filter, which the group count
 * also uses.
 */
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// Plays the card that the AI player (<see cref="UserAi"/>) has chosen. Searches for a unit that meets the conditions of the tree file. The
/// place of the card depends on the position of this unit.
/// </summary>
public sealed class BT_CardTarget(BT_ExportCardTargetData data) : BT_Composite(data)
{
    /// <summary>
    /// Stands for "no filter by unit id" in UseCardToTarget, so it must not equal the id of a real
    /// unit.
    /// </summary>
    private const int AnyUnit = -1;

    /// <summary>Radius of the group around a unit.</summary>
    private const float CrowdRadius = 2.5f;

    public readonly BT_ExportCardTargetData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.CardTarget;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        UserAi? userAi = gameUser?.UserAI_;
        RecommandCardAnalysis.Result? best = userAi?.JudgeAgent.RecommandCardAnalysis.BestRecommand;
        if (userAi == null || best == null || !userAi.IsUnLockedCard(best.Card_SlotUniqueId))
            return lastStatus;
        UnitCardData? card = gameUser!.Deck.GetCardWithUniqueId(best.Card_SlotUniqueId);
        if (card?.CardProp == null)
            return lastStatus;
        AgentCard? agent = userAi.GetCardAgent(best.SelectedCardData!);
        if (agent == null)
        {
            LogicMain.DebugLog_.LogFormat("** Failed.. CardAiAgent is null. cardid = {0}\n", card.CardId);
            return lastStatus;
        }
        if (card.isCanXMana)
        {
            if (best.XMANA_COST < 1)
            {
                LogicMain.DebugLog_.LogFormat("** Failed.. X Mana Card, selected mana cost = {0}\n", best.XMANA_COST);
                return lastStatus;
            }
            // The chosen cost, at least 1 here, has to be on the card before UseCardToTarget
            // passes it on.
            card.SetXManaCost(best.XMANA_COST);
        }

        int targetUnitId = best.HasTargetUnitId ? best.TargetUnitId : AnyUnit;
        // If the recommended unit is dead, fails the conditions or leaves no place for the card,
        // the second call accepts other units. Without a recommended unit both calls search alike,
        // but the second draws new random offsets.
        if (UseCardToTarget(targetUnitId, gameMain, agent, card) || UseCardToTarget(AnyUnit, gameMain, agent, card))
            SuccessSelf();
        // The child runs even if no card was played, and its result then replaces this node's. The
        // early returns above skip it.
        if (child != null)
            lastStatus = child.Tick(deltaTime, gameMain);
        return lastStatus;
    }

    /// <summary>
    /// Needs a gameUser with a UserAI_ and a card with a CardProp, which Tick has checked. Returns
    /// true as soon as the agent accepts the card, so at most one card is played per call.
    /// </summary>
    public bool UseCardToTarget(int targetUnitId, GameMain gameMain, AgentCard agent, UnitCardData card)
    {
        enumTeam team = gameUser!.Team;
        float closestZ = team == enumTeam.Blue ? 9999f : -9999f;
        List<Unit> units = gameMain.UnitManager_.UnitList;
        for (int i = units.Count - 1; i >= 0; i--)
        {
            Unit unit = units[i];
            // The order matters: ContainCondition can move closestZ, so dead units and units with
            // another id must drop out before it.
            if (
                unit.IsDead
                || (targetUnitId != AnyUnit && unit.UnitId != targetUnitId)
                || !ContainCondition(unit, team, ref closestZ)
                || !MeetsFieldCondition(unit, units)
            )
                continue;
            int offsetX = K.Utils.Random.RandomRangeIncludeMax(btData.positionDistanceX_min, btData.positionDistanceX_max);
            int offsetZ = K.Utils.Random.RandomRangeIncludeMax(btData.positionDistanceZ_min, btData.positionDistanceZ_max);
            Vector3 position = unit.Position;
            position.x += offsetX;
            // The z offset counts in the team's walking direction: an offset of 2 puts the card at
            // z + 2 for Blue and z - 2 for Red.
            position.z += offsetZ * team.TeamMovingDirZ();
            // The position goes in by reference, so the card is used at the place this call leaves
            // in it.
            if (!gameMain.SpawnArea_.FigureOutCanDrop(gameUser, card.CardProp!, card.UnitProp, ref position))
                continue;
            if (agent.UseCard(position.x, position.z, gameUser.UserAI_!, null, card))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Checks two of the conditions. <c>Judged</c>: <see cref="FieldAnalysis"/> has chosen this unit. <c>Crowd</c>: the group around the
    /// unit is large enough, and no unit of the wanted team and type has a larger one.
    /// </summary>
    private bool MeetsFieldCondition(Unit unit, List<Unit> units)
    {
        // Before the first field analysis LastResult is null, so no unit passes.
        if (btData.targetCondition == BT_CardUseTargetCondition.Judged)
            return gameUser!.UserAI_!.JudgeAgent.FieldAnalysis.LastResult?.ChosenUnit == unit;
        if (btData.targetCondition != BT_CardUseTargetCondition.Crowd)
            return true;
        // The unit has passed ContainBaseInfo by now and lies at distance 0 from itself, so it
        // counts as a member of its own group.
        int crowd = CountAround(unit, units);
        if (crowd < btData.conditionParam1)
            return false;
        for (int i = 0; i < units.Count; i++)
        {
            // Only a strictly larger group rejects the unit. With group sizes 4, 4 and 3, both
            // units with 4 pass.
            if (!units[i].IsDead && ContainBaseInfo(units[i], gameUser!.Team) && CountAround(units[i], units) > crowd)
                return false;
        }
        return true;
    }

    /// <summary>
    /// Compares squared distances, which avoids a square root: a unit 2 away counts, since 4 &lt;=
    /// 6.25, and one 3 away doesn't, since 9 &gt; 6.25.
    /// </summary>
    private int CountAround(Unit middle, List<Unit> units)
    {
        int count = 0;
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            if (
                !unit.IsDead
                && ContainBaseInfo(unit, gameUser!.Team)
                && (unit.Position - middle.Position).sqrMagnitude <= CrowdRadius * CrowdRadius
            )
                count++;
        }
        return count;
    }

    public bool ContainCondition(Unit unit, enumTeam ownerTeam, ref float closestZ)
    {
        if (!ContainBaseInfo(unit, ownerTeam))
            return false;
        // `Hp_Low` is a lower limit for the hit points, `Hp_High` an upper one.
        switch (btData.targetCondition)
        {
            case BT_CardUseTargetCondition.Hp_Low:
                return unit.Status.Hp >= btData.conditionParam1;
            case BT_CardUseTargetCondition.Hp_High:
                return unit.Status.Hp <= btData.conditionParam1;
            case BT_CardUseTargetCondition.Distance_Closest:
                float z = unit.Position.z;
                if ((ownerTeam == enumTeam.Blue && z > closestZ) || (ownerTeam == enumTeam.Red && z < closestZ))
                    return false;
                closestZ = z;
                return true;
            default:
                return true;
        }
    }

    public bool ContainBaseInfo(Unit unit, enumTeam ownerTeam)
    {
        // NONE switches the type filter off, just as a team setting other than Ally or Enemy
        // accepts both teams.
        if (btData.targetType != enumTargetUnitType.NONE && !btData.targetType.Contain_TargetUnitType(unit.UnitProp.UNIT_TYPE))
            return false;
        return btData.targetTeam switch
        {
            BT_CardUseTargetTeam.Ally => unit.Team == ownerTeam,
            BT_CardUseTargetTeam.Enemy => unit.Team != ownerTeam,
            _ => true,
        };
    }
}
