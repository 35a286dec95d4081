namespace Gantry;

/// <summary>
/// An object in the tree that holds the whole game, both the battlefield and the interface. Its components give it its behaviour.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private ObjectHome home;
    private bool ownActive = true;

    internal SceneObject(string name, ObjectHome home)
    {
        Name = name;
        this.home = home;
        Transform = new Transform(this);
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>0 to 31; see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    /// <summary>The scene that this object is destroyed with; null for objects that outlive their scenes, and in templates.</summary>
    public Scene? Scene => Home.Scene;

    /// <summary>
    /// The object's own flag, see <see cref="SetActive"/>. Even if it is set, the object is inactive while one of its ancestors is.
    /// </summary>
    public bool OwnActive => ownActive;

    /// <summary>
    /// Whether the flags of this object and all its ancestors are set. Always false in templates, and as soon as the object is being
    /// destroyed.
    /// </summary>
    public bool Active { get; private set; }

    /// <summary>The components of this object alone, in their order.</summary>
    public IReadOnlyList<Component> Components => components;

    /// <summary>Names of all ancestors and this object, separated by "/".</summary>
    public string Path => Transform.Parent is { } parent ? parent.Obj.Path + "/" + Name : Name;

    internal ObjectHome Home
    {
        get
        {
            SceneObject top = this;
            while (top.Transform.Parent is { } parent)
                top = parent.Obj;
            return top.home;
        }
        set => home = value;
    }

    /// <summary>The object will be destroyed in this frame. The layout widgets `Grid` and `Table` already leave it out.</summary>
    public bool IsLeaving { get; internal set; }

    /// <summary>The object is being destroyed and counts as inactive.</summary>
    internal bool Doomed { get; set; }

    internal bool IsDoomed
    {
        get
        {
            for (Transform? at = Transform; at is not null; at = at.Parent)
                if (at.Obj.Doomed)
                    return true;
            return false;
        }
    }

    /// <exception cref="MissingObjectException">The object is destroyed.</exception>
    public void SetActive(bool on)
    {
        MustLive();
        if (ownActive == on)
            return;
        ownActive = on;
        Activation.Moved(this);
    }

    /// <summary>
    /// Deactivates the object until <see cref="SetActive"/> activates it again. Then the clips of this object and all below it continue,
    /// and so do the routines that were started by <see cref="Component.RunPatiently"/>.
    /// </summary>
    public void Rest()
    {
        Activation.IsResting = true;
        try
        {
            SetActive(false);
        }
        finally
        {
            Activation.IsResting = false;
        }
    }

    /// <summary>Ends the clips and routines that would continue after <see cref="Rest"/>.</summary>
    public void EndRest()
    {
        Routines.End(this);
        foreach (ClipPlayer player in All<ClipPlayer>(true))
            player.Stop();
    }

    /// <summary>Sets the layer of this object and all below it.</summary>
    public void SetLayerDeep(int layer)
    {
        Layer = layer;
        for (int i = 0; i < Transform.Count; i++)
            Transform[i].Obj.SetLayerDeep(layer);
    }

    /// <exception cref="MissingObjectException">The object is destroyed.</exception>
    public T Add<T>()
        where T : Component, new() => (T)Attach(new T());

    /// <inheritdoc cref="Add{T}"/>
    public Component Add(Type type) => Attach(ClassInfo.Make(type));

    /// <summary>The first component of that class or interface on this object.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (Component component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>
    /// The first component of that class or interface on this object and all below it, depth first. Inactive objects are skipped unless
    /// <paramref name="inactiveToo"/> is true.
    /// </summary>
    public T? Below<T>(bool inactiveToo = false)
        where T : class
    {
        if (!Active && !inactiveToo)
            return null;
        if (Get<T>() is { } here)
            return here;
        for (int i = 0; i < Transform.Count; i++)
            if (Transform[i].Obj.Below<T>(inactiveToo) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// All components of that class or interface on this object and all below it, depth first. Inactive objects are skipped unless
    /// <paramref name="inactiveToo"/> is true.
    /// </summary>
    public List<T> All<T>(bool inactiveToo = false)
        where T : class
    {
        List<T> found = [];
        Collect(found, inactiveToo);
        return found;
    }

    /// <summary>Like the other overload, but fills a list of the caller, which saves an allocation.</summary>
    public void All<T>(List<T> found, bool inactiveToo = false)
        where T : class
    {
        found.Clear();
        Collect(found, inactiveToo);
    }

    /// <summary>The nearest component of that class or interface on this object or an ancestor, including inactive ones.</summary>
    public T? Above<T>()
        where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
            if (at.Obj.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first object of that name among this one and all below it, including inactive ones.</summary>
    public SceneObject? Named(string name)
    {
        if (Name == name)
            return this;
        for (int i = 0; i < Transform.Count; i++)
            if (Transform[i].Obj.Named(name) is { } found)
                return found;
        return null;
    }

    internal void Collect<T>(List<T> found, bool inactiveToo)
        where T : class
    {
        if (!Active && !inactiveToo)
            return;
        foreach (Component component in components)
            if (component is T match)
                found.Add(match);
        for (int i = 0; i < Transform.Count; i++)
            Transform[i].Obj.Collect(found, inactiveToo);
    }

    internal void MustLive()
    {
        if (Dead)
            throw new MissingObjectException($"The object \"{Name}\" is destroyed: ask IsAlive() before using it.");
    }

    /// <summary>Adds a component without running any hook.</summary>
    internal void Hold(Component component)
    {
        component.Obj = this;
        components.Add(component);
    }

    internal void Drop(Component component) => components.Remove(component);

    /// <summary>Sets the object's own flag while the object is still being built.</summary>
    internal void PresetActive(bool on) => ownActive = on;

    /// <summary>
    /// Updates <see cref="Active"/> of this object and all below it, and lists the components of those that have changed.
    /// </summary>
    internal void RefreshActive(List<Component> touched)
    {
        bool now = ownActive && !Doomed && (Transform.Parent is { } parent ? parent.Obj.Active : !home.Asleep);
        if (now == Active)
            return;
        Active = now;
        touched.AddRange(components);
        for (int i = 0; i < Transform.Count; i++)
            Transform[i].Obj.RefreshActive(touched);
    }

    internal void ListComponents(List<Component> list)
    {
        list.AddRange(components);
        for (int i = 0; i < Transform.Count; i++)
            Transform[i].Obj.ListComponents(list);
    }

    /// <summary>Marks this object, all below it and their components as destroyed.</summary>
    internal void Bury()
    {
        Dead = true;
        Transform.Dead = true;
        Active = false;
        foreach (Component component in components)
            component.Dead = true;
        components.Clear();
        for (int i = 0; i < Transform.Count; i++)
            Transform[i].Obj.Bury();
    }

    private Component Attach(Component component)
    {
        MustLive();
        Hold(component);
        Activation.Version++;
        if (Active)
            Activation.Added(component);
        return component;
    }
}
