using RuneClash.Net;

namespace K.Logic;

/// <summary>Gives the rules their texts from the packed content.</summary>
public sealed class ResourceLoaderForGantry : ResourceLoader
{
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
