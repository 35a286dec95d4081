/*
 * Holds a script until a condition of the battle is met, which btData.type selects. Work combines
 * two ways to get there: Check polls the match in each update, while RegistTriggerCallback
 * attaches a handler that sets selfLastStatus to Success when a fitting event arrives. Both ways
 * read the same parameters of btData, but param1, param2 and param3 mean something different for
 * each type. A new type therefore needs either a case in Check or a case in RegistTriggerCallback
 * together with a handler. The team and unit filters at the end are shared by several handlers.
 */
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// Lets a script wait until something happens in the battle. Some types are checked in every update (<see cref="Check"/>). The others
/// listen to an event of the match, and its handler sets <see cref="BT_Component.selfLastStatus"/>.
/// </summary>
public sealed class BT_Trigger(BT_ExportTriggerData data) : BT_ListeningNode(data)
{
    private const long GuideTimeToleranceMs = 500;

    public readonly BT_ExportTriggerData btData = data;
    /// <summary>
    /// Reused by CheckUnitState so that polling in every update does not allocate a new list. Its
    /// content is only valid within one call.
    /// </summary>
    private readonly List<Unit> cacheUnitList = new();

    public override BT_NodeType BT_Type => BT_NodeType.TriggerGame;

    /// <summary>
    /// An event may come between two updates, so its result is kept in selfLastStatus and picked up
    /// here. For the listening types Check falls through to its default, false, and only the
    /// handler can finish the node.
    /// </summary>
    protected override bool Work(float deltaTime, GameMain gameMain) => selfLastStatus == RunState.Success || Check(deltaTime, gameMain);

    public bool Check(float deltaTime, GameMain gameMain)
    {
        GameRule rule = gameMain.Rule_;
        // The winning and losing types are judged from the side of this team, not from that of
        // gameUser.
        enumTeam myTeam = gameMain.UserManager_.MyTeam;
        // GameTime takes seconds and has to be exceeded: with param1 = 90 the limit is 90 * 1000 =
        // 90000 ms, so 90000 is still false and 90001 is true. The L makes the product a long, so
        // a large param1 does not overflow. The types that count cards or goals pass the
        // configured number to CompareValue before the actual one.
        return btData.type switch
        {
            BT_TriggerTypes.GameTime => rule.PlayTimeMs > btData.param1 * 1000L,
            BT_TriggerTypes.Time_ManaDouble => rule.isTimeEvent(enumGameTimeEvent.ManaDoubleTime),
            BT_TriggerTypes.GameOver => rule.IsGameOver,
            BT_TriggerTypes.GameOver_Win => rule.IsGameOver && rule.IsWin(myTeam),
            BT_TriggerTypes.GameOver_Defeat => rule.IsGameOver && rule.IsWin(myTeam.EnemyTeam()),
            BT_TriggerTypes.GameOver_Draw => rule.IsGameOver && rule.GameResult == enumGameResult.Draw,
            BT_TriggerTypes.ManaIsFull => gameUser != null && gameUser.CostIsFull,
            BT_TriggerTypes.Unit_Passes_midline => IsInOwnHalf(gameMain, myTeam),
            BT_TriggerTypes.Unit_Density_Check => gameMain.UnitManager_.GetUnitCountWithFieldIndex(btData.param1) >= btData.param2,
            BT_TriggerTypes.CardUseCountCheck => BT_Helper.CompareValue(btData.operator_, btData.param1, gameMain.CardUseCount),
            BT_TriggerTypes.GoalSuccessCountCheck => BT_Helper.CompareValue(
                btData.operator_,
                btData.param1,
                gameMain.GetGoalCount(enumGoal.Success)
            ),
            BT_TriggerTypes.GoalFailCountCheck => BT_Helper.CompareValue(
                btData.operator_,
                btData.param1,
                gameMain.GetGoalCount(enumGoal.Fail)
            ),
            BT_TriggerTypes.CheckUnitPos => CheckUnitPos(gameMain),
            BT_TriggerTypes.UnitState => CheckUnitState(gameMain),
            _ => false,
        };
    }

