namespace VelmoraS.Internal;

/// <summary>
/// The platform through which a publisher offers sign-in, purchases and other services. This game has no publisher, so
/// <see cref="RuneClash.Sdk.HomePlatform"/> replaces it. The game opens the platform's classes by their names. A call returns at once. If
/// the platform needs time for an answer, it sends it later, as a text for an <see cref="RuneClash.Sdk.IReceiver"/>.
/// </summary>
public interface IOutside
{
    /// <returns>Null if there is no such class.</returns>
    IOutsideObject? Open(string className);
}

/// <summary>A class of the platform, or an object of it.</summary>
public interface IOutsideObject
{
    IOutsideObject New();

    object? Field(string name);

    object? Call(string method, params object?[] arguments);
}
