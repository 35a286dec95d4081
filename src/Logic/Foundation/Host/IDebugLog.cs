using System;

namespace K.Logic;

public enum LogicLogLevel
{
    BreadCrumb = 0,
    INFO = 1,
    WARNING = 2,
    ERROR = 3,
    NONE = 4,
}

/// <summary>The log of the program that runs the battle.</summary>
public abstract class IDebugLog
{
    public abstract void SetLogLevel(LogicLogLevel lv);

    public abstract void LogFormat(string format, params object?[] args);

    public abstract void Log(string log);

    public abstract void LogWarningFormat(string format, params object?[] args);

    public abstract void LogWarning(string log);

    public abstract void LogErrorFormat(string format, params object?[] args);

    public abstract void LogError(string log);

    public abstract void LogErrorWithCondition(bool condition, string log);

    public abstract void LogErrorFormatWithCondition(bool condition, string format, params object?[] args);

    /// <summary>The log level doesn't affect these messages.</summary>
    public abstract void LogImportant(string log);

    public abstract void LogFormatImportant(string format, params object?[] args);

    public abstract void LogException(Exception e);

    public abstract void LogException(Exception e, string addLog);

    public abstract void Assert(bool condition, string log);

    public abstract void AssertFormat(bool condition, string format, params object?[] args);

    public abstract void LogForProfile(string log);

    /// <summary>
    /// Reports a serious fault without interrupting the battle. With <paramref name="printErrorLog"/> the message is also logged as an
    /// error.
    /// </summary>
    public abstract void ShowPopup(bool printErrorLog, string msg);

    public abstract void ShowPopup(bool printErrorLog, string format, params object?[] args);
}
