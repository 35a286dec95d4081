namespace RuneClash.App;

/// <summary>Shows developers the frames per second and the duration of the slowest frame.</summary>
public sealed class FpsCounter : Component
{
    /// <summary>Seconds between two updates.</summary>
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
        frames = 0;
        passed = 0;
        slowest = 0;
    }
}
