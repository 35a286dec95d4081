using System;

namespace K.Logic;

/// <summary>Where the logic's files lie below the content root, and how their text is read. The host owns the files.</summary>
public abstract class ResourceLoader
{
    public string dataPath = "";

    public virtual string GetMapScanCache(int _levelId) => FormattableString.Invariant($"logics/levels/level{_levelId}.json");

    public virtual string GetTablePath(TableType tableType) => $"logics/table/{tableType}.csv";

    public virtual string GetCurvePath(string _fileName) => $"logics/curve/{_fileName}.json";

    /// <summary>A folder; callers append the name and ".json". So do those of the next two.</summary>
    public virtual string GetAiPath() => "logics/ai/";

    public virtual string GetTutorialPath() => "tutorial/Senario/";

    public virtual string GetPreviewPath() => "Preview/";

    public virtual string GetUnitSignalData(int _unitId, string _modelFileName) =>
        $"logics/unit/{(_unitId == SignalAnimaitonTrackManager.CommonTrackTableId ? "common" : _modelFileName)}_signal.json";

    public virtual void Initialize() { }

    /// <summary>The whole text, or the empty text when there is no such file; never none. Misses are logged when <paramref name="debugMsg"/> is set.</summary>
    public abstract string LoadAssetText(string path, bool debugMsg);
}
