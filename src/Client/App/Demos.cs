using System.Reflection;

namespace RuneClash.App;

/// <summary>Finds the methods marked [Demo]: each shows one thing in one state.</summary>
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

    /// <summary>By "Class.Method" or the method's name alone.</summary>
    public static Action? Find(string name) => NamesOf(name) is [var first, ..] ? All[first] : null;

    /// <returns>All that are meant by it; the first one is shown.</returns>
    public static string[] NamesOf(string name) =>
        All.ContainsKey(name) ? [name] : [.. All.Keys.Where(key => key.EndsWith("." + name, StringComparison.OrdinalIgnoreCase))];
}
