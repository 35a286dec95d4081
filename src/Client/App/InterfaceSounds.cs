using Gantry;
using Trellis;

namespace RuneClash.App;

/// <summary>Plays what buttons, switches and tabs ask for: one source for each channel, so a new sound takes the place of the last.</summary>
internal sealed class InterfaceSounds : IUiSoundPlayer
{
    private readonly SoundSource effects, effects2, buttons;

    public InterfaceSounds()
    {
        SceneObject home = Engine.New("interface sounds");
        Engine.Keep(home);
        effects = home.Add<SoundSource>();
        effects2 = home.Add<SoundSource>();
        buttons = home.Add<SoundSource>();
    }

    public SoundSource Play(SoundClip clip, float volume, enumSoundChannel channel) => Play(clip, volume, 1, channel, false, false);

    public SoundSource Play(SoundClip clip, float volume, float pitch, enumSoundChannel channel, bool isLoop, bool oneShot)
    {
        SoundSource source = SourceOf(channel);
        if (oneShot)
        {
            source.PlayOnce(clip, volume);
            return source;
        }
        source.Clip = clip;
        source.Volume = volume;
        source.Loop = isLoop;
        source.Play();
        return source;
    }

    public void Stop(enumSoundChannel channel) => SourceOf(channel).Stop();

    /// <summary>Buttons bear their sounds in their layouts; one without is silent.</summary>
    public void PlayButtonClick() { }

    private SoundSource SourceOf(enumSoundChannel channel) => channel switch
    {
        enumSoundChannel.Button => buttons,
        enumSoundChannel.Sfx2 => effects2,
        _ => effects,
    };
}
