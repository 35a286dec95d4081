using System;
using System.Collections;

namespace Gantry;

/// <summary>
/// Behaviour of an object. Subclasses override the hooks they need and call the base step first.
/// They must not do work in the constructor (authored values are not there yet) and must not keep
/// references to destroyed objects without asking <see cref="Alive.IsAlive"/>.
/// </summary>
public abstract class Component : EngineObject
{
    public SceneObject Obj { get; internal set; } = null!;
    public Transform Transform => Obj.Transform;

    /// <summary>The component's own switch; off means no frame, late and enabled hooks.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Switched on, on an object that is active in the hierarchy.</summary>
    public bool IsLive => false;

    /// <summary>Once, inside the call that makes the component, or when its object first becomes active.</summary>
    protected internal virtual void HookCreated() { }
    protected internal virtual void HookEnabled() { }

    /// <summary>Once, before the first frame hook, never inside the making call. A returned routine is started.</summary>
    protected internal virtual IEnumerator? HookFirstRun() => null;
    protected internal virtual void HookFrame() { }
    protected internal virtual void HookLate() { }
    protected internal virtual void HookDisabled() { }
    protected internal virtual void HookDestroyed() { }

    /// <summary>The window was minimised or restored.</summary>
    protected internal virtual void HookPaused(bool paused) { }
    protected internal virtual void HookQuit() { }

    /// <summary>Runs the first step at once, the others in later frames, until the object is deactivated.</summary>
    public Routine RunRoutine(IEnumerator steps) => new();
    public void EndRoutine(Routine? routine) { }

    /// <summary>Ends all routines that the method of that name made.</summary>
    public void EndRoutine(string method) { }
    public void EndRoutines() { }

    /// <summary>Calls a method of this component after that much scaled time.</summary>
    public void CallLater(Action method, float seconds) { }
    public void CancelLater(Action method) { }
}
