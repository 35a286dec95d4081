using System.Collections;

namespace Gantry;

/// <summary>An enumerator that a component runs step by step, over several frames.</summary>
public sealed class Routine
{
    private static Routine? current;

    private readonly Component host;

    /// <summary>
    /// The routine that started this one. Set to null when this one ends, because otherwise long chains of ended routines would stay in
    /// memory.
    /// </summary>
    private Routine? startedBy;

    /// <summary>The enumerator, and those that it has yielded. The innermost one is the last.</summary>
    private readonly List<IEnumerator> nested = new(2);
    private Routine? waitsFor;
    private List<Routine>? waiters;
    private Operation? operation;
    private bool stepping;
    private bool atFrameEnd;
    private bool onScaledTime;
    private int afterFrame;
    private double dueTime;

    internal Routine(Component host, IEnumerator steps)
    {
        this.host = host;
        Name = NameOf(steps);
        startedBy = current;
        nested.Add(steps);
    }

    /// <summary>Whether the routine has ended or was stopped.</summary>
    public bool Done { get; private set; }

    /// <summary>Name of the method that created the enumerator.</summary>
    public string Name { get; }

    /// <summary>
    /// Whether the routine pauses while its object is inactive, instead of ending. See <see cref="Component.RunPatiently"/>.
    /// </summary>
    internal bool IsPatient { get; init; }

    /// <summary>False while a patient routine is paused, because its object is inactive.</summary>
    internal bool IsAwake => !IsPatient || host.Obj.Active;

    /// <summary>
    /// Finds the name of the method that has created an enumerator. The compiler names the enumerator's class "&lt;Method&gt;d__3" for a
    /// method and "&lt;&lt;Outer&gt;g__Method|3_0&gt;d" for a local function.
    /// </summary>
    internal static string NameOf(IEnumerator steps)
    {
        string type = steps.GetType().Name;
        int local = type.IndexOf(">g__", StringComparison.Ordinal);
        if (local > 0 && type.IndexOf('|', local) is > 0 and int bar)
            return type[(local + 4)..bar];
        int end = type.IndexOf('>');
        return type.StartsWith('<') && end > 1 ? type[1..end] : type;
    }

    internal bool IsOf(SceneObject top) => host.Transform.IsBelow(top.Transform);

    internal bool IsDue(bool frameEnd)
    {
        if (waitsFor is not null || atFrameEnd != frameEnd || Clock.Frame <= afterFrame || !IsAwake)
            return false;
        if (operation is not null)
            return operation.IsDone;
        // The sum of frame times may be slightly smaller than a round number. The tolerance prevents that the routine waits for another
        // frame.
        return dueTime <= (onScaledTime ? Clock.Now : Clock.UnscaledNow) + 1e-6;
    }

    /// <summary>Runs the routine until it has to wait again.</summary>
    internal void Advance()
    {
        Routine? outer = current;
        current = this;
        stepping = true;
        waitsFor = null;
        operation = null;
        while (!Done)
        {
            IEnumerator top = nested[^1];
            bool more = false;
            try
            {
                more = top.MoveNext();
            }
            catch (Exception error)
            {
                host.Fail(error, Name);
            }
            if (Done)
                break;
            if (more)
            {
                if (top.Current is IEnumerator inner)
                    nested.Add(inner);
                else if (MustWait(top.Current))
                    break;
                continue;
            }
            nested.RemoveAt(nested.Count - 1);
            Dispose(top);
            if (nested.Count > 0 || Done)
                continue;
            Done = true;
            host.Forget(this);
        }
        stepping = false;
        current = outer;
        if (!Done)
            return;
        startedBy = null;
        // If the routine was stopped during its own step, its enumerators could not be disposed until now.
        DisposeNested();
        if (waiters == null)
            return;
        foreach (Routine waiter in waiters)
            if (!waiter.Done && waiter.waitsFor == this)
                waiter.Advance();
        waiters = null;
    }

    internal void Stop()
    {
        if (Done)
            return;
        Done = true;
        waiters = null;
        host.Forget(this);
        if (waitsFor is { Done: false } other && other.startedBy == this)
            other.Stop();
        startedBy = waitsFor = null;
        if (!stepping)
            DisposeNested();
    }

    private bool MustWait(object? what)
    {
        // A routine that waits usually continues in the next frame at the earliest, not in a later phase of this one. Wait.FrameEnd and the
        // wait for another routine may end in the same frame.
        afterFrame = Clock.Frame;
        atFrameEnd = false;
        dueTime = double.NegativeInfinity;
        switch (what)
        {
            case Wait wait when wait == Wait.FrameEnd:
                atFrameEnd = true;
                if (!FrameLoop.AtFrameEnd)
                    afterFrame--;
                return true;
            case Wait wait:
                onScaledTime = wait.Scaled;
                dueTime = (wait.Scaled ? Clock.Now : Clock.UnscaledNow) + wait.Length;
                return true;
            case Routine { Done: true }:
                return false;
            case Routine other:
                waitsFor = other;
                (other.waiters ??= []).Add(this);
                return true;
            case Operation { IsDone: true }:
                return false;
            case Operation work:
                operation = work;
                return true;
            default:
                return true;
        }
    }

    private void DisposeNested()
    {
        while (nested.Count > 0)
        {
            IEnumerator top = nested[^1];
            nested.RemoveAt(nested.Count - 1);
            Dispose(top);
        }
    }

    private void Dispose(IEnumerator steps)
    {
        try
        {
            (steps as IDisposable)?.Dispose();
        }
        catch (Exception error)
        {
            host.Fail(error, Name);
        }
    }
}
