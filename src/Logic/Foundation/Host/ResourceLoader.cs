namespace K.Logic;

/// <summary>Where the logic's files lie below the content root, and how their text is read. The host owns the files.</summary>
public abstract class ResourceLoader
{
    public string dataPath = "";

    public abstract string GetMapScanCache(int _levelId);

    public abstract string GetTablePath(TableType tableType);

    public abstract string GetCurvePath(string _fileName);

    /// <summary>A folder; callers append the name and ".json". So do those of the next two.</summary>
    public abstract string GetAiPath();

    public abstract string GetTutorialPath();

    public abstract string GetPreviewPath();

    public abstract string GetUnitSignalData(int _unitId, string _modelFileName);

    public abstract void Initialize();

    /// <summary>The whole text, or the empty text when there is no such file; never none. Misses are logged when <paramref name="debugMsg"/> is set.</summary>
    public abstract string LoadAssetText(string path, bool debugMsg);
}
