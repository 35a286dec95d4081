namespace Gantry;

/// <summary>Plays a film. There is no decoder on a desktop: preparing and playing report an error in the next frame, and callers go on with their fallback.</summary>
public sealed class VideoScreen : Component
{
    private bool isAsked;

    /// <summary>The film's file.</summary>
    public string Address { get; set; } = "";

    [Authored] public bool Loop { get; set; }

    [Authored] public Texture? Target { get; set; }

    /// <summary>Where its sound track goes; null = nowhere.</summary>
    public SoundSource? Sound { get; set; }

    public bool IsPrepared => false;

    public bool IsPlaying => false;

    /// <summary>Seconds.</summary>
    public double Time { get; set; }

    public event Action<VideoScreen>? Prepared { add { } remove { } }

    public event Action<VideoScreen>? Ended { add { } remove { } }

    public event Action<VideoScreen, string>? Failed;

    public void Prepare()
    {
        if (isAsked)
            return;
        isAsked = true;
        Engine.Post(() =>
        {
            // Stopped in the meantime: nobody waits any more.
            if (isAsked && this.IsAlive())
                Failed?.Invoke(this, $"Films can't be played here: \"{Address}\".");
            isAsked = false;
        });
    }

    public void Play() => Prepare();

    public void Pause() { }

    public void Stop() => isAsked = false;

    public void StepFrame() { }
}
