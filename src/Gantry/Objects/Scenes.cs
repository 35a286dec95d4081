using System.Collections.Generic;

namespace Gantry;

/// <summary>A loaded scene document; its objects go with it.</summary>
public sealed class Scene
{
    internal Scene(string path) => Path = path;

    public string Path { get; }

    /// <summary>Without folders and extension.</summary>
    public string Name => System.IO.Path.GetFileNameWithoutExtension(Path);

    /// <summary>Its top-level objects.</summary>
    public IReadOnlyList<SceneObject> Roots => [];
}

/// <summary>Scenes are always loaded beside the others, by path, and take effect in a later frame.</summary>
public sealed class SceneList
{
    internal SceneList() { }

    /// <summary>In the order of loading.</summary>
    public IReadOnlyList<Scene> Loaded => [];

    /// <summary>The latest loaded one other than "main", else "main".</summary>
    public Scene? Active => null;

    public Scene? Find(string name) => null;

    public Operation Load(string path) => new();
    public Operation Unload(string path) => new();
}
