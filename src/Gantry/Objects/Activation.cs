namespace Gantry;

/// <summary>
/// Updates components after their objects were added, switched, moved in the tree or destroyed. First all components that may be concerned
/// are listed. Then each gets the state that it should have at that moment. Hooks that change the tree start an update of their own. The
/// outer update then finds those components already up to date.
/// </summary>
internal static class Activation
{
    private static readonly Stack<List<Component>> Spare = new();

    /// <summary>Set while objects are deactivated by <see cref="SceneObject.Rest"/>. Their clips are not stopped.</summary>
    public static bool IsResting { get; set; }

    /// <summary>
    /// Grows whenever an object is added to the tree or moved in it, and whenever a component is added or its
    /// <see cref="Component.IsLive"/> changes.
    /// </summary>
    public static int Version { get; set; }

    /// <summary>
    /// Updates an object and all below it. Call it after the object was switched on or off, or moved to another parent or
    /// <see cref="ObjectHome"/>.
    /// </summary>
    public static void Moved(SceneObject obj)
    {
        List<Component> touched = Take();
        obj.RefreshActive(touched);
        Settle(touched);
        Return(touched);
    }

    /// <summary>Updates all objects of a scene together. All components get their created hook before any is enabled.</summary>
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

        // Objects that the hooks have moved elsewhere in the tree survive.
        List<Component> below = Take();
        obj.ListComponents(below);
        // An outer update may not have reached these components yet. They have to be disabled before they get their destroyed hook.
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
