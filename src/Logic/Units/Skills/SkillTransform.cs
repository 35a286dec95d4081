namespace K.Logic;

/// <summary>
/// The two forms of a unit that can transform itself. Each form is a Unit of its own. The skill controllers of both refer to this object,
/// unless the second form has a transform skill of its own.
/// </summary>
public sealed class SkillTransform
{
    public enum State
    {
        Origin = 1,
        ReserveTransform = 2,
        Transformed = 3,
    }

    public State transformState = State.Origin;
    public Unit? originUnit;
    public Unit? transformUnit;
    public float transformRemainTime;
    public bool bIsTransferBuff;
    public UnitSkill.CoolTimeResetType coolTimeResetType;

    public void InitTransform(Unit? transformOriginUnit, Unit originUnit, UnitSkill transformSkill, bool isPreview)
    {
        this.originUnit = originUnit;
        transformState = State.Origin;
        int bodyId = transformSkill.skillProp.VALUE11;
        if (isPreview)
            return;

        if (transformOriginUnit != null && transformOriginUnit.UnitId == bodyId)
        {
            // originUnit was created as the transformed form of transformOriginUnit and transforms back into it. Link the two instead of
            // creating another unit.
            transformUnit = transformOriginUnit;
            transformRemainTime = 0f;
            return;
        }

        if (DB.Instance.FindUnitProperty(bodyId) == null)
            return;
        transformUnit = originUnit.GameMain_.UnitManager_.CreateTransformUnit(originUnit, originUnit, bodyId);

        UnitSkillController? bodySkills = transformUnit?.SkillCtrl;
        if (bodySkills != null && bodySkills.TransformSkill?.transformUnit == null)
            bodySkills.SetLink_TransformSkill(this);
    }

    public void SetReserveTransform(float _duration, bool _bIsTransferBuff, UnitSkill.CoolTimeResetType _coolTimeResetType)
    {
        transformRemainTime = _duration;
        transformState = State.ReserveTransform;
        bIsTransferBuff = _bIsTransferBuff;
        coolTimeResetType = _coolTimeResetType;
    }

    public void LateUpdate(float deltaTime)
    {
        // A dead unit must not change its form, because that would revive it.
        Unit? current = transformState == State.Transformed ? transformUnit : originUnit;
        if (current == null || current.IsDead)
            return;

        if (transformState == State.ReserveTransform)
        {
            Switch(true);
        }
        else if (transformState == State.Transformed && transformRemainTime > 0f)
        {
            transformRemainTime -= deltaTime;
            if (transformRemainTime <= 0f)
                Switch(false);
        }
    }

    public void Switch(bool isTransform)
    {
        transformState = isTransform ? State.Transformed : State.Origin;
        Unit? newUnit = isTransform ? transformUnit : originUnit;
        Unit? oldUnit = isTransform ? originUnit : transformUnit;
        if (newUnit == null || oldUnit == null)
            return;
        UnitManager manager = newUnit.GameMain_.UnitManager_;
        if (manager.ExistEntity(newUnit.EntityId))
            return;

        newUnit.Status.SetHpWithRate(oldUnit.Status.HpRemainRate, true);
        newUnit.View?.Hud_UpdateWithUnit();
        newUnit.Fsm.ClearState();
        manager.SwitchUnit(newUnit, oldUnit, bIsTransferBuff, true, coolTimeResetType);
        oldUnit.IsReady = false;
        newUnit.SetReadyState(true);
    }

    public void OnDestroyUnit(Unit destroyed)
    {
        Unit? origin = originUnit;
        Unit? body = transformUnit;
        originUnit = null;
        transformUnit = null;
        Drop(origin, destroyed);
        Drop(body, destroyed);
    }

    private static void Drop(Unit? unit, Unit destroyed)
    {
        if (unit != null && unit != destroyed)
        {
            unit.SkillCtrl.Reset_TransformSkill();
            unit.GameMain_.UnitManager_.RemoveUnit(unit);
        }
    }
}
