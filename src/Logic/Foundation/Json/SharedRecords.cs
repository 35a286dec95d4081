using System;
using System.Collections.Concurrent;

namespace K.Logic;

/// <summary>Records read from the game's own texts, kept for the next battle. All battles share them: whoever gets one must not change it.</summary>
internal static class SharedRecords
{
    private static readonly ConcurrentDictionary<(Type Type, string Text), object> Known = new();

    /// <summary>Text that holds no such record is read anew each time, and complained about each time.</summary>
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
