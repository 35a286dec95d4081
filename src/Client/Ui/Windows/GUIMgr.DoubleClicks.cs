namespace RuneClash.Ui;

// Many players click twice. Once the first click has opened or closed a window, something else lies there, and the second one is not meant for it.
public partial class GUIMgr
{
    /// <summary>Seconds from the change on.</summary>
    private const float DoubleClickTime = 0.3f;

    /// <summary>The most that a frame counts: the second click may wait behind a slow one.</summary>
    private const float LongestFrame = 0.05f;

    /// <summary>Pixels by which the pointer may slip in between.</summary>
    private const float Slip = 8;

    private float doubleClickLeft;
    private Vec2 lastClick;

    /// <summary>For those who hear clicks anywhere: no lock keeps this one from them.</summary>
    internal bool IsDoubleClick => doubleClickLeft > 0 && Vec2.Distance(lastClick, UICamera.lastEventPosition) < Slip;

    private void ExpectDoubleClick() => doubleClickLeft = DoubleClickTime;

    private void AwaitDoubleClick() => doubleClickLeft -= MathF.Min(Clock.UnscaledDelta, LongestFrame);
}
