using System.Reflection;

namespace Gantry;

/// <summary>What happens at an event, in order: bound by documents to marked methods, or added from code.</summary>
public sealed class HandlerList
{
    /// <summary>The argument that stands for whoever raised the event.</summary>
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

    /// <summary>Holds at least one handler whose target lives.</summary>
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

    /// <summary>The same target and method is listed once.</summary>
    /// <param name="once">It goes after its first call.</param>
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

    /// <summary>Replaces all by one.</summary>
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

    /// <summary>Runs the handlers as they stood at the start, skipping removed ones and dead targets.</summary>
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

    /// <summary>While a tree is copied: targets within it become their twins. A closure has no twin and stays behind.</summary>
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

    /// <summary>The sender itself, its object or its transform, as the parameter asks.</summary>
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
