/*
 * Invokes a delegate at once on the caller's thread and hands an exception it throws to the debug
 * log, so control returns to the caller either way. The overloads share no state and differ just
 * in the number of arguments, from none to four, so a change to the error handling must be made in
 * all five.
 */
using System;

namespace K.Logic;

/// <summary>
/// Calls delegates, mostly of views and tutorials. Their exceptions are logged and don't interrupt the battle, because it must go on as on
/// the other machines.
/// </summary>
public static class Watchers
{
    /// <summary>
    /// A null watcher is skipped, so callers can pass a callback that was not set.
    /// </summary>
    public static void Tell(Action? watcher)
    {
        try
        {
            // If several handlers are combined in one delegate, an exception from one ends the
            // call, and the handlers after it are not told.
            watcher?.Invoke();
        }
        catch (Exception e)
        {
            LogicMain.DebugLog_.LogException(e);
        }
    }

    public static void Tell<T>(Action<T>? watcher, T news)
    {
        try
        {
            watcher?.Invoke(news);
        }
        catch (Exception e)
        {
            LogicMain.DebugLog_.LogException(e);
        }
    }

    public static void Tell<T1, T2>(Action<T1, T2>? watcher, T1 first, T2 second)
    {
        try
        {
            watcher?.Invoke(first, second);
        }
        catch (Exception e)
        {
            LogicMain.DebugLog_.LogException(e);
        }
    }

    public static void Tell<T1, T2, T3>(Action<T1, T2, T3>? watcher, T1 first, T2 second, T3 third)
    {
        try
        {
            watcher?.Invoke(first, second, third);
        }
        catch (Exception e)
        {
            LogicMain.DebugLog_.LogException(e);
        }
    }

    public static void Tell<T1, T2, T3, T4>(Action<T1, T2, T3, T4>? watcher, T1 first, T2 second, T3 third, T4 fourth)
    {
        try
        {
            watcher?.Invoke(first, second, third, fourth);
        }
        catch (Exception e)
        {
            LogicMain.DebugLog_.LogException(e);
        }
    }
}
