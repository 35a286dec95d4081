namespace Trellis;

/// <summary>
/// Methods that are called for touches, even for those that hit no object. They are called before the touched object gets the event. A
/// method that is added twice is called only once.
/// </summary>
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

    /// <summary>Replaces all listeners by this one.</summary>
    public void Set(T listener)
    {
        all.Clear();
        all.Add(listener);
    }

    /// <summary>Calls all listeners, except those that are added or removed meanwhile.</summary>
    internal void Run(Action<T> call)
    {
        foreach (T listener in all.ToArray())
            if (all.Contains(listener))
                call(listener);
    }
}
