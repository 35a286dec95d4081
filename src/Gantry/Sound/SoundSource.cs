namespace Gantry;

/// <summary>Plays sounds; never starts by itself. Several may stand on one object. Runs on real time, also while the game stands still.</summary>
public sealed class SoundSource : Component
{
    /// <summary>How far to the side a sound of the field may lie: full sides tire the ear.</summary>
    private const float Widest = 0.4f;

    private readonly List<(int Play, double End, float Scale)> once = [];
    private int play;
    private double started;
    private double pausedAt = double.NaN;
    private bool isOn;

    /// <summary>Volume of everything heard.</summary>
    public static float ListenerVolume { get; set; } = 1;

    [Authored]
    public SoundClip? Clip { get; set; }

    [Authored]
    public float Volume { get; set; } = 1;

    [Authored]
    public float Pitch { get; set; } = 1;

    [Authored]
    public bool Loop { get; set; }

    /// <summary>Among the sounds of the field, of which only so many can be heard at once: lower is more important.</summary>
    [Authored]
    public int Priority { get; set; } = 128;

    /// <summary>A sound of the field: it lies where its object is seen. Others are heard the same everywhere.</summary>
    [Authored]
    public bool Placed { get; set; }

    /// <summary>Steps back while <see cref="MusicDip"/> asks for it.</summary>
    [Authored]
    public bool Music { get; set; }

    /// <summary>Worked out from the clock, so waits hang on it without a sound card too.</summary>
    public bool IsPlaying =>
        (isOn && double.IsNaN(pausedAt) && (Loop || Time < Span)) || once.Exists(static one => one.End > Clock.UnscaledNow);

    /// <summary>Seconds since the start of the clip.</summary>
    public float Time => !isOn ? 0 : (float)((double.IsNaN(pausedAt) ? Clock.UnscaledNow : pausedAt) - started) * Pitch;

    private float Span => Clip.IsAlive() ? Clip.Length : 0;

    /// <summary>From the start; what this source played before is faded out.</summary>
    public void Play()
    {
        SoundMixer.Stop(play);
        play = 0;
        pausedAt = double.NaN;
        isOn = Clip.IsAlive() && Obj.Active;
        if (!isOn)
            return;
        started = Clock.UnscaledNow;
        play = Start(Clip!, Loop, 1);
    }

    /// <summary>Also the ones played once.</summary>
    /// <param name="fade">Seconds.</param>
    public void Stop(float fade = SoundMixer.Glide)
    {
        SoundMixer.Stop(play, fade);
        play = 0;
        isOn = false;
        foreach ((int one, _, _) in once)
            SoundMixer.Stop(one, fade);
        once.Clear();
    }

    /// <summary>Silent until <see cref="Resume"/>.</summary>
    public void Pause()
    {
        if (!isOn || !double.IsNaN(pausedAt))
            return;
        pausedAt = Clock.UnscaledNow;
        SoundMixer.Set(play, default, 0);
    }

    public void Resume()
    {
        if (double.IsNaN(pausedAt))
            return;
        started += Clock.UnscaledNow - pausedAt;
        pausedAt = double.NaN;
    }

    /// <summary>Overlaps others of its kind, at this source's volume × scale; ends with <see cref="Stop"/>.</summary>
    public void PlayOnce(SoundClip? clip, float scale = 1)
    {
        if (clip.IsAlive() && Obj.Active)
            once.Add((Start(clip, false, scale), Clock.UnscaledNow + clip.Length / Pitch, scale));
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
            if (once[i].End <= Clock.UnscaledNow)
                once.RemoveAt(i);
            else
                SoundMixer.Set(once[i].Play, Level(once[i].Scale), Pitch);
        }
    }

    private int Start(SoundClip clip, bool loop, float scale) =>
        SoundMixer.IsOpen ? SoundMixer.Play(clip.Next(), loop, Pitch, Level(scale), Placed ? Priority : null) : 0;

    /// <summary>Left and right.</summary>
    private Vec2 Level(float scale)
    {
        float volume = Math.Max(Volume * scale * ListenerVolume * (Music ? MusicDip.Level : 1), 0);
        if (!Placed)
            return new(volume);
        // in a hurried field more sounds at once
        volume /= MathF.Sqrt(MathF.Max(Clock.Scale, 1));
        float side = 0;
        if (SceneCamera.OfField is { } camera)
            side = Math.Clamp(camera.ToViewport(Transform.Position).X * 2 - 1, -1, 1) * Widest;
        return new(volume * Math.Min(1 - side, 1), volume * Math.Min(1 + side, 1));
    }
}
