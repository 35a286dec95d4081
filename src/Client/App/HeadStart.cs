using System;
using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Threading.Tasks;

namespace RuneClash.App;

/// <summary>
/// The first call of a method waits until the runtime has compiled it. Here that happens beforehand, on another thread, while the
/// player still looks at the title.
/// </summary>
internal static class HeadStart
{
    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>To all types of one namespace, and to the collections that they hold.</summary>
    public static Task Give(Type member) => Task.Run(() =>
    {
        Type[] types = [.. member.Assembly.GetTypes().Where(type => type.Namespace == member.Namespace)];
        foreach (Type type in types.Union(types.SelectMany(static type => type.GetFields(All)).Select(static field => field.FieldType).Where(static type => type is { IsGenericType: true, IsClass: true })))
        {
            if (!type.ContainsGenericParameters && !type.IsSubclassOf(typeof(Delegate)))
                Compile(type);
        }
    });

    private static void Compile(Type type)
    {
        RuntimeTypeHandle[]? of = type.IsGenericType ? Array.ConvertAll(type.GetGenericArguments(), static argument => argument.TypeHandle) : null;
        foreach (MethodBase method in type.GetMembers(All).OfType<MethodBase>().Where(static method => !method.IsAbstract && !method.ContainsGenericParameters))
            RuntimeHelpers.PrepareMethod(method.MethodHandle, of);
    }
}
