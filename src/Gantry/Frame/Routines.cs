/*
 * Keeps routines and delayed calls in two static lists, walked by index because the code they run
 * may add entries meanwhile. Step makes due calls first, except at the frame end, then advances
 * due routines. Finished or cancelled entries are only marked during a walk and removed after it.
 */
namespace Gantry;

/// <summary>All running routines and all delayed calls.</summary>
internal static class Routines
{
    private static readonly List<Routine> Running = [];
    private static readonly List<(Component Host, Action Method, double Due)> Calls = [];

    public static void Start(Routine routine)
    {
        if (routine.IsAwake)
            routine.Advance();
        if (!routine.Done)
            Running.Add(routine);
    }

    public static void End(SceneObject top)
    {
        for (int i = Running.Count - 1; i >= 0; i--)
            if (i < Running.Count && Running[i].IsOf(top))
                Running[i].Stop();
    }

    public static void Step(bool frameEnd)
    {
        if (!frameEnd)
            MakeCalls();
        // Routines added during this pass wait for the next one; Start has already advanced those
        // that were awake.
        int count = Running.Count;
        for (int i = 0; i < count; i++)
            if (!Running[i].Done && Running[i].IsDue(frameEnd))
                Running[i].Advance();

        // Compacts in order: from A, finished B, C, C moves to index 1 and one entry is cut.
        int kept = 0;
        for (int i = 0; i < Running.Count; i++)
            if (!Running[i].Done)
                Running[kept++] = Running[i];
        Running.RemoveRange(kept, Running.Count - kept);
    }

    public static void Later(Component host, Action method, float seconds) => Calls.Add((host, method, Clock.Now + seconds));

    public static void CancelLater(Component host, Action method)
    {
        // Marks instead of removing, since a method called by MakeCalls may cancel while indexes
        // are in use.
        for (int i = 0; i < Calls.Count; i++)
            if (Calls[i].Host == host && Calls[i].Method == method)
                Calls[i] = Calls[i] with { Due = double.NaN };
    }

    public static void Clear()
    {
        Running.Clear();
        Calls.Clear();
    }

    private static void MakeCalls()
    {
        int count = Calls.Count;
        for (int i = 0; i < count; i++)
        {
            (Component host, Action method, double due) = Calls[i];
            // NaN fails every comparison, so the negated test also skips cancelled calls.
            if (!(due <= Clock.Now + 1e-6))
                continue;
            // Marked before the call, so a method that throws isn't repeated.
            Calls[i] = Calls[i] with { Due = double.NaN };
            if (host.Dead)
                continue;
            try
            {
                method();
            }
            catch (Exception error)
            {
                host.Fail(error, method.Method.Name);
            }
        }
        if (Calls.Count > 0)
            Calls.RemoveAll(static call => double.IsNaN(call.Due) || call.Host.Dead);
    }
}
