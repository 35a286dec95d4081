using Gantry;
using K.Logic;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Tests;

/// <summary>Tests the music and the sound effects.</summary>
public sealed class AudioTests : ScreenTest
{
    /// <summary>A little more than half a second, in frames.</summary>
    private const int Half = 20;

    /// <summary>
    /// Seconds of music to allow for before the clock of the battle starts. The opening is shorter, but in a battle of two players one may
    /// have to wait for the other.
    /// </summary>
    private const int Opening = 5;

    public AudioTests()
    {
        AudioManager.Install();
        AudioManager.SfxVolume = 1;
        AudioManager.BgmVolume = 0.7f;
    }

    private static SoundSource Music => AudioManager.BgmAudioSource;

    [Fact]
    public void One_piece_of_music_fades_out_before_the_next_fades_in()
    {
        SoundClip lobby = Clip("sound/BGM/lobby");
        SoundClip title = Clip("sound/BGM/title");
        AudioManager.PlayBGM(title, true);
        Steps(2 * Half);
        Assert.Equal((title, 0.7f), (Music.Clip, Music.Volume));

        AudioManager.PlayBGM(lobby, true);
        Steps(3);
        Assert.Equal(title, Music.Clip);
        Assert.InRange(Music.Volume, 0.01f, 0.69f);
        Steps(2 * Half);
        Assert.Equal((lobby, 0.7f, true), (Music.Clip, Music.Volume, Music.IsPlaying));

        // after an immediate stop, the volume can be changed again at once
        AudioManager.StopBGM(true);
        Assert.True(AudioManager.CanChangeBgmVolume);
        Assert.False(AudioManager.IsPlayingBgm);
    }

    /// <summary>The player may pause a battle in the moment in which its music changes.</summary>
    [Fact]
    public void Music_also_changes_while_the_battle_is_paused()
    {
        SoundClip lobby = Clip("sound/BGM/lobby");
        AudioManager.PlayBGM(Clip("sound/BGM/title"), true);
        Steps(2 * Half);
        AudioManager.PlayBGM(lobby, true);
        Clock.Scale = 0;
        Steps(3 * Half);
        Assert.Equal((lobby, 0.7f, true), (Music.Clip, Music.Volume, Music.IsPlaying));
    }

    [Fact]
    public void Music_that_is_switched_off_and_on_is_as_loud_as_before()
    {
        Demos.Find("LobbyDemos.GameSettings")!();
        Steps(2 * Half);
        Toggle music = Engine.Find<PopupSettingOptionView>()!.toggle_SoundBg!;
        foreach (float volume in (float[])[0, 0.7f])
        {
            music.value = !music.value;
            Assert.Equal(volume, AudioManager.BgmVolume);
        }
    }

    [Fact]
    public void Numbered_sounds_play_once_their_list_is_read()
    {
        Assert.Null(AudioManager.PlayEtc2D(EnumSoundData.popup_ui));
        AudioManager.Initialize();

        Assert.Equal("popup_ui", AudioManager.PlayEtc2D(EnumSoundData.popup_ui)!.Name);
        EnumSoundData[] silent =
        [
            .. Enumerable
                .Range(1, (int)EnumSoundData.Max - 1)
                .Select(static number => (EnumSoundData)number)
                .Where(static sound => AudioManager.PlayEtc2D(sound) == null),
        ];
        Assert.Empty(silent);
    }

    [Fact]
    public void Emoticons_are_heard_when_sound_is_switched_on_after_a_silent_start()
    {
        const string Voice = "sound/BGM/title";
        AudioManager.SfxVolume = 0;
        Engine.DestroyNow(Music.Obj);
        AudioManager.Install();
        AudioManager.SfxVolume = 1;

        AudioManager.PlayEmoticonSfx2D(Voice);

        Assert.Equal(1, Assert.Single(Music.Obj.All<SoundSource>(), static source => source.Clip == Clip(Voice)).Volume);
    }

