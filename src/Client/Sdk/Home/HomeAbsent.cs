using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>
/// Stands for a service of the publisher's platform that this computer does not have. Also gets calls that a <see cref="HomeObject"/> can't
/// answer. Each call with a callback is answered with <c>NOT_SUPPORTED</c>, except those that only set a listener.
/// </summary>
/// <param name="home">Sends the answers.</param>
/// <param name="refusal">The value that each call returns at once.</param>
internal sealed class HomeAbsent(HomePlatform home, object? refusal = null) : IOutsideObject
{
    public IOutsideObject New() => this;

    public object? Field(string name) => name == "VERSION" ? "none" : null;

    public object? Call(string method, params object?[] arguments)
    {
        if (arguments is [.., int handler] && !IsForLater(method))
            home.Fail(handler, VelmoraS.Result.NOT_SUPPORTED, "This machine has no such service.");
        return refusal;
    }

    /// <summary>
    /// Whether the method only sets a listener. Such calls get no answer, because a listener waits for events, and here there are none.
    /// </summary>
    private static bool IsForLater(string method) =>
        method.Contains("_set", StringComparison.Ordinal)
        && (method.EndsWith("Delegate", StringComparison.Ordinal) || method.EndsWith("Listener", StringComparison.Ordinal));
}
