namespace RuneClash.Battle;

/// <summary>
/// Plays effects. Keeps a list of those of its unit, so that they can end when their action ends or when the unit or its view disappears.
/// </summary>
public sealed class EffectController : Component
{
    private readonly List<(string Name, FX Fx)> effectTable = [];

    /// <summary>
    /// Copy of <see cref="effectTable"/> for loops that end effects, because effects that end are removed from the table.
    /// </summary>
    private readonly List<(string Name, FX Fx)> leaving = [];

    private readonly List<FX> fx_AttachedActor = [];
    private Unit? unit;
    private bool isBound;

    public UnitActor? Actor { get; private set; }

    /// <summary>Loads the effect into the pool before it is needed, unless a free one is there already.</summary>
    public static void PreLoadFx(string path)
    {
        if (string.IsNullOrEmpty(path))
            return;
        if (GameObjectPool.Borrow(PoolType.Fx, path, false) is not { } borrowed)
        {
            Debug.LogErrorFormat("SignalEffect PreLoad Null Error : {0}", path);
            return;
        }
        if (borrowed.Get<FX>() is { } fx)
            fx.Init(speed: 1, toScaleX: 1, toScaleY: 1, toScaleZ: 1, onRecycle: null);
        else
            Debug.LogErrorFormat("Not found FX Script : {0}", path);
        GameObjectPool.Return(borrowed);
    }

    /// <summary>Plays an effect at a position of the world.</summary>
    public static FX? Play(string effectPath, float speed, K.Vector3 pos, K.Quaternion rot, K.Vector3 scale, float maxLifeTimeSec)
    {
        if (LoadFX(effectPath, speed, scale, maxLifeTimeSec) is not { } fx)
            return null;
        fx.Transform.Position = pos.ToVector3_Gantry();
        fx.Transform.Rotation = rot.ToQuaternion_Gantry();
        fx.Begin(null);
        return fx;
    }

    /// <summary>Plays an effect that follows a transform.</summary>
    public static FX? Play(
        string effectPath,
        float speed,
        K.Vector3 offset,
        K.Vector3 rot,
        K.Vector3 scale,
        Transform followTM,
        float maxLifeTimeSec
    )
    {
        if (LoadFX(effectPath, speed, scale, maxLifeTimeSec) is not { } fx)
            return null;
        fx.followNode = followTM;
        fx.offsetPosition = offset.ToVector3_Gantry();
        fx.UpdateFollowPosition();
        fx.Transform.Rotation = followTM.Rotation * Turns.FromEuler(rot.ToVector3_Gantry());
        fx.Begin(null);
        return fx;
    }

    /// <summary>Borrows and initialises an effect, but doesn't place or show it.</summary>
    public static FX? LoadFX(string effectPath, float speed, K.Vector3 scale, float maxLifeTimeSec)
    {
        if (Borrow(effectPath, "") is not { } fx)
            return null;
        fx.Init(speed, scale.x, scale.y, scale.z, null);
        fx.isUsedPool = true;
        fx.SignalData = null;
        if (fx.lifeTime == 0 || fx.lifeTime > maxLifeTimeSec)
            fx.lifeTime = maxLifeTimeSec;
        fx.playOnEnable = true;
        return fx;
    }

    public static bool IgnoreFX(FX? fx, enumTerrainType terrain) => fx != null && (fx.ignoreTerrain & terrain) != 0;

    public void InitEffectCtrl(UnitActor actor)
    {
        Unload();
        isBound = true;
        Actor = actor;
        unit = actor.Unit_;
        actor.Obj.All(fx_AttachedActor, inactiveToo: true);
    }

    public bool CanRecvSignal() => isBound && unit?.Actor != null;

    /// <param name="play">False at the end of the signal.</param>
    public void OnSignal(SignalBase? data, float speed, bool play, float maxLifeTime)
    {
        if (data == null)
            return;
        if (play && unit != null)
            OnSignal(data, unit.Position, unit.LocalRotation, speed, play, maxLifeTime);
        else if (!play)
            Stop(data.aniName, data as SignalEffect);
    }

