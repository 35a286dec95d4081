using Gantry;

namespace Trellis;

// Many players double-click. If the first click has opened or closed something, or if something else is in that place now, the second click
// is ignored, because the player didn't mean it.
public partial class UICamera
{
    /// <summary>Seconds after a click, or after a change on the screen, in which another click may belong to a double-click.</summary>
    private const float DoubleClickTime = 0.3f;

    /// <summary>
    /// Maximum number of seconds that one frame adds to <see cref="sinceClick"/>. So a slow frame between the two clicks of a double-click
    /// doesn't separate them. A lower limit would stretch <see cref="DoubleClickTime"/> too much on slow computers.
    /// </summary>
    private const float LongestFrame = 0.1f;

    /// <summary>Position of clicks by keyboard. No other click is near it.</summary>
    private static readonly Vec2 Nowhere = new(float.NegativeInfinity);

    private static float sinceClick = DoubleClickTime;

    /// <summary>Whether <see cref="ExpectDoubleClick"/> was called since the last click.</summary>
    private static bool hasChanged;
    private static Vec2 clickedAt = Nowhere;
    private static SceneObject? clicked;

    private static bool IsSoon => sinceClick < DoubleClickTime;

    /// <summary>
    /// Ignores clicks for a moment: those near the last click, and all by keyboard. Call it when something was opened, closed or replaced,
    /// and in buttons whose second click would undo the first one.
    /// </summary>
    public static void ExpectDoubleClick() => (sinceClick, hasChanged) = (0, true);

    /// <summary>
    /// Accepts the next click, however soon it comes. Call it when this click is certainly meant, for example in buttons that replace each
    /// other in the same place, because players click through them quickly.
    /// </summary>
    public static void TakeEachClick() => sinceClick = DoubleClickTime;

    private static void AwaitDoubleClick() => sinceClick += MathF.Min(Clock.UnscaledDelta, LongestFrame);

    private static void NoteClick(SceneObject? target, Vec2 place)
    {
        sinceClick = 0;
        hasChanged = false;
        clickedAt = place;
        clicked = target;
    }

    /// <summary>
    /// Whether a click on <paramref name="target"/> comes so soon that it is probably the second one of a double-click, which was not meant
    /// for what is there now.
    /// </summary>
    private static bool IsMeantForLast(SceneObject? target) => IsSoon && (hasChanged || target != clicked.OrNone());

    private bool IsSecondClick(UiTouch touch) => IsMeantForLast(touch.current) && ToUnits(touch.position - clickedAt) <= dragThreshold;

    private float ToUnits(Vec2 pixels) => pixels.Length() * 2 * cachedCamera.Size / Display.Height;
}
