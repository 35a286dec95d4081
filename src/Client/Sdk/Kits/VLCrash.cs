/*
 * Forwards exceptions, breadcrumbs and custom logs to a crash plugin that is opened by class name
 * through ClassLoader.Outside. Init opens the plugin, passes it the settings and subscribes to the
 * log's events; after that, Report and OnLog turn exceptions and log entries into plugin calls.
 * They all reach the plugin through the Plugin property, which is null until Init has finished, so
 * earlier calls do nothing.
 */
using System.Diagnostics;
using VelmoraS.Internal;

/// <summary>Settings of crash reports.</summary>
public sealed class VLCrashConfig
{
    private bool useLogcatReporting;

    public bool GetLogCatLogReporting() => useLogcatReporting;

    public void SetLogCatLogReporting(bool use) => useLogcatReporting = use;
}

/// <summary>
/// Reports exceptions together with the breadcrumbs before them: uncaught exceptions, those in the log of the engine, and those that the
/// game passes to <see cref="LogHandledException"/>. Can be called on any thread.
/// </summary>
public static class VLCrash
{
    public const string VLCRASH_JAVA_CLASS = "net.velmora.crash.impl.CrashReportGantryPlugin";
    public const string VLCRASH_CONFIG_JAVA_CLASS = "net.velmora.crash.CrashReportConfig";
    public const string VLCRASH_THROWABLE_JAVA_CLASS = "net.velmora.crash.impl.ThrowableGantry";

    /// <summary>
    /// The outside that was current when Init ran. Plugin compares it with the current one, so an
    /// object opened by a replaced outside is no longer used and Init can run again.
    /// </summary>
    private static IOutside? openedBy;
    private static IOutsideObject? opened;
    /// <summary>
    /// Stays true after the first Init, even if Init runs again for another outside. Otherwise the
    /// handlers would be subscribed twice and each exception reported twice.
    /// </summary>
    private static bool isListening;

    private static IOutsideObject? Plugin => openedBy == ClassLoader.Outside ? opened : null;

    /// <summary>Starts the crash reporter. Reports before this call are ignored.</summary>
    public static void Init(string gameCode, VLCrashConfig? config = null)
    {
        if (Plugin != null)
        {
            Console.WriteLine("VLCrash is already initialized.");
            return;
        }
        Gantry.Log.Info("Initializing VLCrash with gameCode = " + gameCode);
        IOutside outside = ClassLoader.Outside;
        opened = outside.Open(VLCRASH_JAVA_CLASS);
        IOutsideObject? settings = outside.Open(VLCRASH_CONFIG_JAVA_CLASS)?.New();
        // Without a config the plugin's own setting is left untouched. All settings must be filled
        // in before the initialize call below, which takes them.
        if (config != null)
            settings?.Call("setLogcatLogReporting", config.GetLogCatLogReporting());
        settings?.Call("setGantryScriptingBackend", "compiled");
        settings?.Call("setGantryVersion", typeof(Engine).Assembly.GetName().Version?.ToString(3) ?? "");
        opened?.Call("initialize", null, gameCode, settings);
        if (!isListening)
        {
            isListening = true;
            Gantry.Log.Unhandled += static e => Report("_logCrashException", e);
            Gantry.Log.Written += OnLog;
        }
        // Set last, because Plugin gives out the opened object only once this matches the current
        // outside.
        openedBy = outside;
    }

    public static void SetUserKey(string userKey) => Plugin?.Call("setUserKey", userKey);

    public static void LogHandledException(Exception e) => Report("_logHandledException", e);

    public static void LeaveBreadcrumb(string breadcrumb) => Plugin?.Call("leaveBreadcrumb", breadcrumb);

    public static void ReportCustomLog(string logName, string logDescription) => Plugin?.Call("reportCustomLog", logName, logDescription);

    /// <summary>
    /// The stack traces of the exception and its inner ones, beginning with the innermost. Empty if the exception was never thrown.
    /// </summary>
    internal static string TraceOf(Exception e)
    {
        if (e.StackTrace == null)
            return "";
        string text = $"{e.GetType()} : {e.Message}\r\n{e.StackTrace}";
        // Compared by reference, so that a chain of inner exceptions that leads back to itself
        // ends the loop. Each inner one is put in front: if A wraps B and B wraps C, the text runs
        // C, B, A.
        HashSet<Exception> seen = new(ReferenceEqualityComparer.Instance) { e };
        for (Exception? inner = e.InnerException; inner != null && seen.Add(inner); inner = inner.InnerException)
            text = $"{inner.GetType()} : {inner.Message}\r\n{inner.StackTrace}\r\n{text}";
        return text;
    }

    /// <summary>
    /// Sends the frames as four parallel arrays, where index i of each describes the same frame. An
    /// exception without frames, such as one that was never thrown, goes out with the text of
    /// TraceOf instead.
    /// </summary>
    private static void Report(string method, Exception e)
    {
        StackFrame[] frames = new StackTrace(e, true).GetFrames();
        if (frames.Length == 0)
        {
            Plugin?.Call(method, e.GetType().Name, e.Message, TraceOf(e));
            return;
        }
        Plugin?.Call(
            method,
            e.GetType().Name,
            e.Message,
            Of(static frame => frame.GetMethod()?.DeclaringType?.Name ?? ""),
            Of(static frame => frame.GetMethod()?.Name ?? ""),
            Of(static frame => frame.GetFileName()),
            Of(static frame => frame.GetFileLineNumber())
        );

        T[] Of<T>(Converter<StackFrame, T> read) => Array.ConvertAll(frames, read);
    }

    /// <summary>Reports exceptions from the log, but no errors and warnings.</summary>
    private static void OnLog(LogEntry entry)
    {
        if (entry.Kind != LogKind.Exception || Plugin is not { } plugin)
            return;
        try
        {
            // A log entry has only text and no exception object, so a throwable is built from its
            // message and stack. Without a stack, the message also takes the place of the type
            // name.
            if (entry.Stack.Length > 0)
                plugin.Call(
                    "_logCrashException",
                    ClassLoader.Outside.Open(VLCRASH_THROWABLE_JAVA_CLASS)?.Call("createGantryException", entry.Message, entry.Stack)
                );
            else
                plugin.Call("_logCrashException", entry.Message, entry.Message, entry.Stack);
        }
        catch (Exception e)
        {
            // Goes to the console and not to Gantry.Log, whose Written event leads back to this
            // handler.
            Console.Error.WriteLine("Unable to log a crash exception to VLCrash to to an unexpected error: " + e);
        }
    }
}
