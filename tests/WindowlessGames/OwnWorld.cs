using System.Collections.Concurrent;
using System.IO;
using System.Reflection;
using System.Runtime.Loader;

namespace RuneClash.Tests.Live;

/// <summary>
/// A load context of its own for a game or a server, because both keep data in static fields. So several of them can run side by side in
/// one process.
/// </summary>
internal sealed class OwnWorld() : AssemblyLoadContext(isCollectible: false)
{
    /// <summary>Contexts whose game has ended. The next game reuses one, because its code is compiled there already.</summary>
    private static readonly ConcurrentBag<OwnWorld> left = [];

    /// <summary>
    /// Runs a static method of <c>type</c> in a free context. Arguments can't be of types of the game, because each context has its own
    /// copy of them.
    /// </summary>
    public static void Run(Type type, string method, params object[] arguments)
    {
        if (!left.TryTake(out OwnWorld? world))
            world = new();
        world.Call(typeof(FreshGame), nameof(FreshGame.Enter));
        world.Call(type, method, arguments);
        left.Add(world);
    }

    public object? Call(Type type, string method, params object[] arguments) =>
        LoadFromAssemblyName(type.Assembly.GetName())
            .GetType(type.FullName!)!
            .GetMethod(method, BindingFlags.Static | BindingFlags.Public)!
            .Invoke(null, arguments);

    protected override Assembly? Load(AssemblyName name) =>
        name.Name!.StartsWith("RuneClash.", StringComparison.Ordinal)
            ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, name.Name + ".dll"))
            : null;
}
