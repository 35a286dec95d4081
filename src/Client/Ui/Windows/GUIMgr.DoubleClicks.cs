namespace RuneClash.Ui;

// Many players click twice. Once the first click has opened or closed something, or another button has come there, the second one is not meant for what lies there now.
public partial class GUIMgr
{
    /// <summary>Seconds from the change on.</summary>
    private const float DoubleClickTime = 0.3f;

    /// <summary>The most that a frame counts: the second click may wait behind a slow one.</summary>
    private const float LongestFrame = 0.05f;

    /// <summary>Pixels by which the pointer may slip in between.</summary>
    private const float Slip = 8;

    private float doubleClickLeft, sameClickLeft;
    private Vec2 lastClick;
    private SceneObject? lastClicked;
    private bool isInTurn;

    /// <summary>For those who hear clicks anywhere: no lock keeps this one from them.</summary>
    internal bool IsDoubleClick => doubleClickLeft > 0 && Vec2.Distance(lastClick, UICamera.lastEventPosition) < Slip;

    /// <summary>For buttons that take back with the next click what they have just done.</summary>
    public static void TakeDoubleClick() => (UICamera.Gate as GUIMgr)?.ExpectDoubleClick();

    /// <summary>For buttons that take turns in one place: whoever clicks on through them means each click.</summary>
    public static void TakeEachClick() => (UICamera.Gate as GUIMgr)?.isInTurn = true;

    /// <summary>Also for a window that puts something else where the player has just clicked.</summary>
    public void ExpectDoubleClick() => doubleClickLeft = DoubleClickTime;

    private void AwaitDoubleClick()
    {
        float passed = MathF.Min(Clock.UnscaledDelta, LongestFrame);
        doubleClickLeft -= passed;
        sameClickLeft -= passed;
        isInTurn = false;
    }

    private void NoteClick(SceneObject clicked)
    {
        (lastClick, lastClicked) = (UICamera.lastEventPosition, clicked);
        sameClickLeft = isInTurn ? 0 : DoubleClickTime;
    }

    /// <summary>The keyboard leads from button to button while the pointer rests.</summary>
    private bool IsMeantForLast(SceneObject? clicked) => IsDoubleClick
        || (sameClickLeft > 0 && clicked != lastClicked && UICamera.activeTouch != null && Vec2.Distance(lastClick, UICamera.lastEventPosition) < Slip);
}
