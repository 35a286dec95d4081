namespace RuneClash.Battle;

public enum FxScaleType
{
    None = 0,
    ScaleByRatio = 1,
    ScaleByWidgetRatio = 2,
}

/// <summary>
/// The component on the root of every effect: plays and stops it, sizes it, and hands it back to the pool when its time is over.
/// Authors leave the root at size 1: whoever plays the effect sets it.
/// </summary>
[Order(late: 1)] // once every figure has found its place
public sealed class FX : Component
{
    public const string tag_fxhigh = "fxhigh";
    public const string tag_fxmiddle = "fxmiddle";

    /// <summary>Take the colour of a side in range guides.</summary>
    public List<Drawable> factionColorRenderer = [];

    public SoundClip? soundClip;
    public enumSoundChannel soundChannel;
    public bool playOnEnable = true;

    /// <summary>Seconds; 0 = no limit. As authored: what a player asks for counts for that one play.</summary>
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

    /// <summary>Moves the effect over the screen, if it does.</summary>
    public EffectComponent? mEffCom { get; private set; }

    public IReadOnlyList<Particles> mShuriken => particles;

    public IReadOnlyList<MeshView> mRenderer => meshes;

    public UIWidget? TargetWidget { get; set; }

    public SignalEffect? SignalData { get; set; }

    public Transform? followNode { get; set; }

    public Vec3 offsetPosition { get; set; }

    /// <summary>Given by whoever plays the effect.</summary>
    public string Name { get; set; } = "";

    public bool isUsedPool { get; set; }

    public Action? OnRecycle { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Handed back, and not played since.</summary>
    public bool isDoneRecycle { get; private set; }

    /// <summary>Seconds left of this play; 0 while nothing counts.</summary>
    public float lifeTimeRemine { get; private set; }

    public Transform CachedTM => Transform;

    /// <summary>Whoever keeps a list of its effects hears when this one goes.</summary>
    internal EffectController? Keeper { get; set; }

    /// <summary>The particles keep their authored speed, whatever is asked for.</summary>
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
        foreach (Particles one in particles)
            emits.Add(one.Emits);
        int quality = UserData.Option_Quality;
        if (quality != (int)enumQuality.High)
            DropParts(Obj, quality == (int)enumQuality.Low);
    }

    /// <summary>Switches the object on and plays it, once.</summary>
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
        // not for this side or mode: it is gone already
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
        foreach (Particles one in particles)
            if (one.IsAlive())
                one.Clear();
        RevertToScale();
    }

    /// <summary>Back to the pool; once for each time it was lent.</summary>
    public void Recycle()
    {
        if (isDoneRecycle)
            return;
        isDoneRecycle = true;
        RevertToScale();
        EffectController? keeper = Keeper;
        Action? told = OnRecycle;
        (Keeper, OnRecycle) = (null, null);
        GameObjectPool.Return(Obj);
        keeper?.Forget(this);
        told?.Invoke();
    }

    public bool Alive()
    {
        foreach (Particles one in particles)
            if (one.IsAlive() && one.IsShowing)
                return true;
        foreach (MeshView mesh in meshes)
            if (mesh.IsAlive() && mesh.Enabled)
                return true;
        return lifeTimeRemine > 0;
    }

    public void Simulate(float t, bool reStart)
    {
        foreach (Particles one in particles)
            if (one.IsAlive() && one.Obj.Active)
                one.Simulate(t, reStart);
        ShowMeshes(true);
    }

    public void PauseParticleSimulation()
    {
        foreach (Particles one in particles)
            one.OrNone()?.Pause();
    }

    public void ResumeParticleSimulation()
    {
        foreach (Particles one in particles)
            one.OrNone()?.Play();
    }

    /// <summary>Stands still as it is, and ends so much later.</summary>
    public void Hold(bool isHeld)
    {
        this.isHeld = isHeld;
        foreach (Particles one in particles)
            one.OrNone()?.IsHeld = isHeld;
        FxAnimation.OrNone()?.Enabled = !isHeld;
    }

    public void SetParticleEmission(bool on)
    {
        foreach (Particles one in particles)
            if (one.IsAlive())
                one.Emits = on;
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

    public void SetToSpeed(float speed) { }

    public void RevertToSpeed() { }

    public void ResetPrevScale() => prevSize = Vec3.One;

    /// <summary>Fits the effect to its widget or the window; may be called in every frame.</summary>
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
                size = new Vec3(uiFx_Scale * MathF.Min(MainSystem.SceneBase_?.GetAspectScale() ?? 1, 1));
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

    /// <summary>The turn is not followed.</summary>
    public void UpdateFollowPosition()
    {
        if (followNode.OrNone() is { } node)
            Transform.Position = node.Position + Vec3.Transform(offsetPosition, node.Rotation);
    }

    protected override void HookCreated()
    {
        if (!wasInitialize)
            Init(1, 1, 1, 1, null);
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

    /// <summary>The channel may play somebody else's by now.</summary>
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
