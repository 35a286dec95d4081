/*
 * Turns sound signals and direct requests into playback through AudioManager. Ordinary sounds
 * share one source on this object, which is found or added at first use, while 2D sounds go to a
 * channel instead. Sounds that must outlive the unit get a scene object of their own. OnSignal
 * leads to Start or End, which also keep lastSoundSignal up to date.
 */
namespace RuneClash.Battle;

/// <summary>Plays the sounds of a unit or a projectile at its position.</summary>
public sealed class SoundController : Component
{
    private SoundSource? source;

    /// <summary>The sound signal that was started last, even if its sound is over. null after the signal's end frame.</summary>
    public SignalSound? lastSoundSignal { get; private set; }

    public SoundSource audioSource
    {
        get
        {
            // Checked at each access, so a source that was destroyed is replaced.
            if (!source.IsAlive())
            {
                source = Obj.Get<SoundSource>() ?? Obj.Add<SoundSource>();
                source.Placed = true;
            }
            return source;
        }
    }

    public void Init() => lastSoundSignal = null;

    public void OnSignal(SignalBase? data, bool play)
    {
        if (data is not SignalSound signal)
            return;
        if (play)
            Start(signal);
        else
            End(signal);
    }

    /// <param name="isLeft">True plays the sound to its end, even if the unit or projectile is removed before.</param>
    public void PlaySound(SoundClip? clip, bool isLeft)
    {
        if (clip == null)
            return;
        if (isLeft)
            CreateLeftSound(clip, false, 0, 1);
        else
            AudioManager.PlaySFX(audioSource, clip, 0, 1);
    }

    public void CreateLeftSound(SoundClip? clip, bool sound2d, float notMultipleOutputAtSount, float volumeRatio)
    {
        if (
            AudioManager.SfxVolume <= 0
            || clip is not { Length: > 0 }
            || sound2d
            || !AudioManager.CheckCanMultiOutput(clip.Name, notMultipleOutputAtSount)
        )
            return;
        // A separate object keeps sounding when this one is removed or returned to the pool.
        // TimeDestructor gets the clip's length as its lifetime.
        SceneObject leftSound = Engine.New("left sound");
        leftSound.Transform.Position = Transform.Position;
        SoundSource leftSource = leftSound.Add<SoundSource>();
        leftSource.Placed = true;
        leftSource.Priority = audioSource.Priority;
        AudioManager.PlaySFX(leftSource, clip, notMultipleOutputAtSount, volumeRatio);
        leftSound.Add<TimeDestructor>().aliveTIme = clip.Length;
        AudioManager.AddLeftSound(leftSound);
    }

    public void Play() => AudioManager.PlaySFX(audioSource, audioSource.Clip, 0, 1);

    /// <summary>
    /// Passes the field, not audioSource, so that stopping doesn't create a source.
    /// </summary>
    public void Stop() => AudioManager.StopSFX(source);

    private void Start(SignalSound signal)
    {
        // Returns before lastSoundSignal is set, so a muted signal isn't recorded.
        if (AudioManager.SfxVolume <= 0)
            return;
        SoundClip? clip = AudioClipCache.GetAudioClip(signal.AudioClipPathName, AudioClipCache.Type.Sfx);
        lastSoundSignal = signal;
        if (signal.sound2d)
        {
            AudioManager.PlaySFX2D(
                clip,
                AudioManager.GetChannelIdx(Trellis.enumSoundChannel.Sfx),
                signal.notMultipleOutputAtSount,
                signal.VolumeRatio,
                oneShot: false
            );
            return;
        }
        // Set before the branch because CreateLeftSound copies the priority from audioSource. The
        // loop flag isn't copied, so a left sound doesn't take it over.
        audioSource.Loop = signal.GetLoop;
        audioSource.Priority = DB.Instance.ConfigData.GetSoundPriority(signal.soundPriority);
        if (signal.soundLeftWhenDie)
            CreateLeftSound(clip, false, signal.notMultipleOutputAtSount, signal.VolumeRatio);
        else
            AudioManager.PlaySFX(audioSource, clip, signal.notMultipleOutputAtSount, signal.VolumeRatio);
    }

    /// <summary>Stops the sound that `audioSource` plays, even if another signal has started it.</summary>
    private void End(SignalSound signal)
    {
        // When signal B has started after A, the end of A leaves B recorded as long as the source
        // is alive. Without a live source the record is cleared whichever signal ends.
        if (!source.IsAlive() || lastSoundSignal == signal)
            lastSoundSignal = null;
        Stop();
    }
}
