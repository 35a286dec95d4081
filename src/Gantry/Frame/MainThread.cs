using System.Collections.Concurrent;
using System.Threading;

namespace Gantry;

/// <summary>
/// The engine has one main thread. Actions that other threads post run there at the start of a frame, in the order of their arrival. Code
/// after an <c>await</c> returns to the main thread in the same way.
/// </summary>
internal sealed class MainThread : SynchronizationContext
{
    private static readonly ConcurrentQueue<Action> Posted = new();
    private static readonly MainThread Context = new();
    private static int threadId;

    private MainThread() { }

    /// <summary>Makes the calling thread the main one.</summary>
    public static void Enter()
    {
        if (Current is not MainThread)
            SetSynchronizationContext(Context);
        threadId = Environment.CurrentManagedThreadId;
    }

    public static void Queue(Action action) => Posted.Enqueue(action);

    public static void RunPosted()
    {
        // Actions that are posted by these actions wait for the next frame, so that the loop always ends.
        for (int count = Posted.Count; count > 0 && Posted.TryDequeue(out Action? action); count--)
            Guard.Run(action, "a posted call");
    }

    public static void Clear() => Posted.Clear();

    public override void Post(SendOrPostCallback call, object? state) => Queue(() => call(state));

    public override void Send(SendOrPostCallback call, object? state)
    {
        if (Environment.CurrentManagedThreadId == threadId)
        {
            call(state);
            return;
        }
        using ManualResetEventSlim done = new();
        Exception? thrown = null;
        Queue(() =>
        {
            try
            {
                call(state);
            }
            catch (Exception error)
            {
                thrown = error;
            }
            finally
            {
                done.Set();
            }
        });
        done.Wait();
        if (thrown is not null)
            throw new System.Reflection.TargetInvocationException(thrown);
    }
}
