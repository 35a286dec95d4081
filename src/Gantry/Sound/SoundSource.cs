namespace Gantry;

public sealed class SoundClip : Asset
{
    /// <summary>Seconds; known without a sound card.</summary>
    public float Length { get; internal set; }
}

/// <summary>Plays sounds; never starts by itself. Several may stand on one object.</summary>
public sealed class SoundSource : Component
{
    /// <summary>Volume of everything heard.</summary>
    public static float ListenerVolume { get; set; } = 1;

    [Authored] public SoundClip? Clip { get; set; }
    [Authored] public float Volume { get; set; } = 1;
    [Authored] public float Pitch { get; set; } = 1;
    [Authored] public bool Loop { get; set; }
    [Authored] public int Priority { get; set; } = 128;

    /// <summary>0 = the same everywhere, 1 = placed in the world.</summary>
    [Authored] public float Placed { get; set; }

    public bool IsPlaying => false;
    public float Time { get; set; }

    public void Play() { }
    public void Stop() { }
    public void Pause() { }

    /// <summary>Overlaps others of its kind, at this source's volume × scale; ends with <see cref="Stop"/>.</summary>
    public void PlayOnce(SoundClip? clip, float scale = 1) { }
}
