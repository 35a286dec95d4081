using System;
using System.Collections;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Finds a row of a table, or the row's id, by a value other than the key. If several rows have that value, the first one counts. The index
/// is built at the first search, and again if the table was replaced or its number of rows has changed. Several threads can search at the
/// same time, because a new index replaces the old one only when it is complete.
/// </summary>
internal sealed class RowIndex<TKey, TValue>(Func<DB, ICollection> tableOf, Func<DB, IEnumerable<KeyValuePair<TKey, TValue>>> read)
    where TKey : notnull
{
    private Built? built;

    public TValue? Find(DB db, TKey key)
    {
        ICollection table = tableOf(db);
        Built? current = built;
        if (current == null || current.Table != table || current.Count != table.Count)
        {
            Dictionary<TKey, TValue> first = [];
            foreach ((TKey entryKey, TValue value) in read(db))
                first.TryAdd(entryKey, value);
            current = new Built(table, table.Count, first);
            built = current;
        }
        return current.First.GetValueOrDefault(key);
    }

    private sealed record Built(ICollection Table, int Count, Dictionary<TKey, TValue> First);
}
