using System.Linq.Expressions;
using System.Reflection;

namespace Gantry;

/// <summary>
/// An authored member: a public field, or a property with <see cref="AuthoredAttribute"/>. Layouts and other documents can set it, and
/// copies of an object get its value. Fields of types without a <see cref="Shape"/>, such as delegates, are no authored members.
/// </summary>
internal sealed class Member
{
    private readonly FieldInfo? field;
    private readonly PropertyInfo? property;

    private Member(MemberInfo info, Shape shape)
    {
        field = info as FieldInfo;
        property = info as PropertyInfo;
        Name = info.Name;
        Shape = shape;
    }

    public string Name { get; }
    public Shape Shape { get; }

    public object? Get(object owner) => field is not null ? field.GetValue(owner) : property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (field is not null)
            field.SetValue(owner, value);
        else
            property!.SetValue(owner, value);
    }

    /// <summary>
    /// Creates a function that sets this member of <paramref name="owner"/>. Clips call the function in each frame, so it allocates no
    /// memory.
    /// </summary>
    public Action<T> SetterFor<T>(object owner)
    {
        if (property is not null)
            return property.SetMethod!.CreateDelegate<Action<T>>(owner);
        ParameterExpression value = Expression.Parameter(typeof(T));
        MemberExpression place = Expression.Field(Expression.Constant(owner), field!);
        return Expression.Lambda<Action<T>>(Expression.Assign(place, value), value).Compile();
    }

    /// <summary>
    /// Finds a member by its exact name, or else ignoring case. The engine's properties begin with a capital letter, but many documents
    /// write them with a small one.
    /// </summary>
    public static Member? Find(Member[] members, string name) =>
        Array.Find(members, own => own.Name == name)
        ?? Array.Find(members, own => own.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>All authored members, those of base classes first.</summary>
    public static Member[] AllOf(Type type)
    {
        List<Member> members = [];
        Stack<Type> line = new();
        for (Type? at = type; at is not null && at != typeof(object) && at != typeof(Component) && at != typeof(Asset); at = at.BaseType)
            line.Push(at);
        foreach (Type at in line)
        {
            foreach (MemberInfo info in at.GetMembers(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                Shape? shape = info switch
                {
                    FieldInfo { IsInitOnly: false } own => Shape.Of(own.FieldType),
                    PropertyInfo { CanRead: true, CanWrite: true } own when own.IsDefined(typeof(AuthoredAttribute), false) => Shape.Of(
                        own.PropertyType
                    ),
                    _ => null,
                };
                if (shape == null)
                    continue;
                // An overridden property is one member, not two.
                members.RemoveAll(known => known.Name == info.Name);
                members.Add(new(info, shape));
            }
        }
        return [.. members];
    }
}
