namespace Gantry;

/// <summary>
/// The one pass behind adding, switching, activating, re-parenting and destroying: whose state changed is listed, and at its
/// turn each component is brought to the state it should have by then. Hooks that change the tree start passes of their own;
/// the outer one finds those components settled.
/// </summary>
internal static class Activation
{
    private static readonly Stack<List<Component>> Spare = new();

    /// <summary>Who goes now comes back.</summary>
    public static bool IsResting { get; set; }

    /// <summary>Rises whenever somebody comes, goes, moves in the tree or is switched.</summary>
    public static int Version { get; set; }

    /// <summary>After an object's own flag, parent or home changed.</summary>
    public static void Moved(SceneObject obj)
    {
        List<Component> touched = Take();
        obj.RefreshActive(touched);
        Settle(touched);
        Return(touched);
    }

    /// <summary>The same for all objects of a scene together: all are created before any is enabled.</summary>
    public static void Moved(List<Transform> roots)
    {
        List<Component> touched = Take();
        foreach (Transform root in roots)
            root.Obj.RefreshActive(touched);
        Settle(touched);
        Return(touched);
    }

    public static void Added(Component component)
    {
        component.Create();
        component.Settle();
    }

    public static void Destroy(SceneObject obj)
    {
        if (obj.Dead || obj.Doomed)
            return;
        obj.Doomed = true;
        Moved(obj);

        // What the hooks took out of the tree in the meantime lives on.
        List<Component> below = Take();
        obj.ListComponents(below);
        // An outer pass may not have come to these yet, and no disabled hook may follow the destroyed one.
        foreach (Component component in below)
            component.Settle();
        foreach (Component component in below)
            if (!component.Dead && component.Obj.IsDoomed)
                component.Die();
        obj.Transform.Unhang();
        obj.Bury();
        foreach (Component component in below)
            if (component.Dead && !component.Obj.Dead)
                component.Obj.Drop(component);
        Return(below);
    }

    public static List<Component> Take() => Spare.TryPop(out List<Component>? list) ? list : [];

    public static void Return(List<Component> list)
    {
        list.Clear();
        Spare.Push(list);
    }

    private static void Settle(List<Component> touched)
    {
        foreach (Component component in touched)
            component.Create();
        foreach (Component component in touched)
            component.Settle();
        foreach (Component component in touched)
            if (!component.Obj.Active)
                component.EndImpatient();
    }
}
