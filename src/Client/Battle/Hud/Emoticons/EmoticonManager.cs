using K.Template;

namespace RuneClash.Battle;

/// <summary>Templates of all emoticons that were shown. Views show copies of them.</summary>
public sealed class EmoticonManager : Singleton<EmoticonManager>
{
    private readonly Dictionary<string, Blueprint> emoticonCache = [];

    /// <returns>None when there is no such emoticon; the next call looks again.</returns>
    public Blueprint? GetEmoticonCache(string emoticonName)
    {
        if (
            !emoticonCache.TryGetValue(emoticonName, out Blueprint? found)
            && K.ResourceManager.Load<Blueprint>(K.Resources.GetEmoticonPrefab(emoticonName)) is { } loaded
        )
            emoticonCache[emoticonName] = found = loaded;
        return found;
    }

    public void LoadAll()
    {
        foreach (EmoticonProperty row in DB.Instance.emoticonTable.Values)
            if (!string.IsNullOrEmpty(row.EMOTICON_PREFAB))
                GetEmoticonCache(row.EMOTICON_PREFAB);
    }

    public void Clear() => emoticonCache.Clear();
}
