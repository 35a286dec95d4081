using RuneClash.Net;

namespace K.Logic;

/// <summary>Loads text files from the packed content for the rules.</summary>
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

    /// <summary>Decrypts a text if necessary. A tag at the start of the file tells which password it needs.</summary>
    private static string Open(TextAsset asset)
    {
        BundlePasswordEnum kind = BundleCrypto.GetPasswordType(asset.Bytes);
        if (kind <= BundlePasswordEnum.None)
            return asset.Text;
        BundleCrypto crypto = new(BundleManager.GetCryptoPassword(kind));
        return crypto.Decrypt(asset.Bytes) is { } text ? BundleCrypto.GetString(text) : asset.Text;
    }
}
