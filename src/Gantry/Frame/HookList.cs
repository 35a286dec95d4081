namespace Gantry;

/// <summary>
/// Components whose hooks run one after the other, for example in one phase of a frame. They are sorted by their order number, then by the
/// time of their creation.
/// </summary>
internal sealed class HookList
{
    private (long Key, Component Component)[] entries = new (long, Component)[64];
    private (long Key, Component Component)[] walked = [];
    private int count;
    private int walkedCount;
    private bool changed;

    public void Add(Component component, int order)
    {
        int at = Find(KeyOf(component, order));
        if (at >= 0)
            return;
        at = ~at;
        if (count == entries.Length)
            Array.Resize(ref entries, count * 2);
        Array.Copy(entries, at, entries, at + 1, count - at);
        entries[at] = (KeyOf(component, order), component);
        count++;
        changed = true;
    }

    public void Remove(Component component, int order)
    {
        int at = Find(KeyOf(component, order));
        if (at < 0)
            return;
        count--;
        Array.Copy(entries, at + 1, entries, at, count - at);
        entries[count] = default;
        changed = true;
    }

    /// <summary>
    /// Returns a copy of the list, because hooks may change the list during a loop. There may be only one loop at a time.
    /// </summary>
    public ReadOnlySpan<(long Key, Component Component)> Walk()
    {
        if (changed)
        {
            if (walked.Length < count)
                walked = new (long, Component)[entries.Length];
            Array.Copy(entries, walked, count);
            if (walkedCount > count)
                Array.Clear(walked, count, walkedCount - count);
            walkedCount = count;
            changed = false;
        }
        return walked.AsSpan(0, walkedCount);
    }

    public void Clear()
    {
        Array.Clear(entries);
        Array.Clear(walked);
        count = walkedCount = 0;
        changed = false;
    }

    private static long KeyOf(Component component, int order) => ((long)order << 32) + component.ObjectId;

    private int Find(long key)
    {
        int low = 0;
        int high = count - 1;
        while (low <= high)
        {
            int middle = (low + high) >>> 1;
            long found = entries[middle].Key;
            if (found == key)
                return middle;
            if (found < key)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return ~low;
    }
}
