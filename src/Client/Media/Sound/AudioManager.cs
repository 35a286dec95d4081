using K.Template;
using K.Utils;

namespace RuneClash.Media;

/// <summary>
/// Plays the music and the sound effects. Each channel plays one sound at a time, apart from those that are started with <c>oneShot</c>.
/// </summary>
public sealed partial class AudioManager : SingletonHideInstance<AudioManager>
{
    /// <summary>Default volume of the music. The default for sound effects is 1.</summary>
    public const float UsualBgmVolume = 0.7f;

    private SoundSource bgmPlayer = null!;
    private SoundSource uiSFXPlayer = null!;
    private SoundSource uiSFXPlayer2 = null!;
    private SoundSource uiButtonPlayer = null!;
    private SoundSource uiLobbyCharacterPlayer = null!;
    private SoundSource uiEmoticonSfx = null!;
    private SoundSource uiEtcSfx = null!;
    private float uiSFXVolume;
    private float uiSFX2Volume;
    private float uiButtonVolume;
    private float uiEtcSfxVolume;
    private AudioSoundData? loobySoundData;

    /// <summary>Objects whose sound continues when their unit or projectile is removed.</summary>
    private readonly List<SceneObject> leftSoundList = [];

    /// <summary>
    /// Names of clips that can't start again yet, with the seconds until they can. See `limitSeconds` of the methods that play sounds.
    /// </summary>
    private readonly Dictionary<string, float> outputDic = [];

    /// <summary>The keys of <see cref="outputDic"/>, for a loop that changes it.</summary>
    private readonly List<string> limitedClips = [];

    public static float SfxVolume
    {
        get => Prefs.GetFloat("sfxVolume", 1);
        set
        {
            float volume = float.Clamp(value, 0, 1);
            Prefs.SetFloat("sfxVolume", volume);
            if (wasCreated)
                Instance.SetEffectVolume(volume);
        }
    }

    public static float BgmVolume
    {
        get => Prefs.GetFloat("bgmVolume", UsualBgmVolume);
        set
        {
            float volume = float.Clamp(value, 0, 1);
            Prefs.SetFloat("bgmVolume", volume);
            if (wasCreated)
                Instance.bgmPlayer.Volume = volume;
        }
    }

    private static bool IsSilent => !wasCreated || SfxVolume <= 0;

    /// <summary>Loads the list with the files of <see cref="EnumSoundData"/>. These sounds are silent before that.</summary>
    public static void Initialize() => Instance.loobySoundData = new AudioSoundData();

    public static string? GetFilePath(EnumSoundData sound) => wasCreated ? Instance.loobySoundData?.GetFilePath((int)sound) : null;

    public static int GetChannelIdx(enumSoundChannel channel) =>
        channel switch
        {
            enumSoundChannel.Button => 3,
            enumSoundChannel.Sfx2 => 2,
            _ => 1,
        };

    public static SoundSource GetChannelAudioSource(enumSoundChannel channel) => Instance.ChannelOf(GetChannelIdx(channel)).Source;

    /// <param name="channelIdx">See <see cref="GetChannelIdx"/>.</param>
    /// <param name="limitSeconds">Seconds until the same clip can start again. A call with 0 ignores the limits of earlier calls.</param>
    public static void PlaySFX2D(SoundClip? clip, bool isLoop, int channelIdx, float limitSeconds, float volumeScale, bool oneShot)
    {
        if (IsSilent || clip == null || !CheckCanMultiOutput(clip.Name, limitSeconds))
            return;
        (SoundSource source, float volume) = Instance.ChannelOf(channelIdx);
        PlayOn(source, volume, clip, isLoop, volumeScale, oneShot);
        AddMultiOutput(clip.Name, limitSeconds);
    }

    public static void PlaySFX2D(SoundClip? clip, int channelIdx, float limitSeconds, float volumeRatio, bool oneShot) =>
        PlaySFX2D(clip, false, channelIdx, limitSeconds, volumeRatio, oneShot);

