using System.Collections.Generic;

namespace Gantry;

/// <summary>Plays named clips on the tree below its object: units, cameras, cards and windows alike.</summary>
public sealed class ClipPlayer : Component
{
    /// <summary>The clip that <see cref="Play()"/> means.</summary>
    [Authored] public string Default { get; set; } = "";

    /// <summary>Plays the default clip at the first activation.</summary>
    [Authored] public bool PlaysByItself { get; set; } = true;

    /// <summary>Clip finished, with its name in the state that ended.</summary>
    [Authored] public HandlerList OnFinished { get; set; } = new();

    public IReadOnlyList<ClipState> States => [];

    /// <summary>None when there is no such clip; case counts.</summary>
    public ClipState? this[string name] => null;

    public void Add(Clip clip, string name) { }
    public bool Play() => false;
    public bool Play(string name) => false;

    /// <summary>Blends from what plays now.</summary>
    public bool CrossFade(string name, float seconds = 0.3f) => false;
    public void Stop() { }
    public void Stop(string name) { }
    public void Rewind() { }
    public void Rewind(string name) { }

    /// <summary>Applies the pose within the call, also while stopped.</summary>
    public void Sample() { }
    public bool Playing() => false;
    public bool Playing(string name) => false;

    /// <summary>0 for a missing clip.</summary>
    public float Length(string name) => this[name]?.Length ?? 0;
}

/// <summary>Where one clip of a player stands.</summary>
public sealed class ClipState
{
    internal ClipState(Clip clip, string name)
    {
        Clip = clip;
        Name = name;
    }

    public string Name { get; }
    public Clip Clip { get; }
    public float Length => Clip.Length;
    public float Time { get; set; }

    /// <summary>Time in lengths; grows past 1 while looping.</summary>
    public float Share { get; set; }
    public float Speed { get; set; } = 1;
    public bool Enabled { get; set; }
    public WrapMode Wrap { get; set; }
}
