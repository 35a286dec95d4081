using System.Diagnostics;
using System.IO;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Threading;

namespace Gantry;

/// <summary>Whether saved files were damaged, or could not be read or saved. The title scene tells the player.</summary>
public static class KeptFiles
{
    /// <summary>Paths of the files that could not be read or saved the last time.</summary>
    private static readonly HashSet<string> Failed = [];

    /// <summary>A saved file was damaged, so the game has started with an empty one. False again when the player was told.</summary>
    public static bool HaveLost { get; set; }

    /// <summary>A file could not be read or saved, and has not been saved since. So changes may be lost when the game ends.</summary>
    public static bool HaveFailed
    {
        get
        {
            lock (Failed)
                return Failed.Count > 0;
        }
    }

    /// <summary>Can be called on any thread.</summary>
    internal static void Note(string file, bool hasFailed)
    {
        lock (Failed)
        {
            if (hasFailed)
                Failed.Add(file);
            else
                Failed.Remove(file);
        }
    }

    /// <summary>For tests, which must not see the problems of earlier ones.</summary>
    internal static void Forget()
    {
        lock (Failed)
            Failed.Clear();
        HaveLost = false;
    }
}

/// <summary>
/// A record that is saved in a file of the data folder. After a power failure the file holds either the new state or the one before.
/// </summary>
public sealed class KeptFile<T>(string name)
    where T : class, new()
{
    private static readonly JsonSerializerOptions Form = new()
    {
        WriteIndented = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        RespectNullableAnnotations = true,
    };

    /// <summary>How long to wait for another program that uses the file, such as a virus scanner.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan AskAgain = TimeSpan.FromMilliseconds(20);

    /// <summary>
    /// The file exists but could not be opened, and no older copy could be read. That may be temporary, so the file is not overwritten
    /// until it has been read.
    /// </summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether the record has never been saved, so that nothing of it is left after the end of the game.</summary>
    public bool IsMissing => !File.Exists(FileName);

    private string FileName => Path.Combine(Folders.Data, name);

    /// <summary>Path of a copy with the state before the last save. It is used when the file itself can't be read.</summary>
    private string Former => FileName + ".old";

    /// <summary>
    /// Reads the file, or the older copy if the file can't be read. Returns a new record when there is no file yet, or when both can't be
    /// read.
    /// </summary>
    public T Read()
    {
        IsClosed = false;
        KeptFiles.Note(FileName, hasFailed: false);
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
            Log.Warning($"{FileName} can't be read, so the older copy is used: {problem}");
            return former;
        }
        IsClosed = isHeld;
        string consequence = IsClosed ? "it stays as it is until the next start" : "it is replaced by an empty one";
        Log.Error($"{FileName} can't be read, so {consequence}: {problem}");
        KeptFiles.Note(FileName, hasFailed: IsClosed);
        KeptFiles.HaveLost |= !IsClosed;
        return new();
    }

    /// <summary>
    /// Saves the record. Waits up to two seconds if another program is using the file. Returns false if it could not be saved.
    /// </summary>
    public bool Save(T content)
    {
        long start = Stopwatch.GetTimestamp();
        string problem;
        while (!TrySave(content, out bool isHeld, out problem))
        {
            if (!isHeld || Stopwatch.GetElapsedTime(start) > Patience)
            {
                Log.Error($"{FileName} could not be saved: {problem}");
                KeptFiles.Note(FileName, hasFailed: true);
                return false;
            }
            Thread.Sleep(AskAgain);
        }
        return true;
    }

    /// <param name="isHeld">
    /// Whether saving failed for a reason that may soon pass, for example because another program uses the file. Then try again.
    /// </param>
    internal bool TrySave(T content, out bool isHeld, out string problem)
    {
        string fresh = FileName + ".new";
        (isHeld, problem) = (false, IsClosed ? "it could not be read" : "");
        if (IsClosed)
            return false;
        try
        {
            Directory.CreateDirectory(Folders.Data);
            using (FileStream file = File.Create(fresh))
            {
                JsonSerializer.Serialize(file, content, Form);
                file.Flush(flushToDisk: true);
            }
            // Keep the older copy when the present file is damaged.
            if (TryRead(FileName, out _, out _) is not null)
                File.Copy(FileName, Former, overwrite: true);
            File.Move(fresh, FileName, overwrite: true);
            KeptFiles.Note(FileName, hasFailed: false);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            (isHeld, problem) = (Directory.Exists(Folders.Data) && !IsDiskFull(error), error.Message);
            return false;
        }
    }

    /// <summary>Error codes for a full disk on Linux, macOS and Windows.</summary>
    private static bool IsDiskFull(Exception error) => error.HResult is 28 or unchecked((int)0x80070070);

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
