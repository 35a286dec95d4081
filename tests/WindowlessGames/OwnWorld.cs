using System.Collections.Concurrent;
using System.IO;
using System.Reflection;
using System.Runtime.Loader;

namespace RuneClash.Tests.Live;

/// <summary>The game has one engine, one player and one match. In worlds of their own several games run side by side in one process.</summary>
internal sealed class OwnWorld() : AssemblyLoadContext(isCollectible: false)
{
    /// <summary>Those whose games have ended. Half of what a game costs is to compile it: the next one there need not be.</summary>
    private static readonly ConcurrentBag<OwnWorld> left = [];

    /// <summary>Runs a static method of this assembly there. Only what belongs to the runtime itself passes between worlds.</summary>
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
