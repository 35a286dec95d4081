using System.Collections;
using Orvick;

namespace RuneClash.App;

/// <summary>Runs routines that can be stopped by their method, their tag or their owner. Main thread only.</summary>
public sealed class CoroutineHelper : SingletonMono<CoroutineHelper>
{
    public sealed class CoroutineTask(Component? mono, IEnumerator enumerator)
    {
        public bool hasMono { get; } = mono.IsAlive();

        /// <summary>The owner that runs the routine. null if the helper itself does.</summary>
        public Component? mono { get; } = mono;

        public IEnumerator enumerator { get; } = enumerator;

        public Routine? taskCoroutine { get; internal set; }

        public Routine? methodCoroutine { get; internal set; }

        public Action? finishDelegate { get; init; }

        public Action? cancelDelegate { get; init; }

        /// <summary>The name of the method unless a tag was given.</summary>
        public string tag { get; internal set; } = "";

        public bool HasMethodName(string methodName) => methodCoroutine?.Name == methodName;
    }

    private readonly List<CoroutineTask> coroutineTasks = [];

    public static Routine? StartCoroutineTask(Component? mono, IEnumerator? steps, Action? finish, Action? cancel, out CoroutineTask? task)
    {
        task = null;
        if (steps == null)
            return null;
        CoroutineTask started = task = new(mono, steps) { finishDelegate = finish, cancelDelegate = cancel };
        started.taskCoroutine = Instance.HostOf(started).RunRoutine(Instance.RunTask(started));
        if (started.tag == "")
            started.tag = started.methodCoroutine!.Name;
        Instance.coroutineTasks.Add(started);
        return started.taskCoroutine;
    }

    public static Routine? StartCoroutineTask(IEnumerator? steps, Action? finish = null, Action? cancel = null) =>
        StartCoroutineTask(null, steps, finish, cancel, out _);

    public static Routine? StartCoroutineTask(Component? mono, IEnumerator? steps, Action? finish = null, Action? cancel = null) =>
        StartCoroutineTask(mono, steps, finish, cancel, out _);

    public static Routine? StartCoroutineTaskWithTag(
        Component? mono,
        string tag,
        IEnumerator? steps,
        Action? finish = null,
        Action? cancel = null
    )
    {
        Routine? routine = StartCoroutineTask(mono, steps, finish, cancel, out CoroutineTask? task);
        task?.tag = tag;
        return routine;
    }

    public static Routine? InvokeWithDelay(float delay, Action callback) => StartCoroutineTask(DelayRoutine(delay), callback);

    /// <param name="mono">Stops only the routines of this owner. If it is null or destroyed, stops those of all owners.</param>
    public static void StopCoroutineTasks(Component? mono, string methodName) => Stop(mono, task => task.HasMethodName(methodName));

    public static void StopCoroutineTasks(string methodName) => StopCoroutineTasks(null, methodName);

    public static void StopCoroutineTasks(CoroutineTask task) => Stop(null, other => other == task);

    public static void StopCoroutineTasksWithTag(string tag, Component? mono = null) => Stop(mono, task => task.tag == tag);

    public static void StopAllCoroutineTasks(Component? mono = null) => Stop(mono, static _ => true);

    /// <summary>Removes the entries of owners that were destroyed, because their routines never report an end.</summary>
    public static void Cleanup() => Instance.coroutineTasks.RemoveAll(static task => task.hasMono && !task.mono.IsAlive());

    public static CoroutineTask[] GetCoroutineTasksWithMethodName(string methodName) =>
        [.. Instance.coroutineTasks.Where(task => task.HasMethodName(methodName))];

    public static CoroutineTask[] GetCoroutineTasksWithTag(string tag) =>
        IsCreated() ? [.. Instance.coroutineTasks.Where(task => task.tag == tag)] : [];

    private static void Stop(Component? mono, Func<CoroutineTask, bool> wanted)
    {
        // use a copy, because a cancel action may start or stop other routines
        foreach (
            CoroutineTask task in Instance.coroutineTasks.Where(task => wanted(task) && (!mono.IsAlive() || task.mono == mono)).ToArray()
        )
        {
            Instance.coroutineTasks.Remove(task);
            Component host = Instance.HostOf(task);
            host.EndRoutine(task.taskCoroutine);
            host.EndRoutine(task.methodCoroutine);
            task.cancelDelegate?.Invoke();
        }
    }

    private static IEnumerator DelayRoutine(float seconds)
    {
        yield return Wait.Seconds(seconds);
    }

    private Component HostOf(CoroutineTask task) => task.mono.OrNone() ?? this;

    private IEnumerator RunTask(CoroutineTask task)
    {
        task.methodCoroutine = HostOf(task).RunRoutine(task.enumerator);
        yield return task.methodCoroutine;
        // A routine that never waits ends before `StartCoroutineTask` has added its task to the list. Then remove the task one frame later.
        if (!coroutineTasks.Contains(task))
            yield return null;
        coroutineTasks.Remove(task);
        task.finishDelegate?.Invoke();
    }
}
