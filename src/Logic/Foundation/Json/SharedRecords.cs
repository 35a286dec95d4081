using System;
using System.Collections.Concurrent;

namespace K.Logic;

/// <summary>Caches records that were read from the game's files. All battles share them, so don't change them.</summary>
internal static class SharedRecords
{
    private static readonly ConcurrentDictionary<(Type Type, string Text), object> Known = new();

    /// <summary>A text that can't be read is not cached, so its syntax errors are logged each time.</summary>
    public static T? FromJson<T>(string text)
        where T : class
    {
        if (Known.TryGetValue((typeof(T), text), out object? known))
            return (T)known;
        T? read = LogicMain.Json.FromJson<T>(text);
        if (read != null)
            Known[(typeof(T), text)] = read;
        return read;
    }
}
