using System.Collections;

namespace RuneClash.Media;

// Starts and stops the music, and fades it in and out.
public sealed partial class AudioManager
{
    private const float fadeTime = 0.5f;

    private Routine? playRoutine;
    private Routine? stopRoutine;
    private bool isStopping;

    /// <summary>Whether the battle of this music has ended. The music continues until new music starts.</summary>
    private bool isLeftOver;

    public static bool IsPlayingBgm => wasCreated && Instance.bgmPlayer.IsPlaying;

    public static bool CanChangeBgmVolume => wasCreated && Instance is { playRoutine: null, stopRoutine: null };

    /// <summary>Films play their sound through this source.</summary>
    public static SoundSource BgmAudioSource => Instance.bgmPlayer;

    /// <summary>
    /// Plays music after fading out the current one. Does nothing if the scene already plays this clip. While the music is turned off, only
    /// stops the current one. Otherwise a player who turns the music on later would hear a moment of the old one.
    /// </summary>
    public static void PlayBGM(SoundClip? clip, bool loop)
    {
        if (clip == null)
            return;
        if (BgmVolume <= 0)
        {
            StopBGM(true);
            return;
        }
        AudioManager own = Instance;
        if (own.bgmPlayer.Clip != clip || own.isLeftOver)
            StopBGM(false);
        else if (own.bgmPlayer.IsPlaying && !own.isStopping)
            return;
        own.playRoutine = own.Replace(own.playRoutine, own.PlayBGMAsync(clip, loop));
    }

    public static void StopBGM(bool immediately)
    {
        if (!wasCreated)
            return;
        AudioManager own = Instance;
        own.EndRoutine(own.playRoutine);
        own.playRoutine = null;
        own.isLeftOver = false;
        own.stopRoutine = own.Replace(own.stopRoutine, own.StopBGMAsync(immediately));
    }

    private IEnumerator PlayBGMAsync(SoundClip clip, bool loop)
    {
        while (isStopping)
            yield return null;
        bgmPlayer.Loop = loop;
        bgmPlayer.Clip = clip;
        bgmPlayer.Volume = 0;
        bgmPlayer.Play();
        for (float time = 0; ; time += Clock.UnscaledDelta)
        {
            bgmPlayer.Volume = BgmVolume * Math.Min(time / fadeTime, 1);
            if (time >= fadeTime)
                break;
            yield return null;
        }
        playRoutine = null;
    }

    private IEnumerator StopBGMAsync(bool immediately)
    {
        isStopping = true;
        float rate = BgmVolume / fadeTime;
        while (!immediately && bgmPlayer.IsPlaying)
        {
            float volume = bgmPlayer.Volume - Clock.UnscaledDelta * rate;
            bgmPlayer.Volume = volume;
            // while the music is turned off, the rate is 0, so the volume would not fall
            if (volume <= 0 || rate <= 0)
                break;
            yield return null;
        }
        bgmPlayer.Stop();
        isStopping = false;
        stopRoutine = null;
    }

    /// <summary>
    /// Starts a routine in place of the former one. Returns null if the routine has ended within its first step, so that
    /// <see cref="CanChangeBgmVolume"/> doesn't stay false.
    /// </summary>
    private Routine? Replace(Routine? former, IEnumerator steps)
    {
        EndRoutine(former);
        Routine started = RunRoutine(steps);
        return started.Done ? null : started;
    }
}
