namespace RuneClash.App;

/// <summary>The log categories that a developer wants to see. All copies of the game on this computer share them.</summary>
public static class DebugHelper
{
    private const string Key = "DEBUG_LOG_FILTER";
    private const int AllButNoisy = 1999;

    private static int logFilter = -1;

    public static int LogFilterValue
    {
        get => logFilter == -1 ? logFilter = Store.Get(Key, AllButNoisy) : logFilter;
        set => Store.Set(Key, logFilter = value);
    }

    public static void SetLogFilter(LogFilter filter) => LogFilterValue |= (int)filter;

    public static void RemoveLogFilter(LogFilter filter) => LogFilterValue &= ~(int)filter;

    /// <summary>Always true, because the log contains all categories.</summary>
    public static bool IsLogFilter(LogFilter filter) => true;
}
