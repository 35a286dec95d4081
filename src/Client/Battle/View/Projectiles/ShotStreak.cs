namespace RuneClash.Battle;

/// <summary>A trail through the latest positions of a projectile.</summary>
public sealed class ShotStreak : Component
{
    private const int Length = 7;

    /// <summary>
    /// Greatest age of a position in seconds, rounded to frames. At a low frame rate, seven positions would make the trail too long.
    /// </summary>
    private const float Kept = 0.1f;

    private LineStrip? line;

    protected override void HookEnabled()
    {
        line ??= Obj.Get<LineStrip>();
        if (line != null)
            line.Count = 0;
    }

    protected override void HookLate()
    {
        if (line == null || Clock.Delta <= 0)
            return;
        int framesKept = (int)MathF.Round(Kept / Clock.UnscaledDelta);
        line.Count = Math.Min(line.Count + 1, Math.Clamp(framesKept + 1, 2, Length));
        for (int i = line.Count - 1; i > 0; i--)
            line[i] = line[i - 1];
        line[0] = Transform.Position;
    }
}