    /// <summary>
    /// Has to pick the same delegate and handler for adding as for removing, otherwise a handler
    /// would stay attached to the match. That holds as long as btData.type does not change in
    /// between. Polled types match no case and attach nothing.
    /// </summary>
    public override void RegistTriggerCallback(GameMain gameMain, bool unRegsist)
    {
        GameEventTrigger.CardEvent card = gameMain.Trigger_.CardEvent_;
        GameEventTrigger.UnitEvent unit = gameMain.Trigger_.UnitEvent_;
        switch (btData.type)
        {
            case BT_TriggerTypes.PlayerCardTouchRelease:
            case BT_TriggerTypes.PlayerCardTouch:
            case BT_TriggerTypes.PlayerCardTouch_ManaLess:
                BT_Util.SetListener(ref card.onCardTouched, CardEvent_onCardTouched, unRegsist);
                break;
            case BT_TriggerTypes.UseCard:
                BT_Util.SetListener(ref card.onUsedCard, CardEvent_onUsedCard, unRegsist);
                break;
            // Uses the same event as UseCard but another handler, because param1 is a distance
            // here and the card ID is in param3.
            case BT_TriggerTypes.GuidePosSummonCheck:
                BT_Util.SetListener(ref card.onUsedCard, CardEvent_onCheckCard, unRegsist);
                break;
            case BT_TriggerTypes.Guardian_Damaged:
            case BT_TriggerTypes.Sub_Guardian_Damaged:
                BT_Util.SetListener(ref unit.onDamaged, UnitEvent_onDamaged, unRegsist);
                break;
            case BT_TriggerTypes.UseSkill:
                BT_Util.SetListener(ref unit.onUseSkill, UnitEvent_onUseSkill, unRegsist);
                break;
            case BT_TriggerTypes.SkillTriggerState:
                BT_Util.SetListener(ref unit.onSkillHitted, UnitEvent_onSkillHitted, unRegsist);
                break;
            case BT_TriggerTypes.UnitState_Die:
                BT_Util.SetListener(ref unit.onChangeState, UnitEvent_onChangeState, unRegsist);
                break;
            case BT_TriggerTypes.Unit_Enter_Combat:
                BT_Util.SetListener(ref unit.onEnterCombat, UnitEvent_onEnterCombat, unRegsist);
                break;
        }
    }

    public void CardEvent_onCardTouched(UnitCardData card, bool pressed)
    {
        // The release type wants pressed to be false, the other two touch types want it to be
        // true. A param1 of 0 accepts any card.
        bool wanted = btData.type != BT_TriggerTypes.PlayerCardTouchRelease;
        if (pressed != wanted || (btData.param1 != 0 && btData.param1 != card.CardId))
            return;
        // This type also requires that the player cannot pay the actual cost of the card. Without
        // a user that cannot be judged, so the touch is ignored.
        if (btData.type == BT_TriggerTypes.PlayerCardTouch_ManaLess && (gameUser == null || !gameUser.IsNotEnoughCost(card.ActuallyCost)))
            return;
        selfLastStatus = RunState.Success;
    }

    public void CardEvent_onUsedCard(GameUser user, UnitCardData card)
    {
        // The card ID must match exactly. Unlike for touches, a param1 of 0 is not a wildcard
        // here.
        if (card.CardId == btData.param1 && CheckUseTarget(user.Team))
            selfLastStatus = RunState.Success;
    }

    /// <summary>
    /// Succeeds if the card was played near the position that the guide has shown. The distance can be at most param1 * param1. The player
    /// has param2 milliseconds from the moment when the position was shown. The card may also come <see cref="GuideTimeToleranceMs"/> too
    /// early or too late.
    /// </summary>
    public void CardEvent_onCheckCard(GameUser user, UnitCardData card)
    {
        // Both positions are read when the event arrives, so the match must have stored the
        // position of this summon before it raises onUsedCard.
        LastPos? guide = match?.lastGuidePos;
        LastPos? summon = match?.lastUnitSummmonPos;
        if (card.CardId != btData.param3 || guide == null || summon == null)
            return;
        // With guide.time = 10000 and param2 = 3000, a summon counts if it comes after 9500 and
        // not later than 13500. The lower bound itself is excluded, the upper one is included.
        if (summon.time <= guide.time - GuideTimeToleranceMs || summon.time > guide.time + btData.param2 + GuideTimeToleranceMs)
            return;
        if ((summon.pos - guide.pos).magnitude <= btData.param1 * btData.param1)
            selfLastStatus = RunState.Success;
    }

    public void UnitEvent_onUseSkill(Unit unit, UnitSkill skill)
    {
        if (CheckUseTarget(unit.Team) && skill.skillProp.SKILL_ID == btData.param1)
            selfLastStatus = RunState.Success;
    }

    /// <summary>
    /// param2 chooses the outcome to wait for: 1 needs a hit that applied something, 0 needs one
    /// that applied nothing. With any other value the node is not finished by this event.
    /// </summary>
    public void UnitEvent_onSkillHitted(Unit owner, SkillProperty skill, int applied)
    {
        if (!CheckUseTarget(owner.Team) || skill.SKILL_ID != btData.param1)
            return;
        if ((btData.param2 == 1 && applied > 0) || (btData.param2 == 0 && applied == 0))
            selfLastStatus = RunState.Success;
    }

    public void UnitEvent_onChangeState(enumUnitState state, Unit unit)
    {
        // The word "or" belongs to the pattern, so the team and unit conditions apply to both
        // states and not just to the second.
        if (state is enumUnitState.Die or enumUnitState.DieAndRevive && CheckUseTarget(unit.Team) && IsEqualUnit(unit, btData.param1))
            selfLastStatus = RunState.Success;
    }

