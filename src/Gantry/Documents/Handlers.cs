using System.Reflection;

namespace Gantry;

/// <summary>The methods of a class that documents (layouts and other templates in JSON) and clips may call.</summary>
internal static class Handlers
{
    private const BindingFlags OwnMethods =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<Type, MethodInfo[]> Known = [];

    public static MethodInfo[] Of(Type type)
    {
        if (Known.TryGetValue(type, out MethodInfo[]? methods))
            return methods;
        List<MethodInfo> found = [];
        for (Type? at = type; at is not null && at != typeof(object); at = at.BaseType)
            foreach (MethodInfo method in at.GetMethods(OwnMethods))
                if (IsMarked(method) && !found.Exists(known => known.GetBaseDefinition() == method.GetBaseDefinition()))
                    found.Add(method);
        return Known[type] = [.. found];
    }

    private static bool IsMarked(MethodInfo method) =>
        method.IsDefined(typeof(TrellisEventHandler), true) || method.IsDefined(typeof(LegacyAnimationEventFuntionsAttribute), true);

    /// <summary>
    /// Finds a method that can be called with <paramref name="given"/> arguments. Further parameters must have default values.
    /// </summary>
    public static MethodInfo? Find(Type type, string name, int given)
    {
        foreach (MethodInfo method in Of(type))
        {
            if (method.Name != name)
                continue;
            ParameterInfo[] parameters = method.GetParameters();
            if (parameters.Length >= given && (parameters.Length == given || parameters[given].HasDefaultValue))
                return method;
        }
        return null;
    }
}
