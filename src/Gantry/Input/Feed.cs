namespace Gantry;

/// <summary>
/// Receives all input in the order in which it happens, from the window, a test or a demo. Each frame takes over what has arrived. But
/// after a press or release of the mouse button, the next press, release or movement waits for the next frame, with all input after it. So
/// quick clicks are noticed, and at the place where they were made. Typed text and keys that act on it, such as Enter, are kept apart in
/// the same way.
/// </summary>
public static class Feed
{
    private enum Kind
    {
        Move,
        Press,
        Release,
        GiveUp,
        Wheel,
        KeyDown,
        KeyUp,
        Type,
        Resize,
        Pause,
        Focus,
        Drop,
        Close,
    }

    private readonly record struct Change(Kind Kind, Vec2 Place = default, int Code = 0, string Text = "");

    private static readonly List<Change> Waiting = [];

    public static void Move(Vec2 position) => Waiting.Add(new(Kind.Move, position));

    public static void Press() => Waiting.Add(new(Kind.Press));

    public static void Release() => Waiting.Add(new(Kind.Release));

    /// <summary>The right mouse button was pressed. That ends a press of the left one, but not as a click.</summary>
    public static void GiveUp() => Waiting.Add(new(Kind.GiveUp));

    public static void Wheel(float steps) => Waiting.Add(new(Kind.Wheel, new(0, steps)));

    public static void KeyDown(Key key) => Waiting.Add(new(Kind.KeyDown, Code: (int)key));

    public static void KeyUp(Key key) => Waiting.Add(new(Kind.KeyUp, Code: (int)key));

    /// <summary>Characters that were typed. Backspace and its repetitions are reported as '\b'.</summary>
    public static void Type(string text) => Waiting.Add(new(Kind.Type, Text: text));

    public static void Resize(int width, int height) => Waiting.Add(new(Kind.Resize, new(width, height)));

    /// <summary>The window was minimised (true) or restored (false). Losing the focus is no pause.</summary>
    public static void Pause(bool paused) => Waiting.Add(new(Kind.Pause, Code: paused ? 1 : 0));

    /// <summary>
    /// The window has lost (false) or regained (true) the focus. When it is lost, all pressed keys and buttons count as released.
    /// </summary>
    public static void Focus(bool focused) => Waiting.Add(new(Kind.Focus, Code: focused ? 1 : 0));

    public static void Drop(string path) => Waiting.Add(new(Kind.Drop, Text: path));

    public static void Close() => Waiting.Add(new(Kind.Close));

    internal static void TakeOver()
    {
        Pointer.Begin();
        Keys.Begin();
        Dropped.Begin();
        int taken = 0;
        while (taken < Waiting.Count && Fits(Waiting[taken]))
            Take(Waiting[taken++]);
        Waiting.RemoveRange(0, taken);
    }

    internal static void Reset()
    {
        Waiting.Clear();
        Pointer.Reset();
        Keys.Reset();
        Dropped.Begin();
        Clipboard.Reset();
        Display.Reset();
    }

    private static bool Fits(Change change) =>
        change.Kind switch
        {
            Kind.Move or Kind.Press or Kind.Release or Kind.GiveUp => !Pointer.Changed,
            // Ctrl+A: the release of Ctrl waits for the next frame, so that Ctrl still counts as held in the frame of the A
            Kind.KeyDown or Kind.KeyUp when (Key)change.Code is >= Key.LeftShift and <= Key.RightSuper => !Keys.HasActed,
            // Keys that only write may go down and up in one frame. Keys that act on text can't share a frame with typed text, because
            // nobody could tell which came first.
            Kind.KeyDown or Kind.KeyUp when !Keys.Acts(change.Code) => true,
            Kind.KeyDown => !Keys.Changed(change.Code) && Keys.Typed.IsEmpty,
            Kind.KeyUp => !Keys.Changed(change.Code),
            Kind.Type => !Keys.HasActed,
            _ => true,
        };

    private static void Take(Change change)
    {
        switch (change.Kind)
        {
            case Kind.Move:
                Pointer.Go(change.Place);
                break;
            case Kind.Press:
                Pointer.Press(true);
                break;
            case Kind.Release:
                Pointer.Press(false);
                break;
            case Kind.GiveUp:
                Pointer.Cancel();
                break;
            case Kind.Wheel:
                Pointer.Turn(change.Place.Y);
                break;
            case Kind.KeyDown:
                Keys.Press(change.Code, true);
                break;
            case Kind.KeyUp:
                Keys.Press(change.Code, false);
                break;
            case Kind.Type:
                Keys.Type(change.Text);
                break;
            case Kind.Resize:
                Display.Resize((int)change.Place.X, (int)change.Place.Y);
                break;
            case Kind.Pause:
                FrameLoop.TellPaused(change.Code == 1);
                break;
            case Kind.Focus:
                Display.Focus(change.Code == 1);
                if (!Display.Focused)
                {
                    Pointer.Cancel();
                    Keys.ReleaseAll();
                }
                break;
            case Kind.Drop:
                Dropped.Take(change.Text);
                break;
            case Kind.Close:
                FrameLoop.TellQuit();
                break;
        }
    }
}
