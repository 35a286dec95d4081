namespace Gantry;

/// <summary>A loaded scene. Its objects are destroyed when it is unloaded.</summary>
public sealed class Scene
{
    internal Scene(string path)
    {
        Path = path;
        Name = System.IO.Path.GetFileNameWithoutExtension(path);
        Home = new(this, asleep: true);
    }

    public string Path { get; }

    /// <summary>Name of the scene's file without folders and extension.</summary>
    public string Name { get; }

    /// <summary>The top-level objects of the scene.</summary>
    public IReadOnlyList<Transform> Roots => Home.Roots;

    internal ObjectHome Home { get; }
}

/// <summary>
/// The loaded scenes. Loading a scene never replaces another one. Scenes are loaded and unloaded at the start of a frame.
/// </summary>
public sealed class SceneList
{
    private readonly List<Scene> loaded = [];
    private readonly Queue<(string Path, bool Load, Operation Operation)> asked = new();

    internal SceneList() { }

    /// <summary>The loaded scenes in the order of loading.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>
    /// The scene that was loaded last, except "main", which is active only when it is alone. New objects without a parent belong to the
    /// active scene.
    /// </summary>
    public Scene? Active => loaded.FindLast(static scene => scene.Name != "main") ?? loaded.Find(static scene => scene.Name == "main");

    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    public Operation Load(string path) => Ask(path, true);

    /// <summary>Destroys a scene and its objects. A scene that is still waiting to be loaded is loaded first.</summary>
    public Operation Unload(string path) => Ask(path, false);

    internal void TakeEffect()
    {
        // In the order of the requests, so that a scene is never unloaded before it is loaded.
        for (int count = asked.Count; count > 0; count--)
        {
            (string path, bool load, Operation operation) = asked.Dequeue();
            if (load)
                Open(path);
            else
                Close(System.IO.Path.GetFileNameWithoutExtension(path));
            operation.Finish();
        }
    }

    private Operation Ask(string path, bool load)
    {
        Operation operation = new();
        asked.Enqueue((path, load, operation));
        return operation;
    }

    private void Open(string path)
    {
        Scene scene = new(path);
        loaded.Add(scene);
        if (Assets.Load<Blueprint>(path) is { } blueprint)
        {
            // The top-level objects are copied together, so that references between them stay valid. Then each becomes a top-level object
            // again.
            SceneObject whole = Copying.Copy(blueprint.Root, scene.Home);
            while (whole.Transform.Count > 0)
                whole.Transform[0].Hang(null);
        }
        scene.Home.Asleep = false;
        Activation.Moved(scene.Home.Roots);
    }

    private void Close(string name)
    {
        if (loaded.FindLast(scene => scene.Name == name) is not { } scene)
            return;
        Engine.Empty(scene.Home);
        loaded.Remove(scene);
    }
}
