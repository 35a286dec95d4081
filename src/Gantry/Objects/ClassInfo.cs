using System.Reflection;

namespace Gantry;

/// <summary>What the engine needs to know about a class of components. It is found out once for each class.</summary>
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

    /// <summary>The class has a first-run hook, or hooks that may run only after it.</summary>
    public bool Waits { get; }

    /// <summary>The class overrides <see cref="Component.Advance"/>. Only the engine's own components do that.</summary>
    public bool Advances { get; }

    /// <summary>The class has hooks for pauses or for the end of the program.</summary>
    public bool Outside { get; }
    public int FrameOrder { get; }
    public int LateOrder { get; }

    /// <summary>The members that layouts and other documents can set. They are looked up at the first access.</summary>
    public Member[] Members => members ??= Member.AllOf(Type);

    public static Component Make(Type type) => (Component)Activator.CreateInstance(type)!;

    public static ClassInfo Of(Type type)
    {
        if (!Known.TryGetValue(type, out ClassInfo? info))
        {
            info = new ClassInfo(type);
            Known.Add(type, info);
        }
        return info;
    }

    private bool Overrides(string hook)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;
        Type[] parameters = hook == "HookPaused" ? [typeof(bool)] : [];
        return Type.GetMethod(hook, all, parameters)?.DeclaringType != typeof(Component);
    }
}
