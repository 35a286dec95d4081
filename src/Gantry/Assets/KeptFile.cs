using System.IO;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gantry;

public static class KeptFiles
{
    /// <summary>Something that was kept can't be read any more: the player is told.</summary>
    public static bool HaveLost { get; set; }

    /// <summary>Something could not be kept: it ends with the game.</summary>
    public static bool HaveFailed { get; set; }
}

/// <summary>One record in one file of the data folder. A power loss at any moment leaves the new state or the one before.</summary>
public sealed class KeptFile<T>(string name) where T : class, new()
{
    private static readonly JsonSerializerOptions Form = new() { WriteIndented = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals, RespectNullableAnnotations = true };

    private string FileName => Path.Combine(Folders.Data, name);

    /// <summary>The state before the last one, for a damaged disk.</summary>
    private string Former => FileName + ".old";

    /// <summary>A new record when there is none yet, or none that can be read.</summary>
    public T Read()
    {
        if (!File.Exists(FileName))
            return new();
        if (TryRead(FileName, out string problem) is { } latest)
            return latest;
        if (TryRead(Former, out _) is { } former)
        {
            Log.Warning($"{FileName}: {problem}; the state before it is used.");
            return former;
        }
        Log.Error($"{FileName}: {problem}; it starts anew.");
        KeptFiles.HaveLost = true;
        return new();
    }

    public bool Save(T content)
    {
        string fresh = FileName + ".new";
        try
        {
            Directory.CreateDirectory(Folders.Data);
            using (FileStream file = File.Create(fresh))
            {
                JsonSerializer.Serialize(file, content, Form);
                file.Flush(flushToDisk: true);
            }
            // A damaged file must not take the place of the last whole one.
            if (TryRead(FileName, out _) is not null)
                File.Copy(FileName, Former, overwrite: true);
            File.Move(fresh, FileName, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{FileName} could not be saved: {error.Message}");
            KeptFiles.HaveFailed = true;
            return false;
        }
    }

    private static T? TryRead(string file, out string problem)
    {
        problem = "";
        try
        {
            using FileStream stream = File.OpenRead(file);
            return JsonSerializer.Deserialize<T>(stream, Form) ?? throw new JsonException("it is empty");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            problem = error.Message;
            return null;
        }
    }
}
