namespace Gantry;

/// <summary>
/// Plays sounds when it is told to. An object may have several sources. They use unscaled time, so sounds go on while the game time stands
/// still.
/// </summary>
public sealed class SoundSource : Component
{
    /// <summary>How far a battlefield sound may lie to the left or right, from 0 to 1. Sounds from one side only are tiring.</summary>
    private const float Widest = 0.4f;

    private readonly List<(int Play, double End, float Scale)> once = [];
    private int play;
    private double started;
    private double pausedAt = double.NaN;
    private bool isOn;

    /// <summary>Volume of all sounds together.</summary>
    public static float ListenerVolume { get; set; } = 1;

    [Authored]
    public SoundClip? Clip { get; set; }

    [Authored]
    public float Volume { get; set; } = 1;

    [Authored]
    public float Pitch { get; set; } = 1;

    [Authored]
    public bool Loop { get; set; }

    /// <summary>
    /// Importance among battlefield sounds, of which only a limited number can be heard at once. Lower is more important.
    /// </summary>
    [Authored]
    public int Priority { get; set; } = 128;

    /// <summary>
    /// The sound belongs to the battlefield. It is heard from the side on which the camera shows its object. Other sounds are heard equally
    /// on both sides.
    /// </summary>
    [Authored]
    public bool Placed { get; set; }

    /// <summary>The sound is music, which <see cref="MusicDip"/> makes quieter.</summary>
    [Authored]
    public bool Music { get; set; }

    /// <summary>Calculated with the clock, so that code can wait for the end of a sound even without a sound card.</summary>
    public bool IsPlaying => (isOn && double.IsNaN(pausedAt) && (Loop || Time < Span)) || once.Exists(static one => one.End > Clock.Awake);

    /// <summary>Number of seconds of the clip that have been played, including repetitions. 0 when it was stopped or has ended.</summary>
    public float Time => !isOn ? 0 : (float)((double.IsNaN(pausedAt) ? Clock.Awake : pausedAt) - started) * Pitch;

    private float Span => Clip.IsAlive() ? Clip.Length : 0;

    /// <summary>Plays <see cref="Clip"/> from its start. If it is already playing, the former sound fades out.</summary>
    public void Play()
    {
        SoundMixer.Stop(play);
        play = 0;
        pausedAt = double.NaN;
        isOn = Clip.IsAlive() && Obj.Active;
        if (!isOn)
            return;
        started = Clock.Awake;
        play = Start(Clip!, Loop, 1);
    }

    /// <summary>Stops all sounds of this source, including those of <see cref="PlayOnce"/>.</summary>
    /// <param name="fade">Seconds from full volume to silence.</param>
    public void Stop(float fade = SoundMixer.Glide)
    {
        SoundMixer.Stop(play, fade);
        play = 0;
        isOn = false;
        foreach ((int one, _, _) in once)
            SoundMixer.Stop(one, fade);
        once.Clear();
    }

    /// <summary>Stops the clip until <see cref="Resume"/> is called.</summary>
    public void Pause()
    {
        if (!isOn || !double.IsNaN(pausedAt))
            return;
        pausedAt = Clock.Awake;
        SoundMixer.Set(play, default, 0);
    }

    public void Resume()
    {
        if (double.IsNaN(pausedAt))
            return;
        started += Clock.Awake - pausedAt;
        pausedAt = double.NaN;
    }

    /// <summary>Plays a sound in addition to the others of this source, with the source's volume × <paramref name="scale"/>.</summary>
    public void PlayOnce(SoundClip? clip, float scale = 1)
    {
        if (clip.IsAlive() && Obj.Active)
            once.Add((Start(clip, false, scale), Clock.Awake + clip.Length / Pitch, scale));
    }

    private protected override void Switched(bool on)
    {
        if (!on)
            Stop();
    }

    internal override void Advance()
    {
        if (isOn && double.IsNaN(pausedAt))
        {
            isOn = Loop || Time < Span;
            if (isOn)
                SoundMixer.Set(play, Level(1), Pitch);
        }
        for (int i = once.Count - 1; i >= 0; i--)
        {
            if (once[i].End <= Clock.Awake)
                once.RemoveAt(i);
            else
                SoundMixer.Set(once[i].Play, Level(once[i].Scale), Pitch);
        }
    }

    private int Start(SoundClip clip, bool loop, float scale) =>
        SoundMixer.IsOpen ? SoundMixer.Play(clip.Next(), loop, Pitch, Level(scale), Placed ? Priority : null) : 0;

    /// <summary>Volume on the left and on the right.</summary>
    private Vec2 Level(float scale)
    {
        float volume = Math.Max(Volume * scale * ListenerVolume * (Music ? MusicDip.Level : 1), 0);
        if (!Placed)
            return new(volume);
        // more sounds are heard at once when the game runs faster, so each is quieter
        volume /= MathF.Sqrt(MathF.Max(Clock.Scale, 1));
        float side = 0;
        if (SceneCamera.OfField is { } camera)
            side = Math.Clamp(camera.ToViewport(Transform.Position).X * 2 - 1, -1, 1) * Widest;
        return new(volume * Math.Min(1 - side, 1), volume * Math.Min(1 + side, 1));
    }
}
