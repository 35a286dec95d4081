using System.Reflection;

namespace Gantry;

/// <summary>What the frame needs to know of a component class, worked out once.</summary>
internal sealed class ClassInfo
{
    private static readonly Dictionary<Type, ClassInfo> Known = [];

    private Member[]? members;

    private ClassInfo(Type type)
    {
        Type = type;
        Frame = Overrides("HookFrame");
        Late = Overrides("HookLate");
        Waits = Frame || Late || Overrides("HookFirstRun");
        Advances = Overrides("Advance");
        Outside = Overrides("HookPaused") || Overrides("HookQuit");
        OrderAttribute? order = type.GetCustomAttribute<OrderAttribute>(true);
        FrameOrder = order?.Frame ?? 0;
        LateOrder = order?.Late ?? 0;
    }

    public Type Type { get; }
    public bool Frame { get; }
    public bool Late { get; }

    /// <summary>Must pass a first-run phase before frame and late hooks.</summary>
    public bool Waits { get; }

    /// <summary>One of the engine's own that move on in the presentation phase, sorted like frame hooks.</summary>
    public bool Advances { get; }

    /// <summary>Wants to hear of pauses or the end.</summary>
    public bool Outside { get; }
    public int FrameOrder { get; }
    public int LateOrder { get; }

    /// <summary>The authored members, looked up at first use.</summary>
    public Member[] Members => members ??= Member.AllOf(Type);

    public static Component Make(Type type) => (Component)Activator.CreateInstance(type)!;

    public static ClassInfo Of(Type type)
    {
        if (!Known.TryGetValue(type, out ClassInfo? info))
            Known.Add(type, info = new ClassInfo(type));
        return info;
    }

    private bool Overrides(string hook) =>
        Type.GetMethod(
            hook,
            BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public,
            hook == "HookPaused" ? [typeof(bool)] : []
        )?.DeclaringType != typeof(Component);
}
