using System.Reflection;

namespace RuneClash.App;

/// <summary>Finds the methods marked [Demo]. Each of them shows a window or a scene in a certain state.</summary>
internal static class Demos
{
    public static IReadOnlyDictionary<string, Action> All { get; } = Find();

    private static Dictionary<string, Action> Find()
    {
        Dictionary<string, Action> demos = new(StringComparer.OrdinalIgnoreCase);
        Assembly own = typeof(Demos).Assembly;
        IEnumerable<Assembly> all = own.GetReferencedAssemblies()
            .Where(name => name.Name!.StartsWith("RuneClash.", StringComparison.Ordinal))
            .Select(Assembly.Load)
            .Prepend(own);
        foreach (Type? type in all.SelectMany(assembly => assembly.GetTypes()))
        foreach (
            MethodInfo method in type.GetMethods(
                BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
            )
        )
            if (method.GetCustomAttribute<DemoAttribute>() != null && method.GetParameters().Length == 0)
                demos[$"{type.Name}.{method.Name}"] = method.CreateDelegate<Action>();
        return demos;
    }

    /// <summary>Finds a demo by "Class.Method" or by the name of the method alone. Returns null if there is none.</summary>
    public static Action? Find(string name) => NamesOf(name) is [var first, ..] ? All[first] : null;

    /// <returns>Full names of all demos that <paramref name="name"/> can mean. The first one is shown.</returns>
    public static string[] NamesOf(string name) =>
        All.ContainsKey(name) ? [name] : [.. All.Keys.Where(key => key.EndsWith("." + name, StringComparison.OrdinalIgnoreCase))];
}
