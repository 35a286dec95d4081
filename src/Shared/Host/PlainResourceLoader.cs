using System.Collections.Concurrent;
using K.Logic;

namespace RuneClash.Shared;

/// <summary>Loads texts for the battle logic from a folder, without the engine.</summary>
public sealed class PlainResourceLoader(ContentFolder folder, IDebugLog log) : ResourceLoader
{
    /// <summary>Texts that replace files, by asset path. Tests use them for tables of their own, for example.</summary>
    public ConcurrentDictionary<string, string> Overrides { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Texts that were already loaded. Each battle needs the same few, and some are long.</summary>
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
