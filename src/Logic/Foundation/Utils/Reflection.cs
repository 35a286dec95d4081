/*
 * Looks up field values and constructors by reflection. A field that is missing or of the wrong
 * type is logged, reported to the caller's callback and answered with a fallback value. Creating
 * objects takes two steps: the constructor is searched once, and the returned function can then be
 * called repeatedly.
 */
using System;
using System.Globalization;
using System.Reflection;
using System.Text;
using K.Logic;

namespace K.Utils;

/// <summary>Reads the public fields of records, and creates objects whose type is known only at run time.</summary>
public static class Reflection
{
    /// <summary>
    /// The type test converts no numbers: an int field requested as float is logged as an error and
    /// yields 0.
    /// </summary>
    public static T? GetFieldInfo<T>(object? data, string fieldName, Action? errorAction = null)
    {
        if (data == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("data is null \n {0}", fieldName);
            errorAction?.Invoke();
            return Fallback<T>();
        }
        string failure;
        FieldInfo? field = data.GetType().GetField(fieldName, BindingFlags.Public | BindingFlags.Instance);
        if (field == null)
        {
            failure = "no public field of this name";
        }
        else
        {
            object? value = field.GetValue(data);
            if (value is T wanted)
                return wanted;
            // A null in the field is a valid result for a reference type, so it isn't logged.
            if (value == null && !typeof(T).IsValueType)
                return default;
            failure = $"the field is a {field.FieldType.Name}, not a {typeof(T).Name}";
        }
        LogicMain.DebugLog_.LogErrorFormat("{0} \n {1}: {2}", failure, data, fieldName);
        errorAction?.Invoke();
        return Fallback<T>();
    }

    /// <summary>
    /// Appends to the caller's builder without clearing it. With ", " as separator, fields a = 1
    /// and b = 1.5 give "a = 1, b = 1.5" in any culture. A null value leaves nothing after the
    /// equals sign.
    /// </summary>
    public static void GetMemberTypeAndValueString(object data, ref StringBuilder sb, string divisionSymbol)
    {
        bool first = true;
        foreach (FieldInfo field in data.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
        {
            if (!first)
                sb.Append(divisionSymbol);
            first = false;
            sb.Append(field.Name).Append(" = ").Append(Convert.ToString(field.GetValue(data), CultureInfo.InvariantCulture));
        }
    }

    /// <summary>
    /// Returns a function that creates an object of a type. All parameters of its constructor have to be optional. Returns null if there is
    /// no such constructor.
    /// </summary>
    public static Func<object>? FindMaker(Type type)
    {
        const BindingFlags Any = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance;
        if (type.IsValueType || type.GetConstructor(Any, Type.EmptyTypes) is not null)
            return () => Activator.CreateInstance(type, nonPublic: true)!;
        ConstructorInfo? constructor = Array.Find(type.GetConstructors(Any), HasOnlyOptionalParameters);
        if (constructor == null)
            return null;
        // Invoke needs a value for each parameter, even optional ones, so the defaults are read
        // once here and passed on every call.
        object?[] defaults = Array.ConvertAll(constructor.GetParameters(), static parameter => parameter.DefaultValue);
        return () => constructor.Invoke(defaults);
    }

    private static bool HasOnlyOptionalParameters(ConstructorInfo constructor) =>
        Array.TrueForAll(constructor.GetParameters(), static parameter => parameter.HasDefaultValue);

    private static T? Fallback<T>()
    {
        // CreateInstance throws if a class has no public parameterless constructor. So int gives
        // 0, a List gives an empty list, and string gives null.
        bool canMake = typeof(T).IsValueType || typeof(T).GetConstructor(Type.EmptyTypes) is not null;
        return canMake ? Activator.CreateInstance<T>() : default;
    }
}
