namespace RuneClash.Battle;

/// <summary>One object that the pool lends out and takes back.</summary>
public sealed class PoolObject(PoolType type, string originPath, SceneObject gameObject, SceneObject? template) : IDisposable
{
    public PoolType poolType { get; } = type;

    public bool isUsed { get; internal set; }

    /// <summary>The key under which the object is pooled.</summary>
    public string originPath { get; } = originPath;

    public SceneObject gameObject { get; } = gameObject;

    /// <summary>Held as long as the object, so that one more is made without reading a file again.</summary>
    public SceneObject? Template { get; } = template;

    /// <summary>A borrower may keep one related object here; the pool never looks at it.</summary>
    public EngineObject? CachedObject { get; private set; }

    public void SetCachedObject(EngineObject? related) => CachedObject = related;

    public void Dispose() => GC.SuppressFinalize(this);
}
