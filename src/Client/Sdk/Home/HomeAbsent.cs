using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>A service that this machine doesn't have: whoever waits for an answer hears so, and nothing is ever told to have happened.</summary>
/// <param name="refusal">What its calls give back at once.</param>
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

    /// <summary>Whoever listens for what may happen some day hears nothing, for nothing happens.</summary>
    private static bool IsForLater(string method) =>
        method.Contains("_set", StringComparison.Ordinal)
        && (method.EndsWith("Delegate", StringComparison.Ordinal) || method.EndsWith("Listener", StringComparison.Ordinal));
}
