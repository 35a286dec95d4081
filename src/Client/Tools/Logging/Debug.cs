/*
 * Sends messages to the log, to the crash report or to both, depending on the method called. The
 * shared logLevel holds back only Log and LogForProfile, while warnings, errors and breadcrumbs
 * pass at every level. The variants that take a format build their text in Format first, so a bad
 * format string still yields a line.
 */
using System.Globalization;
using Orvick;

namespace RuneClash.App;

/// <summary>
/// Writes lines to the client's log. Warnings and errors are also added to crash reports. Breadcrumbs are only added there.
/// </summary>
public static class Debug
{
    public static LogicLogLevel logLevel { get; set; } = LogicLogLevel.INFO;

    public static void Log(object? message, object? context = null, LogFilter filter = LogFilter.SYSTEM, bool appendLogTime = true)
    {
        if (message != null && logLevel <= LogicLogLevel.INFO)
            Gantry.Log.Info(TextOf(message, appendLogTime));
    }

    public static void LogForProfile(
        object? message,
        object? context = null,
        LogFilter filter = LogFilter.SYSTEM,
        bool appendLogTime = true
    ) => Log(message, context, filter, appendLogTime);

    public static void LogAndBreadCrumb(string msg, bool appendLogTime = true) => VelmoraSDK.CrashReport.Log(msg);

    public static void LogFormatAndBreadCrumb(string format, params object?[] args) => VelmoraSDK.CrashReport.Log(Format(format, args));

    public static void LogWarning(object? message, object? context = null, LogFilter filter = LogFilter.SYSTEM, bool appendLogTime = true)
    {
        if (message == null)
            return;
        // The text is built once, so the crash report and the log show the same time.
        string text = TextOf(message, appendLogTime);
        VelmoraSDK.CrashReport.Log(text);
        Gantry.Log.Warning(text);
    }

    public static void LogWarningFormat(string format, params object?[] args) => LogWarning(Format(format, args));

    public static void LogError(object? message, object? context = null, bool appendLogTime = true)
    {
        if (message == null)
            return;
        string text = TextOf(message, appendLogTime);
        VelmoraSDK.CrashReport.Error(text);
        Gantry.Log.Error(text);
    }

    public static void LogErrorFormat(string format, params object?[] args) => LogError(Format(format, args));

    public static void LogException(Exception e, object? context = null)
    {
        // The crash report receives the exception itself here, and then its text as an error
        // through LogErrorFormat, which also writes it to the log.
        VelmoraSDK.CrashReport.Exception(e);
        LogErrorFormat("[Exception]={0}\n{1}", e, e.StackTrace);
    }

    /// <summary>Prefix of a log line. No space follows it.</summary>
    public static string TimeString() => DateTime.Now.ToString("[HH:mm:ss]", CultureInfo.InvariantCulture);

    /// <summary>
    /// With the time, "Ready" becomes "[14:05:09]Ready". An object whose ToString returns null
    /// gives an empty text.
    /// </summary>
    private static string TextOf(object message, bool withTime) => withTime ? TimeString() + message : message.ToString() ?? "";

    /// <summary>An invalid format must not stop the game.</summary>
    private static string Format(string format, object?[] args)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (FormatException)
        {
            // Keeps the arguments readable: "{0} of {1}" with the single argument 5 throws above
            // and becomes "{0} of {1}, 5".
            return format + ", " + string.Join(", ", args);
        }
    }
}
