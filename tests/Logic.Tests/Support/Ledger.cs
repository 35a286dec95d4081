using System;
using System.Reflection;
using System.Threading;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>
/// An <see cref="IUnitActor"/>, which in the game shows a unit on the screen. This one only counts: plus one when a unit gets it, minus one
/// when the unit is removed.
/// </summary>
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

/// <summary>An <see cref="IUnitActor"/> that throws an exception when its unit hides or becomes visible again.</summary>
public class FailingView : DispatchProxy
{
    public static void Give(Unit unit) => Ledger.Give(unit, Create<IUnitActor, FailingView>());

    protected override object? Invoke(MethodInfo? method, object?[]? args) =>
        method!.Name == nameof(IUnitActor.SetAbility_Hide) ? throw new InvalidOperationException("view") : Ledger.Nothing(method);
}