    public void UnitEvent_onDamaged(Unit unit)
    {
        // One handler serves both tower types, and btData.type decides which kind of tower has to
        // be hit.
        bool tower = btData.type == BT_TriggerTypes.Guardian_Damaged ? unit.UnitProp.IsMainGuardian() : unit.UnitProp.IsSubGuardian();
        if (tower && CheckUseTarget(unit.Team))
            selfLastStatus = RunState.Success;
    }

    public void UnitEvent_onEnterCombat(Unit unit)
    {
        if (CheckUseTarget(unit.Team) && IsEqualUnit(unit, btData.param1))
            selfLastStatus = RunState.Success;
    }

    public bool CheckUseTarget(Unit unit) => CheckUseTarget(unit.Team);

    /// <summary>
    /// Sides are relative to MyTeam, and Enemy means every team that differs from it. Without a
    /// match these two choices fail, while any other useTarget accepts all teams.
    /// </summary>
    private bool CheckUseTarget(enumTeam team) =>
        btData.useTarget switch
        {
            BT_CardUseTarget.Me => match != null && team == match.UserManager_.MyTeam,
            BT_CardUseTarget.Enemy => match != null && team != match.UserManager_.MyTeam,
            _ => true,
        };

    /// <summary>
    /// A name in btData.objectName takes precedence, and unitId is then ignored. This lets a script
    /// mean one particular unit where several share an ID.
    /// </summary>
    public bool IsEqualUnit(Unit unit, int unitId) =>
        btData.objectName.Length != 0 ? unit.UnitSerialName == btData.objectName : unit.UnitId == unitId;

    public bool isUnitState(Unit unit, enumUnitState state) => unit.Fsm.IsState(state);

    private bool IsInOwnHalf(GameMain gameMain, enumTeam myTeam)
    {
        Unit? unit = BT_Util.GetTargetUnit(gameMain, btData.param1, btData.useTarget, btData.objectName);
        // The area is that of MyTeam, whatever team the unit has. If useTarget selects an enemy
        // unit, this becomes true when that unit stands in the player's area.
        return unit != null && myTeam.IsInTeamArea(unit.Position.z);
    }

    private bool CheckUnitPos(GameMain gameMain)
    {
        Unit? unit = BT_Util.GetTargetUnit(gameMain, btData.param1, btData.useTarget, btData.objectName);
        if (unit == null || btRoot == null)
            return false;
        float limitX = btData.floatParam1;
        float limitZ = btData.floatParam2;
        // One variable name is enough to switch both axes to variables, and floatParam1 and
        // floatParam2 are then ignored. The axis without a name becomes NaN, which means "not
        // checked": with only stringParam1 set, just x is compared.
        if (btData.stringParam1.Length != 0 || btData.stringParam2.Length != 0)
        {
            limitX = btData.stringParam1.Length != 0 ? btRoot.GetValue_Float(btData.stringParam1) : float.NaN;
            limitZ = btData.stringParam2.Length != 0 ? btRoot.GetValue_Float(btData.stringParam2) : float.NaN;
        }
        bool hasX = !float.IsNaN(limitX);
        bool hasZ = !float.IsNaN(limitZ);
        // At least one axis must have a limit, otherwise the check would be true for any position.
        // If both have one, both comparisons must hold, and they use the same operator.
        return (hasX || hasZ)
            && (!hasX || BT_Helper.CompareValue(btData.operator_, limitX, unit.Position.x))
            && (!hasZ || BT_Helper.CompareValue(btData.operator_, limitZ, unit.Position.z));
    }

    private bool CheckUnitState(GameMain gameMain)
    {
        enumTeam team = BT_Util.GetTargetTeam(gameMain, btData.useTarget);
        if (team == enumTeam.Unknown)
            return false;
        enumUnitState state = (enumUnitState)btData.param2;
        // A name or an ID asks about one unit, and a missing unit counts as false. The name is
        // looked up without the team, the ID within it. With neither, one unit of the team in the
        // wanted state is enough.
        if (btData.objectName.Length != 0 || btData.param1 != 0)
        {
            Unit? unit =
                btData.objectName.Length != 0
                    ? gameMain.UnitManager_.FindUnitbyUnitSerialName(btData.objectName)
                    : gameMain.UnitManager_.FindUnitbyUnitId(team, btData.param1);
            return unit != null && isUnitState(unit, state);
        }
        // Emptied first, so that units from an earlier update cannot satisfy the check.
        cacheUnitList.Clear();
        gameMain.UnitManager_.FindTarget(cacheUnitList, team);
        for (int i = 0; i < cacheUnitList.Count; i++)
        {
            if (isUnitState(cacheUnitList[i], state))
                return true;
        }
        return false;
    }
}
