namespace Gantry;

/// <summary>
/// The world of the game. Creates, copies, finds and destroys objects, and runs the frames. To be used on the main thread only, except for
/// <see cref="Post"/>.
/// </summary>
public static class Engine
{
    private static ObjectHome kept = new(null, asleep: false);

    public static SceneList Scenes { get; private set; } = new();

    /// <summary>Draws each frame. null = nothing is drawn.</summary>
    public static IRenderer? Renderer { get; set; }

    /// <summary>
    /// Set it before the window is opened, so that pictures that are loaded meanwhile are also decoded, although there is no renderer yet.
    /// </summary>
    public static bool AwaitsRenderer { get; set; }

    /// <summary>Raised in each frame before it is drawn, even without a window. The panels of the interface are rebuilt here.</summary>
    public static event Action? Rebuild
    {
        add => FrameLoop.Rebuild += value;
        remove => FrameLoop.Rebuild -= value;
    }

    /// <summary>
    /// Raised when the window was minimised (true) or restored (false), at the start of a frame and before the components are told. After
    /// the computer has slept, it is raised with true and then with false, unless the window is minimised. Losing the focus is no pause.
    /// Frames go on while the window is minimised.
    /// </summary>
    public static event Action<bool>? Paused
    {
        add => FrameLoop.Paused += value;
        remove => FrameLoop.Paused -= value;
    }

    /// <summary>Whether the window is minimised. Frames go on, but nothing is drawn.</summary>
    public static bool IsPaused => FrameLoop.IsPaused;

    /// <summary>The top-level objects of all loaded scenes, then those that outlive their scenes.</summary>
    public static IEnumerable<SceneObject> Roots
    {
        get
        {
            foreach (Scene scene in Scenes.Loaded)
            foreach (Transform root in scene.Roots)
                yield return root.Obj;
            foreach (Transform root in kept.Roots)
                yield return root.Obj;
        }
    }

    /// <summary>
    /// Grows whenever an object is added to the tree or moved in it, and whenever a component is added or its
    /// <see cref="Component.IsLive"/> changes. Code that keeps a list of objects compares it to find out when to search again.
    /// </summary>
    public static int TreeVersion => Activation.Version;

    /// <summary>The program is ending. The window's loop stops after this frame.</summary>
    public static bool HasQuit => FrameLoop.HasQuit;

    /// <summary>Creates an object. Without a parent it belongs to the active scene.</summary>
    /// <exception cref="MissingObjectException">The parent is destroyed.</exception>
    public static SceneObject New(string name, Transform? parent = null)
    {
        SceneObject made = new(name, HomeOfNew) { Layer = parent?.Obj.Layer ?? 0 };
        Place(made, parent);
        return made;
    }

    /// <summary>Makes an object outlive its scene. It becomes a top-level object.</summary>
    public static void Keep(SceneObject obj)
    {
        obj.MustLive();
        if (obj.Home == kept && obj.Transform.Parent == null)
            return;
        obj.Transform.Unhang();
        obj.Home = kept;
        obj.Transform.Hang(null);
        Activation.Moved(obj);
    }

    /// <summary>Copies a whole tree under the same name and with the same local position, rotation and scale.</summary>
    public static SceneObject Copy(SceneObject template, Transform? parent = null) => Place(Copying.Copy(template, HomeOfNew), parent);

    /// <summary>Copies a whole tree to a place in the world, without parent.</summary>
    public static SceneObject Copy(SceneObject template, Vec3 position, Quat rotation)
    {
        SceneObject made = Copying.Copy(template, HomeOfNew);
        made.Transform.LocalPosition = position;
        made.Transform.LocalRotation = rotation;
        return Place(made, null);
    }

    public static SceneObject Copy(Blueprint template, Transform? parent = null) => Copy(template.Root, parent);

    public static SceneObject Copy(Blueprint template, Vec3 position, Quat rotation) => Copy(template.Root, position, rotation);

