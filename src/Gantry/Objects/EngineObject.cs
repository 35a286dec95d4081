using System.Diagnostics.CodeAnalysis;

namespace Gantry;

/// <summary>
/// Base of everything that can be destroyed: scene objects, transforms, components and assets. A reference to a destroyed object is not
/// null, so check it with <see cref="Alive.IsAlive"/>.
/// </summary>
public abstract class EngineObject
{
    private static int lastId;

    private protected EngineObject() => ObjectId = ++lastId;

    /// <summary>Unique among all objects and components while the program runs.</summary>
    public int ObjectId { get; }

    internal bool Dead { get; set; }

    /// <summary>The copy of this object while a tree is being copied; else null.</summary>
    internal EngineObject? Twin { get; set; }
}

/// <summary>Checks whether an object still exists.</summary>
public static class Alive
{
    /// <summary>False for null and for destroyed objects. Both mean that there is no object.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? thing) => thing is { Dead: false };

    /// <summary>The object itself, or null when it is destroyed. Makes <c>?.</c> and <c>??</c> safe.</summary>
    public static T? OrNone<T>(this T? thing)
        where T : EngineObject => thing is { Dead: false } ? thing : null;
}

/// <summary>A destroyed object was used.</summary>
public sealed class MissingObjectException(string message) : System.InvalidOperationException(message);
