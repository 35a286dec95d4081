using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;

namespace K.Logic;

/// <summary>
/// A public field or property of a row type. It gets its value from the table's column with the same name. In tables with the columns KEY
/// and VALUE it gets the value of the row with this key.
/// </summary>
public sealed class RowMember
{
    private const BindingFlags PublicMembers = BindingFlags.Public | BindingFlags.Instance;

    private static readonly ConcurrentDictionary<Type, Dictionary<string, RowMember>> ByType = new();

    private readonly FieldInfo? fieldInfo;
    private readonly PropertyInfo? propertyInfo;

    private RowMember(FieldInfo field)
    {
        fieldInfo = field;
        Name = field.Name;
        IsArray = field.FieldType.IsArray;
        CellType = IsArray ? field.FieldType.GetElementType()! : field.FieldType;
    }

    private RowMember(PropertyInfo property)
    {
        propertyInfo = property;
        Name = property.Name;
        CellType = property.PropertyType;
    }

    public string Name { get; }

    public bool IsField => fieldInfo is not null;

    /// <summary>
    /// If true, the member has one column for each of its elements, for example VALUE_LEVEL01 to VALUE_LEVEL10 for VALUE_LEVEL.
    /// </summary>
    public bool IsArray { get; }

    public Type CellType { get; }

    /// <summary>The members of a row type by name. If a field and a property have the same name, the field is used.</summary>
    public static Dictionary<string, RowMember> Of(Type rowType) =>
        ByType.GetOrAdd(
            rowType,
            static type =>
            {
                Dictionary<string, RowMember> members = new(StringComparer.Ordinal);
                foreach (FieldInfo field in type.GetFields(PublicMembers))
                    members.TryAdd(field.Name, new RowMember(field));
                foreach (PropertyInfo property in type.GetProperties(PublicMembers))
                    members.TryAdd(property.Name, new RowMember(property));
                return members;
            }
        );

    public void Set(object row, object value)
    {
        if (fieldInfo is not null)
            fieldInfo.SetValue(row, value);
        else if (propertyInfo!.SetMethod is not null)
            propertyInfo.SetValue(row, value);
        else
            throw new FormatException($"{Name} cannot be written.");
    }

    public void SetElement(object row, int index, object value)
    {
        if (fieldInfo!.GetValue(row) is not Array array || index >= array.Length)
            throw new FormatException($"{Name} has no place for element {index}.");
        array.SetValue(value, index);
    }
}
