namespace RuneClash.Media;

/// <summary>Textures by path. A miss is not remembered: the next request looks again.</summary>
public sealed class TextureManager
{
    private readonly Dictionary<string, Texture> textureList = [];

    public Texture? GetTexture(string path)
    {
        if (string.IsNullOrEmpty(path))
            return null;
        if (textureList.TryGetValue(path, out Texture? known) && known.IsAlive())
            return known;
        if (K.ResourceManager.Load<Texture>(path, allowNotFound: true) is { } texture)
            return textureList[path] = texture;
        Debug.LogErrorFormat("[E] TextureManager.GetTexture({0}). but Not Texture Exist", path);
        return null;
    }

    public void ReleaseTexture(string path) => textureList.Remove(path);

    /// <summary>The alpha channel of a picture that was split in two.</summary>
    public static string GetAlphaTexturePath(string path) =>
        path.LastIndexOf('.') is >= 0 and var dot ? path.Insert(dot, "_alpha") : path + "_alpha";

    public void Clear() => textureList.Clear();
}
