namespace RuneClash.Battle;

/// <summary>Shows a projectile of the battle. The rules decide how it flies and what it hits.</summary>
public sealed class ProjectileActor : Component
{
    private const float LongestHitEffect = 3;

    /// <summary>
    /// Seconds in which the same hit sound isn't played again. Three simultaneous hits would otherwise be three times as loud.
    /// </summary>
    private const float HitGap = 0.1f;

    /// <summary>Distance from the start at which <see cref="reach"/> has faded to zero. It is shorter when the target is nearer.</summary>
    private const float ReachFades = 4;

    private Projectile? projectile;
    private SignalProjectileForGantry? signal;
    private ProjectileLineRenderer? lineRendererInstance;
    private FX? fx;
    private Vec3 originScale = Vec3.One;

    /// <summary>Offset from <see cref="start"/> to the hand or muzzle from which the projectile seems to come.</summary>
    private Vec3 reach;

    /// <summary>Position at which the flight starts according to the rules.</summary>
    private Vec3 start;

    public SoundController soundCtrl { get; private set; } = null!;

    public Transform cachedTM => Transform;

    public Projectile? Projectile_ => projectile;

    private float Size => projectile?.Owner?.ProjectileScale ?? 1;

    public void Init(Projectile projectile, SignalProjectile signal)
    {
        this.projectile = projectile;
        this.signal = signal as SignalProjectileForGantry;
        try
        {
            soundCtrl = Obj.Get<SoundController>() ?? Obj.Add<SoundController>();
            originScale = Transform.LocalScale;
            fx = fx.OrNone() ?? Obj.Get<FX>();
            // the effect ends with the flight, not after a fixed time
            fx?.Init(1, originScale.X, originScale.Y, originScale.Z, null);
            if (fx != null)
                fx.lifeTime = 0;
            // Hide a projectile that hits without a flight. Otherwise, when a `ChainProjectile` continues from one unit to the next, the
            // new projectile would be visible for a frame of the battle, at the feet of the unit that was hit before.
            if (projectile.Owner != null)
                Transform.LocalScale = new Vec3(signal.projectileType == enumProjectileType.TargetHitDirectly ? 0 : Size);
            reach = Vec3.Zero;
            InitLineRenderer();
        }
        catch (Exception e)
        {
            Debug.LogErrorFormat("[E] projectile actor Init exception. {0}", e);
        }
    }

    /// <summary>Sets the start of the flight. Called after <see cref="Init"/>.</summary>
    public void LeaveFrom(Vec3 place)
    {
        start = place;
        reach = ReachOf(place);
        UpdateTransformToActor();
    }

    public void FlyStart()
    {
        if (ClipOf(signal?.FlyingAudioClipPath) is { } clip)
            Play(clip, SignalSound.enumSoundPriority.RUN_NORMAL, false);
        lineRendererInstance.Show(true);
    }

    public void FlyEnd()
    {
        if (!string.IsNullOrEmpty(signal?.FlyingAudioClipPath))
            soundCtrl.Stop();
    }

    public void HitSound()
    {
        if (ClipOf(signal?.HitAudioClipPath) is { } clip)
            Play(clip, SignalSound.enumSoundPriority.ATTACK_NORMAL, true);
    }

    public void HitEffect()
    {
        if (signal == null || projectile == null)
            return;
        if (signal.HasHitEffect)
        {
            Quat turn = signal.isHitPrefabRotate ? Turns.Look(projectile.Dir.ToVector3_Gantry()) : Quat.Identity;
            EffectController.Play(
                signal.HitPrefabPath,
                speed: 1,
                projectile.ActorTransform.Position_,
                turn.ToQuaternion_K(),
                new K.Vector3(Size, Size, Size),
                LongestHitEffect
            );
        }
        if (signal.isHitSignalCamera && projectile.Owner is { } owner)
            CameraManager.Instance.AddSignal(owner, ShakeOf(signal));
    }

