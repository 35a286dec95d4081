/*
 * Turns reported exceptions and custom logs into text files. Each report method ends in `Write`,
 * which drops repeats, copies the breadcrumbs gathered so far, writes the file and deletes the
 * oldest ones. The breadcrumbs and the set of written reports share the lock on `crumbs`, while
 * the file work runs outside it. A report shows the game code and user key held at that moment, so
 * both must be set before it to appear.
 */
using System.Globalization;
using System.IO;
using K.Utils;

namespace RuneClash.Sdk;

/// <summary>An exception from the log, in the form for the crash reporter.</summary>
internal sealed record HomeThrowable(string Message, string Stack);

internal sealed class HomeThrowables
{
    public HomeThrowable createGantryException(string message, string stack) => new(message, stack);
}

/// <summary>Settings of the crash reporter. They have no effect here.</summary>
internal sealed class HomeCrashSettings
{
    public void setLogcatLogReporting(bool use) { }

    public void setGantryScriptingBackend(string word) { }

    public void setGantryVersion(string version) { }
}

/// <summary>
/// Writes each report to a file of its own, together with the last messages before it ("breadcrumbs"). Reports that repeat an earlier one,
/// and those after the first twenty since the program started, are ignored. Can be called on any thread.
/// </summary>
internal sealed class HomeCrashes
{
    private const int MostCrumbs = 100;
    private const int MostReports = 20;

    private readonly Queue<string> crumbs = new();
    private string gameCode = "";
    private string userKey = "";
    /// <summary>
    /// Holds type, message and trace joined as one text. Entries are never removed, so the count
    /// serves both as the limit and as the file number.
    /// </summary>
    private readonly HashSet<string> written = [];

    private static string Folder => Path.Combine(Folders.Data, "crashes");

    public void initialize(object? activity, string code, object? config) => gameCode = code;

    public void setUserKey(string key) => userKey = Secrets.Shorten(key);

    public void reportCustomLog(string name, string description) => Write(name, description, "");

    public void leaveBreadcrumb(string crumb)
    {
        lock (crumbs)
        {
            // At 100 messages the oldest one goes, so the 101st pushes out the first.
            if (crumbs.Count == MostCrumbs)
                crumbs.Dequeue();
            crumbs.Enqueue(crumb);
        }
    }

    public void _logHandledException(string type, string message, string trace) => Write(type, message, trace);

    public void _logHandledException(string type, string message, string[] classes, string[] methods, string?[] files, int[] lines) =>
        Write(type, message, TraceOf(classes, methods, files, lines));

    /// <summary>
    /// Gives the same report as a handled exception, so one that arrives both ways with equal texts
    /// makes a single file.
    /// </summary>
    public void _logCrashException(string type, string message, string trace) => Write(type, message, trace);

    public void _logCrashException(string type, string message, string[] classes, string[] methods, string?[] files, int[] lines) =>
        Write(type, message, TraceOf(classes, methods, files, lines));

    public void _logCrashException(HomeThrowable thrown) => Write("Exception", thrown.Message, thrown.Stack);

    private static string TraceOf(string[] classes, string[] methods, string?[] files, int[] lines)
    {
        IEnumerable<string> frames = classes.Select(
            (name, i) =>
            {
                string place = files[i] == null ? "" : $" in {files[i]}:{lines[i]}";
                return $"  at {name}.{methods[i]}{place}";
            }
        );
        return string.Join('\n', frames);
    }

    private void Write(string type, string message, string trace)
    {
        string[] before;
        int number;
        // Check, copy and number belong in one lock, so that threads can't share a number or
        // change the queue during the copy. A report counts from here on, even if its file can't
        // be written later.
        lock (crumbs)
        {
            // an error can repeat in each frame, so report it only once
            if (written.Count == MostReports || !written.Add(type + message + trace))
                return;
            before = [.. crumbs];
            number = written.Count;
        }
        string text = string.Join(
            '\n',
            [
                $"{DateTime.Now:O}",
                $"game {gameCode} {SysInfo.Version}, player {userKey}",
                "",
                $"{type}: {message}",
                trace,
                "",
                "Before:",
                string.Join('\n', before),
                "",
                SysInfo.GetSystemInfoString(),
                "",
            ]
        );
        try
        {
            DirectoryInfo folder = Directory.CreateDirectory(Folder);
            // The time comes first and has a fixed width, so the order of names is the order of
            // time. The number separates reports of the same second: the third ends in "-03.txt".
            string name = string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyyMMdd-HHmmss}-{number:00}.txt");
            File.WriteAllText(Path.Combine(folder.FullName, name), Secrets.Hide(text));
            // Also counts files from earlier runs. With 23 files, the three with the lowest names
            // are deleted.
            foreach (FileInfo old in folder.GetFiles("*.txt").OrderByDescending(static file => file.Name).Skip(MostReports))
                old.Delete();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"A crash report could not be written: {e.Message}");
        }
    }
}
