using System;

namespace K.Logic;

/// <summary>The area tests of abilities, auras and skill conditions: circle, box and sector on the ground.</summary>
public class CheckCollision
{
    public delegate void OnContainCallback(Unit unit);

    /// <summary>The host shows the tested areas.</summary>
    public virtual bool IsEnableGizmo() => false;

    public virtual void AddAuraGizmo(Vector3 _pivotPos, Quaternion _pivotRot, float _raidus, float _depth, Unit _self, enumApplyShape _colType)
    {
    }

    public virtual void AddCollisionGizmo(Vector3 _pivotPos, Quaternion _pivotRot, float _raidus, float _depth, Unit _self, enumApplyShape _colType)
    {
    }

    public static bool IsIn(Unit _targetUnit, Vector3 _pivotPos, Quaternion _pivotRot, float _raidus, float _depth, float _piviotZ, enumApplyShape _colType) => throw new NotImplementedException();

    public void IsInTarget(UnitManager _unitManager, enumTargetUnitType _targetType, enumTargetMoveType _targetMoveType, enumApplyFaction _applyFaction, enumAbility _abilityType, enumTeam _allyTeam, Vector3 _pivotPos, Quaternion _pivotRot, float _raidus, float _depth, float _piviotZ, Unit _self, enumApplyShape _colType, OnContainCallback _callback) => throw new NotImplementedException();

    public bool IsInTarget(Unit _target, enumTargetUnitType _targetType, enumTargetMoveType _targetMoveType, enumApplyFaction _applyFaction, enumTeam _allyTeam, Vector3 _pivotPos, Quaternion _pivotRot, float _raidus, float _depth, float _piviotZ, Unit _self, enumApplyShape _colType) => throw new NotImplementedException();

    public static bool intersects(float cx, float cy, float radius, float left, float top, float right, float bottom) => throw new NotImplementedException();
}
