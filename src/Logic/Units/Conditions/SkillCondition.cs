/*
 * Evaluates one condition of a skill and remembers when it was fulfilled. Conditions on the
 * present state, such as HP or distance, are tested when Check is called. Conditions on events,
 * such as kills or used skills, are tested in Receive, and Check then just reads the stored
 * ResultState. The configured operator is applied by Compare, or by CompareTimeState for game time
 * flags. A stored success makes both methods return early until the state is cleared.
 * InitCondition has to run first, because conditionType picks the branch and the meaning of the
 * parameters.
 */
using System;
using System.Collections.Generic;

namespace K.Logic.Skill;

/// <summary>
/// One condition of a skill. Some kinds are checked by <see cref="Check"/>, others are fulfilled by events that the unit receives.
/// </summary>
public sealed class SkillCondition : SkillEventReceiver
{
    public int conditionID;
    public Conditions conditionType;
    public enumTargetUnitType targetUnitType;
    /// <summary>
    /// How strict this is depends on the method: IsSomebodyInDistance takes a value below 1 as any
    /// unit, SameWithUnit demands this id, and ContainWithUnit accepts a fitting unit type instead.
    /// </summary>
    public int unitid;
    public enumApplyFaction faction;
    public Operator operation;
    /// <summary>
    /// The meaning follows conditionType: milliseconds for StayMove, STAY_ALIVE and ATTACKED_TIME,
    /// ten-thousandths for HP, whole squares for distances, a skill id for SKILL_COUNT, and the
    /// number of events for Kill, Summon, Die and Die_Child.
    /// </summary>
    public int param1;
    /// <summary>
    /// Holds the number of uses for SKILL_COUNT, an ability id for My_Skill_Done and
    /// ActivatingAbility, a card id for UseCard, and the box width for counted unit events.
    /// </summary>
    public int param2;
    public int param3;
    /// <summary>
    /// Raised in Count. Neither InitCondition nor Reset_ConditionResultState sets it back to 0.
    /// </summary>
    public int cumulativeCount;

    /// <summary>
    /// A fulfilled condition stays so until <see cref="Reset_ConditionResultState"/>. Only Distance_Parent is checked anew each time.
    /// </summary>
    public Result ResultState { get; private set; }

    /// <summary>
    /// Result of the last call of <see cref="Check"/>, for debugging. Distance_Parent doesn't set it while the parent lives.
    /// </summary>
    public Result DebugResultState { get; private set; }

    public void InitCondition(
        int conditionID,
        Conditions conditionType,
        enumTargetUnitType targetUnitType,
        int unitid,
        enumApplyFaction faction,
        Operator operation,
        int param1,
        int param2,
        int param3
    )
    {
        this.conditionID = conditionID;
        this.conditionType = conditionType;
        this.targetUnitType = targetUnitType;
        this.unitid = unitid;
        this.faction = faction;
        this.operation = operation;
        this.param1 = param1;
        this.param2 = param2;
        this.param3 = param3;
    }

    public static float ConvertTimeSec(int ms) => ms * 0.001f;

    /// <summary>
    /// 10000 stands for the whole, so 2500 gives 0.25.
    /// </summary>
    public static float ConvertFullRatio(int v) => v * 0.0001f;

    public static float ConvertRadius(int v) => v * 0.1f;

    public bool IsSuccess() => ResultState == Result.Success;

    public void SetSuccess() => ResultState = Result.Success;

    /// <summary>
    /// Unlike success, a failure doesn't last: the next Check or matching event evaluates the
    /// condition again.
    /// </summary>
    public void SetFailure() => ResultState = Result.Failure;

    public void Reset_ConditionResultState() => ResultState = Result.None;