    /// <summary>The time for which a clip is not played again is real time. It also passes while the battle is paused.</summary>
    [Fact]
    public void A_clip_is_held_back_for_as_long_as_asked()
    {
        Clock.Scale = 0;
        AudioManager.AddMultiOutput("clip", 0.3f);
        Steps(5);
        // the second call must not extend the time
        AudioManager.AddMultiOutput("clip", 9);
        Assert.False(AudioManager.CheckCanMultiOutput("clip", 0.3f));
        Steps(5);
        Assert.True(AudioManager.CheckCanMultiOutput("clip", 0.3f));

        // this also holds for a sound that goes on after its unit has gone
        Engine.New("unit").Add<SoundController>().CreateLeftSound(Clip("sound/SFX/bomb"), false, 0.3f, 1);
        Steps(5);
        Assert.False(AudioManager.CheckCanMultiOutput("bomb", 0.3f));
    }

    /// <summary>Only three faint sounds are played at once, but many more of the others.</summary>
    [Fact]
    public void Only_footsteps_count_as_faint_sounds()
    {
        MainSystem.Load_LogicMain();
        Assert.Equal(
            [SignalSound.enumSoundPriority.RUN_HR, SignalSound.enumSoundPriority.RUN_NORMAL],
            Enum.GetValues<SignalSound.enumSoundPriority>()
                .Where(static kind =>
                    kind > SignalSound.enumSoundPriority.UI_SOUND && DB.Instance.ConfigData.GetSoundPriority(kind) >= SoundMixer.FaintFrom
                )
        );
    }

    [Fact]
    public void Moving_over_a_button_does_not_replace_the_fanfare()
    {
        AudioManager.PlayWhole("sound/BGM/result_win");
        AudioManager.PlaySFX2D("sound/UI/hover", AudioManager.GetChannelIdx(enumSoundChannel.Sfx2));
        Steps(3 * Half);
        Assert.True(AudioManager.GetChannelAudioSource(enumSoundChannel.Sfx2).IsPlaying);
    }

    /// <summary>
    /// The music of a battle goes on while the next scene loads. If the next scene has the same music, the music begins again.
    /// </summary>
    [Fact]
    public void Between_two_scenes_the_music_goes_on()
    {
        SoundClip battle = Clip("sound/BGM/battle");
        AudioManager.PlayBGM(battle, true);
        Steps(3 * Half);

        // A fanfare has silenced the music. The silence must end with the scene.
        MusicDip.Ask(9, 0);
        Steps(Half);
        AudioManager.Clear();
        Steps(2 * Half);
        Assert.Equal((battle, 0.7f, true, 1), (Music.Clip, Music.Volume, Music.IsPlaying, MusicDip.Level));

        AudioManager.PlayBGM(battle, true);
        Steps(2 * Half);
        Assert.Equal((0.7f, true), (Music.Volume, Music.IsPlaying));
        Assert.InRange(Music.Time, 0, 1);
    }

    /// <summary>If it went on in silence, the player would hear a moment of it when he switches the music on again.</summary>
    [Fact]
    public void Music_that_is_switched_off_stops_with_its_scene()
    {
        AudioManager.PlayBGM(Clip("sound/BGM/title"), true);
        Steps(2 * Half);
        AudioManager.BgmVolume = 0;

        AudioManager.PlayBGM(Clip("sound/BGM/lobby"), true);

        Assert.False(AudioManager.IsPlayingBgm);
    }

    /// <summary>If a piece of music were shorter, it would start again before the end of its part of the battle.</summary>
    [Fact]
    public void Battle_music_of_every_rank_is_as_long_as_its_part_of_the_battle()
    {
        MainSystem.Load_LogicMain();
        GameConfigData config = DB.Instance.ConfigData;
        Assert.NotEmpty(DB.Instance.tierTable);
        Assert.All(
            DB.Instance.tierTable.Values,
            tier =>
            {
                Assert.True(Clip(tier.BGM).Length >= Opening + config.BASIC_TIME - config.MANA_DOUBLE_TIME, tier.BGM);
                Assert.True(Clip(tier.BGM_EXTRA).Length >= config.MANA_DOUBLE_TIME + config.EXTRA_TIME, tier.BGM_EXTRA);
            }
        );
    }

    private static SoundClip Clip(string path) => AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Bgm)!;
}
