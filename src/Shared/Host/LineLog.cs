using System.Globalization;
using System.Threading;
using K.Logic;

namespace RuneClash.Shared;

/// <summary>
/// Collects messages of the battle logic, and raises <see cref="Written"/> for each of them. Battles can write to it from several threads.
/// </summary>
public sealed class LineLog : IDebugLog
{
    private readonly Lock gate = new();
    private readonly List<Line> lines = [];
    private LogicLogLevel lowest = LogicLogLevel.BreadCrumb;

    public event Action<Line>? Written;

    /// <summary>A copy, so that it can be read while battles go on.</summary>
    public IReadOnlyList<Line> Lines
    {
        get
        {
            lock (gate)
                return [.. lines];
        }
    }

    public IReadOnlyList<string> Errors => [.. Lines.Where(line => line.Level == LogicLogLevel.ERROR).Select(line => line.Text)];

    public void Clear()
    {
        lock (gate)
            lines.Clear();
    }

    public override void SetLogLevel(LogicLogLevel lv) => lowest = lv;

    public override void LogFormat(string format, params object?[] args) => Log(Fill(format, args));

    public override void Log(string log) => Add(LogicLogLevel.INFO, log);

    public override void LogWarningFormat(string format, params object?[] args) => LogWarning(Fill(format, args));

    public override void LogWarning(string log) => Add(LogicLogLevel.WARNING, log);

    public override void LogErrorFormat(string format, params object?[] args) => LogError(Fill(format, args));

    public override void LogError(string log) => Add(LogicLogLevel.ERROR, log);

    public override void LogErrorWithCondition(bool condition, string log)
    {
        if (condition)
            LogError(log);
    }

    public override void LogErrorFormatWithCondition(bool condition, string format, params object?[] args)
    {
        if (condition)
            LogError(Fill(format, args));
    }

    public override void LogImportant(string log) => Add(LogicLogLevel.NONE, log);

    public override void LogFormatImportant(string format, params object?[] args) => LogImportant(Fill(format, args));

    public override void LogException(Exception e) => LogError(e.ToString());

    public override void LogException(Exception e, string addLog) => LogError(addLog + "\n" + e);

    public override void Assert(bool condition, string log) => LogErrorWithCondition(!condition, log);

    public override void AssertFormat(bool condition, string format, params object?[] args) =>
        LogErrorFormatWithCondition(!condition, format, args);

    public override void LogForProfile(string log) => Add(LogicLogLevel.BreadCrumb, log);

    /// <summary>
    /// Programs that use this log have no windows for popups. So the text becomes an error message, even if
    /// <paramref name="printErrorLog"/> is false.
    /// </summary>
    public override void ShowPopup(bool printErrorLog, string msg) => LogError("[popup] " + msg);

    public override void ShowPopup(bool printErrorLog, string format, params object?[] args) =>
        ShowPopup(printErrorLog, Fill(format, args));

    private static string Fill(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);

    private void Add(LogicLogLevel level, string text)
    {
        if (level < lowest)
            return;
        Line line = new(level, text);
        lock (gate)
            lines.Add(line);
        Written?.Invoke(line);
    }

    /// <summary>Important messages have the level NONE. It is the highest one, so no filter removes them.</summary>
    public readonly record struct Line(LogicLogLevel Level, string Text)
    {
        public override string ToString() => Text;
    }
}
