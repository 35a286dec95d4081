using System;
using Gantry;

namespace RuneClash.Battle;

/// <summary>One object that the pool lends out and takes back.</summary>
public sealed class PoolObject(PoolType type, string originPath, SceneObject gameObject) : IDisposable
{
    public PoolType poolType { get; } = type;

    public bool isUsed { get; internal set; }

    /// <summary>The key under which the object is pooled.</summary>
    public string originPath { get; } = originPath;

    public SceneObject gameObject { get; } = gameObject;

    /// <summary>A borrower may keep one related object here; the pool never looks at it.</summary>
    public EngineObject? CachedObject { get; private set; }

    public void SetCachedObject(EngineObject? related) => CachedObject = related;

    public void Dispose() => GC.SuppressFinalize(this);
}