    /// <summary>
    /// Conditions that depend on events have no case in the switch, so this returns false for them
    /// until Receive has stored a success.
    /// </summary>
    public bool Check(Unit unit)
    {
        if (IsSuccess())
        {
            DebugResultState = Result.Success;
            return true;
        }

        GameMain game = unit.GameMain_;
        switch (conditionType)
        {
            case Conditions.ManaDoubleTime:
                SuccessWhen(CompareTimeState((enumGameTimeEvent)game.Rule_.TimeEventMode, enumGameTimeEvent.ManaDoubleTime));
                break;
            case Conditions.ExtraTime:
                SuccessWhen(CompareTimeState((enumGameTimeEvent)game.Rule_.TimeEventMode, enumGameTimeEvent.ExtraTime));
                break;
            case Conditions.Area_Self:
                SuccessWhen(UtilExtension.IsInTeamArea(unit.Team, unit.Position.z));
                break;
            case Conditions.Area_Enemy:
                SuccessWhen(UtilExtension.IsInTeamArea(UtilExtension.EnemyTeam(unit.Team), unit.Position.z));
                break;
            case Conditions.HP:
                SuccessWhen(Compare(unit.Status.HpRemainRate, ConvertFullRatio(param1)));
                break;
            case Conditions.Distance:
                SuccessWhen(IsSomebodyInDistance(unit));
                break;
            case Conditions.StayMove:
                SuccessWhen(Compare(unit.Fsm.MovingTimeSec, ConvertTimeSec(param1)));
                break;
            case Conditions.STAY_ALIVE:
                SuccessWhen(Compare(unit.Status.AliveTime, ConvertTimeSec(param1)));
                break;
            case Conditions.UNIT_ALIVE_COUNT:
                // On a miss this stores Failure, whereas SuccessWhen leaves ResultState as it was.
                // Check returns false either way.
                SuccessOrFailure(Compare(CountUnits(unit), param1));
                break;
            case Conditions.Distance_Parent:
                Unit? parent = unit.ParentSummonerUnit;
                // Returning here bypasses ResultState, so the answer follows the current distance.
                // Without a living parent the condition isn't fulfilled.
                if (parent != null && !parent.IsDead)
                    return CompareDistance(unit, parent);
                break;
            case Conditions.MAPPOS_WIDTH:
                // param1 isn't the coordinate itself. NodeContainor_ turns it into a position that
                // depends on the unit's team.
                SuccessOrFailure(Compare(unit.Position.x, game.NodeContainor_.GetWidthPos(unit.Team, param1)));
                break;
            case Conditions.MAPPOS_DEPTH:
                SuccessOrFailure(Compare(unit.Position.z, game.NodeContainor_.GetDepthPos(unit.Team, param1)));
                break;
            case Conditions.ATTACKED_TIME:
                // Both sides are milliseconds, so ConvertTimeSec must not be applied here.
                SuccessOrFailure(Compare(unit.NoAttackDamageTimeMS, param1));
                break;
            case Conditions.ActivatingAbility:
                SuccessOrFailure(IsAbilityActive(unit));
                break;
        }
        DebugResultState = IsSuccess() ? Result.Success : Result.Failure;
        return IsSuccess();
    }

    /// <summary>
    /// The operator reads from left to right: Less means that originValue is below compareValue.
    /// Integers passed in become floats, which are exact up to 16,777,216.
    /// </summary>
    public bool Compare(float originValue, float compareValue)
    {
        switch (operation)
        {
            case Operator.Greater:
                return originValue > compareValue;
            case Operator.GreaterAndEqual:
                return originValue >= compareValue;
            case Operator.Equal:
                return originValue == compareValue;
            case Operator.LessAndEqual:
                return originValue <= compareValue;
            case Operator.Less:
                return originValue < compareValue;
            default:
                LogUnknownOperator();
                return false;
        }
    }

    /// <summary>
    /// Tests for shared flags instead of order, so the first three operators all mean "is active"
    /// and the last two "is not active". With cur 3 and compare 2, 3 &amp; 2 is 2, so Equal gives
    /// true and Less gives false.
    /// </summary>
    public bool CompareTimeState(enumGameTimeEvent cur, enumGameTimeEvent compare)
    {
        switch (operation)
        {
            case Operator.Greater:
            case Operator.GreaterAndEqual:
            case Operator.Equal:
                return (cur & compare) != 0;
            case Operator.LessAndEqual:
            case Operator.Less:
                return (cur & compare) == 0;
            default:
                LogUnknownOperator();
                return false;
        }
    }

