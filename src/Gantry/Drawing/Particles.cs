namespace Gantry;

/// <summary>An effect of many small bits. All calls reach the particle systems below it too.</summary>
public sealed class Particles : Drawable
{
    public bool Emits { get; set; } = true;
    public Color StartColor { get; set; } = Color.White;
    public bool IsPlaying => false;
    public bool IsPaused => false;

    /// <summary>Plays or still has bits in the air.</summary>
    public bool IsShowing => false;

    public void Play() { }
    public void Pause() { }
    public void Stop() { }
    public void Clear() { }
    public void Simulate(float seconds, bool restart) { }
}
