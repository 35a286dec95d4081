namespace RuneClash.App;

/// <summary>Tells those who work on the game how many pictures a second there are, and how long the slowest of them took.</summary>
public sealed class FpsCounter : Component
{
    private const float Span = 0.5f;

    public UILabel? label;

    private int frames;
    private float passed;
    private float slowest;

    protected override void HookFrame()
    {
        frames++;
        passed += Clock.UnscaledDelta;
        slowest = float.Max(slowest, Clock.UnscaledDelta);
        if (passed < Span)
            return;
        label.Write($"{frames / passed:0} / s, {slowest * 1000:0} ms");
        (frames, passed, slowest) = (0, 0, 0);
    }
}
