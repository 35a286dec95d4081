namespace Gantry;

/// <summary>A loaded scene document; its objects go with it.</summary>
public sealed class Scene
{
    internal Scene(string path)
    {
        Path = path;
        Name = System.IO.Path.GetFileNameWithoutExtension(path);
        Home = new(this, asleep: true);
    }

    public string Path { get; }

    /// <summary>Without folders and extension.</summary>
    public string Name { get; }

    /// <summary>Its top-level objects.</summary>
    public IReadOnlyList<Transform> Roots => Home.Roots;

    internal ObjectHome Home { get; }
}

/// <summary>Scenes are always loaded beside the others, by path, and take effect in a later frame.</summary>
public sealed class SceneList
{
    private readonly List<Scene> loaded = [];
    private readonly Queue<(string Path, bool Load, Operation Operation)> asked = new();

    internal SceneList() { }

    /// <summary>In the order of loading.</summary>
    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>The latest loaded one other than "main", else "main". New objects without parent belong to it.</summary>
    public Scene? Active => loaded.FindLast(static scene => scene.Name != "main") ?? loaded.Find(static scene => scene.Name == "main");

    public Scene? Find(string name) => loaded.Find(scene => scene.Name == name);

    public Operation Load(string path) => Ask(path, true);

    /// <summary>Destroys the scene's objects. Asked for while the scene is loading, it waits for that.</summary>
    public Operation Unload(string path) => Ask(path, false);

    internal void TakeEffect()
    {
        // One by one in the order asked, so that an unload never overtakes its load.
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
            // The copy keeps references between the scene's top-level objects, then they part.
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
