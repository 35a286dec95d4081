using System;
using System.Collections.Generic;
using System.IO;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gantry;

/// <summary>Settings kept between runs. A key holds one whole number, real number or text; asked for as another kind it answers the default.</summary>
public static class Store
{
    private sealed class Content
    {
        public Dictionary<string, int> Whole { get; set; } = [];
        public Dictionary<string, float> Real { get; set; } = [];
        public Dictionary<string, string> Text { get; set; } = [];
    }

    private static readonly JsonSerializerOptions Form = new() { WriteIndented = true, NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals, RespectNullableAnnotations = true };
    private static Content? content;
    private static bool changed;

    private static string FileName => Path.Combine(Folders.Data, "settings.json");

    /// <summary>The state before the last one, for a damaged disk.</summary>
    private static string Former => FileName + ".old";

    private static Content Values => content ??= Read();

    public static int Get(string key, int otherwise) => Values.Whole.GetValueOrDefault(key, otherwise);

    public static float Get(string key, float otherwise) => Values.Real.GetValueOrDefault(key, otherwise);

    public static string Get(string key, string otherwise) => Values.Text.GetValueOrDefault(key, otherwise);

    public static void Set(string key, int value)
    {
        Delete(key);
        Values.Whole[key] = value;
    }

    public static void Set(string key, float value)
    {
        Delete(key);
        Values.Real[key] = value;
    }

    public static void Set(string key, string value)
    {
        Delete(key);
        Values.Text[key] = value;
    }

    public static bool Has(string key) => Values.Whole.ContainsKey(key) || Values.Real.ContainsKey(key) || Values.Text.ContainsKey(key);

    public static void Delete(string key)
    {
        Values.Whole.Remove(key);
        Values.Real.Remove(key);
        Values.Text.Remove(key);
        changed = true;
    }

    public static void DeleteAll()
    {
        content = new();
        changed = true;
    }

    /// <summary>A power loss at any moment leaves the new state or the one before.</summary>
    public static void Save()
    {
        if (content == null || !changed)
            return;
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
            changed = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Settings could not be saved to {FileName}: {error.Message}");
        }
    }

    /// <summary>Drops what was not saved; the file is read at the next use, also from another folder.</summary>
    public static void Reload()
    {
        content = null;
        changed = false;
    }

    private static Content Read()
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
        Log.Error($"{FileName}: {problem}; settings start anew.");
        return new();
    }

    private static Content? TryRead(string file, out string problem)
    {
        problem = "";
        try
        {
            using FileStream stream = File.OpenRead(file);
            return JsonSerializer.Deserialize<Content>(stream, Form) ?? throw new JsonException("it is empty");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            problem = error.Message;
            return null;
        }
    }
}
