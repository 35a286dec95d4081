using System;

namespace K.Logic;

/// <summary>The asset paths of the logic's files. A subclass reads the files.</summary>
public abstract class ResourceLoader
{
    public string dataPath = "";

    public virtual string GetMapScanCache(int _levelId) => FormattableString.Invariant($"logics/levels/level{_levelId}.json");

    public virtual string GetTablePath(TableType tableType) => $"logics/table/{tableType}.csv";

    public virtual string GetCurvePath(string _fileName) => $"logics/curve/{_fileName}.json";

    /// <summary>The folder of the AI players' behaviour trees.</summary>
    public virtual string GetAiPath() => "logics/ai/";

    public virtual string GetTutorialPath() => "tutorial/Senario/";

    public virtual string GetPreviewPath() => "Preview/";

    public virtual string GetUnitSignalData(int _unitId, string _modelFileName) =>
        $"logics/unit/{(_unitId == SignalAnimaitonTrackManager.CommonTrackTableId ? "common" : _modelFileName)}_signal.json";

    public virtual void Initialize() { }

    /// <summary>
    /// Returns the whole text of a file, or "" if it doesn't exist. With <paramref name="debugMsg"/> a missing file is logged.
    /// </summary>
    public abstract string LoadAssetText(string path, bool debugMsg);
}