    internal override void Receive(in SkillEvent e)
    {
        if (IsSuccess())
            return;

        // If the event doesn't match the guard of its condition type, default runs, and
        // ReceiveFromUnit ignores the type because it has no case for it.
        switch (conditionType)
        {
            case Conditions.SKILL_COUNT when e.Kind == SkillEventKind.UsedSkill:
                // param1 selects the skill and param2 is the number of uses to compare with. With
                // GreaterAndEqual and param2 3, the third use fulfils the condition.
                if (e.Value == param1)
                    Count(param2);
                break;
            case Conditions.ENTER_FIELD when e.Kind == SkillEventKind.EnterField:
                SetSuccess();
                break;
            case Conditions.UseCard when e.Kind == SkillEventKind.UseCard:
                // The team that used the card is judged from the view of the receiving unit, so
                // ENEMY means cards of the other team.
                SuccessWhen(ContainWithCard(e.Card!) && IsTeam(e.Team, e.Self!.Team));
                break;
            case Conditions.My_Skill_Done when e.Kind == SkillEventKind.AbilityDone:
                // One operator serves both the skill id and the ability id, so Equal demands
                // exactly this pair.
                SuccessWhen(SameWithUnit(e.Self!) && Compare(e.Value, param1) && Compare(e.Value2, param2));
                break;
            default:
                if (e.Self != null && e.Other != null)
                    ReceiveFromUnit(e.Kind, e.Self, e.Other, e.Value);
                break;
        }
    }

    private void ReceiveFromUnit(SkillEventKind kind, Unit self, Unit other, int damage)
    {
        bool counts;
        switch (conditionType)
        {
            case Conditions.ATTACKED when kind == SkillEventKind.Attacked:
                // A single hit has to meet the damage comparison. Hits aren't added up, and the
                // box isn't tested.
                SuccessWhen(ContainWithUnit(other) && ContainTeamAndFaction(self, other) && Compare(damage, param1));
                return;
            case Conditions.Kill when kind == SkillEventKind.Kill:
                // The faction isn't tested for kills, only the id or type of the killed unit.
                counts = ContainWithUnit(other);
                break;
            case Conditions.Summon when kind == SkillEventKind.Summon:
                counts = ContainWithUnit(other) && ContainTeamAndFaction(self, other);
                break;
            case Conditions.Die when kind == SkillEventKind.Die:
                // Id and unit type must both fit here, while Kill and Summon accept either of
                // them.
                counts = SameWithUnit(other) && ContainTeamAndFaction(self, other);
                break;
            case Conditions.Die_Child when kind == SkillEventKind.Die:
                // A dead unit without a parent yields null, which doesn't equal the id, so it
                // isn't counted.
                counts = other.ParentSummonerUnit?.EntityId == self.EntityId;
                break;
            default:
                return;
        }
        // The cases that get here use param2 and param3 for the box, which leaves param1 as the
        // number of events.
        if (counts && IsInOptionalBox(self, other))
            Count(param1);
    }

    /// <summary>
    /// A miss changes nothing, so an event that doesn't fit can't overwrite the stored state.
    /// </summary>
    private void SuccessWhen(bool passed)
    {
        if (passed)
            SetSuccess();
    }

    private void SuccessOrFailure(bool passed) => ResultState = passed ? Result.Success : Result.Failure;

    /// <summary>
    /// Raises the count before comparing, so the first event is compared as 1. With Equal and
    /// reference 3, the third event succeeds; with Less and reference 3, the first one does.
    /// </summary>
    private void Count(int reference)
    {
        cumulativeCount++;
        SuccessWhen(Compare(cumulativeCount, reference));
    }

    /// <summary>
    /// One living unit that passes the filters and the distance comparison is enough. The unit
    /// itself is left out only for ALLY_NOT_SELF; with ALLY it can match at distance 0.
    /// </summary>
    private bool IsSomebodyInDistance(Unit self)
    {
        enumTeam team = GetTargetTeamWithFaction(self.Team);
        List<Unit> units = self.GameMain_.UnitManager_.UnitList;
        int count = units.Count;
        for (int i = 0; i < count; i++)
        {
            Unit other = units[i];
            if (
                (other == self && faction == enumApplyFaction.ALLY_NOT_SELF)
                || other.IsDead
                || (team != enumTeam.Unknown && other.Team != team)
                || (unitid >= 1 && other.UnitId != unitid)
                || !UtilExtension.Contain_TargetUnitType(targetUnitType, other.UnitProp.UNIT_TYPE)
            )
            {
                continue;
            }
            if (CompareDistance(self, other))
                return true;
        }
        return false;
    }

