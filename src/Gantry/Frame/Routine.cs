using System.Collections;

namespace Gantry;

/// <summary>Handle of a running enumerator; compare by identity. Keep it only while it runs.</summary>
public sealed class Routine
{
    private static Routine? current;

    private readonly Component host;

    /// <summary>Known while this one runs: else each would hold all that ever led to it.</summary>
    private Routine? startedBy;

    /// <summary>The enumerator and those it yielded, innermost last.</summary>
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

    /// <summary>Ended by itself or stopped.</summary>
    public bool Done { get; private set; }

    /// <summary>The method that made the enumerator.</summary>
    public string Name { get; }

    /// <summary>Outlasts the time in which its object is inactive.</summary>
    internal bool IsPatient { get; init; }

    /// <summary>May take its next step.</summary>
    internal bool IsAwake => !IsPatient || host.Obj.Active;

    /// <summary>The compiler calls the class of a method's enumerator "&lt;Method&gt;d__3", that of a local function "&lt;&lt;Outer&gt;g__Method|3_0&gt;d".</summary>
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
        // Sums of frame times miss a round number by a hair; that must not cost a frame.
        return dueTime <= (onScaledTime ? Clock.Now : Clock.UnscaledNow) + 1e-6;
    }

    /// <summary>One step: up to the next thing to wait for.</summary>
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
        // Stopped in the middle of its step: only now may its locks be released.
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
        // The step that began in one phase goes on in the next frame, never later in the same one.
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
