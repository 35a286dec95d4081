/*
 * Keeps a dictionary for lookup by key beside a list that holds the same keys in order of
 * insertion. Access by index goes through the list to a key and from there to the dictionary, so
 * both must change together.
 */
using System.Collections.Generic;

namespace K;

public interface IListMap { }

/// <summary>A dictionary whose entries can also be accessed by index, in the order in which they were added.</summary>
public class ListMap<K, V> : IListMap
    where K : notnull
{
    public readonly Dictionary<K, V> dict = [];
    public readonly BetterList<K> keys = new();

    public virtual int Count => dict.Count;

    public virtual V? GetAt(int index) => GetKeyAt(index) is { } key ? Get(key) : default;

    public virtual K? GetKeyAt(int index) => index < 0 || index >= keys.size ? default : keys[index];

    public virtual V? Get(K key) => dict.TryGetValue(key, out V? value) ? value : default;

    public void Add(K key, V value)
    {
        // Throws on a duplicate key before the list is touched, so a failed call leaves both
        // collections as they were.
        dict.Add(key, value);
        keys.Add(key);
    }

    public void Clear()
    {
        dict.Clear();
        keys.Clear();
    }

    public bool ContainsKey(K key) => dict.ContainsKey(key);

    public bool Remove(K key)
    {
        bool removed = dict.Remove(key);
        keys.Remove(key);
        return removed;
    }

    /// <summary>
    /// The range check must come first, because the key is read from the list by this index.
    /// </summary>
    public bool RemoveAt(int index) => index >= 0 && index < Count && Remove(keys[index]);
}
