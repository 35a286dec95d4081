using System.Collections.Generic;

namespace K.Logic;

/// <summary>A projectile that continues: where it hits, another one starts towards the next target in reach.</summary>
public sealed class ChainProjectile : Projectile
{
    private int currentChainCount;

    /// <summary>
    /// The targets that must not be hit again, shared by all projectiles of a chain. Null before the first hit, and always if the signal's
    /// `chainMultiSameTarget` is false. Such a chain can return to a target, but doesn't hit it twice in a row.
    /// </summary>
    private List<Entity>? hitTargetHistory;
    private Vector3 shooterPosWhenFirstProjectile;
    private readonly CustomFindTargetFilterDelegate isExcluded;
    private readonly ProjectileManager.SetProjectileTargetPosDelegate startFromHere;

    public ChainProjectile()
    {
        isExcluded = IsExcluded;
        startFromHere = StartFromHere;
    }

    public void SetHitTargetHistory(List<Entity>? history) => hitTargetHistory = history;

    public void SetChainCount(int count) => currentChainCount = count;

    public void SetShooterPosWhenFirstProjectile(Vector3 position) => shooterPosWhenFirstProjectile = position;

    public override void Init(GameMain gameMain, Unit owner, int projectileEntityId, SignalProjectile signal, SkillProperty? unitSkill)
    {
        base.Init(gameMain, owner, projectileEntityId, signal, unitSkill);
        hitTargetHistory = null;
        currentChainCount = signal.chainMultiCount;
        shooterPosWhenFirstProjectile = owner.Position;
    }

    public override void OnHitToTarget()
    {
        base.OnHitToTarget();
        if (target_ == null || currentChainCount < 1)
            return;

        if (signal.chainMultiSameTarget)
        {
            hitTargetHistory ??= [];
            hitTargetHistory.Add(target_);
        }
        if (FindNext(target_) is not { } next)
            return;

        ChainProjectile link = GameMain_.ProjectileManager_.CreateProjectile<ChainProjectile>(
            Owner,
            next,
            next.Position,
            signal,
            unitSkill,
            startFromHere
        );
        link.SetShooterPosWhenFirstProjectile(shooterPosWhenFirstProjectile);
        link.SetHitTargetHistory(hitTargetHistory);
        link.SetChainCount(currentChainCount - 1);
    }

    private Unit? FindNext(Entity hit)
    {
        Vector3 searchFrom = signal.chainMultiRangeType == enumChainProjectileRangeType.Self ? shooterPosWhenFirstProjectile : hit.Position;
        return UnitSkill.FindTargetFromHere(
            searchFrom,
            targetSortCenterPos: hit.Position,
            isExcluded,
            unitSkill,
            Owner,
            UtilExtension.EnemyTeam(allyTeam),
            signal.chainMultiRange,
            forceRange: false,
            bIsGuide_OR_Query: false
        );
    }

    private bool IsExcluded(Entity candidate) => hitTargetHistory?.Contains(candidate) ?? candidate == target_;

    private void StartFromHere(Projectile next)
    {
        next.InitPosition(Position, Quaternion.LookRotation(Vector3.Normalize(next.TargetPos - Position)));
        next.UpdateTransformToActor();
    }
}
