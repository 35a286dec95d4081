using System;
using System.Collections.Generic;

namespace Gantry;

/// <summary>A node of the one tree that holds field and interface. Behaviour comes from its components.</summary>
public sealed class SceneObject : EngineObject
{
    internal SceneObject(string name)
    {
        Name = name;
        Transform = new Transform(this);
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>0 to 31; see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public Transform Transform { get; }

    /// <summary>The scene this object goes with, or null when it was kept.</summary>
    public Scene? Scene => null;

    /// <summary>The object's own flag; it may still be hidden by an ancestor.</summary>
    public bool OwnActive => true;

    /// <summary>Active in the hierarchy: its own flag and those of all ancestors.</summary>
    public bool Active => true;

    /// <summary>The components of this object alone, in their order.</summary>
    public IReadOnlyList<Component> Components => [];

    public void SetActive(bool on) { }

    public void SetLayerDeep(int layer) { }

    public T Add<T>() where T : Component, new() => new();

    public Component Add(Type type) => (Component)Activator.CreateInstance(type)!;

    /// <summary>The first component of that class or interface on this object.</summary>
    public T? Get<T>() where T : class => null;

    /// <summary>The first on this object and all below it, depth first.</summary>
    public T? Below<T>(bool inactiveToo = false) where T : class => null;

    /// <summary>All on this object and all below it, depth first.</summary>
    public List<T> All<T>(bool inactiveToo = false) where T : class => [];

    /// <summary>The same without allocation: empties the list and fills it.</summary>
    public void All<T>(List<T> found, bool inactiveToo = false) where T : class => found.Clear();

    /// <summary>The nearest on this object or an ancestor, inactive ones included.</summary>
    public T? Above<T>() where T : class => null;

    /// <summary>Calls a marked or public method by name on every component that has it; no such method is no error.</summary>
    public void CallByName(string method, string argument) { }
}
