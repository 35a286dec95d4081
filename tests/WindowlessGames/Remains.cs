using Gantry;

namespace RuneClash.Tests.Live;

/// <summary>Finds memory leaks: windows and scenes that were destroyed but are still referenced.</summary>
internal static class Remains
{
    /// <summary>Up to this many destroyed objects of a type may still be referenced. A leak grows beyond that.</summary>
    private const int Usual = 2;

    private static readonly Dictionary<int, WeakReference<Component>> seen = [];

    /// <summary>Remembers all windows and scenes that exist now.</summary>
    public static void Look()
    {
        foreach (
            Component one in Engine.FindAll<GUIWindow>(inactiveToo: true).Concat<Component>(Engine.FindAll<SceneBase>(inactiveToo: true))
        )
            seen.TryAdd(one.ObjectId, new(one));
    }

    /// <returns>A line for each type with a leak.</returns>
    public static string[] Find()
    {
        // Free everything that is unused, so that only leaks are left. The caller then also reports the memory that is really in use.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        List<string> held = [];
        foreach ((int id, WeakReference<Component> known) in seen.ToArray())
        {
            if (!known.TryGetTarget(out Component? one))
                seen.Remove(id);
            else if (!one.IsAlive())
                held.Add(one.GetType().Name);
        }
        return
        [
            .. held.CountBy(static name => name)
                .Where(static kind => kind.Value > Usual)
                .Select(static kind => $"{kind.Value} times {kind.Key} is gone and still held"),
        ];
    }
}
