using System.Reflection;

namespace Gantry;

/// <summary>
/// How values of a type are written in layouts and other documents, and how they are copied. Documents can't set members of types without a
/// shape.
/// </summary>
internal sealed class Shape
{
    /// <summary>
    /// Plain values are, for example, numbers, texts, enums, vectors and colours. A thing is a reference to an object, a transform or a
    /// component. A record is a type marked with <see cref="AuthoredAttribute"/>.
    /// </summary>
    internal enum Kind
    {
        Plain,
        Asset,
        Thing,
        Handlers,
        Record,
        Array,
        List,
    }

    private static readonly Type[] PlainTypes =
    [
        typeof(string),
        typeof(Vec2),
        typeof(Vec3),
        typeof(Vec4),
        typeof(Quat),
        typeof(Color),
        typeof(Area),
    ];

    private static readonly Dictionary<Type, Shape?> Known = [];
    private Member[]? members;

    private Shape(Type type, Kind form, Shape? element = null)
    {
        Type = type;
        Form = form;
        Element = element;
    }

    public Type Type { get; }
    public Kind Form { get; }

    /// <summary>The shape of the elements, for arrays and lists; else null.</summary>
    public Shape? Element { get; }

    /// <summary>
    /// The authored members of a record. They are looked up at the first access, because a record may contain records of its own type.
    /// </summary>
    public Member[] Members => members ??= Member.AllOf(Type);

    public static Shape? Of(Type type)
    {
        if (Known.TryGetValue(type, out Shape? shape))
            return shape;
        shape = Make(type);
        Known[type] = shape;
        return shape;
    }

    private static Shape? Make(Type type)
    {
        Type bare = Nullable.GetUnderlyingType(type) ?? type;
        if ((bare.IsPrimitive && bare != typeof(nint) && bare != typeof(nuint)) || bare.IsEnum || Array.IndexOf(PlainTypes, bare) >= 0)
            return new(type, Kind.Plain);
        if (typeof(Asset).IsAssignableFrom(type))
            return new(type, Kind.Asset);
        if (typeof(EngineObject).IsAssignableFrom(type))
            return new(type, Kind.Thing);
        if (type == typeof(HandlerList))
            return new(type, Kind.Handlers);
        if (type.IsArray && type.GetArrayRank() == 1)
            return Of(type.GetElementType()!) is { } of ? new(type, Kind.Array, of) : null;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return Of(type.GetGenericArguments()[0]) is { } of ? new(type, Kind.List, of) : null;
        return bare.GetCustomAttribute<AuthoredAttribute>() == null ? null : new(type, Kind.Record);
    }
}
