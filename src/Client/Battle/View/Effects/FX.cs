namespace RuneClash.Battle;

/// <summary>
/// What changes the size of an effect in the interface: nothing, the size of layout units in a narrow window, or the size of its widget.
/// </summary>
public enum FxScaleType
{
    None = 0,
    ScaleByRatio = 1,
    ScaleByWidgetRatio = 2,
}

/// <summary>
/// The component on the root of an effect. It plays, stops and scales the effect, and returns it to the pool at the end of its time.
/// Effects are authored with a scale of 1 at the root, because the caller sets the scale.
/// </summary>
[Order(late: 1)] // runs after the figures have moved
public sealed class FX : Component
{
    public const string tag_fxhigh = "fxhigh";
    public const string tag_fxmiddle = "fxmiddle";

    /// <summary>Parts that get the colour of a side when the effect marks a range on the ground.</summary>
    public List<Drawable> factionColorRenderer = [];

    public SoundClip? soundClip;
    public enumSoundChannel soundChannel;
    public bool playOnEnable = true;

    /// <summary>Seconds, 0 = no limit. A value that a caller sets applies until <see cref="Init"/> restores the authored value.</summary>
    public float lifeTime;

    public enumTerrainType ignoreTerrain;
    public Vec2 standardWidgetSize;
    public FxScaleType scaleType;
    public bool ScaleByRatio;
    public float uiFx_Scale = 1;
    public ClipPlayer? FxAnimation;

    private readonly List<Particles> particles = [];
    private readonly List<bool> emits = [];
    private readonly List<MeshView> meshes = [];
    private bool wasInitialize;
    private bool isPlayed;
    private bool isHeld;
    private float? ownLifeTime;
    private Vec3 originScale = Vec3.One;
    private Vec3 toScale = Vec3.One;
    private Vec3 prevSize = Vec3.One;

    /// <summary>Places the effect on the screen, and can move it. null when the effect has no such component.</summary>
    public EffectComponent? mEffCom { get; private set; }

    public IReadOnlyList<Particles> mShuriken => particles;

    public IReadOnlyList<MeshView> mRenderer => meshes;

    public UIWidget? TargetWidget { get; set; }

    public SignalEffect? SignalData { get; set; }

    public Transform? followNode { get; set; }

    public Vec3 offsetPosition { get; set; }

    /// <summary>Name that the caller has given to the effect.</summary>
    public string Name { get; set; } = "";

    public bool isUsedPool { get; set; }

