using System.Diagnostics.CodeAnalysis;

namespace Gantry;

/// <summary>Everything that can die: scene objects, transforms, components, assets. Ask <see cref="Alive.IsAlive"/>, never compare with null alone.</summary>
public abstract class EngineObject
{
    private static int lastId;

    private protected EngineObject() => ObjectId = ++lastId;

    /// <summary>Unique in a run, shared by objects and components, never used again.</summary>
    public int ObjectId { get; }

    internal bool Dead { get; set; }

    /// <summary>Its copy, while a tree is being copied.</summary>
    internal EngineObject? Twin { get; set; }
}

public static class Alive
{
    /// <summary>A destroyed object counts as none everywhere; this is the one test for it.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? thing) => thing is { Dead: false };

    /// <summary>The object itself, or null once it is destroyed: makes <c>?.</c> and <c>??</c> safe.</summary>
    public static T? OrNone<T>(this T? thing)
        where T : EngineObject => thing is { Dead: false } ? thing : null;
}

/// <summary>Something was asked of an object that is destroyed.</summary>
public sealed class MissingObjectException(string message) : System.InvalidOperationException(message);
