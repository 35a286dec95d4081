namespace Gantry;

/// <summary>Settings kept between runs. A key holds one whole number, real number or text; asked for as another kind it answers the default.</summary>
public static class Store
{
    private sealed class Content
    {
        public Dictionary<string, int> Whole { get; set; } = [];
        public Dictionary<string, float> Real { get; set; } = [];
        public Dictionary<string, string> Text { get; set; } = [];
    }

    private static readonly KeptFile<Content> Kept = new("settings.json");
    private static Content? content;
    private static bool changed;

    private static Content Values => content ??= Kept.Read();

    public static int Get(string key, int otherwise) => Values.Whole.GetValueOrDefault(key, otherwise);

    public static float Get(string key, float otherwise) => Values.Real.GetValueOrDefault(key, otherwise);

    public static string Get(string key, string otherwise) => Values.Text.GetValueOrDefault(key, otherwise);

    public static void Set(string key, int value)
    {
        Delete(key);
        Values.Whole[key] = value;
    }

    public static void Set(string key, float value)
    {
        Delete(key);
        Values.Real[key] = value;
    }

    public static void Set(string key, string value)
    {
        Delete(key);
        Values.Text[key] = value;
    }

    public static bool Has(string key) => Values.Whole.ContainsKey(key) || Values.Real.ContainsKey(key) || Values.Text.ContainsKey(key);

    public static void Delete(string key)
    {
        Values.Whole.Remove(key);
        Values.Real.Remove(key);
        Values.Text.Remove(key);
        changed = true;
    }

    public static void DeleteAll()
    {
        content = new();
        changed = true;
    }

    public static void Save()
    {
        if (content != null && changed && Kept.Save(content))
            changed = false;
    }

    /// <summary>Drops what was not saved; the file is read at the next use, also from another folder.</summary>
    public static void Reload()
    {
        content = null;
        changed = false;
    }
}
