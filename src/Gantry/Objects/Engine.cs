using System;
using System.Collections.Generic;

namespace Gantry;

/// <summary>The one world: makes, copies, finds and destroys objects and advances them frame by frame. One main thread.</summary>
public static class Engine
{
    public static SceneList Scenes { get; } = new();

    /// <summary>What draws in phase 10; null in headless runs.</summary>
    public static IRenderer? Renderer { get; set; }

    /// <summary>Runs in phase 10 before anything is drawn, without a window too: panels are rebuilt here.</summary>
    public static event Action? Rebuild { add { } remove { } }

    /// <summary>Set once the frame that ends the run has been stepped.</summary>
    public static bool HasQuit => false;

    public static SceneObject New(string name, Transform? parent = null) => new(name);

    /// <summary>The object outlives its scene.</summary>
    public static void Keep(SceneObject obj) { }

    /// <summary>Copies a whole tree under the same name; with a parent its local values are kept.</summary>
    public static SceneObject Copy(SceneObject template, Transform? parent = null) => template;
    public static SceneObject Copy(SceneObject template, Vec3 position, Quat rotation) => template;
    public static SceneObject Copy(Blueprint template, Transform? parent = null) => template.Root;
    public static SceneObject Copy(Blueprint template, Vec3 position, Quat rotation) => template.Root;

    /// <summary>Copies the whole object and returns the copy of this component.</summary>
    public static T Copy<T>(T template, Transform? parent = null) where T : Component => template;

    /// <summary>At the end of the frame. Takes an object, a component or an asset; none is no error.</summary>
    public static void Destroy(EngineObject? thing) { }

    /// <summary>Dead on return, with all below it.</summary>
    public static void DestroyNow(EngineObject? thing) { }

    /// <summary>All of a class or interface in all loaded scenes, in a stable order.</summary>
    public static List<T> FindAll<T>(bool inactiveToo = false) where T : class => [];
    public static T? Find<T>(bool inactiveToo = false) where T : class => null;

    /// <summary>From any thread: runs on the main thread at the start of the next frame.</summary>
    public static void Post(Action action) { }

    /// <summary>One frame of that length.</summary>
    public static void Step(double seconds) { }

    /// <summary>Ends the run in the next frame.</summary>
    public static void Quit() { }

    /// <summary>Destroys everything and starts anew; tests begin with it.</summary>
    public static void Reset() { }
}
