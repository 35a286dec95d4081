namespace Trellis;

/// <summary>Hears touches on everything, before the touched object does. The same target and method is listed once.</summary>
public sealed class TouchListeners<T>
    where T : Delegate
{
    private readonly List<T> all = [];

    public int Count => all.Count;

    public bool Has(T listener) => all.Contains(listener);

    public void Add(T listener)
    {
        if (!all.Contains(listener))
            all.Add(listener);
    }

    public void Remove(T listener) => all.Remove(listener);

    public void Clear() => all.Clear();

    /// <summary>Replaces all by one.</summary>
    public void Set(T listener)
    {
        all.Clear();
        all.Add(listener);
    }

    /// <summary>As they stand now; removed ones are skipped.</summary>
    internal void Run(Action<T> call)
    {
        foreach (T listener in all.ToArray())
            if (all.Contains(listener))
                call(listener);
    }
}
