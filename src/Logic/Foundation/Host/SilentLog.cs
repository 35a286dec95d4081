/*
 * Discards all log calls, so that code can use `LogicMain.DebugLog_` before `LogicMain.Initialize`
 * has set a log. `LogicMain` holds one object of it and returns that as long as its own logger is
 * null.
 */
using System;

namespace K.Logic;

internal sealed class SilentLog : IDebugLog
{
    public override void SetLogLevel(LogicLogLevel lv) { }

    public override void LogFormat(string format, params object?[] args) { }

    public override void Log(string log) { }

    /// <summary>
    /// The format string is not evaluated, so a mismatch with its arguments doesn't show up here.
    /// </summary>
    public override void LogWarningFormat(string format, params object?[] args) { }

    public override void LogWarning(string log) { }

    public override void LogErrorFormat(string format, params object?[] args) { }

    public override void LogError(string log) { }

    public override void LogErrorWithCondition(bool condition, string log) { }

    public override void LogErrorFormatWithCondition(bool condition, string format, params object?[] args) { }

    public override void LogImportant(string log) { }

    public override void LogFormatImportant(string format, params object?[] args) { }

    /// <summary>
    /// The exception is dropped without a trace and is not thrown again.
    /// </summary>
    public override void LogException(Exception e) { }

    public override void LogException(Exception e, string addLog) { }

    /// <summary>
    /// A false condition neither throws nor stops the caller, which simply goes on.
    /// </summary>
    public override void Assert(bool condition, string log) { }

    public override void AssertFormat(bool condition, string format, params object?[] args) { }

    public override void LogForProfile(string log) { }

    public override void ShowPopup(bool printErrorLog, string msg) { }

    public override void ShowPopup(bool printErrorLog, string format, params object?[] args) { }
}
