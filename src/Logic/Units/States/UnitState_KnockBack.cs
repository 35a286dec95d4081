using System;

namespace K.Logic;

/// <summary>
/// The unit is pushed back. A curve sets how much of the way it has covered at each moment. The unit doesn't enter positions where it can't
/// stand.
/// </summary>
public sealed class UnitState_KnockBack : UnitFsmStateBase
{
    private Vector3 startPos;
    private Vector3 destPos;
    private float knockbackTime;
    private Curve curve;

    public override enumUnitState stateEnum => enumUnitState.KnockBack;

    public void OnInit(Vector3 startPos, Vector3 destPos, float knockbackTotalTime, int curveId)
    {
        this.startPos = startPos;
        this.destPos = destPos;
        knockbackTime = knockbackTotalTime;
        curve = DB.Instance.GetJsonKCurve(curveId);
    }

    public override void BeginState(Unit unit)
    {
        base.BeginState(unit);
        unit.AniCtrl.PlayAction(enumUnitAni.Knock_Back, null, null, true);
        unit.StopMove();
    }

    public override void DoingState(Unit unit, float deltaTime)
    {
        base.DoingState(unit, deltaTime);
        if (knockbackTime <= stateDoingTime)
        {
            unit.TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
            return;
        }
        float progress = Math.Clamp(curve.Evaluate(stateDoingTime / knockbackTime), 0f, 1f);
        unit.RequestSetPosition(startPos + progress * (destPos - startPos), true);
    }

    /// <summary>Puts the unit on the ground, because it may have been in the air when it was hit.</summary>
    public override void EndState(Unit unit) => unit.Land();
}
