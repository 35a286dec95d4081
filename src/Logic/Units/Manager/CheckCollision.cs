using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Finds the units inside the areas of abilities, auras and skill conditions. An area is a circle, a box or a sector on the ground. A unit
/// is inside as soon as its own circle touches the area. For a sector, the unit's centre must also be within the angle. The gizmo methods
/// do nothing here. An override can draw the areas for debugging.
/// </summary>
public class CheckCollision
{
    private const float RadToDeg = 57.29578f;

    public delegate void OnContainCallback(Unit unit);

    public virtual bool IsEnableGizmo() => false;

    public virtual void AddAuraGizmo(
        Vector3 _pivotPos,
        Quaternion _pivotRot,
        float _raidus,
        float _depth,
        Unit _self,
        enumApplyShape _colType
    ) { }

    public virtual void AddCollisionGizmo(
        Vector3 _pivotPos,
        Quaternion _pivotRot,
        float _raidus,
        float _depth,
        Unit _self,
        enumApplyShape _colType
    ) { }

    /// <summary>
    /// Whether the unit touches the area. A box is <paramref name="_raidus"/> wide and <paramref name="_depth"/> long. For a sector,
    /// <paramref name="_depth"/> is its angle in degrees. <paramref name="_piviotZ"/> has no effect: callers have already moved
    /// <paramref name="_pivotPos"/> by it.
    /// </summary>
    public static bool IsIn(
        Unit _targetUnit,
        Vector3 _pivotPos,
        Quaternion _pivotRot,
        float _raidus,
        float _depth,
        float _piviotZ,
        enumApplyShape _colType
    )
    {
        Vector3 to = _targetUnit.Position - _pivotPos;
        return _colType switch
        {
            enumApplyShape.Circle => IsInCircle(to, _targetUnit.Radius + _raidus),
            enumApplyShape.Sector => IsInCircle(to, _targetUnit.Radius + _raidus) && IsInSector(to, _pivotRot, _depth),
            enumApplyShape.Box => IsInBox(Quaternion.Inverse(_pivotRot) * to, _targetUnit.Radius, _raidus * 0.5f, _depth),
            _ => false,
        };
    }

    /// <summary>
    /// Calls back for each unit inside the area that meets the other conditions, in the order of the unit list. <paramref
    /// name="_abilityType"/> has no effect.
    /// </summary>
    public void IsInTarget(
        UnitManager _unitManager,
        enumTargetUnitType _targetType,
        enumTargetMoveType _targetMoveType,
        enumApplyFaction _applyFaction,
        enumAbility _abilityType,
        enumTeam _allyTeam,
        Vector3 _pivotPos,
        Quaternion _pivotRot,
        float _raidus,
        float _depth,
        float _piviotZ,
        Unit _self,
        enumApplyShape _colType,
        OnContainCallback _callback
    )
    {
        _pivotPos = MovePivot(_pivotPos, _pivotRot, _piviotZ);
        if (IsEnableGizmo() && _self.Actor is not null)
            AddCollisionGizmo(_pivotPos, _pivotRot, _raidus, _depth, _self, _colType);

        List<Unit> units = _unitManager.UnitList;
        for (int i = 0, count = units.Count; i < count; i++)
        {
            Unit unit = units[i];
            if (
                unit.CanBeTarget(false)
                && !(_applyFaction == enumApplyFaction.ENEMY && unit == _self)
                && IsTouched(unit, _targetType, _targetMoveType, _applyFaction, _allyTeam, _self)
                && IsIn(unit, _pivotPos, _pivotRot, _raidus, _depth, _piviotZ, _colType)
            )
                _callback(unit);
        }
    }

    /// <summary>
    /// Whether the unit is inside the area of an aura and meets the other conditions. The caller has to check
    /// <see cref="Unit.CanBeTarget(bool)"/>. <paramref name="_self"/> is the unit in the centre of the aura. It can be an enemy of the unit
    /// that created the aura, so it can count as an enemy here, unlike in the other overload.
    /// </summary>
    public bool IsInTarget(
        Unit _target,
        enumTargetUnitType _targetType,
        enumTargetMoveType _targetMoveType,
        enumApplyFaction _applyFaction,
        enumTeam _allyTeam,
        Vector3 _pivotPos,
        Quaternion _pivotRot,
        float _raidus,
        float _depth,
        float _piviotZ,
        Unit _self,
        enumApplyShape _colType
    )
    {
        _pivotPos = MovePivot(_pivotPos, _pivotRot, _piviotZ);
        if (IsEnableGizmo() && _self.Actor is not null)
            AddAuraGizmo(_pivotPos, _pivotRot, _raidus, _depth, _self, _colType);

        return IsTouched(_target, _targetType, _targetMoveType, _applyFaction, _allyTeam, _self)
            && IsIn(_target, _pivotPos, _pivotRot, _raidus, _depth, _piviotZ, _colType);
    }

    /// <summary>Whether a circle touches a rectangle that is parallel to the axes.</summary>
    public static bool intersects(float cx, float cy, float radius, float left, float top, float right, float bottom)
    {
        float dx = cx - Utils.Math.Clamp(cx, left, right);
        float dy = cy - Utils.Math.Clamp(cy, top, bottom);
        return dx * dx + dy * dy <= radius * radius;
    }

    private static Vector3 MovePivot(Vector3 pivot, Quaternion rotation, float forward) =>
        forward == 0f ? pivot : pivot + rotation * new Vector3(0f, 0f, forward);

    private static bool IsTouched(
        Unit unit,
        enumTargetUnitType unitType,
        enumTargetMoveType moveType,
        enumApplyFaction faction,
        enumTeam allyTeam,
        Unit self
    )
    {
        bool sideFits = faction switch
        {
            enumApplyFaction.ALLY_NOT_SELF => unit != self && unit.Team == allyTeam,
            enumApplyFaction.ENEMY => unit.Team != allyTeam,
            enumApplyFaction.ALLY => unit.Team == allyTeam,
            _ => true,
        };
        return sideFits
            && UtilExtension.Contain_TargetMoveType(moveType, unit.UnitProp.MOVETYPE)
            && UtilExtension.Contain_TargetUnitType(unitType, unit.UnitProp.UNIT_TYPE)
            && unit.CanBeHit_;
    }

    internal static bool IsInCircle(Vector3 to, float reach)
    {
        to.y = 0f;
        return to.sqrMagnitude <= reach * reach;
    }

    private static bool IsInSector(Vector3 to, Quaternion rotation, float fullAngle)
    {
        to.y = 0f;
        float cosine = Utils.Math.Clamp(Vector3.Dot(rotation * Vector3.forward, to.Normalized), -1f, 1f);
        float angle = (float)Math.Acos((double)cosine) * RadToDeg;
        return Math.Abs(angle) < Math.Abs(fullAngle * 0.5f);
    }

    private static bool IsInBox(Vector3 local, float radius, float halfWidth, float depth) =>
        intersects(local.x, local.z, radius, -halfWidth, 0f, halfWidth, depth);
}
