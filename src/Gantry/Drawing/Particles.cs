using Gantry.Drawing;

namespace Gantry;

/// <summary>Shows an effect of many small sprites, called bits. Its methods also apply to the effects on all objects below.</summary>
public sealed class Particles : Drawable
{
    private static int lastSeed;

    private readonly List<Particles> below = [];
    private readonly int seed = ++lastSeed;
    private float time;

    /// <summary>
    /// Value of <see cref="time"/> at which the effect stops producing bits, or begins to fade out if it loops. Positive infinity = it goes
    /// on.
    /// </summary>
    private float quietFrom = float.PositiveInfinity;
    private bool emits = true;
    private bool isStopping;
    private Vec3? target;

    [Authored]
    public Effect? Effect { get; set; }

    /// <summary>false = no new bits appear, although the effect goes on playing. An effect that loops fades out.</summary>
    [Authored]
    public bool Emits
    {
        get => emits;
        set
        {
            if (emits == value)
                return;
            emits = value;
            if (!isStopping)
                quietFrom = emits ? float.PositiveInfinity : time;
        }
    }

    [Authored]
    public Color StartColor { get; set; } = Color.White;

    /// <summary>
    /// Height above this object at which bits begin, for example at the chest of a unit. Layers with <see cref="EffectTrait.Ground"/> begin
    /// at this object itself.
    /// </summary>
    [Authored]
    public float Chest { get; set; } = 0.9f;

    /// <summary>How high a shot flies above the straight line to its target.</summary>
    [Authored]
    public float Arc { get; set; } = 1.2f;

    /// <summary>Starts to play whenever it is switched on, unless it was paused.</summary>
    [Authored]
    public bool PlaysByItself { get; set; } = true;

    /// <summary>Bits stay above the ground. Set it to false in the interface, where height 0 is in the middle of the screen.</summary>
    public bool HasGround { get; set; } = true;

    /// <summary>End of a shot or a beam in world space.</summary>
    public Vec3? Target
    {
        get => target;
        set => target = value;
    }

    public bool IsPlaying { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>Stops the time of the effect without changing its state.</summary>
    public bool IsHeld { get; set; }

    /// <summary>Whether this effect, or one on an active object below, is playing or paused.</summary>
    public bool IsShowing => IsDrawn || Obj.All<Particles>().Exists(static part => part.IsDrawn);

    /// <summary>Whether this effect itself is playing or paused.</summary>
    internal bool IsDrawn => (IsPlaying || IsPaused) && Effect != null;

    public void Play() =>
        Each(p =>
        {
            // Loops take their time from the game clock, so that they don't start from their beginning when they are played again.
            // `Advance` explains why the time must stay small.
            if (!p.IsPaused)
                p.time = p.Effect is { Loops: true } ? (float)(Clock.Now % LongestLoop) : 0;
            p.isStopping = false;
            p.quietFrom = p.emits ? float.PositiveInfinity : float.NegativeInfinity;
            p.IsPlaying = true;
            p.IsPaused = false;
        });

    public void Pause() =>
        Each(p =>
        {
            p.IsPaused = p.IsPlaying || p.IsPaused;
            p.IsPlaying = false;
        });

    /// <summary>
    /// Ends the effect. Visible bits finish their movement, and no new ones appear. An effect that loops fades out instead.
    /// </summary>
    public void Stop() =>
        Each(p =>
        {
            p.isStopping = true;
            p.quietFrom = MathF.Min(p.quietFrom, p.time);
        });

    public void Clear() =>
        Each(p =>
        {
            p.IsPlaying = p.IsPaused = false;
            p.time = 0;
        });

    /// <summary>Moves the effect on by that time, or to that time if <paramref name="restart"/> is true, and pauses it.</summary>
    public void Simulate(float seconds, bool restart) =>
        Each(p =>
        {
            p.time = (restart ? 0 : p.time) + seconds;
            p.IsPlaying = false;
            p.IsPaused = true;
        });

    internal override void Advance()
    {
        if (!IsPlaying || IsHeld || Effect == null)
            return;
        time += Clock.Delta;
        // The time of a loop must stay small, because after days the length of a frame would be lost in rounding. It starts again after 360
        // loops, when everything that turns is back at its first angle.
        if (Effect.Loops && quietFrom == float.PositiveInfinity)
            time %= Effect.Life * Rounds;
        // a loop that was stopped fades out; other effects end when their time is over
        if (Effect.Loops ? isStopping && time - quietFrom > FadeTime : time > Effect.Life)
            IsPlaying = false;
    }

    private const float FadeTime = 0.5f;
    private const float LongestLoop = 600;
    private const float Rounds = 360;

    internal EffectPlay Now()
    {
        Vec3 at = Transform.Position;
        float size = MathF.Abs(Transform.WorldScale.X);
        float left = Effect!.Loops ? Math.Clamp(1 - (time - quietFrom) / FadeTime, 0, 1) : 1;
        Color tint = Used.Count > 0 ? StartColor * Used[0].Tint : StartColor;
        return new EffectPlay(
            Effect,
            time,
            Effect.Loops ? float.PositiveInfinity : quietFrom,
            at,
            Chest,
            target,
            size,
            Arc,
            seed,
            tint with
            {
                A = tint.A * left,
            },
            HasGround
        );
    }

    private protected override void Switched(bool on)
    {
        base.Switched(on);
        // panels clip and fade an effect through its material, so it needs one
        if (SharedMaterials.Count == 0)
            SharedMaterials.Add(new Material(Shader.Find("Effect")));
        if (on && PlaysByItself && !IsPaused)
            Play();
    }

    private void Each(Action<Particles> act)
    {
        act(this);
        Obj.All(below, inactiveToo: true);
        foreach (Particles particles in below)
            if (particles != this)
                act(particles);
    }
}