    public void OnSignal(SignalBase? data, K.Vector3 pos, K.Quaternion rot, float speed, bool play, float maxLifeTime)
    {
        if (CanRecvSignal() && data is SignalEffect effect)
            Play(effect, speed, pos, rot, effect.effectLeftWhenDie ? 0 : maxLifeTime);
    }

    public void Play(SignalEffect data, float speed, K.Vector3 pos, K.Quaternion rot, float maxLifeTime)
    {
        if (unit == null || Actor == null || GetEffect(data, speed, maxLifeTime) is not { } fx)
            return;
        if (IgnoreFX(fx, Actor.LastTerrainType) || !AttachEffect(fx, pos, rot, Actor))
        {
            fx.Recycle();
            return;
        }
        // detach the effect from its node, so that it stays where it began
        if (data.StaysWhereItBegan)
            fx.Transform.SetParent(null, keepPlace: true);
        fx.Begin(unit);
    }

    /// <summary>Borrows and initialises the effect of a signal. It isn't shown yet.</summary>
    public FX? GetEffect(SignalEffect data, float speed, float maxLifeTime)
    {
        if (Borrow(data.PrefabPath, data.aniName) is not { } fx)
            return null;
        float scale = 1;
        if (data.allow_FX_SCALE && unit != null)
            scale = (Actor?.FinallyScale ?? unit.SelfScale) + unit.FxScale - 1;
        fx.Init(speed, scale, scale, scale, null);
        if (maxLifeTime > 0 && fx.lifeTime == 0)
            fx.lifeTime = maxLifeTime;
        fx.isUsedPool = true;
        fx.SignalData = data;
        fx.Keeper = this;
        effectTable.Add((data.aniName, fx));
        return fx;
    }

    /// <summary>
    /// Attaches a borrowed effect to the unit, unless it is already attached. Other effects are listed under their action, this one under
    /// its <see cref="FX.Name"/>. <see cref="Plays"/> and <see cref="Stop(string)"/> find it by this name.
    /// </summary>
    public void AttachEffect(FX? fx, UnitActor actor, K.Vector3 offset)
    {
        if (fx == null || Holds(fx))
            return;
        // use the figure's position, because in a crowd it stands a little beside the unit's position
        fx.followNode = actor.ModelRootTM;
        fx.offsetPosition = offset.ToVector3_Gantry();
        fx.Transform.SetParent(actor.Transform, keepPlace: false);
        fx.Transform.LocalPosition = offset.ToVector3_Gantry();
        fx.Transform.LocalRotation = Quat.Identity;
        effectTable.Add((fx.Name, fx));
        fx.Keeper = this;
        fx.Begin(actor.Unit_);
    }

    public static bool AttachEffect(FX fx, K.Vector3 pos, K.Quaternion rot, UnitActor actor)
    {
        fx.Transform.Position = pos.ToVector3_Gantry();
        fx.Transform.Rotation = rot.ToQuaternion_Gantry();
        return CalculatePosition(fx, fx.Transform, actor);
    }

    public static bool CalculatePosition(FX fx, Transform place, UnitActor? unitActor)
    {
        if (unitActor == null || fx.SignalData is not { } signal)
            return false;
        if (signal.target == enumEffectTarget.Target)
        {
            // Without a target, show no effect. An aura, for example, can start without one, although its action has an effect at the
            // target.
            if (unitActor.Unit_?.targetCtrl is not { Target_: not null } target)
                return false;
            fx.followNode = null;
            place.Position = (target.Target_ as Unit).GetActor()?.ModelRootTM.Position ?? target.Position_.ToVector3_Gantry();
            place.Rotation = target.LocalRotation_.ToQuaternion_Gantry();
            return true;
        }
        if (signal.target != enumEffectTarget.Self)
            return true;
        Vec3 offset = signal.offset.ToVector3_Gantry();
        Vec3 turn = signal.rot.ToVector3_Gantry();
        // use the figure's position, because in a crowd it stands a little beside the unit's position
        Transform view = unitActor.ModelRootTM;
        if (signal.followType == enumFollowType.NodeTransform)
        {
            fx.followNode = null;
            place.SetParent(signal.followNode == "" ? unitActor.Transform : unitActor.GetNode(signal.followNode), keepPlace: false);
            place.LocalPosition = offset;
            place.LocalRotation = Turns.FromEuler(turn);
            return true;
        }
        place.Position = turn == Vec3.Zero ? view.Position : view.Position + Vec3.Transform(offset, view.Rotation);
        place.Rotation = turn == Vec3.Zero ? view.Rotation : view.Rotation * Turns.FromEuler(turn);
        bool follows = signal.followType == enumFollowType.Position;
        fx.followNode = follows ? view : null;
        fx.offsetPosition = follows ? offset : Vec3.Zero;
        return true;
    }

