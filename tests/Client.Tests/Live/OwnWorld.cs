using System.IO;
using System.Reflection;
using System.Runtime.Loader;

namespace RuneClash.Tests.Live;

/// <summary>The game has one engine, one player and one match. In worlds of their own several games run side by side in one process.</summary>
internal sealed class OwnWorld() : AssemblyLoadContext(isCollectible: false)
{
    /// <summary>Runs a static method of this assembly there. Only what belongs to the runtime itself passes between worlds.</summary>
    public static void Run(Type type, string method, params object[] arguments) =>
        new OwnWorld().LoadFromAssemblyName(type.Assembly.GetName()).GetType(type.FullName!)!
            .GetMethod(method, BindingFlags.Static | BindingFlags.Public)!.Invoke(null, arguments);

    protected override Assembly? Load(AssemblyName name) =>
        name.Name!.StartsWith("RuneClash.", StringComparison.Ordinal) ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, name.Name + ".dll")) : null;
}