    public void UpdateTransformToActor()
    {
        if (projectile == null)
            return;
        Vec3 place = projectile.ActorTransform.Position_.ToVector3_Gantry();
        Vec3 ahead = (projectile.TargetPos.ToVector3_Gantry() - start) with { Y = 0 };
        // The rules turn the projectile in its first step. Until then, turn it to its target here.
        Transform.LocalRotation =
            place == start && ahead != Vec3.Zero ? Turns.Look(ahead) : projectile.ActorTransform.LocalRotation_.ToQuaternion_Gantry();
        // The offset has to fade on the way to the target, even if the target is near.
        float fades = Math.Clamp((projectile.TargetPos.ToVector3_Gantry() - start).Length(), 1, ReachFades);
        float near = MathF.Max(0, 1 - (place - start).Length() / fades);
        Transform.Position = place + reach * near;
        if (lineRendererInstance.OrNone() is not { } line)
            return;
        line.SetStartPos(projectile.StartPos.ToVector3_Gantry());
        line.SetEndPos(Transform.Position);
    }

    /// <summary>Can be called twice for the same projectile.</summary>
    public void UnLoadActor(bool returnObjPool, bool levelReset)
    {
        Transform.LocalScale = originScale;
        lineRendererInstance = null;
        soundCtrl.Stop();
        if (returnObjPool)
            GameObjectPool.Return(Obj);
    }

    public void DestoryProjectile() => soundCtrl.Stop();

    /// <summary>
    /// Calculates <see cref="reach"/>. It is zero when the shooter has no hand or muzzle, and when the projectile starts elsewhere: at a
    /// unit that was hit before, or at a fixed position of the map.
    /// </summary>
    private Vec3 ReachOf(Vec3 place)
    {
        if (projectile?.Owner is not { } owner || signal == null || place != signal.GetCreatePos(owner).ToVector3_Gantry())
            return Vec3.Zero;
        UnitActor? shooter = owner.GetActor();
        Transform? muzzle = shooter?.GetNode("hand", null) ?? shooter?.GetNode("FIRE_OFFSET_0", null);
        return muzzle == null ? Vec3.Zero : muzzle.Position - place;
    }

    /// <param name="priority">Hits are more important than flights, so that they are still heard in a crowd.</param>
    private void Play(SoundClip clip, SignalSound.enumSoundPriority priority, bool outlives)
    {
        soundCtrl.audioSource.Priority = DB.Instance.ConfigData.GetSoundPriority(priority);
        if (outlives)
            soundCtrl.CreateLeftSound(clip, false, HitGap, 1);
        else
            soundCtrl.PlaySound(clip, false);
    }

    private static SoundClip? ClipOf(string? path) =>
        string.IsNullOrEmpty(path) ? null : AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Sfx);

    private static SignalCamera ShakeOf(SignalProjectileForGantry signal)
    {
        SignalCamera shake = new()
        {
            curve_StaticName = signal.hitSigCamera_curve_StaticName,
            curveX = signal.GetHitCameraCurveX(),
            curveY = signal.GetHitCameraCurveY(),
            curveZ = signal.GetHitCameraCurveZ(),
            useChromaticAberration = signal.useHitChromaticAberration,
            curveChromaticAberration = signal.GetHitCameraCurveChromaticAberration(),
            usecurveBlurredCorners = signal.useHitBlurredCorners,
            curveBlurredCorners = signal.GetHitCameraCurveBlurredCorners(),
            useBlurDistance = signal.useHitBlurDistance,
            curveBlurDistance = signal.GetHitCameraCurveBlurDistance(),
            frame = 0,
            endFrame = signal.hitSignalCameraEndFrame,
        };
        shake.SetPriority(signal.hitSigCamera_priority);
        shake.Init();
        return shake;
    }

    private void InitLineRenderer()
    {
        lineRendererInstance = null;
        if (signal == null || signal.LineRendererPrefabPath == "")
            return;
        lineRendererInstance = GameObjectPool
            .Borrow(PoolType.Projectile, signal.LineRendererPrefabPath, false)
            ?.Get<ProjectileLineRenderer>();
        if (lineRendererInstance == null)
            Debug.LogErrorFormat("[E] lineRendererInstance is null. path = {0}", signal.LineRendererPrefabPath);
        else
            lineRendererInstance.Init(signal.lineRendererLifeTime);
    }
}
