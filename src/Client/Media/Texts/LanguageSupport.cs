namespace RuneClash.Media;

/// <summary>The languages that each build offers, read from <c>string/language_support.json</c>.</summary>
public sealed class LanguageSupport
{
    public sealed class Support
    {
        public string target = "";
        public List<string> langList = [];
    }

    /// <summary>The `.lproj` folder that a language has on some devices. The desktop version has none.</summary>
    public sealed class Lproj
    {
        public string key = "";
        public string value = "";
    }

    public List<Support> supportList = [];
    public List<Lproj> lprojList = [];

    private readonly Dictionary<string, List<string>> supportTable = [];
    private readonly Dictionary<string, string> lprojTable = [];

    public void Init()
    {
        foreach (Support support in supportList)
            supportTable[support.target] = support.langList;
        foreach (Lproj lproj in lprojList)
            lprojTable[lproj.key] = lproj.value;
    }

    /// <summary>The languages of a build target. If it is not listed, those of "default".</summary>
    public List<string>? GetLanguageList(string target) =>
        supportTable.GetValueOrDefault(target) ?? supportTable.GetValueOrDefault("default");

    public List<string> GetLprojList(List<string> languages)
    {
        List<string> folders = [];
        foreach (string language in languages)
            if (lprojTable.TryGetValue(language, out string? folder))
                folders.Add(folder);
        return folders;
    }
}
