using System.Collections.Concurrent;
using K.Logic;

namespace RuneClash.Shared;

/// <summary>Gives the logic its texts from a folder, without an engine.</summary>
public sealed class PlainResourceLoader(ContentFolder folder, IDebugLog log) : ResourceLoader
{
    /// <summary>Texts that stand in for files, by asset path: how a test adds a row or a signal of its own.</summary>
    public ConcurrentDictionary<string, string> Overrides { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>What was read once: each battle asks for the same few texts, and levels are long.</summary>
    private readonly ConcurrentDictionary<string, string> known = new(StringComparer.OrdinalIgnoreCase);

    public override string LoadAssetText(string path, bool debugMsg)
    {
        if (Overrides.TryGetValue(path, out string? text) || known.TryGetValue(path, out text))
            return text;
        if (folder.ReadText(path) is { } read)
            return known[path] = read;
        if (debugMsg)
            log.LogErrorFormat("[E] LoadAssetText. Not found resource. {0}", path);
        return "";
    }
}
