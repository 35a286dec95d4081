using System.Collections;

namespace Gantry.Tests;

/// <summary>Records the hooks that it overrides as "object.hook". Then runs what a test has set for that hook, but only once.</summary>
public sealed class Probe : Component
{
    public static readonly List<string> Heard = [];
    public static readonly Dictionary<string, Action<Probe>> Reactions = [];

    protected override void HookCreated() => Note("created");

    protected override void HookEnabled() => Note("enabled");

    protected override void HookFrame() => Note("frame");

    protected override void HookLate() => Note("late");

    protected override void HookDisabled() => Note("disabled");

    protected override void HookDestroyed() => Note("destroyed");

    protected override IEnumerator? HookFirstRun()
    {
        Note("first");
        return null;
    }

    public IEnumerator Busy()
    {
        try
        {
            while (true)
                yield return null;
        }
        finally
        {
            Note("released");
        }
    }

    public static string Told()
    {
        string told = string.Join(' ', Heard);
        Heard.Clear();
        return told;
    }

    private void Note(string what)
    {
        string hook = $"{Obj.Name}.{what}";
        Heard.Add(hook);
        if (Reactions.Remove(hook, out Action<Probe>? reaction))
            reaction(this);
    }
}
