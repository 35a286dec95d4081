/*
 * Playback by index, of the current clip or on the first run all ends in Play, which uses the
 * chosen channel.
 */
using System.Collections;

namespace RuneClash.Ui;

/// <summary>Plays sound effects. Unlike <see cref="UiSound"/>, it can repeat a sound immediately.</summary>
public class UIAudioSFX : Component
{
    public SoundClip? curClip;
    public bool playOnAwake;
    public enumSoundChannel channel = enumSoundChannel.Sfx;
    public SoundClip?[] audioClips = [];

    [TrellisEventHandler]
    public void PlayCurSFX() => Play(curClip);

    public void PlaySFX(int index)
    {
        // With three clips, -1 and 3 are ignored instead of throwing.
        if (index >= 0 && index < audioClips.Length)
            Play(audioClips[index]);
    }

    protected override IEnumerator? HookFirstRun()
    {
        if (playOnAwake)
            PlayCurSFX();
        return null;
    }

    private void Play(SoundClip? clip)
    {
        // Empty array slots and an unset curClip stop here without a sound.
        if (clip.IsAlive())
            AudioManager.PlaySFX2D(clip, AudioManager.GetChannelIdx(channel), 0, 1, false);
    }
}
