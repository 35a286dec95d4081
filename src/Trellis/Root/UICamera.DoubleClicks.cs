using Gantry;

namespace Trellis;

// Many players click twice. Once the first click has opened or closed something, or something else lies there, the second one is not meant for it, and touches nothing.
public partial class UICamera
{
    /// <summary>Seconds from the first click on, or from what has changed since.</summary>
    private const float DoubleClickTime = 0.3f;

    /// <summary>The most that a frame counts: the second click may wait behind a slow one. Less would take meant clicks on a slow machine.</summary>
    private const float LongestFrame = 0.1f;

    private static readonly Vec2 Nowhere = new(float.NegativeInfinity);

    private static float sinceClick = DoubleClickTime;
    private static bool hasChanged;
    private static Vec2 clickedAt = Nowhere;
    private static SceneObject? clicked;

    private static bool IsSoon => sinceClick < DoubleClickTime;

    /// <summary>For whoever opens, closes or exchanges something, and for buttons that would take it back with the next click.</summary>
    public static void ExpectDoubleClick() => (sinceClick, hasChanged) = (0, true);

    /// <summary>For buttons that take turns in one place: whoever clicks on through them means each click.</summary>
    public static void TakeEachClick() => sinceClick = DoubleClickTime;

    private static void AwaitDoubleClick() => sinceClick += MathF.Min(Clock.UnscaledDelta, LongestFrame);

    private static void NoteClick(SceneObject? target, Vec2 place) =>
        (sinceClick, hasChanged, clickedAt, clicked) = (0, false, place, target);

    private static bool IsMeantForLast(SceneObject? target) => IsSoon && (hasChanged || target != clicked.OrNone());

    private bool IsSecondClick(UiTouch touch) => IsMeantForLast(touch.current) && ToUnits(touch.position - clickedAt) <= dragThreshold;

    private float ToUnits(Vec2 pixels) => pixels.Length() * 2 * cachedCamera.Size / Display.Height;
}
