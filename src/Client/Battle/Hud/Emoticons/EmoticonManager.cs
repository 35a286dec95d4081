using K.Template;

namespace RuneClash.Battle;

/// <summary>Cache for the templates of emoticons. Other classes show copies of them.</summary>
public sealed class EmoticonManager : Singleton<EmoticonManager>
{
    private readonly Dictionary<string, Blueprint> emoticonCache = [];

    /// <returns>null when there is no such emoticon. The next call looks for it again.</returns>
    public Blueprint? GetEmoticonCache(string emoticonName)
    {
        if (emoticonCache.TryGetValue(emoticonName, out Blueprint? cached))
            return cached;
        Blueprint? loaded = K.ResourceManager.Load<Blueprint>(K.Resources.GetEmoticonPrefab(emoticonName));
        if (loaded != null)
            emoticonCache[emoticonName] = loaded;
        return loaded;
    }

    public void LoadAll()
    {
        foreach (EmoticonProperty row in DB.Instance.emoticonTable.Values)
            if (!string.IsNullOrEmpty(row.EMOTICON_PREFAB))
                GetEmoticonCache(row.EMOTICON_PREFAB);
    }

    public void Clear() => emoticonCache.Clear();
}
