using System.Collections;
using System.IO;
using K.Utils;
using RuneClash.App;

namespace K;

/// <summary>Loads assets by their path, with or without extension.</summary>
public static class ResourceManager
{
    private const string Folder = "Assets/Bundles";

    public static string GetFolder() => Folder;

    public static string GetPath(string path = "") => $"{Folder}/{path}";

    public static string GetFullPath(string path = "") => Path.GetFullPath(GetPath(path)).Replace('\\', '/');

    public static T? Load<T>(string path, bool allowNotFound = false)
        where T : EngineObject
    {
        string name = CutExtension(path);
        T? asset = Assets.Load<T>(name, mayMiss: true);
        if (asset == null && !allowNotFound)
            Debug.LogErrorFormat("[ResourceManager] Load. path: {0}", name);
        return asset;
    }

    /// <summary>Calls back exactly once, with null for a missing asset. The caller has to run the routine.</summary>
    public static IEnumerator LoadAsync<T>(string path, Action<T?>? callback, bool allowNotFound = false)
        where T : EngineObject
    {
        string name = CutExtension(path);
        AssetRequest<T> request = Assets.Request<T>(name, mayMiss: true);
        yield return request;
        if (request.Asset == null && !allowNotFound)
            Debug.LogErrorFormat("[ResourceManager] LoadAsync. path: {0}", name);
        callback?.Invoke(request.Asset);
    }

    /// <summary>Returns an empty text for a missing file.</summary>
    public static string LoadTextAsset(string path) => Load<TextAsset>(path)?.Text ?? "";

    public static T? LoadFromJsonTextAsset<T>(string path)
        where T : class
    {
        string text = LoadTextAsset(path);
        if (text == "")
            Debug.LogErrorFormat("[ResourceManager] LoadFromJsonTextAsset. path: {0}", path);
        return CommonUtil.FromJson<T>(text);
    }

    /// <summary>Cuts at the last dot of the whole path. So a path without extension must not contain a dot.</summary>
    private static string CutExtension(string path) => path.LastIndexOf('.') is > 0 and var dot ? path[..dot] : path;
}
