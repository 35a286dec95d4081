/*
 * Resolves an asset path once: GetRef loads at the first call, unless SetRef has already supplied
 * a value.
 */
namespace RuneClash.App;

/// <summary>An asset that is loaded at its first use.</summary>
[Authored]
public sealed class ObjectRef<T>
    where T : EngineObject
{
    public string path = "";

    private T? cache;
    /// <summary>
    /// Separate from the value, because null counts as a result, too: a missing asset is not
    /// searched for again.
    /// </summary>
    private bool isCached;

    public string GetPath() => path;

    public T? GetRef()
    {
        if (!isCached)
            SetRef(K.ResourceManager.Load<T>(path, allowNotFound: true));
        return cache;
    }

    public void SetRef(T? value)
    {
        cache = value;
        isCached = true;
    }
}
