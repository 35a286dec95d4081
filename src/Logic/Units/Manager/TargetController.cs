using System.Collections.Generic;

namespace K.Logic;

/// <summary>The current target of a unit, and the targets of a skill that hits several units.</summary>
public sealed class TargetController
{
    private readonly List<Unit?> multiTarget = [];
    private Unit ownerUnit = null!;

    public Entity? Target_ { get; set; }

    /// <summary><see cref="Target_"/> if it is a unit. Null if there is no target or it is a point on the ground.</summary>
    public Unit? TargetUnit_ { get; private set; }

    /// <summary>Id of the skill that was chosen for the target; 0 = none.</summary>
    [SameEverywhere]
    public int TargetingSkillID_ { get; set; }

    [SameEverywhere]
    public int EntityId_ => Target_ == null ? -1 : Target_.EntityId;

    public UnitTransform? Transform_ => Target_?.ActorTransform;

    public Vector3 Position_ => Target_ == null ? Vector3.zero : Target_.ActorTransform.Position_;

    public Quaternion LocalRotation_ => Target_ == null ? Quaternion.identity : Target_.ActorTransform.LocalRotation_;

    public float Radius => TargetUnit_ == null ? 0f : TargetUnit_.Radius;

    public UnitProperty? UnitProp => TargetUnit_?.UnitProp;

    public void Init(Unit owner) => ownerUnit = owner;

    public bool HasTarget() => Target_ is not null;

    public bool IsUnitTarget() => IsUnitTarget(TargetUnit_);

    public bool IsUnitTarget(Unit? unit) => unit is not null;

    public void SetTarget(int usedSkillID, Entity? newTarget)
    {
        if (newTarget is not null)
        {
            SetTarget_Internal(usedSkillID, newTarget);
            return;
        }

        // While an ability makes this unit walk to another one, the target is not cleared.
        if (ownerUnit.BuffCtrl.IsActiveBuff(enumAbility.TOSUBJECT_MOVE) || ownerUnit.BuffCtrl.IsActiveBuff(enumAbility.TOSUMMONER_MOVE))
            return;
        SetTarget_Internal(0, null);
    }

    public void SetTarget_Internal(int usedSkillID, Entity? newTarget)
    {
        Target_ = newTarget;
        TargetUnit_ = newTarget as Unit;
        TargetingSkillID_ = usedSkillID;
    }

    public void SetTargetUsedSkillID(int skillId) => TargetingSkillID_ = skillId;

    public bool CanBeTarget(Entity? target, Unit? targetUnit) =>
        target is not null && (targetUnit == null || targetUnit.CanBeTargetWithHide_);

    public bool CanBeTarget() => CanBeTarget(Target_, TargetUnit_);

    /// <summary>The targets of a skill that hits several units. An entry is null if the skill could not be used on that target.</summary>
    public List<Unit?> GetMultiTarget() => multiTarget;

    /// <summary>
    /// Removes the targets that are no longer in <paramref name="candidateList"/> and appends the new ones. The others keep their order.
    /// Changes <paramref name="candidateList"/>.
    /// </summary>
    public void UpdateMultiTarget(List<Unit> candidateList)
    {
        for (int i = 0; i < multiTarget.Count; )
        {
            if (multiTarget[i] is { } unit && candidateList.Remove(unit))
                i++;
            else
                multiTarget.RemoveAt(i);
        }

        for (int i = 0; i < candidateList.Count; i++)
            multiTarget.Add(candidateList[i]);
    }
}
