/*
 * Routes the output of the battle logic by severity: ordinary lines end here, while warnings,
 * errors, important lines and exceptions reach Debug. Variants that take a format build their text
 * with Format and then call the plain variant, so a severity has one exit to change. Conditional
 * errors and asserts end in the same error methods. Popups go to the static Shows handler, which
 * all instances share.
 */
using System.Globalization;
using RuneClash.App;

namespace K.Logic;

/// <summary>Passes log lines of the battle logic to <see cref="Debug"/>.</summary>
public sealed class DebugLogForGantry : IDebugLog
{
    public override void SetLogLevel(LogicLogLevel lv) => Debug.logLevel = lv;

    /// <summary>Drops the line. Ordinary lines of the battle logic are not logged, unlike warnings and errors.</summary>
    public override void LogFormat(string format, params object?[] args) { }

    public override void Log(string log) { }

    public override void LogWarningFormat(string format, params object?[] args) => LogWarning(Format(format, args));

    public override void LogWarning(string log) => Debug.LogWarning(log);

    public override void LogErrorFormat(string format, params object?[] args) => LogError(Format(format, args));

    public override void LogError(string log) => Debug.LogError(log);

    public override void LogErrorWithCondition(bool condition, string log)
    {
        if (condition)
            LogError(log);
    }

    /// <summary>
    /// The text is only built if the condition holds, so a check that passes costs no formatting.
    /// </summary>
    public override void LogErrorFormatWithCondition(bool condition, string format, params object?[] args)
    {
        if (condition)
            LogErrorFormat(format, args);
    }

    public override void LogImportant(string log) => Debug.LogAndBreadCrumb(log);

    public override void LogFormatImportant(string format, params object?[] args) => LogImportant(Format(format, args));

    public override void LogException(Exception e) => Debug.LogException(e);

    /// <summary>
    /// Makes two entries, with the added text before the exception it explains.
    /// </summary>
    public override void LogException(Exception e, string addLog)
    {
        LogError(addLog);
        LogException(e);
    }

    /// <summary>
    /// A failed assertion only logs an error and returns, so the code after it still runs with the
    /// condition false.
    /// </summary>
    public override void Assert(bool condition, string log) => LogErrorWithCondition(!condition, log);

    public override void AssertFormat(bool condition, string format, params object?[] args) =>
        LogErrorFormatWithCondition(!condition, format, args);

    public override void LogForProfile(string log) => Debug.LogForProfile(log);

    /// <summary>Receives the messages of <see cref="ShowPopup(bool, string)"/>.</summary>
    public static Action<string>? Shows { get; set; }

    public override void ShowPopup(bool printErrorLog, string msg)
    {
        if (printErrorLog)
            LogError(msg);
        // Without a handler, the message only survives as the error logged above, if that was
        // requested.
        Shows?.Invoke(msg);
    }

    public override void ShowPopup(bool printErrorLog, string format, params object?[] args) =>
        ShowPopup(printErrorLog, Format(format, args));

    /// <summary>An invalid format must not stop the battle.</summary>
    private static string Format(string format, object?[] args)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (FormatException)
        {
            // The raw format still shows which message failed: "{0} of {1}" with one argument is
            // logged unchanged.
            return format;
        }
    }
}
