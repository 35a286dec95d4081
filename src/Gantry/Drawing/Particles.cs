using Gantry.Drawing;

namespace Gantry;

/// <summary>An effect of many small bits. All calls reach the particle systems below it too.</summary>
public sealed class Particles : Drawable
{
    private static int lastSeed;

    private readonly List<Particles> below = [];
    private readonly int seed = ++lastSeed;
    private float time;

    /// <summary>No bit begins from this moment on.</summary>
    private float quietFrom = float.PositiveInfinity;
    private bool emits = true;
    private bool isStopping;
    private Vec3? target;

    [Authored]
    public Effect? Effect { get; set; }

    /// <summary>Off: no new bits come, while it goes on playing.</summary>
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

    /// <summary>How high above its foot a unit is hit.</summary>
    [Authored]
    public float Chest { get; set; } = 0.9f;

    /// <summary>Height that a shot gains on its way.</summary>
    [Authored]
    public float Arc { get; set; } = 1.2f;

    /// <summary>Starts as soon as it is shown.</summary>
    [Authored]
    public bool PlaysByItself { get; set; } = true;

    /// <summary>Off in the interface, whose middle has the height of the ground.</summary>
    public bool HasGround { get; set; } = true;

    /// <summary>The other end of shots and beams, in the world.</summary>
    public Vec3? Target
    {
        get => target;
        set => target = value;
    }

    public bool IsPlaying { get; private set; }
    public bool IsPaused { get; private set; }

    /// <summary>Its time stands still; whatever it does goes on afterwards.</summary>
    public bool IsHeld { get; set; }

    /// <summary>It or one of the effects below it plays or still has bits in the air.</summary>
    public bool IsShowing => IsDrawn || Obj.All<Particles>().Exists(static part => part.IsDrawn);

    /// <summary>The same for itself alone.</summary>
    internal bool IsDrawn => (IsPlaying || IsPaused) && Effect != null;

    public void Play() =>
        Each(p =>
        {
            // loops have no beginning: one that is played anew goes on where it was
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

    /// <summary>No new bits; those in the air end their way.</summary>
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

    /// <summary>As it looks so many seconds later, then paused.</summary>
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
        // after days a frame would be too short to count; after so many rounds whatever turns stands as at the beginning, too
        if (Effect.Loops && quietFrom == float.PositiveInfinity)
            time %= Effect.Life * Rounds;
        // a loop that was stopped fades within half a second; all else ends by itself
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
        // panels and fades reach effects through their material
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
