namespace RuneClash.Battle;

/// <summary>One object that the pool lends out and takes back.</summary>
public sealed class PoolObject(PoolType type, string originPath, SceneObject gameObject, SceneObject? template) : IDisposable
{
    public PoolType poolType { get; } = type;

    public bool isUsed { get; internal set; }

    /// <summary>The key under which the object is pooled.</summary>
    public string originPath { get; } = originPath;

    public SceneObject gameObject { get; } = gameObject;

    /// <summary>Keeps the template in memory, so that further objects can be created without reading the file again.</summary>
    public SceneObject? Template { get; } = template;

    /// <summary>A place for an object that belongs to this one. Nothing uses it at present.</summary>
    public EngineObject? CachedObject { get; private set; }

    public void SetCachedObject(EngineObject? related) => CachedObject = related;

    public void Dispose() => GC.SuppressFinalize(this);
}
