using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Plays the effects of one unit and knows which are on, so that each ends with its action, its unit or its view.</summary>
public sealed class EffectController : Component
{
    /// <summary>Makes one pooled instance ahead of use.</summary>
    public static void PreLoadFx(string path)
    {
    }

    public static FX? Play(string effectPath, float speed, K.Vector3 pos, K.Quaternion rot, K.Vector3 scale, float maxLifeTimeSec) => null;

    public static FX? Play(string effectPath, float speed, K.Vector3 offset, K.Vector3 rot, K.Vector3 scale, Transform followTM, float maxLifeTimeSec) => null;

    public void OnSignal(SignalBase? data, float speed, bool play, float maxLifeTime)
    {
    }

    public void AttachEffect(FX? fx, UnitActor actor, K.Vector3 offset)
    {
    }

    public void Stop(string name)
    {
    }

    public void StopAllEffect()
    {
    }

    public void PauseAllParticleSimulation()
    {
    }

    public void ResumeAllEffect()
    {
    }
}
