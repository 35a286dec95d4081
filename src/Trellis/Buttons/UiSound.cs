using System.Collections;
using Gantry;

namespace Trellis;

/// <summary>The sound sources on which the interface plays its sounds.</summary>
public enum enumSoundChannel
{
    None,
    Sfx,
    Etc,
    Sfx2,
    Button,
}

/// <summary>Plays the sounds of <see cref="UiSound"/>. The game implements it.</summary>
public interface IUiSoundPlayer
{
    SoundSource? Play(SoundClip clip, float volume, enumSoundChannel channel);

    SoundSource? Play(SoundClip clip, float volume, float pitch, enumSoundChannel channel, bool isLoop, bool oneShot);

    void Stop(enumSoundChannel channel);

    void PlayButtonClick();
}

/// <summary>
/// Plays a sound when something happens to its object. Clicks and other touches are silent while the button on this object is disabled.
/// </summary>
public class UiSound : Component, IOnClick, IOnPress, IOnOver, IOnSelect
{
    public enum Trigger
    {
        OnClick,
        OnMouseOver,
        OnMouseOut,
        OnPress,
        OnRelease,

        /// <summary>The sound plays only when a layout or code calls <see cref="Play"/> or <see cref="loopPlay"/>.</summary>
        Custom,
        OnEnable,
        OnDisable,
    }

    /// <summary>Seconds of real time within which the last clip is not played again.</summary>
    private const double RepeatGuard = 0.1;

    private static SoundClip? lastClip;
    private static double lastTime;

    public SoundClip? audioClip;
    public Trigger trigger;
    public float volume = 1;
    public float pitch = 1;
    public enumSoundChannel channel;

    /// <summary>Seconds between the trigger and the sound. Ignored by <see cref="Trigger.OnDisable"/> and <see cref="loopPlay"/>.</summary>
    public float delay;

    public bool loop;

    /// <summary>
    /// Whether to stop sounds of the interface when this component is disabled. If <see cref="channel"/> is
    /// <see cref="enumSoundChannel.Etc"/>, only the sounds of that channel stop. If it is <see cref="enumSoundChannel.None"/>, nothing
    /// stops. Otherwise the sounds of all channels except <see cref="enumSoundChannel.Etc"/> stop.
    /// </summary>
    public bool disableStop;

    private bool mIsOver;

    /// <summary>null = no sounds are played.</summary>
    public static IUiSoundPlayer? Player { get; set; }

    /// <summary>
    /// While true, <see cref="Trigger.OnEnable"/> and <see cref="Trigger.OnDisable"/> play nothing. Set while a new window is created,
    /// because its objects are active for a moment before the window opens.
    /// </summary>
    public static bool IsMuted { get; set; }

    private bool CanPlay => Enabled && Obj.Get<UIButton>() is null or { isEnabled: true };

    public static SoundSource? PlaySound(SoundClip? clip, enumSoundChannel channel) => PlaySound(clip, 1, channel);

    public static SoundSource? PlaySound(SoundClip? clip, float volume, enumSoundChannel channel) =>
        IsRepeated(clip) ? null : Player?.Play(clip!, volume, channel);

    /// <param name="pitch">Ignored.</param>
    public static SoundSource? PlaySound(SoundClip? clip, float volume, float pitch, enumSoundChannel channel) =>
        PlaySound(clip, volume, channel);

    public static SoundSource? PlaySound(SoundClip? clip, float volume, float pitch, enumSoundChannel channel, bool isLoop, bool oneShot) =>
        IsRepeated(clip) ? null : Player?.Play(clip!, volume, pitch, channel, isLoop, oneShot);

    [TrellisEventHandler]
    public void Play()
    {
        if (delay > 0 && Obj.Active)
            RunRoutine(PlayLater());
        else
            PlayNow();
    }

    /// <summary>Plays the sound every <paramref name="time"/> seconds until this component is disabled.</summary>
    public void loopPlay(float time) => RunRoutine(Repeat(time));

    public void OnClick()
    {
        if (trigger == Trigger.OnClick && CanPlay)
            Play();
    }

    public void OnPress(bool pressed)
    {
        if (trigger == Trigger.OnPress)
        {
            if (mIsOver == pressed)
                return;
            mIsOver = pressed;
        }
        if (trigger == (pressed ? Trigger.OnPress : Trigger.OnRelease) && CanPlay)
            Play();
    }

    public void OnOver(bool isOver)
    {
        if (trigger == Trigger.OnMouseOver)
        {
            if (mIsOver == isOver)
                return;
            mIsOver = isOver;
        }
        if (trigger == (isOver ? Trigger.OnMouseOver : Trigger.OnMouseOut) && CanPlay)
            Play();
    }

    public void OnSelect(bool selected)
    {
        if (!selected || UICamera.currentScheme == ControlScheme.Controller)
            OnOver(selected);
    }

    protected override void HookEnabled()
    {
        if (trigger == Trigger.OnEnable && !IsMuted)
            Play();
    }

    protected override void HookDisabled()
    {
        if (trigger == Trigger.OnDisable && !IsMuted)
            PlayNow();
        if (disableStop && channel != enumSoundChannel.None)
            Player?.Stop(channel);
        EndRoutines();
        // Hidden objects are not told that the pointer leaves or releases them.
        mIsOver = false;
    }

    private static bool IsRepeated(SoundClip? clip)
    {
        if (clip == null || clip == lastClip && lastTime + RepeatGuard > Clock.Real && lastTime <= Clock.Real)
            return true;
        lastClip = clip;
        lastTime = Clock.Real;
        return false;
    }

    private void PlayNow() => PlaySound(audioClip, volume, pitch, channel, loop, false);

    private IEnumerator PlayLater()
    {
        yield return Wait.Seconds(delay);
        PlayNow();
    }

    private IEnumerator Repeat(float time)
    {
        while (true)
        {
            PlayNow();
            yield return Wait.Seconds(time);
        }
    }
}
