using System.IO;

namespace RuneClash.App;

/// <summary>One layout before the dark table. When a layout is saved it is shown anew.</summary>
internal static class LayoutScene
{
    private static FileSystemWatcher? watcher;

    public static bool Show(string path)
    {
        if (!Assets.Exists(path))
        {
            string file = path[(path.LastIndexOf('/') + 1)..];
            Console.Error.WriteLine(
                $"There is no layout \"{path}\"{Nearest.Hint(path, Assets.Names.Where(name => name.StartsWith("ui/", StringComparison.Ordinal) || name.EndsWith(file, StringComparison.OrdinalIgnoreCase)))}"
            );
            return false;
        }
        Transform stage = UiRoot.NewStage("layout");
        DemoStage.AddTable(stage);
        SceneObject? shown = null;
        void Renew()
        {
            if (shown.IsAlive())
                Engine.DestroyNow(shown);
            // a save in the middle of a change is logged and shows nothing
            shown = Assets.Load<Blueprint>(path) is { } layout ? UiTree.Add(stage, layout) : null;
        }
        Renew();
        Follow();
        Assets.Watch();
        Assets.Changed += _ => Renew();
        return true;
    }

    /// <summary>Saved layouts go straight into the packed content.</summary>
    private static void Follow()
    {
        if (PackedContent.Checkout is not { } root)
            return;
        string from = Path.Combine(root, "content", "layouts");
        watcher = new FileSystemWatcher(from, "*.json") { IncludeSubdirectories = true };
        void Copy(object sender, FileSystemEventArgs change)
        {
            try
            {
                string to = Path.Combine(Folders.Assets, Path.GetRelativePath(from, change.FullPath));
                Directory.CreateDirectory(Path.GetDirectoryName(to)!);
                File.Copy(change.FullPath, to, overwrite: true);
            }
            catch (IOException) { } // still being written: another change follows
        }
        watcher.Changed += Copy;
        watcher.Created += Copy;
        watcher.Renamed += Copy;
        watcher.EnableRaisingEvents = true;
    }
}
