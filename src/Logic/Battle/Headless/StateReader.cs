/*
 * Flattens an object graph into a list of MatchValue entries, using getters that are compiled once
 * for each runtime type. The static Read picks the owner id, takes the type's reader from the
 * cache or builds it, and lets each Member append its entries. A Member with a plain number adds
 * its bits directly, and any other goes through ReadObject, which calls the static Read again for
 * nested objects. MatchState.Hash depends on the order of the entries, so that order must be the
 * same on all machines. Marked members must not lead back to an object that is being read, because
 * the recursion has no other end.
 */
using System;
using System.Collections;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq.Expressions;
using System.Reflection;

namespace K.Logic;

/// <summary>
/// Reads the values of one type, in the order of their names: of a class the members that are marked with
/// <see cref="SameEverywhereAttribute"/>, of a struct all fields. There is one reader for each type.
/// </summary>
internal sealed class StateReader
{
    /// <summary>
    /// DeclaredOnly, because the constructor climbs the base classes itself. Reflection on a
    /// derived type leaves out private members of its bases, and would list inherited public ones
    /// again at each level.
    /// </summary>
    private const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, StateReader> Readers = new();

    private readonly Member[] members;

    private StateReader(Type type)
    {
        List<Member> found = [];
        for (Type? level = type; level != null && level != typeof(object); level = level.BaseType)
        {
            foreach (FieldInfo field in level.GetFields(Declared))
            {
                // A struct needs no attribute. Its automatic properties are covered by their
                // backing fields, so the loop over properties skips structs.
                if (type.IsValueType || field.IsDefined(typeof(SameEverywhereAttribute)))
                    found.Add(new Member(level, field, field.FieldType));
            }
            foreach (PropertyInfo property in level.GetProperties(Declared))
            {
                if (!type.IsValueType && property.IsDefined(typeof(SameEverywhereAttribute)))
                    found.Add(new Member(level, property, property.PropertyType));
            }
        }
        // Reflection promises no order of members, so sort by name before the order enters the
        // hash.
        QuickSort.Sort(found, default(ByName));
        members = found.ToArray();
    }

    public static void Read(object value, long owner, List<MatchValue> values)
    {
        // Entities and users put their own id on everything below them. Other objects keep the id
        // of their holder, so a struct inside an entity counts as part of that entity.
        owner = value switch
        {
            Entity entity => entity.EntityId,
            GameUser user => user.UserId,
            GameCardDataManager cards => cards.user?.UserId ?? owner,
            _ => owner,
        };
        // The runtime type decides, so marked members of a subclass are read even through a field
        // of the base type.
        foreach (Member member in Readers.GetOrAdd(value.GetType(), static type => new StateReader(type)).members)
            member.Read(value, owner, values);
    }

    private readonly struct ByName : IComparer<Member>
    {
        public int Compare(Member? a, Member? b) => string.CompareOrdinal(a!.Field.Name, b!.Field.Name);
    }

    private sealed class Member
    {
        /// <summary>
        /// Reads a number, bool or enum as its bits. null if the member has another type: <see cref="readObject"/> is set then.
        /// </summary>
        private readonly Func<object, long>? readBits;
        private readonly Func<object, object?>? readObject;

        public Member(Type owner, MemberInfo member, Type type)
        {
            // The field of an automatic property is called <Name>k__BackingField. Reports show Name instead.
            string name = member.Name.StartsWith('<') ? member.Name[1..member.Name.IndexOf('>', StringComparison.Ordinal)] : member.Name;
            // A generic class drops its suffix: Count in Pool`1 becomes Pool.Count. The name also
            // enters the hash.
            Field = MatchField.Of($"{owner.Name.Split('`')[0]}.{name}", type);

            ParameterExpression self = Expression.Parameter(typeof(object));
            Expression value = Expression.MakeMemberAccess(Expression.Convert(self, owner), member);
            if (Bits(value) is { } bits)
                readBits = Expression.Lambda<Func<object, long>>(bits, self).Compile();
            else
                readObject = Expression.Lambda<Func<object, object?>>(Expression.Convert(value, typeof(object)), self).Compile();
        }

        public MatchField Field { get; }

        public void Read(object owner, long ownerId, List<MatchValue> values)
        {
            if (readBits != null)
                values.Add(new MatchValue(Field, ownerId, readBits(owner)));
            else
                ReadObject(readObject!(owner), ownerId, values);
        }

        private void ReadObject(object? value, long ownerId, List<MatchValue> values)
        {
            switch (value)
            {
                // A null still adds an entry, so it shifts the list and changes the hash.
                case null:
                    values.Add(new MatchValue(Field, ownerId, 0));
                    break;
                // Numbers in a collection arrive boxed and don't pass through readBits.
                case int number:
                    values.Add(new MatchValue(Field, ownerId, number));
                    break;
                // The count goes first, then the entries under the same field: 5, 7 and 9 give 3,
                // 5, 7, 9.
                case ICollection entries:
                    values.Add(new MatchValue(Field, ownerId, entries.Count));
                    foreach (object? entry in entries)
                        ReadObject(entry, ownerId, values);
                    break;
                default:
                    StateReader.Read(value, ownerId, values);
                    break;
            }
        }

        private static Expression? Bits(Expression value)
        {
            // Takes the bit pattern, because a numeric conversion would turn both 0.25 and 0.5
            // into 0. MatchField.Describe reverses this.
            if (value.Type == typeof(float))
                return Expression.Convert(
                    Expression.Call(typeof(BitConverter), nameof(BitConverter.SingleToInt32Bits), null, value),
                    typeof(long)
                );
            if (value.Type == typeof(double))
                return Expression.Call(typeof(BitConverter), nameof(BitConverter.DoubleToInt64Bits), null, value);
            // Expression trees have no conversion from bool to long.
            if (value.Type == typeof(bool))
                return Expression.Condition(value, Expression.Constant(1L), Expression.Constant(0L));
            return value.Type.IsPrimitive || value.Type.IsEnum ? Expression.Convert(value, typeof(long)) : null;
        }
    }
}
