namespace RuneClash.Media;

/// <summary>Finds textures by path. If a texture is missing, the next request searches for it again.</summary>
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
        {
            textureList[path] = texture;
            return texture;
        }
        Debug.LogErrorFormat("[E] TextureManager.GetTexture({0}). but Not Texture Exist", path);
        return null;
    }

    public void ReleaseTexture(string path) => textureList.Remove(path);

    /// <summary>Path of the texture with the alpha channel for the texture at <paramref name="path"/>.</summary>
    public static string GetAlphaTexturePath(string path) =>
        path.LastIndexOf('.') is >= 0 and var dot ? path.Insert(dot, "_alpha") : path + "_alpha";

    public void Clear() => textureList.Clear();
}
