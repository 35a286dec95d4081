using System.IO;
using System.Threading.Tasks;

namespace RuneClash.Sdk;

/// <summary>
/// The log of game events that a publisher would get. If the log is on, writes one line of JSON for each event to a file on this computer.
/// </summary>
internal sealed class HomeLog(HomePlatform home)
{
    private Task last = Task.CompletedTask;

    public static string FileName => Path.Combine(Folders.Data, "game-log.jsonl");

    /// <summary>Writes the line on another thread, so that the frame need not wait.</summary>
    public void vlg_log_sendGameLog(int logId, int detailId, string player, string? json)
    {
        if (!home.UsesLog)
            return;
        DateTime time = DateTime.UtcNow;
        string file = FileName;
        last = last.ContinueWith(
            _ =>
                Write(
                    file,
                    $$"""{"time":"{{time:O}}","log":{{logId}},"detail":{{detailId}},"player":"{{player}}","data":{{json ?? "null"}}}"""
                ),
            TaskScheduler.Default
        );
    }

    /// <summary>Waits until all lines are in the file.</summary>
    public void Finish() => last.Wait();

    private static void Write(string file, string line)
    {
        try
        {
            File.AppendAllText(file, line + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Gantry.Log.Warning($"{file}: {e.Message}");
        }
    }
}
