using System.Globalization;
using System.IO;

namespace Orvick;

/// <summary>Measures frames, and has a log of its own. The log of the game's previous run is kept.</summary>
public static partial class Profiler
{
    private static bool mLogIsFirst = true;

    public static bool logEnabled { get; set; } = true;

    /// <summary>Whether lines are also written to the file. Becomes false after a write error.</summary>
    public static bool fileLogging { get; set; } = true;

    public static string PROFILING_DATA_PATH => Path.Combine(Folders.Data, "ProfilingData");

    public static string LOG_FILE_PATH => Path.Combine(PROFILING_DATA_PATH, "log.txt");

    public static string PREV_LOG_FILE_PATH => Path.Combine(PROFILING_DATA_PATH, "log-prev.txt");

    /// <summary>Marks the beginning of a section for an external profiling tool. Does nothing, because the game supports none.</summary>
    public static void BeginSample_KProfile(string name) { }

    public static void EndSample() { }

    public static void Log(object? message) => Write(message, "D", Gantry.Log.Info, "");

    public static void LogWarning(object? message) => Write(message, "W", Gantry.Log.Warning, "");

    public static void LogError(object? message) => Write(message, "E", Gantry.Log.Error, "\n" + Environment.StackTrace);

    public static void LogToFile(string msg)
    {
        if (!logEnabled || !fileLogging)
            return;
        try
        {
            Directory.CreateDirectory(PROFILING_DATA_PATH);
            if (mLogIsFirst && File.Exists(LOG_FILE_PATH))
                File.Move(LOG_FILE_PATH, PREV_LOG_FILE_PATH, overwrite: true);
            mLogIsFirst = false;
            File.AppendAllText(LOG_FILE_PATH, msg + Environment.NewLine);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            fileLogging = false;
            Gantry.Log.Error("Exception by LogToFile: " + e.Message);
        }
    }

    private static void Write(object? message, string tag, Action<string> log, string more)
    {
        if (!logEnabled)
            return;
        string line = string.Create(CultureInfo.InvariantCulture, $"[{DateTime.Now:HH_mm_ss}] [{tag}] {message ?? "Null"}");
        log(line);
        LogToFile(line + more);
    }
}
