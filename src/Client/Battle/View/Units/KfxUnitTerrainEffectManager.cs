namespace RuneClash.Battle;

/// <summary>Knows the kind of ground at each point of the board, and shows the footsteps that belong to it.</summary>
public sealed class KfxUnitTerrainEffectManager : Component
{
    private const float AboveGround = 0.1f;

    private static KfxUnitTerrainEffectManager? instance;

    public List<Data> fxDatas = [];
    public List<KfxUnitTerrainEffectGroup> terrainEffectGroups = [];

    public static KfxUnitTerrainEffectManager? Instance => instance.OrNone();

    public bool HasTerrainEffect => terrainEffectGroups.Count > 0;

    public void OnLoadComplete() => Obj.All(terrainEffectGroups, inactiveToo: true);

    /// <summary>Returns the kind of ground at a point. Where areas overlap, the first group counts.</summary>
    public enumTerrainType GetTerrainType(Vec3 point)
    {
        foreach (KfxUnitTerrainEffectGroup group in terrainEffectGroups)
            if (group.IsAlive() && group.Check(point))
                return group.terrainType;
        return enumTerrainType.Normal;
    }

    public void CheckUnitTerrain(UnitActor actor)
    {
        if (HasTerrainEffect && actor.Unit_ is { canMoveUnit: true, IsMovingState: true })
            actor.SetTerrainType(GetTerrainType(actor.Transform.Position));
    }

    /// <summary>Shows a footstep when a foot touches the ground.</summary>
    public void OnSignal(UnitActor actor, Transform node, SignalCustom signal)
    {
        if (!HasTerrainEffect || actor.Unit_ is not { } unit)
            return;
        Vec3 point = node.Position with { Y = GameConfig.Instance.GroundY + AboveGround };
        if (signal.param2 != 0 || signal.param3 != 0)
            point += Vec3.Transform(new Vec3(signal.param2, 0, signal.param3), actor.Transform.LocalRotation);
        if (GetData(GetTerrainType(point)) is not { } data || Pop(data) is not { } fx)
            return;
        float scale = signal.param1 > 0 ? signal.param1 : unit.Radius * 2;
        fx.Transform.LocalRotation = actor.Transform.LocalRotation;
        fx.Transform.Position = point;
        fx.SetToScale(scale, 1, scale);
        fx.Begin(unit);
    }

    public Data? GetData(enumTerrainType type) => fxDatas.Find(data => data.type == type);

    public FX? Pop(Data data) => GameObjectPool.Borrow(PoolType.Fx, data.PoolUniqueKey, data.fxTemplate, false)?.Get<FX>();

    protected override void HookCreated() => instance = this;

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    /// <summary>The effect of a footstep on one kind of ground.</summary>
    [Authored]
    public sealed class Data
    {
        public enumTerrainType type;
        public SceneObject? fxTemplate;
        private string? poolUniqueKey;

        public string PoolUniqueKey => poolUniqueKey ??= $"{type}{fxTemplate?.ObjectId}";
    }
}
