namespace Gantry;

public enum DirectorState { Stopped, Playing, Paused }

/// <summary>Plays a timeline of tracks that are bound to scene objects.</summary>
public sealed class Director : Component
{
    public DirectorState State => DirectorState.Stopped;
    public double Time { get; set; }
    public double Duration => 0;
    [Authored] public double InitialTime { get; set; }

    public void Play() { }
    public void Pause() { }
    public void Stop() { }
}
