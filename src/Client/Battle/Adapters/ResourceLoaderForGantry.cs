using RuneClash.Net;

namespace K.Logic;

/// <summary>Gives the rules their texts from the packed content.</summary>
public sealed class ResourceLoaderForGantry : ResourceLoader
{
    private const string common_signal = "logics/unit/common_signal.json";

    public override string GetMapScanCache(int _levelId) => Resources.GetMapScanCache(_levelId) + ".json";

    public override string GetTablePath(TableType tableType) => $"logics/table/{tableType}.csv";

    public override string GetCurvePath(string _fileName) => $"logics/curve/{_fileName}.json";

    public override string GetAiPath() => "logics/ai/";

    public override string GetTutorialPath() => "tutorial/Senario/";

    public override string GetPreviewPath() => "Preview/";

    public override string GetUnitSignalData(int _unitId, string _modelFileName) =>
        _unitId == SignalAnimaitonTrackManager.CommonTrackTableId ? common_signal : $"logics/unit/{_modelFileName}_signal.json";

    public override void Initialize()
    {
    }

    public override string LoadAssetText(string path, bool debugMsg)
    {
        if (ResourceManager.Load<TextAsset>(path, allowNotFound: !debugMsg) is { } asset)
            return BundleManager.IsEnabled ? Open(asset) : asset.Text;
        if (debugMsg)
            LogicMain.DebugLog_.LogErrorFormat("[E] LoadAssetText. Not found resource. {0}", path);
        return "";
    }

    /// <summary>Texts of packages may be sealed; a tag at their start says with which password.</summary>
    private static string Open(TextAsset asset)
    {
        BundlePasswordEnum kind = BundleCrypto.GetPasswordType(asset.Bytes);
        return kind > BundlePasswordEnum.None && new BundleCrypto(BundleManager.GetCryptoPassword(kind)).Decrypt(asset.Bytes) is { } text
            ? BundleCrypto.GetString(text)
            : asset.Text;
    }
}
