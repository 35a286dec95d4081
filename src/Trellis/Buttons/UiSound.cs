using Gantry;

namespace Trellis;

public enum enumSoundChannel { None, Sfx, Etc, Sfx2, Button }

/// <summary>Plays a sound when something happens to its object.</summary>
public class UiSound : Component
{
    public enum Trigger { OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, Custom, OnEnable, OnDisable }

    public SoundClip? audioClip;
    public Trigger trigger;
    public float volume = 1;
    public float pitch = 1;
    public enumSoundChannel channel;
    public float delay;
    public bool loop;

    /// <summary>Stops its channel when it is disabled.</summary>
    public bool disableStop;

    [TrellisEventHandler]
    public void Play() { }

    /// <summary>Again and again with that pause, until disabled.</summary>
    public void loopPlay(float time) { }
}
