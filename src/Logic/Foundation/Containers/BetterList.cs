using System;
using System.Collections.Generic;

namespace K;

/// <summary>A list that keeps its memory when it is cleared. Its items are in <see cref="buffer"/>, up to <see cref="size"/>.</summary>
public class BetterList<T>
{
    private const int FirstCapacity = 32;

    public T[]? buffer;
    public int size;

    /// <summary>The index is not checked against <see cref="size"/>.</summary>
    public T this[int i]
    {
        get => buffer![i];
        set => buffer![i] = value;
    }

    public void AllocateMore()
    {
        int capacity = buffer == null ? FirstCapacity : Math.Max(buffer.Length * 2, FirstCapacity);
        T[] larger = new T[capacity];
        if (buffer is not null && size > 0)
            buffer.CopyTo(larger, 0);
        buffer = larger;
    }

    public void Add(T item)
    {
        if (buffer == null || size == buffer.Length)
            AllocateMore();
        buffer![size++] = item;
    }

    public bool Remove(T item)
    {
        if (buffer == null)
            return false;
        EqualityComparer<T> comparer = EqualityComparer<T>.Default;
        for (int i = 0; i < size; i++)
        {
            if (comparer.Equals(buffer[i], item))
            {
                RemoveAt(i);
                return true;
            }
        }
        return false;
    }

    public void RemoveAt(int index)
    {
        if (buffer == null || index < 0 || index >= size)
            return;
        size--;
        Array.Copy(buffer, index + 1, buffer, index, size - index);
        buffer[size] = default!;
    }

    /// <summary>Keeps the memory and the references to the former items.</summary>
    public void Clear() => size = 0;
}
