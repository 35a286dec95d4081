namespace RuneClash.App;

/// <summary>Stores a selection of log categories. Nothing uses this class: the log always contains all categories.</summary>
public static class DebugHelper
{
    private const string Key = "DEBUG_LOG_FILTER";

    /// <summary>All categories except <see cref="LogFilter.RESOURCE"/> and <see cref="LogFilter.TCP_MATCH"/>.</summary>
    private const int AllButNoisy = 1999;

    private static int logFilter = -1;

    public static int LogFilterValue
    {
        get
        {
            if (logFilter == -1)
                logFilter = Store.Get(Key, AllButNoisy);
            return logFilter;
        }
        set
        {
            logFilter = value;
            Store.Set(Key, value);
        }
    }

    public static void SetLogFilter(LogFilter filter) => LogFilterValue |= (int)filter;

    public static void RemoveLogFilter(LogFilter filter) => LogFilterValue &= ~(int)filter;

    public static bool IsLogFilter(LogFilter filter) => true;
}
