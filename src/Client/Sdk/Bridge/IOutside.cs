namespace VelmoraS.Internal;

/// <summary>
/// The publisher's platform. The game opens its classes by their names. A call returns at once. If it has to wait for an answer, the answer
/// comes later, as a text for an object of the game.
/// </summary>
public interface IOutside
{
    /// <returns>Null if there is no such class.</returns>
    IOutsideObject? Open(string className);
}

/// <summary>A class of the platform, or an object of it. Arguments are texts, whole numbers, flags and lists of them.</summary>
public interface IOutsideObject
{
    IOutsideObject New();

    object? Field(string name);

    object? Call(string method, params object?[] arguments);
}
