namespace Gantry;

/// <summary>
/// Marks a property that layouts and other documents can set, and that is copied with its object. Public fields don't need the mark. Also
/// marks a plain class or struct that may be the type of such a property or field.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>
/// Sets the order in which classes run within a frame: lower numbers run first, and the default is 0. <see cref="Frame"/> orders the calls
/// of <c>HookFrame</c> and <see cref="Component.Advance"/>, <see cref="Late"/> those of <c>HookLate</c>.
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
/// Marks a method that documents and the events of clips may call. They can't call unmarked methods. This is a protection, because the game
/// may load documents from a server on another computer.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TrellisEventHandler : Attribute;

/// <summary>
/// Marks a method for the events of clips, in the same way as <see cref="TrellisEventHandler"/>. The tooltip describes its argument or its
/// effect.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LegacyAnimationEventFuntionsAttribute(string tooltip = "") : Attribute
{
    public string Tooltip { get; } = tooltip;
}
