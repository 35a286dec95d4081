using System.Collections;

namespace Gantry;

/// <summary>
/// Behaviour of an object. Subclasses override the hooks that they need. They must not do any work in the constructor, because layouts and
/// other documents set their members only after it. Other objects may be destroyed at any time: check references to them with
/// <see cref="Alive.IsAlive"/>.
/// </summary>
public abstract class Component : EngineObject
{
    private readonly ClassInfo info;
    private List<Routine>? routines;
    private bool enabled = true;
    private bool created;
    private bool isDying;

    protected Component() => info = ClassInfo.Of(GetType());

    public SceneObject Obj { get; internal set; } = null!;

    public Transform Transform => Obj.Transform;

    /// <summary>The component's own switch. While it is off, the component isn't live and its frame hooks don't run.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (Obj is not null)
                Settle();
        }
    }

    /// <summary>Whether the component is switched on and its object is active in the hierarchy.</summary>
    public bool IsLive { get; private set; }

    /// <summary>
    /// Whether the created hook has begun. Before that, the members may still be getting their values from a layout, or from the object
    /// that is copied. Such changes must not raise events.
    /// </summary>
    protected bool IsCreated => created;

    /// <summary>Whether the first-run hook has run. Only then the frame and late hooks may run.</summary>
    internal bool Ran { get; private set; }

    internal Member[] Members => info.Members;

    /// <summary>The engine runs it once, within the call that adds the component or when its object first becomes active.</summary>
    protected virtual void HookCreated() { }

    protected virtual void HookEnabled() { }

    /// <summary>
    /// Runs once before the first frame hook, never within the call that adds the component. If it returns an enumerator, that is started
    /// as a routine.
    /// </summary>
    protected virtual IEnumerator? HookFirstRun() => null;

    protected virtual void HookFrame() { }

    protected virtual void HookLate() { }

    protected virtual void HookDisabled() { }

    protected virtual void HookDestroyed() { }

    /// <summary>The window was minimised (true) or restored (false). Also called with both values after the computer has slept.</summary>
    protected virtual void HookPaused(bool paused) { }

    protected virtual void HookQuit() { }

    /// <summary>
    /// Starts a routine. Its first step runs at once. It ends when the object is deactivated. On an inactive object it is not started.
    /// </summary>
    /// <exception cref="MissingObjectException">The component is destroyed.</exception>
    public Routine RunRoutine(IEnumerator steps) => Begin(steps, isPatient: false);

    /// <summary>
    /// Starts a routine that pauses while the object is inactive, instead of ending. It must not block the player's input while it waits,
    /// because the block would stay during the pause. All routines that it waits for must be started in the same way.
    /// </summary>
    /// <exception cref="MissingObjectException">The component is destroyed.</exception>
    public Routine RunPatiently(IEnumerator steps) => Begin(steps, isPatient: true);

    private Routine Begin(IEnumerator steps, bool isPatient)
    {
        if (Dead)
            throw new MissingObjectException($"{GetType().Name} is destroyed and can't run \"{Routine.NameOf(steps)}\".");
        Routine routine = new(this, steps) { IsPatient = isPatient };
        if (!isPatient && !Obj.Active)
        {
            Log.Warning($"\"{routine.Name}\" was not started: \"{Obj.Path}\" is inactive.");
            routine.Stop();
            return routine;
        }
        (routines ??= []).Add(routine);
        Routines.Start(routine);
        return routine;
    }

    public void EndRoutine(Routine? routine) => routine?.Stop();

    /// <summary>Ends all routines whose enumerators were created by the method of that name.</summary>
    public void EndRoutine(string method)
    {
        for (int i = (routines?.Count ?? 0) - 1; i >= 0; i--)
            if (i < routines!.Count && routines[i].Name == method)
                routines[i].Stop();
    }

    public void EndRoutines()
    {
        while (routines is { Count: > 0 })
            routines[^1].Stop();
    }

    /// <summary>Calls a method of this component after that many seconds of game time.</summary>
    public void CallLater(Action method, float seconds) => Routines.Later(this, method, seconds);

    public void CancelLater(Action method) => Routines.CancelLater(this, method);

    /// <summary>
    /// For the engine's own components: called when <see cref="IsLive"/> has changed, before the enabled or disabled hook.
    /// </summary>
    private protected virtual void Switched(bool on) { }

    /// <summary>For the engine's own components: called in each frame, after the frame hooks.</summary>
    internal virtual void Advance() { }

    /// <summary>Runs a hook. An exception in it is logged and doesn't stop other hooks.</summary>
    internal void Run(Hook hook)
    {
        try
        {
            switch (hook)
            {
                case Hook.Created:
                    HookCreated();
                    break;
                case Hook.Enabled:
                    HookEnabled();
                    break;
                case Hook.FirstRun:
                    if (HookFirstRun() is { } steps && !Dead && Obj.Active)
                        RunRoutine(steps);
                    break;
                case Hook.Frame:
                    HookFrame();
                    break;
                case Hook.Advance:
                    Advance();
                    break;
                case Hook.Late:
                    HookLate();
                    break;
                case Hook.Disabled:
                    HookDisabled();
                    break;
                case Hook.Destroyed:
                    HookDestroyed();
                    break;
                case Hook.Paused or Hook.Restored:
                    HookPaused(hook == Hook.Paused);
                    break;
                case Hook.Quit:
                    HookQuit();
                    break;
            }
        }
        catch (Exception error)
        {
            Fail(error, $"Hook{hook}");
        }
    }

    internal void Forget(Routine routine) => routines?.Remove(routine);

    /// <summary>Ends the routines that were not started by <see cref="RunPatiently"/>, because the object has become inactive.</summary>
    internal void EndImpatient()
    {
        for (int i = (routines?.Count ?? 0) - 1; i >= 0; i--)
            if (i < routines!.Count && !routines[i].IsPatient)
                routines[i].Stop();
    }

    internal void Create()
    {
        if (created || Dead || !Obj.Active)
            return;
        created = true;
        Run(Hook.Created);
    }

    /// <summary>Makes the component live, or stops that, depending on its switch and its object. Runs the hook for the change.</summary>
    internal void Settle()
    {
        bool should = created && enabled && !Dead && Obj.Active;
        if (should == IsLive)
            return;
        IsLive = should;
        Activation.Version++;
        FrameLoop.Enlist(this, info, should);
        Switched(should);
        Run(should ? Hook.Enabled : Hook.Disabled);
    }

    internal void FirstRun()
    {
        if (Ran || !IsLive)
            return;
        Ran = true;
        Run(Hook.FirstRun);
    }

    /// <summary>Runs the destroyed hook. The component is already disabled then.</summary>
    internal void Die()
    {
        if (isDying)
            return;
        isDying = true;
        if (created)
            Run(Hook.Destroyed);
        Dead = true;
        EndRoutines();
    }

    /// <summary>Destroys this component alone.</summary>
    internal void Remove()
    {
        if (Dead)
            return;
        enabled = false;
        Settle();
        EndRoutines();
        Die();
        Obj.Drop(this);
    }

    internal void Fail(Exception error, string where) => Log.Exception(error, $"{Obj.Path}, {GetType().Name}.{where}");
}

internal enum Hook
{
    Created,
    Enabled,
    FirstRun,
    Frame,
    Advance,
    Late,
    Disabled,
    Destroyed,
    Paused,
    Restored,
    Quit,
}
