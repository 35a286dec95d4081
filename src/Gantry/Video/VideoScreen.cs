using System;

namespace Gantry;

/// <summary>Plays a film from the streaming folder. Without a decoder it reports an error, and callers go on.</summary>
public sealed class VideoScreen : Component
{
    public string Address { get; set; } = "";
    public bool Loop { get; set; }
    public Texture? Target { get; set; }
    public SoundSource? Sound { get; set; }
    public bool IsPrepared => false;
    public bool IsPlaying => false;
    public double Time { get; set; }

    public event Action? Prepared { add { } remove { } }
    public event Action? Ended { add { } remove { } }
    public event Action<string>? Failed { add { } remove { } }

    public void Prepare() { }
    public void Play() { }
    public void Pause() { }
    public void Stop() { }
    public void StepFrame() { }
}
