using System;
using System.Reflection;
using System.Threading;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>A view that answers nothing and only counts: plus one when it is given to a unit, minus one when it is told to go.</summary>
public class Ledger : DispatchProxy
{
    public static readonly ThreadLocal<int> Views = new();

    public static void Watch(Unit unit)
    {
        Views.Value++;
        Give(unit, Create<IUnitActor, Ledger>());
    }

    internal static void Give(Unit unit, IUnitActor? view) =>
        typeof(Unit).GetProperty(nameof(Unit.Actor))!.GetSetMethod(true)!.Invoke(unit, [view]);

    internal static object? Nothing(MethodInfo method) =>
        method.ReturnType.IsValueType && method.ReturnType != typeof(void) ? Activator.CreateInstance(method.ReturnType) : null;

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        if (method!.Name == nameof(IUnitActor.DestoryUnit))
            Views.Value--;
        return Nothing(method);
    }
}

/// <summary>A view that fails where it should hide its unit.</summary>
public class FailingView : DispatchProxy
{
    public static void Give(Unit unit) => Ledger.Give(unit, Create<IUnitActor, FailingView>());

    protected override object? Invoke(MethodInfo? method, object?[]? args) =>
        method!.Name == nameof(IUnitActor.SetAbility_Hide) ? throw new InvalidOperationException("view") : Ledger.Nothing(method);
}
