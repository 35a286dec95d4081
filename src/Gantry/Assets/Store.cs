using System.Threading.Tasks;

namespace Gantry;

/// <summary>
/// Settings that are kept between runs. Each key holds one int, float or string. Reading it as another type returns the default.
/// </summary>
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

    /// <summary>
    /// Saves the settings. If this fails for a reason that may soon pass, for example because another program is using the file, the game
    /// goes on, and further attempts are made in the background. The next call first waits until they have ended.
    /// </summary>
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
            Kept.Save(content); // logs the reason
    }

    /// <summary>Waits until the save that runs in the background has ended, if there is one.</summary>
    internal static void Finish() => saving.Wait();

    /// <summary>
    /// Drops all changes that were not saved. At the next access, the settings are read again from the folder that
    /// <see cref="Folders.Data"/> then names.
    /// </summary>
    public static void Reload()
    {
        Finish();
        content = null;
        changed = false;
    }
}
