using System.Threading.Tasks;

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
    private static volatile bool changed;
    private static Task saving = Task.CompletedTask;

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

    /// <summary>Where another program holds the file, no frame waits for it.</summary>
    public static void Save()
    {
        Finish();
        if (content == null || !changed)
            return;
        if (Kept.TrySave(content, out bool isHeld, out _))
            changed = false;
        else if (isHeld)
        {
            Content copy = new()
            {
                Whole = new(content.Whole),
                Real = new(content.Real),
                Text = new(content.Text),
            };
            changed = false;
            saving = Task.Run(() =>
            {
                if (!Kept.Save(copy))
                    changed = true;
            });
        }
        else
            Kept.Save(content); // tells why not
    }

    /// <summary>What was saved is on the disk when it returns.</summary>
    internal static void Finish() => saving.Wait();

    /// <summary>Drops what was not saved; the file is read at the next use, also from another folder.</summary>
    public static void Reload()
    {
        Finish();
        content = null;
        changed = false;
    }
}
