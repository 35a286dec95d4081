using System.Collections;

namespace Gantry.Tests;

/// <summary>
/// Records each call of its hooks in <see cref="Heard"/>, as "object.hook". The end of the routine <see cref="Busy"/> is recorded like a
/// hook with the name "released". An action that a test has put into <see cref="Reactions"/> runs once, at the next call of that hook.
/// </summary>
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
