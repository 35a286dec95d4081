using System.IO;

namespace RuneClash.App;

/// <summary>Shows one layout on the wooden background of the demos, and loads it again whenever its file is saved.</summary>
internal static class LayoutScene
{
    private static FileSystemWatcher? watcher;

    public static bool Show(string path)
    {
        if (!Assets.Exists(path))
        {
            string file = path[(path.LastIndexOf('/') + 1)..];
            IEnumerable<string> candidates = Assets.Names.Where(name =>
                name.StartsWith("ui/", StringComparison.Ordinal) || name.EndsWith(file, StringComparison.OrdinalIgnoreCase)
            );
            Console.Error.WriteLine($"There is no layout \"{path}\"{Nearest.Hint(path, candidates)}");
            return false;
        }
        Transform stage = UiRoot.NewStage("layout");
        DemoStage.AddTable(stage);
        SceneObject? shown = null;
        void Renew()
        {
            if (shown.IsAlive())
                Engine.DestroyNow(shown);
            // A file saved in the middle of a change may be invalid. That is logged, and nothing is shown until the next change.
            shown = Assets.Load<Blueprint>(path) is { } layout ? UiTree.Add(stage, layout) : null;
        }
        Renew();
        Follow();
        Assets.Watch();
        Assets.Changed += _ => Renew();
        return true;
    }

    /// <summary>Copies each saved layout into the packed content, where <see cref="Assets.Watch"/> notices it.</summary>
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
            catch (IOException) { } // The editor is still writing the file. Another change event follows.
        }
        watcher.Changed += Copy;
        watcher.Created += Copy;
        watcher.Renamed += Copy;
        watcher.EnableRaisingEvents = true;
    }
}
