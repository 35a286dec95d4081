namespace VelmoraS.Internal;

/// <summary>
/// What is not ours: classes of the device and of the publisher, opened by their names. A call returns at once; what it brings about
/// comes later, as a text for an object of the game.
/// </summary>
public interface IOutside
{
    /// <returns>None when there is no such class.</returns>
    IOutsideObject? Open(string className);
}

/// <summary>A class, or an object of one. Arguments are texts, whole numbers, flags and lists of them.</summary>
public interface IOutsideObject
{
    IOutsideObject New();

    object? Field(string name);

    object? Call(string method, params object?[] arguments);
}
