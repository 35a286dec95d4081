using Gantry;

namespace RuneClash.Battle;

/// <summary>Under it hang the bars and bubbles of units. Several screens have one; the latest one set wins.</summary>
public sealed class HUDRoot : Component
{
    private static SceneObject? current;

    public static SceneObject? go
    {
        get => current.OrNone();
        set => current = value;
    }

    public void Reset() => go = Obj;

    protected override void HookCreated() => Reset();

    protected override void HookDestroyed() => go = null;
}
