namespace K.Logic;

// Turns the unit towards its target. A unit with MUZZLE_ROTSPD turns its muzzle instead, but no unit in the tables has it.
public sealed partial class Unit
{
    /// <summary>Degrees per frame. The body plays no turning animation for slower turns.</summary>
    private const float MotionTurnThreshold = 0.01f;

    public void LookTarget()
    {
        if (UnitProp.IsRotateMuzzle() || !HasTarget())
            return;

        Vector3 direction = GroundDirectionToTarget();
        if (direction != Vector3.zero)
            LocalRotation = Quaternion.LookRotation(direction.Normalized, Vector3.up);
    }

    /// <summary>
    /// Turns the muzzle towards the target, or back to the front if there is none. Also plays the turning animation of the body.
    /// </summary>
    public void UpdateRotate(float deltaTime)
    {
        if (!UnitProp.IsRotateMuzzle() || Fsm.CurState is not { } state)
            return;

        bool turnsMuzzle = state.isMuzzleRotate;
        bool turnsBody = state.isMotionRotate && UnitProp.IsMotionRotate() && !IsUsingSkill();
        if (!turnsMuzzle && !turnsBody)
            return;

        Quaternion wanted;
        if (HasTarget())
        {
            Vector3 direction = GroundDirectionToTarget();
            if (direction == Vector3.zero)
                return;
            wanted = Quaternion.LookRotation(UtilExtension.GetBaseRotate(Team) * direction.Normalized, Vector3.up);
        }
        else if (muzzleLocalRotation.y == Quaternion.identity.y)
        {
            if (turnsBody)
                PlayUnlessPlaying(enumUnitAni.Idle);
            return;
        }
        else
        {
            wanted = Quaternion.identity;
        }

        Quaternion turned = Quaternion.Slerp(muzzleLocalRotation, wanted, UnitProp.MUZZLE_ROTSPD * deltaTime);
        float turn = (muzzleLocalRotation.eulerAngles - turned.eulerAngles).y;
        if (turnsMuzzle)
            muzzleLocalRotation = turned;
        if (turnsBody)
        {
            PlayUnlessPlaying(
                turn switch
                {
                    > MotionTurnThreshold => enumUnitAni.turn_left,
                    < -MotionTurnThreshold => enumUnitAni.turn_right,
                    _ => enumUnitAni.Idle,
                }
            );
        }
    }

    /// <summary>
    /// Meant to end the turning animation when the battle is over. It has no effect then, because the animations are already paused.
    /// </summary>
    public void RotateStop()
    {
        if (UnitProp == null || !UnitProp.IsRotateMuzzle() || Fsm.CurState is not { } state)
            return;

        if (state.isMuzzleRotate || (state.isMotionRotate && UnitProp.IsMotionRotate()))
            PlayUnlessPlaying(enumUnitAni.Idle);
    }

    private Vector3 GroundDirectionToTarget()
    {
        Vector3 direction = targetCtrl.Position_ - Position;
        direction.y = 0f;
        return direction;
    }

    private void PlayUnlessPlaying(enumUnitAni ani)
    {
        if (!AniCtrl.IsPlayingAction(ani))
            AniCtrl.PlayAction(ani, null, null, true);
    }
}