    private bool CompareDistance(Unit self, Unit other)
    {
        // ConvertRadius expects tenths of a square, but param1 is a number of whole squares.
        float distance = ConvertRadius(param1 * 10);
        // Squares are compared to save a root; neither side is negative, so the order is the same.
        // With param1 5 the limit is 25: a unit 3 away in x and 4 in z gives 25, which meets
        // LessAndEqual but not Less. Height counts too, and unit radii don't.
        return Compare((other.Position - self.Position).sqrMagnitude, distance * distance);
    }

    /// <summary>
    /// No match gives 0, which is a valid count: Equal with param1 0 is then fulfilled.
    /// </summary>
    private int CountUnits(Unit self)
    {
        int found = 0;
        List<Unit> units = self.GameMain_.UnitManager_.UnitList;
        int count = units.Count;
        for (int i = 0; i < count; i++)
        {
            if (SameWithUnit(units[i]) && ContainTeamAndFaction(self, units[i]))
                found++;
        }
        return found;
    }

    /// <summary>
    /// Whether the ability (param2) is active, and the id of its skill compares with param1 as the operator says. The operators Greater and
    /// Less are never fulfilled here.
    /// </summary>
    private bool IsAbilityActive(Unit unit)
    {
        // Only the first active buff of this ability is looked at, so its parent skill alone
        // decides.
        BuffState? buff = unit.BuffCtrl.GetActiveFirstBuff(param2);
        return buff != null && operation is not (Operator.Greater or Operator.Less) && Compare(buff.ParentSkillID, param1);
    }

    /// <summary>
    /// Unknown serves as a wildcard: callers take it as "any team", which is the result for every
    /// other faction value.
    /// </summary>
    private enumTeam GetTargetTeamWithFaction(enumTeam ownerTeam) =>
        faction switch
        {
            enumApplyFaction.ALLY or enumApplyFaction.ALLY_NOT_SELF => ownerTeam,
            enumApplyFaction.ENEMY => UtilExtension.EnemyTeam(ownerTeam),
            _ => enumTeam.Unknown,
        };

    private bool ContainTeamAndFaction(Unit self, Unit other)
    {
        if (other == self && faction == enumApplyFaction.ALLY_NOT_SELF)
            return false;
        return IsTeam(self.Team, other.Team);
    }

    private bool IsTeam(enumTeam ownerTeam, enumTeam team)
    {
        enumTeam wanted = GetTargetTeamWithFaction(ownerTeam);
        return wanted == enumTeam.Unknown || wanted == team;
    }

    /// <summary>
    /// Both must fit, so a unitid of 0 doesn't act as a wildcard here.
    /// </summary>
    private bool SameWithUnit(Unit u) => unitid == u.UnitId && UtilExtension.Contain_TargetUnitType(targetUnitType, u.UnitProp.UNIT_TYPE);

    private bool ContainWithUnit(Unit u) =>
        unitid == u.UnitId || UtilExtension.Contain_TargetUnitType(targetUnitType, u.UnitProp.UNIT_TYPE);

    /// <summary>
    /// Either the card type or the card id is enough. The operator plays no part.
    /// </summary>
    private bool ContainWithCard(CardProperty card) => (int)card.CARD_TYPE == param1 || card.CARD_ID == param2;

    /// <summary>
    /// Whether <paramref name="other"/> is in a box of width param2 and depth param3 in front of <paramref name="self"/>. If one of these
    /// parameters is 0, any place counts.
    /// </summary>
    private bool IsInOptionalBox(Unit self, Unit other) =>
        param2 <= 0
        || param3 <= 0
        || CheckCollision.IsIn(other, self.Position, self.ActorTransform.LocalRotation_, param2, param3, 0f, enumApplyShape.Box);

    /// <summary>
    /// The comparison that calls this returns false, so a bad operator keeps the condition from
    /// being fulfilled by it.
    /// </summary>
    private void LogUnknownOperator() =>
        LogicMain.DebugLog_.LogErrorFormat("[E] skill conditon error. Not defined operator. {0}", (int)operation);
}
