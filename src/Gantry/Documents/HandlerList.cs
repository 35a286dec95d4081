using System.Reflection;

namespace Gantry;

/// <summary>
/// The handlers of an event, in order. They are methods that layouts and other documents name (see <see cref="TrellisEventHandler"/>), or
/// actions that were added by code.
/// </summary>
public sealed class HandlerList
{
    /// <summary>Among the arguments of a handler, stands for the object that raised the event.</summary>
    internal static readonly object Sender = new();

    private sealed class Handler
    {
        public Action? Code;
        public Component? Target;
        public MethodInfo? Method;
        public object?[] Arguments = [];
        public bool Once;
        public bool Removed;

        public bool IsValid => !Removed && (Code == null ? Target.IsAlive() : Code.Target is not EngineObject { Dead: true });
    }

    private readonly List<Handler> handlers = [];

    public int Count => handlers.Count;

    /// <summary>Whether the list has a handler that can still be called, because its target isn't destroyed.</summary>
    public bool HasValid
    {
        get
        {
            foreach (Handler handler in handlers)
                if (handler.IsValid)
                    return true;
            return false;
        }
    }

    /// <summary>Adds a handler. If it is in the list already, only <paramref name="once"/> is changed.</summary>
    /// <param name="once">The handler is removed when it is called.</param>
    public void Add(Action handler, bool once = false)
    {
        foreach (Handler known in handlers)
        {
            if (known.Code != handler)
                continue;
            known.Once = once;
            return;
        }
        handlers.Add(new() { Code = handler, Once = once });
    }

    /// <summary>Replaces all handlers by this one.</summary>
    public void Set(Action handler)
    {
        Clear();
        Add(handler);
    }

    public void Remove(Action handler)
    {
        int index = handlers.FindIndex(known => known.Code == handler);
        if (index < 0)
            return;
        handlers[index].Removed = true;
        handlers.RemoveAt(index);
    }

    public void Clear()
    {
        foreach (Handler handler in handlers)
            handler.Removed = true;
        handlers.Clear();
    }

    /// <summary>
    /// Runs the handlers that are in the list at the start. Skips those that are removed meanwhile or whose target is destroyed.
    /// </summary>
    public void Run(EngineObject? sender = null)
    {
        if (handlers.Count == 0)
            return;
        foreach (Handler handler in handlers.ToArray())
        {
            if (!handler.IsValid)
                continue;
            if (handler.Once)
            {
                handler.Removed = true;
                handlers.Remove(handler);
            }
            Call(handler, sender);
        }
    }

    internal void Bind(Component target, MethodInfo method, object?[] arguments) =>
        handlers.Add(
            new()
            {
                Target = target,
                Method = method,
                Arguments = arguments,
            }
        );

    /// <summary>
    /// Copies the handlers while a tree of objects is copied. Targets in that tree are replaced by their copies. Actions that don't belong
    /// to an engine object, such as closures, are left out.
    /// </summary>
    internal HandlerList Copy()
    {
        HandlerList copy = new();
        foreach (Handler handler in handlers)
        {
            if (handler.Code == null)
            {
                object?[] arguments = Array.ConvertAll(
                    handler.Arguments,
                    static value => value is EngineObject thing ? thing.Twin ?? thing : value
                );
                copy.Bind((Component)(handler.Target!.Twin ?? handler.Target), handler.Method!, arguments);
            }
            else if (handler.Code.Target is EngineObject target)
            {
                copy.handlers.Add(new() { Code = handler.Code.Method.CreateDelegate<Action>(target.Twin ?? target), Once = handler.Once });
            }
        }
        return copy;
    }

    private static void Call(Handler handler, EngineObject? sender)
    {
        try
        {
            if (handler.Code is not null)
                handler.Code();
            else
                handler.Method!.Invoke(handler.Target, Filled(handler, sender));
        }
        catch (Exception error)
        {
            Exception cause = error is TargetInvocationException { InnerException: { } inner } ? inner : error;
            Log.Exception(
                cause,
                handler.Code is { } code
                    ? $"{code.Method.DeclaringType?.Name}.{code.Method.Name}"
                    : $"{handler.Target!.Obj.Path}, {handler.Method!.DeclaringType?.Name}.{handler.Method.Name}"
            );
        }
    }

    private static object?[] Filled(Handler handler, EngineObject? sender)
    {
        int place = Array.IndexOf(handler.Arguments, Sender);
        if (place < 0)
            return handler.Arguments;
        object?[] filled = (object?[])handler.Arguments.Clone();
        ParameterInfo[] parameters = handler.Method!.GetParameters();
        for (int i = place; i < filled.Length; i++)
            if (filled[i] == Sender)
                filled[i] = As(sender, parameters[i].ParameterType);
        return filled;
    }

    /// <summary>The sender itself, its object, its transform or one of its components, depending on the type of the parameter.</summary>
    private static EngineObject? As(EngineObject? sender, Type wanted)
    {
        if (wanted.IsInstanceOfType(sender))
            return sender;
        SceneObject? obj = sender switch
        {
            SceneObject own => own,
            Component component => component.Obj,
            Transform transform => transform.Obj,
            _ => null,
        };
        if (obj == null)
            return null;
        if (wanted == typeof(SceneObject))
            return obj;
        if (wanted == typeof(Transform))
            return obj.Transform;
        foreach (Component component in obj.Components)
            if (wanted.IsInstanceOfType(component))
                return component;
        return null;
    }
}
