namespace Gantry;

/// <summary>
/// Marks a property that documents set and copies take over, as they do with public fields. Also marks a plain class or struct that may be
/// the type of such a property or field.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>
/// When the components of a class run, among all frame hooks and among all late hooks. Lower numbers run first. The default is 0.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OrderAttribute(int frame = 0, int late = 0) : Attribute
{
    public int Frame { get; } = frame;
    public int Late { get; } = late;
}

/// <summary>
/// Marks a static method without parameters that shows something in a certain state. <c>./play --demo Class.Method</c> runs it, and so do
/// tests.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DemoAttribute : Attribute;

/// <summary>
/// Marks a method that documents and the events of clips may call. They can't call any other method, because documents may be downloaded.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TrellisEventHandler : Attribute;

/// <summary>
/// Marks a method for the events of clips, in the same way as <see cref="TrellisEventHandler"/>. The tooltip describes the form of its
/// argument.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LegacyAnimationEventFuntionsAttribute(string tooltip = "") : Attribute
{
    public string Tooltip { get; } = tooltip;
}
