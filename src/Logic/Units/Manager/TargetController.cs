using System.Collections.Generic;

namespace K.Logic;

/// <summary>Remembers whom a unit is after, and the current set of a skill that hits many.</summary>
public sealed class TargetController
{
    private readonly List<Unit?> multiTarget = [];
    private Unit ownerUnit = null!;

    public Entity? Target_ { get; set; }

    /// <summary>The target when it is a unit.</summary>
    public Unit? TargetUnit_ { get; private set; }

    /// <summary>The skill the target was chosen for, 0 for none in particular.</summary>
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

        // A unit that is being drawn somewhere keeps what draws it.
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

    /// <summary>The current set in target order; an entry is null where the target was refused.</summary>
    public List<Unit?> GetMultiTarget() => multiTarget;

    /// <summary>Keeps those that are still candidates in their places and appends the new ones. Uses up <paramref name="candidateList"/>.</summary>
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
