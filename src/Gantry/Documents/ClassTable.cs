using System.Reflection;

namespace Gantry;

/// <summary>
/// The classes that documents (layouts, templates, scenes and data) may name: all components and data assets of the game's own assemblies,
/// by their names without namespaces.
/// </summary>
internal static class ClassTable
{
    private static readonly Dictionary<string, Type> Classes = [];
    private static readonly HashSet<Assembly> Seen = [];

    static ClassTable() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => isStale = true;

    private static volatile bool isStale = true;

    public static IEnumerable<string> Names
    {
        get
        {
            Refresh();
            return Classes.Keys;
        }
    }

    public static Type? Find(string name)
    {
        Refresh();
        return Classes.GetValueOrDefault(name);
    }

    private static void Refresh()
    {
        if (!isStale)
            return;
        isStale = false;
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
            Scan(assembly);
    }

    private static void Scan(Assembly assembly)
    {
        Assembly own = typeof(ClassTable).Assembly;
        if (Seen.Contains(assembly) || assembly.IsDynamic)
            return;
        AssemblyName[] needed = assembly.GetReferencedAssemblies();
        if (assembly != own && !Array.Exists(needed, name => name.Name == own.GetName().Name))
            return;
        Seen.Add(assembly);
        // An assembly is loaded when one of its types is first used. A document may name one of its classes before that.
        foreach (AssemblyName name in needed)
            if (name.Name!.StartsWith("RuneClash.", StringComparison.Ordinal))
                Scan(Assembly.Load(name));
        foreach (Type type in assembly.GetTypes())
        {
            if (
                type.IsAbstract
                || type.ContainsGenericParameters
                || !(type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset)))
            )
                continue;
            if (!Classes.TryAdd(type.Name, type) && Classes[type.Name] != type)
                Log.Warning($"Documents can't name {type.FullName}: \"{type.Name}\" already means {Classes[type.Name].FullName}.");
        }
    }
}
