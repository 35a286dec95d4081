namespace RuneClash.Battle;

/// <summary>
/// Parent of the widgets that follow units, such as their bars. Several screens have one. New widgets are added to <see cref="go"/>, the
/// one that was created or reset last. After one was destroyed, <see cref="go"/> is null until the next <see cref="Reset"/>.
/// </summary>
[Order(late: 6)]
public sealed class HUDRoot : Component
{
    /// <summary>Height of a bar including the space above it.</summary>
    private const float Step = 18;

    /// <summary>Greatest number of steps by which a bar can be moved up.</summary>
    private const float MostSteps = 4;

    /// <summary>
    /// How fast bars move up and down. Multiplied by the seconds of a frame, this is the share of the remaining way that they move in this
    /// frame.
    /// </summary>
    private const float Speed = 10;

    private static SceneObject? current;

    private readonly List<UnitHud> bars = [];
    private readonly List<(Vec2 Place, float Width)> taken = [];

    public static SceneObject? go
    {
        get => current.OrNone();
        set => current = value;
    }

    public void Reset() => go = Obj;

    protected override void HookCreated() => Reset();

    protected override void HookDestroyed() => go = null;

    /// <summary>
    /// Moves up bars that would overlap a lower one, so that bars can be read in a crowd. The bars of structures stay in place.
    /// </summary>
    protected override void HookLate()
    {
        bars.Clear();
        taken.Clear();
        for (int i = 0; i < Transform.Count; i++)
            if (Transform[i].Obj is { Active: true } own && own.Get<UnitHud>() is { BarWidth: > 0 } bar)
                bars.Add(bar);
        bars.Sort(static (one, other) => Height(one).CompareTo(Height(other)));
        float share = MathF.Min(Clock.Delta * Speed, 1);
        foreach (UnitHud bar in bars)
        {
            Vec2 place = new(bar.Transform.LocalPosition.X, Height(bar));
            float rise = 0;
            while (!bar.UseHpText && rise < Step * MostSteps && IsTaken(place + new Vec2(0, rise), bar.BarWidth))
                rise += Step;
            taken.Add((place + new Vec2(0, rise), bar.BarWidth));
            bar.Rise += (rise - bar.Rise) * share;
        }
    }

    private static float Height(UnitHud bar) => bar.Transform.LocalPosition.Y;

    private bool IsTaken(Vec2 place, float width)
    {
        foreach ((Vec2 other, float otherWidth) in taken)
            if (MathF.Abs(other.X - place.X) < (width + otherWidth) / 2 && MathF.Abs(other.Y - place.Y) < Step - 1)
                return true;
        return false;
    }
}
