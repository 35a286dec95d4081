using Gantry;

namespace RuneClash.Tests.Live;

/// <summary>Windows and scenes that are gone for the player, while somebody still holds them.</summary>
internal static class Remains
{
    /// <summary>The last one may be known until there is another.</summary>
    private const int Usual = 2;

    private static readonly Dictionary<int, WeakReference<Component>> seen = [];

    public static void Look()
    {
        foreach (
            Component one in Engine.FindAll<GUIWindow>(inactiveToo: true).Concat<Component>(Engine.FindAll<SceneBase>(inactiveToo: true))
        )
            seen.TryAdd(one.ObjectId, new(one));
    }

    /// <returns>What memory fills up with.</returns>
    public static string[] Find()
    {
        // afterwards the process holds only what it needs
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
