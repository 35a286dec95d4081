/*
 * Holds the settings of a projectile and calculates where it starts. ProjectileMoveBase.OnInit
 * copies speed, life time, types and flags from here for each flight. Units with the same UNIT_ID
 * share the signal, so the state of a single flight must stay in the movement object.
 */
namespace K.Logic;

/// <summary>Fires a projectile that carries the current skill.</summary>
public class SignalProjectile : SignalSkill
{
    private const float LaunchHeightOnGround = 1f;
    private const float LaunchHeightInAir = 3f;

    [TooltipEditor("units per second")]
    public float moveSpeed = 5f;

    [TooltipEditor("seconds between two hits in flight; 0: reach of the skill divided by the speed")]
    public float hitIntervalTime;

    /// <summary>
    /// Also shapes the arcs: SolveArc derives their velocity from this time and the distance, not
    /// from moveSpeed.
    /// </summary>
    [TooltipEditor("seconds; lobs land after this time or a little earlier")]
    public float maxLifeTime = 10f;
    public enumProjectileType projectileType;
    public enumProjectileHitType hitType;

    [TooltipEditor("FIRE_OFFSET_n for projectiles that come back to their owner")]
    public string fireNodeName = "";
    public Vector3 offset;

    [TooltipEditor("map node that a flight to the map aims at")]
    public int mapDepth;
    public int mapWidth;
    public float angle;

    [TooltipEditor("flights at an angle ignore the target")]
    public bool nonTarget;

    [TooltipEditor("length of a flight at an angle without a target")]
    public float defaultDistance;
    public bool flyingAudioLoop;

    [TooltipEditor("skill that takes effect where the projectile ends")]
    public int destroySkillID;
    public bool isHitSignalCamera;
    public int hitSignalCameraEndFrame;

    [TooltipEditor("turns into the direction of flight")]
    public bool isRotate = true;

    /// <summary>
    /// Also makes Follow aim at the target's feet and CheckHits report each step, whatever the hit
    /// type. Movements along a path or in place turn it off.
    /// </summary>
    [TooltipEditor("bounces off near its target")]
    public bool isReflect;
    public float reflectRadius = 2f;

    [TooltipEditor("follows a target that moves")]
    public bool isTarget = true;
    public bool isChainMultiCheck;
    public enumChainProjectileRangeType chainMultiRangeType;
    public int chainMultiRange;

    [TooltipEditor("how many further projectiles the first one may cause")]
    public int chainMultiCount;

    [TooltipEditor("nobody is hit twice by one chain")]
    public bool chainMultiSameTarget;

    public SignalProjectile()
    {
        signalType = enumAnimationSignal.Projectile;
        multi_target_start = true;
    }

    public virtual bool HasHitEffect => false;

    /// <summary>
    /// A zero offset counts as not set and gives a point above the owner: 3 units up for a flying
    /// unit, otherwise 1. Any other offset is turned by the launch rotation first.
    /// </summary>
    public Vector3 GetCreatePos(Unit owner)
    {
        if (Vector_Extension.Equal(offset, Vector3.zero))
            return owner.Position.CreateAndAddY(owner.UnitProp.MOVETYPE == enumUnitMoveType.FLY ? LaunchHeightInAir : LaunchHeightOnGround);
        return owner.Position + ProjectileManager.GetLaunchRotation(owner) * offset;
    }
}
