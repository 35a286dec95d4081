namespace RuneClash.Battle;

/// <summary>Under it hang the bars and bubbles of units. Several screens have one; the latest one set wins.</summary>
[Order(late: 6)]
public sealed class HUDRoot : Component
{
    /// <summary>Height of a bar with the space above it, and how many may stand over each other.</summary>
    private const float Step = 18;
    private const float MostSteps = 4;

    /// <summary>Share of the way that a bar rises or sinks in a second.</summary>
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

    /// <summary>In a crowd the bars of those behind rise above the ones in front, so that each can be read.</summary>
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
