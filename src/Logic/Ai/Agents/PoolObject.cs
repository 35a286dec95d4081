using System.Collections.Generic;

namespace K.Logic.AI_ML;

/// <summary>Stores objects to use them again. They keep their old values, so set every value after <see cref="Pop"/>.</summary>
public sealed class PoolObject<T>
    where T : new()
{
    private readonly Stack<T> spare = new();

    public T Pop() => spare.TryPop(out T? entry) ? entry : new T();

    public void Push(T entry) => spare.Push(entry);
}
