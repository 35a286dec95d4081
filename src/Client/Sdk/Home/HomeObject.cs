using System.Reflection;
using VelmoraS.Internal;

namespace RuneClash.Sdk;

/// <summary>
/// Lets the game call methods of an object by their names, like those of a class of the platform. So the methods must have exactly the
/// names that the callers use.
/// </summary>
/// <param name="target">The object.</param>
/// <param name="otherwise">Gets calls that nothing else can answer, and calls that throw an exception.</param>
/// <param name="answers">Answers calls and fields that <paramref name="target"/> does not have.</param>
internal sealed class HomeObject(object target, IOutsideObject? otherwise = null, Func<string, object?>? answers = null) : IOutsideObject
{
    private readonly Dictionary<(string Name, int Count), (MethodInvoker Call, ParameterInfo[] Parameters)?> methods = [];

    public IOutsideObject New() => new HomeObject(Activator.CreateInstance(target.GetType())!);

    public object? Field(string name) => target.GetType().GetField(name)?.GetValue(target) ?? answers?.Invoke(name) ?? LogMissing(name);

    public object? Call(string method, params object?[] arguments)
    {
        if (
            Find(method, arguments.Length) is not { } found
            || !Array.TrueForAll(found.Parameters, parameter => Fits(arguments[parameter.Position], parameter.ParameterType))
        )
        {
            if (answers?.Invoke(method) is { } answer)
                return answer;
            string[] types = Array.ConvertAll(arguments, static argument => argument?.GetType().Name ?? "null");
            LogMissing($"{method}({string.Join(", ", types)})");
            return otherwise?.Call(method, arguments);
        }
        try
        {
            return found.Call.Invoke(target, arguments.AsSpan());
        }
        catch (Exception e) when (otherwise != null)
        {
            Gantry.Log.Exception(e, method);
            return otherwise?.Call(method, arguments);
        }
    }

    private static bool Fits(object? argument, Type type) => argument == null ? !type.IsValueType : type.IsInstanceOfType(argument);

    private (MethodInvoker Call, ParameterInfo[] Parameters)? Find(string name, int count)
    {
        // crash reports come from any thread
        lock (methods)
        {
            if (methods.TryGetValue((name, count), out (MethodInvoker, ParameterInfo[])? known))
                return known;
            MethodInfo? method = Array.Find(
                target.GetType().GetMethods(),
                method => method.Name == name && method.GetParameters().Length == count
            );
            (MethodInvoker, ParameterInfo[])? found = method == null ? null : (MethodInvoker.Create(method), method.GetParameters());
            methods.Add((name, count), found);
            return found;
        }
    }

    private object? LogMissing(string what)
    {
        Gantry.Log.Error($"{target.GetType().Name} has no {what}.");
        return null;
    }
}
