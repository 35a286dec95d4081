using System.IO;
using System.Text.Json;
using Gantry;
using RuneClash.ContentTool.Checks;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Reads values from the JSON texts of figures, clips, effects and maps, in which nearly every member is optional.</summary>
internal static class JsonText
{
    public static readonly JsonDocumentOptions Relaxed = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
        AllowDuplicateProperties = false,
    };

    public static JsonElement Read(string file)
    {
        if (!File.Exists(file))
            throw new ContentFault(file, "the file is missing");
        try
        {
            using JsonDocument text = JsonDocument.Parse(File.ReadAllText(file), Relaxed);
            return text.RootElement.Clone();
        }
        catch (JsonException e)
        {
            throw new ContentFault(Finding.NoJson(file, e));
        }
    }

    /// <summary>Turns exceptions that result from a wrong text into a <see cref="ContentFault"/> of its file.</summary>
    /// <param name="part">The part of the file that is read, such as <c>clip 'run'</c>. Empty for the whole file.</param>
    public static T Guard<T>(string file, Func<T> read, string part = "")
    {
        try
        {
            return read();
        }
        catch (Exception e) when (e is FormatException or InvalidOperationException or KeyNotFoundException or IndexOutOfRangeException)
        {
            string message = e is IndexOutOfRangeException ? "a list is too short" : e.Message;
            throw new ContentFault(file, part == "" ? message : $"{part}: {message}");
        }
    }

    /// <inheritdoc cref="Guard{T}"/>
    public static void Guard(string file, Action read, string part) =>
        Guard(
            file,
            () =>
            {
                read();
                return true;
            },
            part
        );

    public static JsonElement Need(this JsonElement e, string key)
    {
        if (e.ValueKind != JsonValueKind.Object)
            throw new FormatException($"must be an object with '{key}', not {e.GetRawText()[..Math.Min(e.GetRawText().Length, 20)]}");
        return e.TryGetProperty(key, out JsonElement value) ? value : throw new FormatException($"'{key}' is missing");
    }

    /// <summary>A word that must be one of the given ones. If the member is missing, it is the first of them.</summary>
    public static string OneOf(this JsonElement e, string key, params string[] words)
    {
        string word = e.Text(key, words[0]);
        return Array.IndexOf(words, word) >= 0 ? word : throw new FormatException($"'{key}' is '{word}'{Nearest.Hint(word, words)}");
    }

    public static float Number(this JsonElement e, string key, float otherwise) =>
        e.TryGetProperty(key, out JsonElement v) ? v.GetSingle() : otherwise;

    /// <summary>A whole number. Without a limit, a mistyped number could keep the tool busy for hours.</summary>
    public static int Whole(this JsonElement e, string key, int otherwise, int most = 10_000)
    {
        int value = e.TryGetProperty(key, out JsonElement v) ? v.GetInt32() : otherwise;
        // If the default is above 0, the value must be, too.
        if (otherwise > 0 && value < 1)
            throw new FormatException($"'{key}' is {value}: it must be 1 at least");
        return value <= most ? value : throw new FormatException($"'{key}' is {value}: it must be {most} at the most");
    }

    public static string Text(this JsonElement e, string key, string otherwise) =>
        e.TryGetProperty(key, out JsonElement v) ? v.GetString()! : otherwise;

    /// <summary>False if the member is missing.</summary>
    public static bool Flag(this JsonElement e, string key) =>
        e.TryGetProperty(key, out JsonElement v)
        && (
            v.ValueKind is JsonValueKind.True or JsonValueKind.False
                ? v.GetBoolean()
                : throw new FormatException($"'{key}' must be true or false")
        );

    public static Vec3 Vector(this JsonElement e, string key, Vec3 otherwise) =>
        e.TryGetProperty(key, out JsonElement v) ? ToVec3(v) : otherwise;

    /// <summary>Three numbers in a list, or one number for all three.</summary>
    public static Vec3 ToVec3(JsonElement v) =>
        v.ValueKind == JsonValueKind.Number ? new Vec3(v.GetSingle()) : new Vec3(v[0].GetSingle(), v[1].GetSingle(), v[2].GetSingle());

    public static Vec2 ToVec2(JsonElement v) => new(v[0].GetSingle(), v[1].GetSingle());

    public static float[] ToNumbers(JsonElement v) =>
        v.ValueKind == JsonValueKind.Number ? [v.GetSingle()] : v.EnumerateArray().Select(x => x.GetSingle()).ToArray();

    /// <summary>The two ends of a range. A single number is used for both.</summary>
    public static Vec2 Range(this JsonElement e, string key, float otherwise)
    {
        if (!e.TryGetProperty(key, out JsonElement v))
            return new Vec2(otherwise);
        float[] ends = ToNumbers(v);
        return new Vec2(ends[0], ends[^1]);
    }
}
