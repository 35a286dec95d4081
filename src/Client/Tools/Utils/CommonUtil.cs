using System.Text.Json;

namespace K.Utils;

public static partial class CommonUtil
{
    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    /// <summary>The names in the JSON must be exactly those of the public members. Returns null if it can't be read.</summary>
    public static T? FromJson<T>(string json)
        where T : class
    {
        if (json == "")
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(json, Fields);
        }
        catch (Exception e) when (e is JsonException or NotSupportedException)
        {
            return null;
        }
    }
}
