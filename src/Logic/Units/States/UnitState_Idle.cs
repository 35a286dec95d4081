namespace K.Logic;

/// <summary>
/// The unit stands still and attacks targets in reach. This is the default state of creatures and Heralds that can't walk, and of units of
/// the types SPELL and PROJECTILE. Units that a STATE_IDLE ability makes stand still are in it, too, but don't attack.
/// </summary>
public sealed class UnitState_Idle : UnitFsmStateBase
{
    public override enumUnitState stateEnum => enumUnitState.Default;
    public override bool isMuzzleRotate => true;

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        bool toldToStay = unit.IsToldToStay;
        if (IsSearching(unit))
        {
            FsmStateCommon.PlayUnlessPlaying(unit, enumUnitAni.Idle);
            if (!toldToStay)
                FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default);
        }
        else if (!toldToStay && !FsmStateCommon.FindTargetOrUseSkill(unit, false, UnitSkill.Category.Default))
        {
            unit.StopMove();
            FsmStateCommon.PlayUnlessPlaying(unit, enumUnitAni.Idle);
        }
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (unit.IsToldToStay || !unit.SkillCtrl.HasSkill)
            return;

        if (IsSearching(unit))
            FsmStateCommon.FindTargetOrUseSkill(unit, true, UnitSkill.Category.Default);
        else if (!FsmStateCommon.FindTargetOrUseSkill(unit, false, UnitSkill.Category.Default))
            FsmStateCommon.PlayUnlessPlaying(unit, enumUnitAni.Idle);
    }

    private static bool IsSearching(Unit unit) => unit.UnitProp.UNIT_TYPE is enumUnitType.CREATURE or enumUnitType.HERALD;
}
