using System.Collections;

namespace Gantry;

/// <summary>
/// Behaviour of an object. Subclasses override the hooks they need and call the base step first.
/// They must not do work in the constructor (authored values are not there yet) and must not keep
/// references to destroyed objects without asking <see cref="Alive.IsAlive"/>.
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

    /// <summary>The component's own switch; off means no frame, late and enabled hooks.</summary>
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

    /// <summary>Switched on, on an object that is active in the hierarchy.</summary>
    public bool IsLive { get; private set; }

    /// <summary>Has had its created hook. Before that a document or a copy may still be filling in members: tell nobody of changes.</summary>
    protected bool IsCreated => created;

    /// <summary>Has had its first-run hook, so frame and late hooks may come.</summary>
    internal bool Ran { get; private set; }

    internal Member[] Members => info.Members;

    /// <summary>Once, inside the call that makes the component, or when its object first becomes active.</summary>
    protected virtual void HookCreated() { }

    protected virtual void HookEnabled() { }

    /// <summary>Once, before the first frame hook, never inside the making call. A returned routine is started.</summary>
    protected virtual IEnumerator? HookFirstRun() => null;

    protected virtual void HookFrame() { }

    protected virtual void HookLate() { }

    protected virtual void HookDisabled() { }

    protected virtual void HookDestroyed() { }

    /// <summary>The window was minimised or restored.</summary>
    protected virtual void HookPaused(bool paused) { }

    protected virtual void HookQuit() { }

    /// <summary>Runs the first step at once, the others in later frames, until the object is deactivated. On an inactive object it is refused.</summary>
    /// <exception cref="MissingObjectException">The component is destroyed.</exception>
    public Routine RunRoutine(IEnumerator steps) => Begin(steps, isPatient: false);

    /// <summary>What the player is to see to its end: while the object is inactive it only stands still, or does not begin yet. It must hold no lock meanwhile, and what it waits for must be as patient.</summary>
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

    /// <summary>Ends all routines that the method of that name made.</summary>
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

    /// <summary>Calls a method of this component after that much scaled time.</summary>
    public void CallLater(Action method, float seconds) => Routines.Later(this, method, seconds);

    public void CancelLater(Action method) => Routines.CancelLater(this, method);

    /// <summary>For the engine's own components: the component went on or off, before its hook.</summary>
    private protected virtual void Switched(bool on) { }

    /// <summary>For the engine's own components: their step in the presentation phase.</summary>
    internal virtual void Advance() { }

    /// <summary>The only way to a hook: one that throws is logged and ends only itself.</summary>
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

    /// <summary>Its object has become inactive.</summary>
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

    /// <summary>Brings the component on or off, as it should be by now.</summary>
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

    /// <summary>The last hook. The component has been switched off before.</summary>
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
