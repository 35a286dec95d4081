using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Plays the sounds of one unit or projectile at its place.</summary>
public sealed class SoundController : Component
{
    /// <summary>The sound signal started last.</summary>
    public SignalBase? lastSoundSignal { get; private set; }

    public SoundSource audioSource => Obj.Get<SoundSource>() ?? Obj.Add<SoundSource>();

    public void Init() => lastSoundSignal = null;

    public void OnSignal(SignalBase? data, bool play)
    {
    }

    public void PlaySound(SoundClip? clip, bool isLeft)
    {
    }

    public void Play()
    {
    }

    public void Stop()
    {
    }
}
