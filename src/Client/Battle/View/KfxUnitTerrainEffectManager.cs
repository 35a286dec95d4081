using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Knows the kinds of ground on the battlefield and spawns the steps that belong to them.</summary>
public sealed class KfxUnitTerrainEffectManager : Component
{
    private static KfxUnitTerrainEffectManager? instance;

    public static KfxUnitTerrainEffectManager? Instance => instance.OrNone();

    public void OnLoadComplete()
    {
    }

    public void OnSignal(UnitActor actor, Transform node, SignalCustom signal)
    {
    }

    protected override void HookCreated() => instance = this;

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }
}
