/*
 * Carries rotation, position and scale of the unit from the battle logic over to its view. Init
 * calls InitScale after it has set Unit_, because SetScale reads the unit, and calls InitFollowing
 * near its end. HookLate then runs StandAside and UpdateHitScale. Rotation and position go to
 * Transform, but scale and sideways offset go to ModelRootTM, which is Transform itself if
 * modelRoot is missing.
 */
namespace RuneClash.Battle;

// Position, rotation and size of the unit's figure.
public sealed partial class UnitActor
{
    /// <summary>
    /// Elapsed time counts up from 0, so a running blend doesn't reach this value.
    /// </summary>
    private const float NoBlend = -1;
    /// <summary>
    /// Compared with a squared distance, so it stands for a step of about 0.003.
    /// </summary>
    private const float NoStep = 1e-5f;

    private float rotationSlerpTimeFromLogic = 0.5f;
    private float rotationSlerpTolerancePerTickFromLogic = 30;
    private float curLocalRotationFromLogicSlerpElapsedTime = NoBlend;
    private Quat startUnitActorLocalRot = Quat.Identity;
    private Quat targetLogicRot = Quat.Identity;

    private Vec3 originScale = Vec3.One;
    private Vec3 hitScale = Vec3.One;
    private K.Curve hitScaleJsonX;
    private K.Curve hitScaleJsonY;
    private K.Curve hitScaleJsonZ;
    private float hitScaleTime;
    private float hitScaleTick;
    /// <summary>
    /// The last requested scale without SelfScale, so that SetScale can be repeated with it and
    /// doesn't add SelfScale twice.
    /// </summary>
    private float prevSetScale = 1;
    private float mirror = 1;

    /// <summary>Scale of the figure, including the unit's own scale.</summary>
    public float FinallyScale { get; private set; } = 1;

    /// <summary>Copies position and rotation of the unit at once.</summary>
    public void SetTransformToGantryActorFromLogicActor()
    {
        if (Unit_?.ActorTransform is not { } place)
            return;
        Transform.LocalRotation = place.LocalRotation_.ToQuaternion_Gantry();
        Transform.Position = place.Position_.ToVector3_Gantry();
        stance?.Face(Transform.LocalRotation, mirror < 0);
    }

    /// <summary>Copies position and rotation of the unit. Large rotations take some time.</summary>
    public void UpdateTransformToGantryActorFromLogicActor(float deltaTime)
    {
        if (Unit_?.ActorTransform is not { } place)
            return;
        Quat logic = place.LocalRotation_.ToQuaternion_Gantry();
        // While a blend runs, the rotation set here is overwritten below, so the blend continues
        // even when the rest of the turn is small.
        if (Turns.Angle(Transform.LocalRotation, logic) < rotationSlerpTolerancePerTickFromLogic)
        {
            if (Transform.LocalRotation != logic)
                Transform.LocalRotation = logic;
        }
        else if (curLocalRotationFromLogicSlerpElapsedTime == NoBlend || !Turns.Same(targetLogicRot, logic))
        {
            // A new target restarts the blend from the rotation shown now, so that the figure
            // doesn't jump.
            curLocalRotationFromLogicSlerpElapsedTime = 0;
            startUnitActorLocalRot = Transform.LocalRotation;
            targetLogicRot = logic;
        }
        if (curLocalRotationFromLogicSlerpElapsedTime != NoBlend)
        {
            curLocalRotationFromLogicSlerpElapsedTime += deltaTime;
            // With a time of 0.5 and a deltaTime of 0.125, the shares are 0.25, 0.5, 0.75 and 1,
            // so the fourth call ends the blend. A time of 0 ends it at once.
            float share = rotationSlerpTimeFromLogic > 0 ? curLocalRotationFromLogicSlerpElapsedTime / rotationSlerpTimeFromLogic : 1;
            // Ends on the current rotation, because small changes of it during the blend don't
            // update targetLogicRot.
            Transform.LocalRotation = share < 1 ? Turns.Blend(startUnitActorLocalRot, targetLogicRot, share) : logic;
            if (share >= 1)
                curLocalRotationFromLogicSlerpElapsedTime = NoBlend;
        }
        Vec3 position = place.Position_.ToVector3_Gantry();
        if (Transform.Position != position)
            Transform.Position = position;
    }