    /// <summary>Copies the whole object and returns the copy of this component.</summary>
    public static T Copy<T>(T template, Transform? parent = null)
        where T : Component
    {
        int index = 0;
        while (template.Obj.Components[index] != template)
            index++;
        SceneObject made = Copying.Copy(template.Obj, HomeOfNew);
        T copy = (T)made.Components[index];
        Place(made, parent);
        return copy;
    }

    /// <summary>
    /// Destroys an object, a component or an asset, but only after the `Hook…` methods of all components have run in this frame. null is
    /// allowed.
    /// </summary>
    public static void Destroy(EngineObject? thing)
    {
        if (!thing.IsAlive())
            return;
        if ((thing as SceneObject ?? (thing as Transform)?.Obj) is { } obj)
            obj.IsLeaving = true;
        FrameLoop.Doom(thing);
    }

    /// <summary>Destroys a component, an asset, or an object with all below it, at once.</summary>
    public static void DestroyNow(EngineObject? thing)
    {
        switch (thing)
        {
            case SceneObject obj:
                Activation.Destroy(obj);
                break;
            case Transform transform:
                Activation.Destroy(transform.Obj);
                break;
            case Component component:
                component.Remove();
                break;
            case Asset { Dead: false } asset:
                asset.Dead = true;
                asset.Released();
                break;
        }
    }

    /// <summary>
    /// All components of a class or interface in all loaded scenes and on objects that outlive their scenes. Inactive objects are left out
    /// unless <paramref name="inactiveToo"/> is true. The result has the order of the tree.
    /// </summary>
    public static List<T> FindAll<T>(bool inactiveToo = false)
        where T : class
    {
        List<T> found = [];
        foreach (Scene scene in Scenes.Loaded)
            Collect(scene.Home, found, inactiveToo);
        Collect(kept, found, inactiveToo);
        return found;
    }

    public static T? Find<T>(bool inactiveToo = false)
        where T : class
    {
        foreach (Scene scene in Scenes.Loaded)
            if (First<T>(scene.Home, inactiveToo) is { } found)
                return found;
        return First<T>(kept, inactiveToo);
    }

    /// <summary>Runs an action on the main thread at the start of the next frame. Any thread may call this.</summary>
    public static void Post(Action action) => MainThread.Queue(action);

    /// <summary>Runs a frame of that length.</summary>
    public static void Step(double seconds) => FrameLoop.Step(seconds);

    /// <summary>Ends the program in the next frame.</summary>
    public static void Quit() => Feed.Close();

    /// <summary>
    /// Destroys all objects and sets the engine back to its first state. Tests begin with this. The calling thread becomes the main one.
    /// </summary>
    public static void Reset()
    {
        foreach (Scene scene in Scenes.Loaded)
            Empty(scene.Home);
        Empty(kept);
        kept = new(null, asleep: false);
        Scenes = new();
        Renderer = null;
        FrameLoop.Reset();
        Routines.Clear();
        MainThread.Clear();
        MainThread.Enter();
        Clock.Reset();
        MusicDip.Reset();
        SoundSource.ListenerVolume = 1;
        Feed.Reset();
        Log.Reset();
        Assets.Reset();
        Store.Reload();
    }

    internal static void Empty(ObjectHome home)
    {
        while (home.Roots.Count > 0)
            Activation.Destroy(home.Roots[0].Obj);
    }

    private static ObjectHome HomeOfNew => Scenes.Active?.Home ?? kept;

    private static SceneObject Place(SceneObject made, Transform? parent)
    {
        parent?.Obj.MustLive();
        made.Transform.Hang(parent);
        Activation.Moved(made);
        return made;
    }

    private static void Collect<T>(ObjectHome home, List<T> found, bool inactiveToo)
        where T : class
    {
        foreach (Transform root in home.Roots)
            root.Obj.Collect(found, inactiveToo);
    }

    private static T? First<T>(ObjectHome home, bool inactiveToo)
        where T : class
    {
        foreach (Transform root in home.Roots)
            if (root.Obj.Below<T>(inactiveToo) is { } found)
                return found;
        return null;
    }
}
