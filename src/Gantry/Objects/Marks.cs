namespace Gantry;

/// <summary>On a property: documents set it and copies take it over, as they do with public fields. On a plain class: it may stand inside a component's authored members.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Place of a component class among the frame hooks and among the late hooks; lower comes first, default 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int frame = 0, int late = 0) : Attribute
{
    public int Frame { get; } = frame;
    public int Late { get; } = late;
}

/// <summary>On a static method without arguments: shows one thing in one state, for people, pictures and tests.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DemoAttribute : Attribute;

/// <summary>Only methods with this mark can be called from documents: layouts may be downloaded.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TrellisEventHandler : Attribute;

/// <summary>Marks a method that clip events call; the tooltip names the form of its argument.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LegacyAnimationEventFuntionsAttribute(string tooltip = "") : Attribute
{
    public string Tooltip { get; } = tooltip;
}
