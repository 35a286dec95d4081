using System.Threading.Tasks;

namespace Gantry;

public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
}

public readonly record struct LogEntry(LogKind Kind, string Message, string Stack);

/// <summary>The log of the program. Crash reports and tests listen to it. Any thread may write.</summary>
public static class Log
{
    private const int Kept = 500;
    private static readonly Queue<LogEntry> Last = new();

    static Log()
    {
        AppDomain.CurrentDomain.UnhandledException += (_, raised) =>
            Unhandled?.Invoke(raised.ExceptionObject as Exception ?? new InvalidOperationException(raised.ExceptionObject?.ToString()));
        TaskScheduler.UnobservedTaskException += (_, raised) =>
        {
            raised.SetObserved();
            Unhandled?.Invoke(raised.Exception);
        };
    }

    public static event Action<LogEntry>? Written;

    /// <summary>An exception that nobody caught, on any thread.</summary>
    public static event Action<Exception>? Unhandled;

    /// <summary>Whether entries are also written to the console.</summary>
    public static bool ToConsole { get; set; } = true;

    /// <summary>The latest entries, oldest first.</summary>
    public static LogEntry[] Recent
    {
        get
        {
            lock (Last)
                return [.. Last];
        }
    }

    public static void Info(string message) => Write(new(LogKind.Info, message, ""));

    public static void Warning(string message) => Write(new(LogKind.Warning, message, ""));

    public static void Error(string message) => Write(new(LogKind.Error, message, Environment.StackTrace));

    /// <param name="where">Where the exception occurred, for example the path of an object and the name of a method.</param>
    public static void Exception(Exception error, string where) =>
        Write(new(LogKind.Exception, $"{where}: {error.GetType().Name}: {error.Message}", error.StackTrace ?? ""));

    internal static void Reset()
    {
        lock (Last)
            Last.Clear();
    }

    private static void Write(LogEntry entry)
    {
        lock (Last)
        {
            if (Last.Count == Kept)
                Last.Dequeue();
            Last.Enqueue(entry);
        }
        if (ToConsole)
            Console.Error.WriteLine(
                entry.Kind == LogKind.Exception ? $"{entry.Kind}: {entry.Message}\n{entry.Stack}" : $"{entry.Kind}: {entry.Message}"
            );
        Written?.Invoke(entry);
    }
}
