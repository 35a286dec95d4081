using System.Collections.Concurrent;
using System.Globalization;
using K.Logic;

namespace RuneClash.ContentTool.Host;

/// <summary>Gives the logic its texts from a folder, without an engine.</summary>
public sealed class PlainResourceLoader(ContentFolder folder, IDebugLog log) : ResourceLoader
{
    /// <summary>Texts that stand in for files, by asset path: how a test adds a row or a signal of its own.</summary>
    public ConcurrentDictionary<string, string> Overrides { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>What was read once: each battle asks for the same few texts, and levels are long.</summary>
    private readonly ConcurrentDictionary<string, string> known = new(StringComparer.OrdinalIgnoreCase);

    public override string GetMapScanCache(int _levelId) =>
        string.Create(CultureInfo.InvariantCulture, $"logics/levels/level{_levelId}.json");

    public override string GetTablePath(TableType tableType) => $"logics/table/{tableType}.csv";

    public override string GetCurvePath(string _fileName) => $"logics/curve/{_fileName}.json";

    public override string GetAiPath() => "logics/ai/";

    public override string GetTutorialPath() => "tutorial/Senario/";

    public override string GetPreviewPath() => "Preview/";

    public override string GetUnitSignalData(int _unitId, string _modelFileName) =>
        _unitId == SignalAnimaitonTrackManager.CommonTrackTableId
            ? "logics/unit/common_signal.json"
            : $"logics/unit/{_modelFileName}_signal.json";

    public override void Initialize()
    {
    }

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