    public void SetScale(float scale)
    {
        prevSetScale = scale;
        mirror = 1;
        if (Unit_ is { } unit)
        {
            // The parts are added, not multiplied: a request of 1.5 and a SelfScale of 1.2 give
            // 1.7, and a hitScale of 0.9 then makes the size 1.6.
            scale += unit.SelfScale - 1;
            mirror = unit.UnitProp.NeedModelMirroring(unit.Team) ? -1 : 1;
        }
        FinallyScale = scale;
        Vec3 size = new Vec3(scale) + hitScale - Vec3.One;
        size.X *= mirror;
        if (ModelRootTM.LocalScale != size)
            ModelRootTM.LocalScale = size;
    }

    public void BaseScale() => SetScale(1);

    public void ChangeUpScaleRatio(float ratio) => SetScale(prevSetScale * ratio);

    /// <summary>
    /// Undoes ChangeUpScaleRatio with the same ratio. A ratio of 0 keeps the scale, which avoids a
    /// division by zero.
    /// </summary>
    public void ChangeDownScaleRatio(float ratio) => SetScale(ratio == 0 ? prevSetScale : prevSetScale / ratio);

    public void RevertToScale()
    {
        if (Unit_ is { UnitSelfScaling: true })
            ModelRootTM.LocalScale = originScale;
    }

    private void StandAside(Unit unit)
    {
        if (room == null)
            return;
        room.Follow(unit, Transform.Position);
        // The offset is given in directions of the board, but LocalPosition turns with the figure.
        // The inverse rotation cancels that: after a half turn, an offset of 1 along X becomes -1.
        Vec3 aside = Vec3.Transform(new Vec3(room.Aside.X, 0, room.Aside.Y), Quat.Inverse(Transform.LocalRotation));
        if (Vec3.DistanceSquared(aside, ModelRootTM.LocalPosition) < NoStep || ModelRootTM == Transform)
            return;
        ModelRootTM.LocalPosition = aside;
        if (sideMark.IsAlive())
            sideMark.Transform.LocalPosition = aside;
    }

    private void InitFollowing()
    {
        if (MainSystem.ConfigAsset?.AnimationConfig is { } config)
        {
            rotationSlerpTimeFromLogic = config.RotationSlerpTimeFromLogic;
            rotationSlerpTolerancePerTickFromLogic = config.RotationSlerpTolerancePerTickFromLogic;
        }
        curLocalRotationFromLogicSlerpElapsedTime = NoBlend;
    }

    private void InitScale()
    {
        originScale = Transform.LocalScale;
        GameConfigData config = DB.Instance.ConfigData;
        hitScaleTime = config.SCALE_TIME;
        hitScaleJsonX = config.GetScaleJsonX();
        hitScaleJsonY = config.GetScaleJsonY();
        hitScaleJsonZ = config.GetScaleJsonZ();
        // A tick equal to the full time means that no squash is running.
        hitScaleTick = hitScaleTime;
        hitScale = Vec3.One;
        SetScale(1);
    }

    private void UpdateHitScale(float deltaTime)
    {
        if (hitScaleTick >= hitScaleTime)
            return;
        hitScaleTick += deltaTime;
        if (hitScaleTick > hitScaleTime)
        {
            hitScaleTick = hitScaleTime;
            hitScale = Vec3.One;
        }
        else
        {
            hitScale = new Vec3(At(hitScaleJsonX, hitScale.X), At(hitScaleJsonY, hitScale.Y), At(hitScaleJsonZ, hitScale.Z));
        }
        SetScale(prevSetScale);
        // Softness scales the distance from 1: a curve value of 0.8 with a softness of 0.5 gives
        // 0.9. An axis without a curve keeps its value.
        float At(K.Curve curve, float otherwise) => curve.IsNull ? otherwise : 1 + (curve.Evaluate(hitScaleTick) - 1) * softness;
    }
}
