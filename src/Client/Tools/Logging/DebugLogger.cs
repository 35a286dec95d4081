using System.Globalization;
using System.Text;
using System.Threading;

namespace RuneClash.App;

/// <summary>The log of one connection. Lines from its worker threads are stored until the main thread writes them.</summary>
public sealed class DebugLogger
{
    /// <summary>When a buffer has no more than this number of characters free, further lines are dropped.</summary>
    private const int Reserve = 200;

    private readonly Lock threadLock = new();
    private StringBuilder[] logStringBuilder = [];
    private string logPrefix = "";
    private int capacity = 4096;

    public string Tag { get; private set; } = "";

    public LogFilter LogFilter { get; private set; } = LogFilter.SYSTEM;

    /// <summary>Whether lines are stored until <see cref="PrintLog"/> writes them.</summary>
    public bool EnableThreadLock { get; private set; }

    public void Initialize(string tag, LogFilter filter, string prefix)
    {
        Tag = tag;
        LogFilter = filter;
        SetPrefix(prefix);
    }

    public void SetPrefix(string prefix) => logPrefix = string.IsNullOrEmpty(prefix) ? $"[{Tag}] " : $"[{Tag}][{prefix}]";

    public void EnableSafeOnThread(int capacity)
    {
        this.capacity = capacity;
        logStringBuilder = [new(capacity), new(capacity), new(capacity), new(capacity)];
        EnableThreadLock = true;
    }

    /// <summary>These lines are never written, neither at once nor by <see cref="PrintLog"/>.</summary>
    public void Log(string msg) => Add(LogicLogLevel.INFO, $"{logPrefix} {msg}");

    public void LogWarn(string msg)
    {
        if (!Add(LogicLogLevel.WARNING, $"{logPrefix}[w] {msg}"))
            Debug.LogWarning($"{logPrefix}[w] {msg}");
    }

    public void LogError(string msg)
    {
        if (!Add(LogicLogLevel.ERROR, $"{logPrefix}[e] {msg}"))
            Debug.LogError($"{logPrefix}[e] {msg}");
    }

    public void LogErrorFormat(string msg, params object?[] args) => LogError(string.Format(CultureInfo.InvariantCulture, msg, args));

    public void LogAndBreadCrumb(string msg)
    {
        if (!Add(LogicLogLevel.BreadCrumb, $"[{logPrefix}] {msg}"))
            Debug.LogAndBreadCrumb($"[{logPrefix}] {msg}");
    }

    /// <summary>Writes the stored lines, except those of <see cref="Log"/>. Call this on the main thread.</summary>
    public void PrintLog()
    {
        if (!EnableThreadLock)
            return;
        if (Take(LogicLogLevel.BreadCrumb) is { Length: > 0 } crumbs)
            Debug.LogAndBreadCrumb(crumbs);
        Take(LogicLogLevel.INFO);
        if (Take(LogicLogLevel.WARNING) is { Length: > 0 } warnings)
            Debug.LogWarning(warnings, appendLogTime: false);
        if (Take(LogicLogLevel.ERROR) is { Length: > 0 } errors)
            Debug.LogError(errors, appendLogTime: false);
    }

    /// <returns>
    /// False if lines are not stored, so that the caller has to write this one. If the buffer is full, the line is dropped.
    /// </returns>
    private bool Add(LogicLogLevel level, string text)
    {
        if (!EnableThreadLock)
            return false;
        lock (threadLock)
        {
            StringBuilder buffer = logStringBuilder[(int)level];
            if (buffer.Length < capacity - Reserve)
                buffer.Append(Debug.TimeString()).Append(text).Append(Environment.NewLine);
        }
        return true;
    }

    private string Take(LogicLogLevel level)
    {
        lock (threadLock)
        {
            StringBuilder buffer = logStringBuilder[(int)level];
            string text = buffer.ToString();
            buffer.Clear();
            return text;
        }
    }
}