    public bool Plays(string name)
    {
        foreach ((string action, _) in effectTable)
            if (action == name)
                return true;
        return false;
    }

    /// <summary>Ends all effects of an action, or the attached effect with this name.</summary>
    public void Stop(string name) => Stop(name, null);

    /// <param name="signal">If not null, only effects with the same template end.</param>
    public void Stop(string name, SignalEffect? signal)
    {
        leaving.AddRange(effectTable);
        foreach ((string action, FX fx) in leaving)
        {
            if (action != name || !fx.IsAlive() || !Holds(fx) || (signal != null && fx.SignalData?.PrefabPath != signal.PrefabPath))
                continue;
            fx.Stop();
            fx.Recycle();
        }
        leaving.Clear();
    }

    /// <summary>Ends the effects of a unit that is gone or hidden. Those that are meant to outlive the unit stay where they are.</summary>
    public void StopAllEffect()
    {
        leaving.AddRange(effectTable);
        effectTable.Clear();
        foreach ((_, FX fx) in leaving)
        {
            if (!fx.IsAlive())
                continue;
            fx.Keeper = null;
            if (fx.SignalData is { effectLeftWhenDie: true } signal)
            {
                fx.followNode = null;
                if (signal.followType == enumFollowType.NodeTransform)
                    fx.Transform.SetParent(null, keepPlace: true);
                continue;
            }
            fx.Stop();
            fx.Recycle();
        }
        leaving.Clear();
    }

    /// <summary>Returns all effects in the list to the pool.</summary>
    public void Unload()
    {
        while (effectTable.Count > 0)
        {
            FX fx = effectTable[^1].Fx;
            effectTable.RemoveAt(effectTable.Count - 1);
            if (fx.IsAlive())
                fx.Recycle();
        }
    }

    public void PauseAllParticleSimulation()
    {
        foreach ((_, FX fx) in effectTable)
            fx.OrNone()?.PauseParticleSimulation();
        foreach (FX fx in fx_AttachedActor)
            fx.OrNone()?.PauseParticleSimulation();
    }

    public void ResumeAllEffect()
    {
        foreach ((_, FX fx) in effectTable)
            fx.OrNone()?.ResumeParticleSimulation();
        foreach (FX fx in fx_AttachedActor)
            fx.OrNone()?.ResumeParticleSimulation();
    }

    public void OnChangedTerrainType(enumTerrainType newTerrainType)
    {
        foreach (FX fx in fx_AttachedActor)
            fx.OrNone()?.SetParticleEmission(!IgnoreFX(fx, newTerrainType));
        foreach ((_, FX fx) in effectTable)
            fx.OrNone()?.SetParticleEmission(!IgnoreFX(fx, newTerrainType));
    }

    public void SetStartColor(Color color, FX? effect)
    {
        foreach (Particles particles in effect?.mShuriken ?? [])
            if (particles.IsAlive())
                particles.StartColor = color;
    }

    internal void Forget(FX fx)
    {
        for (int i = effectTable.Count - 1; i >= 0; i--)
            if (effectTable[i].Fx == fx)
                effectTable.RemoveAt(i);
    }

    protected override void HookDisabled() => Unload();

    private static FX? Borrow(string path, string action)
    {
        if (string.IsNullOrEmpty(path) || GameObjectPool.Borrow(PoolType.Fx, path, false) is not { } borrowed)
            return null;
        if (borrowed.Get<FX>() is { } fx)
            return fx;
        Debug.LogWarning($"Not available effect : {(action == "" ? "" : action + ", ")}{path}");
        GameObjectPool.Return(borrowed);
        return null;
    }

    private bool Holds(FX fx)
    {
        foreach ((_, FX listed) in effectTable)
            if (listed == fx)
                return true;
        return false;
    }
}