    public static SoundClip? PlaySFX2D(string path, int channelIdx)
    {
        SoundClip? clip = AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Ui);
        PlaySFX2D(clip, false, channelIdx, 0, 1, false);
        return clip;
    }

    /// <summary>Plays a sound that the sounds of buttons don't cut off.</summary>
    public static void PlayWhole(string path) =>
        PlaySFX2D(AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Ui), GetChannelIdx(enumSoundChannel.Sfx2), 0, 1, true);

    public static void StopSFX2D()
    {
        if (!wasCreated)
            return;
        Instance.uiSFXPlayer.Stop();
        Instance.uiSFXPlayer2.Stop();
        Instance.uiButtonPlayer.Stop();
    }

    public static void PlayEtc2D(SoundClip? clip, bool isLoop, float volumeScale, bool oneShot)
    {
        if (!IsSilent && clip != null)
            PlayOn(Instance.uiEtcSfx, Instance.uiEtcSfxVolume, clip, isLoop, volumeScale, oneShot);
    }

    public static void PlayEtc2D(SoundClip? clip) => PlayEtc2D(clip, false, 1, false);

    public static SoundClip? PlayEtc2D(EnumSoundData sound, bool loop = false) =>
        GetFilePath(sound) is { } path ? PlayEtc2D(path, loop) : null;

    public static SoundClip? PlaySFXEtc(EnumSoundData sound) => PlayEtc2D(sound);

    public static SoundClip? PlayEtc2D(string path, bool loop)
    {
        SoundClip? clip = AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Etc);
        PlayEtc2D(clip, loop, 1, false);
        return clip;
    }

    /// <summary>Plays the sound of a random box that opens. null stands for any other reward, which has no sound here.</summary>
    public static void PlayRewardBox(RandomBoxInfoProperty? row)
    {
        EnumSoundData? sound = row?.PREFAB_NAME_2D switch
        {
            "RewardBox_Arena_01" => EnumSoundData.arena_box_open_1,
            "RewardBox_Arena_02" => EnumSoundData.arena_box_open_2,
            "RewardBox_Arena_03" => EnumSoundData.arena_box_open_3,
            "RewardBox_Arena_04" => EnumSoundData.arena_box_open_4,
            _ => null,
        };
        if (sound is { } number)
            PlayEtc2D(number);
    }

    public static void StopEtcSFX2D()
    {
        if (wasCreated)
            Instance.uiEtcSfx.Stop();
    }

    public static void PlayLobbyCharacter2D(SoundClip? clip)
    {
        if (IsSilent)
            return;
        if (clip == null)
            StopLobbyCharacter2D();
        else
            Start(Instance.uiLobbyCharacterPlayer, clip);
    }

    public static void StopLobbyCharacter2D()
    {
        if (wasCreated)
            Instance.uiLobbyCharacterPlayer.Stop();
    }

    public static void PlayEmoticonSfx2D(string path)
    {
        if (!IsSilent && AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Ui) is { } clip)
            Start(Instance.uiEmoticonSfx, clip);
    }

    public static void StopEmoticonSfx2D()
    {
        if (wasCreated)
            Instance.uiEmoticonSfx.Stop();
    }

    /// <summary>Plays a sound on the source of an object in the battle, such as a unit or a projectile.</summary>
    public static void PlaySFX(SoundSource? source, SoundClip? clip, float limitSeconds, float volumeRatio)
    {
        if (SfxVolume <= 0 || !source.IsAlive() || clip == null || !CheckCanMultiOutput(clip.Name, limitSeconds))
            return;
        LowerMusicFor(clip);
        source.PlayOnce(clip, SfxVolume * volumeRatio);
        AddMultiOutput(clip.Name, limitSeconds);
    }

    public static void StopSFX(SoundSource? source)
    {
        if (source.IsAlive() && source.IsPlaying)
            source.Stop();
    }

    public static void AddLeftSound(SceneObject sound)
    {
        Instance.leftSoundList.Add(sound);
        Instance.leftSoundList.RemoveAll(static left => !left.IsAlive());
    }

    public static bool CheckCanMultiOutput(string clipName, float seconds) =>
        seconds <= 0 || (!string.IsNullOrEmpty(clipName) && !Instance.outputDic.ContainsKey(clipName));

    /// <summary>Does not extend a limit that already applies.</summary>
    public static void AddMultiOutput(string clipName, float seconds) => Instance.outputDic.TryAdd(clipName, seconds);

    public static float GetLeftTimeMultiOutput(string clipName) => Instance.outputDic.GetValueOrDefault(clipName);

    public static void Clear()
    {
        if (wasCreated)
            Instance.StopSceneSounds();
    }

    protected override void HookCreated()
    {
        base.HookCreated();
        bgmPlayer = Obj.Get<SoundSource>() ?? Obj.Add<SoundSource>();
        bgmPlayer.Music = true;
        bgmPlayer.Volume = BgmVolume;
        uiSFXPlayer = Obj.Add<SoundSource>();
        uiSFXPlayer2 = Obj.Add<SoundSource>();
        uiButtonPlayer = Obj.Add<SoundSource>();
        uiLobbyCharacterPlayer = Obj.Add<SoundSource>();
        uiEmoticonSfx = Obj.Add<SoundSource>();
        uiEtcSfx = Obj.Add<SoundSource>();
        uiEmoticonSfx.Volume = SfxVolume;
        SetEffectVolume(SfxVolume);
        SoundSource.ListenerVolume = 1;
        UiSound.Player = new InterfaceChannel();
    }

    protected override void HookFrame()
    {
        limitedClips.Clear();
        limitedClips.AddRange(outputDic.Keys);
        foreach (string name in limitedClips)
        {
            outputDic[name] -= Clock.UnscaledDelta;
            if (outputDic[name] <= 0)
                outputDic.Remove(name);
        }
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        UiSound.Player = null;
        StopSceneSounds();
    }

    private static void Start(SoundSource source, SoundClip clip)
    {
        source.Clip = clip;
        source.Play();
    }

    private static void PlayOn(SoundSource source, float volume, SoundClip clip, bool isLoop, float volumeScale, bool oneShot)
    {
        LowerMusicFor(clip);
        source.Volume = volume;
        float scaled = volume * volumeScale;
        if (oneShot)
        {
            source.PlayOnce(clip, scaled);
            return;
        }
        if (scaled > 1)
            Debug.LogErrorFormat(
                "AudioManager PlaySFX2D : source({0}) clip({1}) is NotOneShot. but try volumeScale({2})",
                source.Obj.Name,
                clip.Name,
                scaled
            );
        source.Volume = scaled;
        source.Loop = isLoop;
        Start(source, clip);
    }

    private (SoundSource Source, float Volume) ChannelOf(int index) =>
        index switch
        {
            2 => (uiSFXPlayer2, uiSFX2Volume),
            3 => (uiButtonPlayer, uiButtonVolume),
            _ => (uiSFXPlayer, uiSFXVolume),
        };

    private void SetEffectVolume(float volume)
    {
        uiSFXVolume = uiSFX2Volume = uiButtonVolume = uiEtcSfxVolume = volume;
        uiSFXPlayer.Volume = uiSFXPlayer2.Volume = uiButtonPlayer.Volume = uiEtcSfx.Volume = uiLobbyCharacterPlayer.Volume = volume;
        // Emoticon sounds keep their volume until the next start of the game, unless it is 0.
        if (uiEmoticonSfx.Volume <= 0)
            uiEmoticonSfx.Volume = volume;
    }

    /// <summary>
    /// Stops the sounds of a battle, so that their clips can be released. The channel <c>Button</c> continues, because other scenes use
    /// most of its sounds, too. The music continues until new music starts, because loading takes a while.
    /// </summary>
    private void StopSceneSounds()
    {
        isLeftOver = true;
        MusicDip.End();
        foreach (
            SoundSource source in (ReadOnlySpan<SoundSource>)[uiSFXPlayer, uiSFXPlayer2, uiLobbyCharacterPlayer, uiEmoticonSfx, uiEtcSfx]
        )
        {
            if (!source.IsAlive())
                continue;
            source.Stop(fadeTime);
            source.Clip = null;
        }
        foreach (SceneObject sound in leftSoundList)
            Engine.DestroyNow(sound);
        leftSoundList.Clear();
        outputDic.Clear();
    }

    /// <summary>Plays the sounds that layouts ask for.</summary>
    private sealed class InterfaceChannel : IUiSoundPlayer
    {
        public SoundSource Play(SoundClip clip, float volume, enumSoundChannel channel)
        {
            PlaySFX2D(clip, false, GetChannelIdx(channel), 0, volume, false);
            return GetChannelAudioSource(channel);
        }

        public SoundSource Play(SoundClip clip, float volume, float pitch, enumSoundChannel channel, bool isLoop, bool oneShot)
        {
            if (channel == enumSoundChannel.Etc)
                PlayEtc2D(clip, isLoop, volume, oneShot);
            else
                // A sound with `oneShot` can start again only after half of its length. Otherwise repeated requests would play it many
                // times at once.
                PlaySFX2D(clip, isLoop, GetChannelIdx(channel), oneShot ? clip.Length / 2 : 0, volume, oneShot);
            return GetChannelAudioSource(channel);
        }

        public void Stop(enumSoundChannel channel)
        {
            if (channel == enumSoundChannel.Etc)
                StopEtcSFX2D();
            else
                StopSFX2D();
        }

        /// <summary>Does nothing, because the layouts contain the sounds of their buttons.</summary>
        public void PlayButtonClick() { }
    }
}
