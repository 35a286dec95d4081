using System.Diagnostics;
using System.IO;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Threading;

namespace Gantry;

public static class KeptFiles
{
    /// <summary>Something that was kept can't be read any more: the player is told.</summary>
    public static bool HaveLost { get; set; }

    /// <summary>Something could not be kept: it ends with the game.</summary>
    public static bool HaveFailed { get; set; }
}

/// <summary>One record in one file of the data folder. A power loss at any moment leaves the new state or the one before.</summary>
public sealed class KeptFile<T>(string name)
    where T : class, new()
{
    private static readonly JsonSerializerOptions Form = new()
    {
        WriteIndented = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        RespectNullableAnnotations = true,
    };

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan AskAgain = TimeSpan.FromMilliseconds(20);

    /// <summary>It could not be opened. That may pass, so nothing takes its place.</summary>
    private bool isClosed;

    private string FileName => Path.Combine(Folders.Data, name);

    /// <summary>The state before the last one, for a damaged disk.</summary>
    private string Former => FileName + ".old";

    /// <summary>A new record when there is none yet, or none that can be read.</summary>
    public T Read()
    {
        isClosed = false;
        if (!File.Exists(FileName))
            return new();
        long start = Stopwatch.GetTimestamp();
        string problem;
        bool isHeld;
        for (; ; Thread.Sleep(AskAgain))
        {
            if (TryRead(FileName, out problem, out isHeld) is { } latest)
                return latest;
            if (!isHeld || Stopwatch.GetElapsedTime(start) > Patience)
                break;
        }
        if (TryRead(Former, out _, out _) is { } former)
        {
            Log.Warning($"{FileName}: {problem}; the state before it is used.");
            return former;
        }
        isClosed = isHeld;
        Log.Error($"{FileName}: {problem}; {(isClosed ? "it is left as it is until the next start" : "it starts anew")}.");
        KeptFiles.HaveFailed |= isClosed;
        KeptFiles.HaveLost |= !isClosed;
        return new();
    }

    /// <summary>Waits a moment for another program that holds the file, such as a virus scanner.</summary>
    public bool Save(T content)
    {
        long start = Stopwatch.GetTimestamp();
        string problem;
        while (!TrySave(content, out bool isHeld, out problem))
        {
            if (!isHeld || Stopwatch.GetElapsedTime(start) > Patience)
            {
                Log.Error($"{FileName} could not be saved: {problem}");
                KeptFiles.HaveFailed = true;
                return false;
            }
            Thread.Sleep(AskAgain);
        }
        return true;
    }

    /// <param name="isHeld">It may go a moment later.</param>
    internal bool TrySave(T content, out bool isHeld, out string problem)
    {
        string fresh = FileName + ".new";
        (isHeld, problem) = (false, isClosed ? "it could not be read" : "");
        if (isClosed)
            return false;
        try
        {
            Directory.CreateDirectory(Folders.Data);
            using (FileStream file = File.Create(fresh))
            {
                JsonSerializer.Serialize(file, content, Form);
                file.Flush(flushToDisk: true);
            }
            // A damaged file must not take the place of the last whole one.
            if (TryRead(FileName, out _, out _) is not null)
                File.Copy(FileName, Former, overwrite: true);
            File.Move(fresh, FileName, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            (isHeld, problem) = (Directory.Exists(Folders.Data), error.Message);
            return false;
        }
    }

    private static T? TryRead(string file, out string problem, out bool isHeld)
    {
        (problem, isHeld) = ("", false);
        try
        {
            using FileStream stream = File.OpenRead(file);
            return JsonSerializer.Deserialize<T>(stream, Form) ?? throw new JsonException("it is empty");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            (problem, isHeld) = (error.Message, error is not JsonException);
            return null;
        }
    }
}
