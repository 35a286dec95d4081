using System;

namespace Gantry;

public enum LogKind { Info, Warning, Error, Exception }

public readonly record struct LogEntry(LogKind Kind, string Message, string Stack);

/// <summary>The engine's log. Crash reports and tests listen to it.</summary>
public static class Log
{
    public static event Action<LogEntry>? Written;

    public static void Info(string message) => Write(new(LogKind.Info, message, ""));
    public static void Warning(string message) => Write(new(LogKind.Warning, message, ""));
    public static void Error(string message) => Write(new(LogKind.Error, message, ""));
    public static void Exception(Exception error, string where = "") => Write(new(LogKind.Exception, where + error.Message, error.ToString()));

    private static void Write(LogEntry entry) => Written?.Invoke(entry);
}