    public Action? OnRecycle { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>True after <see cref="Recycle"/>, until the next use of the effect.</summary>
    public bool isDoneRecycle { get; private set; }

    /// <summary>Seconds until this play ends. 0 when there is no limit, and when the effect isn't playing.</summary>
    public float lifeTimeRemine { get; private set; }

    public Transform CachedTM => Transform;

    /// <summary>The controller that lists this effect. It is told when the effect is returned to the pool.</summary>
    internal EffectController? Keeper { get; set; }

    /// <summary>
    /// Prepares the effect for its next play. <paramref name="speed"/> is ignored, because particles keep their authored speed.
    /// </summary>
    public void Init(float speed, float toScaleX, float toScaleY, float toScaleZ, Action? onRecycle)
    {
        lifeTime = ownLifeTime ??= lifeTime;
        IsPlaying = isDoneRecycle = false;
        TargetWidget = null;
        followNode = null;
        Keeper = null;
        if (ScaleByRatio)
            scaleType = FxScaleType.ScaleByRatio;
        OnRecycle = onRecycle;
        originScale = Transform.LocalScale;
        toScale = new Vec3(toScaleX, toScaleY, toScaleZ);
        SetScale(toScaleX, toScaleY, toScaleZ);
        if (wasInitialize)
            return;
        wasInitialize = true;
        mEffCom = Obj.Get<EffectComponent>();
        Obj.All(particles, inactiveToo: true);
        Obj.All(meshes, inactiveToo: true);
        foreach (Particles emitter in particles)
            emits.Add(emitter.Emits);
        int quality = UserData.Option_Quality;
        if (quality != (int)enumQuality.High)
            DropParts(Obj, quality == (int)enumQuality.Low);
    }

    /// <summary>Activates the object and plays the effect. It isn't played twice, even if <see cref="playOnEnable"/> is set.</summary>
    public void Begin(Unit? unit)
    {
        bool byItself = playOnEnable;
        playOnEnable = false;
        Obj.SetActive(true);
        playOnEnable = byItself;
        Play(unit);
    }

    public void Play(Unit? unit)
    {
        IsPlaying = true;
        isDoneRecycle = false;
        isPlayed = true;
        Hold(false);
        Obj.Get<FXModifier>()?.ApplyModifiers(unit ?? Transform.Parent?.Obj.Above<UnitActor>()?.Unit_);
        // OnInit returns false after it has returned the effect to the pool, because the effect isn't meant for the unit's side
        if (mEffCom is { } flight && !flight.OnInit(unit))
            return;
        for (int i = 0; i < particles.Count; i++)
        {
            if (!particles[i].IsAlive() || !particles[i].Obj.Active)
                continue;
            particles[i].Emits = emits[i];
            particles[i].Clear();
            particles[i].Play();
        }
        ShowMeshes(true);
        lifeTimeRemine = lifeTime;
        CheckToScale();
        if (soundClip.IsAlive())
        {
            if (soundChannel == enumSoundChannel.Etc)
                AudioManager.PlayEtc2D(soundClip);
            else
                AudioManager.PlaySFX2D(soundClip, AudioManager.GetChannelIdx(soundChannel), 0, 1, false);
        }
        OnPlayAnimation();
    }

    public void Stop()
    {
        if (IsPlaying && soundClip.IsAlive())
            StopOwnSound(soundClip);
        IsPlaying = false;
        lifeTimeRemine = 0;
        mEffCom?.Stop();
        ShowMeshes(false);
        foreach (Particles emitter in particles)
            if (emitter.IsAlive())
                emitter.Clear();
        RevertToScale();
    }

    /// <summary>
    /// Returns the effect to the pool. An effect that isn't from the pool is destroyed, except between <see cref="GameObjectPool.Clear"/>
    /// and the next use of the pool. Further calls do nothing until the next use of the effect.
    /// </summary>
    public void Recycle()
    {
        if (isDoneRecycle)
            return;
        isDoneRecycle = true;
        RevertToScale();
        EffectController? keeper = Keeper;
        Action? onRecycled = OnRecycle;
        Keeper = null;
        OnRecycle = null;
        GameObjectPool.Return(Obj);
        keeper?.Forget(this);
        onRecycled?.Invoke();
    }

    public bool Alive()
    {
        foreach (Particles emitter in particles)
            if (emitter.IsAlive() && emitter.IsShowing)
                return true;
        foreach (MeshView mesh in meshes)
            if (mesh.IsAlive() && mesh.Enabled)
                return true;
        return lifeTimeRemine > 0;
    }

    public void Simulate(float t, bool reStart)
    {
        foreach (Particles emitter in particles)
            if (emitter.IsAlive() && emitter.Obj.Active)
                emitter.Simulate(t, reStart);
        ShowMeshes(true);
    }

    public void PauseParticleSimulation()
    {
        foreach (Particles emitter in particles)
            emitter.OrNone()?.Pause();
    }

    public void ResumeParticleSimulation()
    {
        foreach (Particles emitter in particles)
            emitter.OrNone()?.Play();
    }

    /// <summary>Pauses or resumes the effect. Its remaining time is also paused.</summary>
    public void Hold(bool isHeld)
    {
        this.isHeld = isHeld;
        foreach (Particles emitter in particles)
            emitter.OrNone()?.IsHeld = isHeld;
        FxAnimation.OrNone()?.Enabled = !isHeld;
    }

    public void SetParticleEmission(bool on)
    {
        foreach (Particles emitter in particles)
            if (emitter.IsAlive())
                emitter.Emits = on;
    }

    public void SetOriginScale() => originScale = Transform.LocalScale;

    public void SetToScale(float x, float y, float z)
    {
        toScale = new Vec3(x, y, z);
        UpgradeToScale();
    }

    public void UpgradeToScale() => SetScale(toScale.X, toScale.Y, toScale.Z);

    public void RevertToScale()
    {
        toScale = originScale;
        UpgradeToScale();
    }

    public void SetToScaleByUI(float x, float y, float z)
    {
        RevertToScale();
        SetToScale(originScale.X * x, originScale.Y * y, originScale.Z * z);
    }

    public void SetScale(float x, float y, float z)
    {
        Vec3 size = new(x, y, z);
        if (Transform.LocalScale != size)
            Transform.LocalScale = size;
    }

    /// <summary>Does nothing, like <see cref="RevertToSpeed"/>, because particles keep their authored speed.</summary>
    public void SetToSpeed(float speed) { }

    public void RevertToSpeed() { }

    public void ResetPrevScale() => prevSize = Vec3.One;

    /// <summary>Gives the effect the size that <see cref="scaleType"/> asks for. Can be called in every frame.</summary>
    public void CheckToScale()
    {
        Vec3 size = toScale;
        switch (scaleType)
        {
            case FxScaleType.ScaleByWidgetRatio:
                size = new Vec3(uiFx_Scale);
                if (TargetWidget.OrNone() is { } widget)
                {
                    Vec3[] corners = widget.worldCorners;
                    size.X *= Share(corners[2].X - corners[0].X, standardWidgetSize.X);
                    size.Y *= Share(corners[2].Y - corners[0].Y, standardWidgetSize.Y);
                }
                break;
            case FxScaleType.ScaleByRatio:
                // In a narrow window layout units are smaller. So the effect shrinks together with its widget, without a factor of its own.
                size = new Vec3(uiFx_Scale);
                break;
        }
        if (size == prevSize)
            return;
        prevSize = size;
        if (scaleType == FxScaleType.None)
            UpgradeToScale();
        else
            SetToScaleByUI(size.X, size.Y, size.Z);
        static float Share(float size, float standard) => standard > 0 ? size / standard : 1;
    }

    public void OnPlayAnimation()
    {
        if (!FxAnimation.IsAlive())
            return;
        FxAnimation.Stop();
        FxAnimation.Play();
    }

    /// <summary>Moves the effect to the node that it follows, but doesn't turn it.</summary>
    public void UpdateFollowPosition()
    {
        if (followNode.OrNone() is { } node)
            Transform.Position = node.Position + Vec3.Transform(offsetPosition, node.Rotation);
    }

    protected override void HookCreated()
    {
        if (!wasInitialize)
            Init(speed: 1, toScaleX: 1, toScaleY: 1, toScaleZ: 1, onRecycle: null);
    }

    protected override void HookEnabled()
    {
        if (!playOnEnable)
            return;
        ResetPrevScale();
        Play(null);
    }

    protected override void HookFrame()
    {
        if (lifeTimeRemine > 0 && !isHeld)
        {
            lifeTimeRemine -= Clock.Delta;
            if (lifeTimeRemine > 0)
                return;
            Stop();
            Recycle();
        }
    }

    protected override void HookLate() => UpdateFollowPosition();

    protected override void HookDisabled()
    {
        lifeTimeRemine = 0;
        if (isPlayed)
            Stop();
        isPlayed = false;
    }

    protected override void HookDestroyed() => soundClip = null;

    private static void DropParts(SceneObject part, bool middleToo)
    {
        if (part.Tag == tag_fxhigh || (middleToo && part.Tag == tag_fxmiddle))
            part.SetActive(false);
        for (int i = 0; i < part.Transform.Count; i++)
            DropParts(part.Transform[i].Obj, middleToo);
    }

    private void ShowMeshes(bool isShown)
    {
        foreach (MeshView mesh in meshes)
            if (mesh.IsAlive() && (!isShown || mesh.Obj.Active))
                mesh.Enabled = isShown;
    }

    /// <summary>
    /// Stops the sound of this effect, if its channel still plays it. On the channel Etc it stops any sound. On Sfx2 and Button sounds play
    /// to their end.
    /// </summary>
    private void StopOwnSound(SoundClip clip)
    {
        if (soundChannel is enumSoundChannel.Sfx2 or enumSoundChannel.Button || !AudioManager.wasCreated)
            return;
        if (soundChannel == enumSoundChannel.Etc)
            AudioManager.StopEtcSFX2D();
        else if (AudioManager.GetChannelAudioSource(soundChannel) is { IsPlaying: true } source && source.Clip == clip)
            source.Stop();
    }
}
