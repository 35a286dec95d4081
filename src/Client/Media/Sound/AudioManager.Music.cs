using System.Collections;

namespace RuneClash.Media;

public sealed partial class AudioManager
{
    private const float fadeTime = 0.5f;

    private Routine? playRoutine;
    private Routine? stopRoutine;
    private bool isStopping;

    /// <summary>Its scene is over, and it only fills the time until the next one has its own.</summary>
    private bool isLeftOver;

    public static bool IsPlayingBgm => wasCreated && Instance.bgmPlayer.IsPlaying;

    public static bool CanChangeBgmVolume => wasCreated && Instance is { playRoutine: null, stopRoutine: null };

    /// <summary>Videos play their sound through it.</summary>
    public static SoundSource BgmAudioSource => Instance.bgmPlayer;

    /// <summary>What plays is faded out first. With the music switched off nothing changes.</summary>
    public static void PlayBGM(SoundClip? clip, bool loop)
    {
        if (BgmVolume <= 0 || clip == null)
            return;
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
        for (float time = 0; ; time += Clock.Delta)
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
        // nobody waits for silence to fade
        while (!immediately && bgmPlayer.IsPlaying && (bgmPlayer.Volume -= Clock.Delta * rate) > 0 && rate > 0)
            yield return null;
        bgmPlayer.Stop();
        isStopping = false;
        stopRoutine = null;
    }

    /// <summary>Keeps only a routine that still runs: one that ends within its first step would block the volume for good.</summary>
    private Routine? Replace(Routine? former, IEnumerator steps)
    {
        EndRoutine(former);
        Routine started = RunRoutine(steps);
        return started.Done ? null : started;
    }
}
