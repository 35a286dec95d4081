namespace Gantry;

/// <summary>Runs the phases of a frame. Much code relies on their order.</summary>
internal static class FrameLoop
{
    /// <summary>If there was no frame for this many seconds, the program stood still. See <see cref="Clock.Awake"/>.</summary>
    private const double Standstill = 5;

    /// <summary>If there was no frame for this many seconds, the computer slept and the player was away.</summary>
    private const double Sleep = 20;

    private static readonly HookList Frames = new();
    private static readonly HookList Lates = new();
    private static readonly HookList Advancing = new();
    private static readonly HookList Outside = new();
    private static readonly List<EngineObject> Doomed = [];

    /// <summary>
    /// Clip players that were switched on, or started a clip, after the phase <see cref="Hook.Advance"/> of this frame had begun.
    /// </summary>
    private static readonly List<ClipPlayer> latecomers = [];
    private static List<Component> waiting = [];
    private static List<Component> starting = [];
    private static bool isStepping;

    public static event Action? Rebuild;

    public static event Action<bool>? Paused;

    public static bool IsPaused { get; private set; }

    public static bool AtFrameEnd { get; private set; }

    public static bool HasQuit { get; private set; }

    /// <summary>
    /// Runs the next frame of a window. After the computer has slept, the game is told that it was paused and restored, as if the window
    /// had been minimised.
    /// </summary>
    public static void GoOn(double passed)
    {
        if (passed > Standstill)
            Clock.Miss(passed);
        if (passed > Sleep)
        {
            Clock.Skip(passed);
            if (!IsPaused)
            {
                TellPaused(true);
                TellPaused(false);
            }
            passed = 0;
        }
        Step(passed);
    }

    public static void Step(double seconds)
    {
        if (isStepping)
            throw new InvalidOperationException("A frame can't be stepped from within a frame: start a routine instead.");
        isStepping = true;
        try
        {
            MainThread.Enter();
            Clock.Advance(seconds);
            Feed.TakeOver();
            MainThread.RunPosted();
            Engine.Scenes.TakeEffect();
            Assets.TakeEffect();
            RunFirst();
            foreach ((_, Component component) in Frames.Walk())
                if (component.IsLive && component.Ran)
                    component.Run(Hook.Frame);
            Routines.Step(frameEnd: false);
            latecomers.Clear();
            foreach ((_, Component component) in Advancing.Walk())
                if (component.IsLive)
                    component.Run(Hook.Advance);
            RunFirst();
            foreach ((_, Component component) in Lates.Walk())
                if (component.IsLive && component.Ran)
                    component.Run(Hook.Late);
            Bury();
            RunFirst();
            PoseLatecomers();
            foreach (Action rebuild in Delegate.EnumerateInvocationList(Rebuild))
                Guard.Run(rebuild, "rebuilding panels");
            if (Engine.Renderer is { } renderer && !IsPaused)
                Draw(renderer);
            AtFrameEnd = true;
            Routines.Step(frameEnd: true);
            Bury();
        }
        finally
        {
            AtFrameEnd = false;
            isStepping = false;
        }
    }

    public static void Enlist(Component component, ClassInfo info, bool on)
    {
        if (info.Frame)
            Enlist(Frames, component, info.FrameOrder, on);
        if (info.Late)
            Enlist(Lates, component, info.LateOrder, on);
        if (info.Advances)
        {
            Enlist(Advancing, component, info.FrameOrder, on);
            if (on && component is ClipPlayer player)
                Expect(player);
        }
        if (info.Outside)
            Enlist(Outside, component, 0, on);
        if (on && info.Waits && !component.Ran)
            waiting.Add(component);
    }

    /// <summary>Call it when a clip player starts a clip, so that the clip is already visible in the current frame.</summary>
    public static void Expect(ClipPlayer player) => latecomers.Add(player);

    public static void Doom(EngineObject thing) => Doomed.Add(thing);

    public static void TellPaused(bool paused)
    {
        if (paused == IsPaused)
            return;
        IsPaused = paused;
        foreach (Action<bool> listener in Delegate.EnumerateInvocationList(Paused))
            Guard.Run(() => listener(paused), "a minimised or restored window");
        foreach ((_, Component component) in Outside.Walk())
            if (component.IsLive)
                component.Run(paused ? Hook.Paused : Hook.Restored);
    }

    public static void TellQuit()
    {
        if (HasQuit)
            return;
        HasQuit = true;
        foreach ((_, Component component) in Outside.Walk())
            if (component.IsLive)
                component.Run(Hook.Quit);
        Store.Save();
        Store.Finish();
    }

    public static void Reset()
    {
        foreach (HookList list in (ReadOnlySpan<HookList>)[Frames, Lates, Advancing, Outside])
            list.Clear();
        Doomed.Clear();
        waiting.Clear();
        latecomers.Clear();
        Rebuild = null;
        Paused = null;
        IsPaused = HasQuit = false;
    }

    private static void Enlist(HookList list, Component component, int order, bool on)
    {
        if (on)
            list.Add(component, order);
        else
            list.Remove(component, order);
    }

    private static void RunFirst()
    {
        if (waiting.Count == 0)
            return;
        (waiting, starting) = (starting, waiting);
        foreach (Component component in starting)
            component.FirstRun();
        starting.Clear();
    }

    /// <summary>
    /// Applies the clips of clip players that came too late for the normal phase. Otherwise their objects would be drawn in their old pose,
    /// and not as the clip begins.
    /// </summary>
    private static void PoseLatecomers()
    {
        // The list can grow in this loop, because a clip may activate further objects.
        for (int i = 0; i < latecomers.Count; i++)
            if (latecomers[i].IsLive)
                latecomers[i].Run(Hook.Advance);
        latecomers.Clear();
    }

    private static void Bury()
    {
        // Hooks may destroy further objects. This loop includes them.
        for (int i = 0; i < Doomed.Count; i++)
            Engine.DestroyNow(Doomed[i]);
        Doomed.Clear();
    }

    private static void Draw(IRenderer renderer)
    {
        try
        {
            renderer.Draw();
        }
        catch (Exception error)
        {
            Log.Exception(error, "drawing");
        }
    }
}
