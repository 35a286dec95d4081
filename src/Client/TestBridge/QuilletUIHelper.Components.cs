using System.Globalization;
using System.Reflection;
using RuneClash.Sdk;

namespace Quillet.Helpers;

// Finds objects by their components, and tells which components and members there are.
public sealed partial class QuilletUIHelper
{
    private const BindingFlags All =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy;

    private static readonly Assembly[] Own = [typeof(QuilletUIHelper).Assembly, typeof(UIWidget).Assembly, typeof(Component).Assembly];

    /// <summary>Finds a type by its name. Components of the game can be given without their assembly.</summary>
    public static Type? Resolve(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        Type? own = name.Contains(',') ? null : Own.Select(assembly => assembly.GetType(name)).FirstOrDefault(static type => type != null);
        return own ?? Type.GetType(name);
    }

    public string[] GetAllComponentTypes() =>
        [
            .. ActiveObjects
                .SelectMany(static target => target.Components)
                .Select(static component => component.GetType().AssemblyQualifiedName!)
                .Distinct()
                .Order(StringComparer.CurrentCulture),
        ];

    public string GetComponentInfo(string? typeName)
    {
        if (Resolve(typeName) is not { } type)
            return "component not found";
        return JsonHelper.Write(
            new Dictionary<string, object>
            {
                ["properties"] = type.GetProperties(All)
                    .Where(static property => property.CanRead)
                    .Select(static property => Entry(property.Name, property.PropertyType))
                    .Concat(type.GetFields(All).Select(static field => Entry(field.Name, field.FieldType))),
                ["methods"] = type.GetMethods(All)
                    .Select(static method => new Dictionary<string, object>
                    {
                        ["name"] = method.Name,
                        ["parameters"] = method
                            .GetParameters()
                            .Select(static parameter => Entry(parameter.Name ?? "", parameter.ParameterType)),
                    }),
            }
        );

        static Dictionary<string, string> Entry(string name, Type type) => new() { ["name"] = name, ["type"] = type.Name };
    }

    public List<QuilletCustomUIObject> GetCustomObjectListByMarker(List<string?[]>? componentInfoList, string? marker, double[]? rect) =>
        string.IsNullOrEmpty(marker) ? [] : GetCustomObjectListByPosition(componentInfoList, rect).FindAll(found => found.marker == marker);

    public List<QuilletCustomUIObject> GetCustomObjectListByName(List<string?[]>? componentInfoList, string? name, double[]? rect) =>
        string.IsNullOrEmpty(name) ? [] : GetCustomObjectListByPosition(componentInfoList, rect).FindAll(found => found.name == name);

    /// <summary>
    /// Finds the active objects in the rectangle with a component of one of the given classes. Subclasses don't count. Each entry of
    /// <paramref name="componentInfoList"/> is the name of a class. The name of a member can follow, then the result also contains its
    /// value if it can be read and isn't secret.
    /// </summary>
    public List<QuilletCustomUIObject> GetCustomObjectListByPosition(List<string?[]>? componentInfoList, double[]? rect) =>
        FindCustom(componentInfoList, rect, static entry => entry is [not null, ..], static (_, _) => true);

    /// <summary>
    /// Finds the active objects in the rectangle with a component whose member has the given value. Each entry of
    /// <paramref name="componentInfoList"/> is the name of a class, the name of its member, and the value.
    /// </summary>
    public List<QuilletCustomUIObject> GetCustomObjectListByValue(List<string?[]>? componentInfoList, double[]? rect) =>
        FindCustom(
            componentInfoList,
            rect,
            static entry => entry is [not null, { Length: > 0 }, not null],
            static (entry, value) => value == entry[2]
        );

    private static List<QuilletCustomUIObject> FindCustom(
        List<string?[]>? componentInfoList,
        double[]? rect,
        Func<string?[], bool> isWhole,
        Func<string?[], string?, bool> fits
    )
    {
        List<QuilletCustomUIObject> list = [];
        if (componentInfoList is not { Count: > 0 } || rect is not { Length: 4 })
            return list;
        OrderedDictionary<Type, string?[]> wanted = [];
        foreach (string?[] entry in componentInfoList.Where(isWhole))
            if (Resolve(entry[0]) is { } type)
                wanted.Add(type, entry);
        foreach (SceneObject target in ActiveObjects)
        {
            List<string> types = [];
            Dictionary<string, Dictionary<string, string>> values = [];
            foreach ((Type type, string?[] entry) in wanted)
            {
                if (target.Components.FirstOrDefault(component => component.GetType() == type) is not { } component)
                    continue;
                string? member = entry.ElementAtOrDefault(1);
                string? value = string.IsNullOrEmpty(member) ? null : ValueOf(component, member);
                if (!fits(entry, value))
                    continue;
                types.Add(type.AssemblyQualifiedName!);
                if (value != null)
                    values.Add(type.AssemblyQualifiedName!, new() { [member!] = value });
            }
            if (types.Count == 0)
                continue;
            QuilletCustomUIObject found = new();
            found.SetObject(target, types, values);
            if (Holds(rect, found.position[0], found.position[1]))
                list.Add(found);
        }
        return list;
    }

    /// <returns>Null if the member does not exist, can't be read, is secret or has no value.</returns>
    private static string? ValueOf(Component component, string member)
    {
        if (Secrets.IsOne(member))
            return null;
        try
        {
            object? value = component.GetType().GetField(member, All) is { } field
                ? field.GetValue(component)
                : component.GetType().GetProperty(member, All)?.GetValue(component);
            return Convert.ToString(value, CultureInfo.InvariantCulture) is { } text && value != null ? Secrets.Hide(text) : null;
        }
        catch (Exception e) when (e is TargetInvocationException or AmbiguousMatchException or ArgumentException or NotSupportedException)
        {
            return null;
        }
    }
}
