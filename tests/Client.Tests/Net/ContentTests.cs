/*
 * Starts the game from a folder that holds only part of its assets and checks which bundles each
 * start downloads. One test runs all the starts in sequence, and each depends on the bundles that
 * the one before has left in `BundleManager.BundleFolder`. `Files` takes a snapshot of paths and
 * write times, so a bundle that was written again shows up as a changed time. The folders and the
 * switch of `BundleManager` are static, so they must be set before `Begin`.
 */
using System.Diagnostics;
using System.IO;
using Gantry;
using RuneClash.Net;
using Xunit.Abstractions;

namespace RuneClash.Tests;

/// <summary>A game that was installed with only its title downloads the rest from the content server.</summary>
public sealed class ContentTests(ITestOutputHelper output) : ServerTest
{
    /// <summary>Beginnings of the paths of all files that the game needs before the download.</summary>
    private static readonly string[] BuiltIn =
    [
        "_Scenes",
        "fonts",
        "game",
        "string",
        "sound/UI",
        "sound/BGM/title",
        "ui/common",
        "ui/popup",
        "ui/pictures",
        "ui/atlas/Ui_Common",
        "ui/lobby/room",
        "logics/table/shop_package",
        "logics/table/device_texts",
    ];

    [Fact]
    public void The_first_start_downloads_all_files_the_second_none_and_damaged_ones_are_repeated()
    {
        string whole = Folders.Assets;
        string small = Directory.CreateTempSubdirectory("built-in-").FullName;
        foreach (string file in Directory.EnumerateFiles(whole, "*", SearchOption.AllDirectories))
        {
            string path = Path.GetRelativePath(whole, file);
            // Separators become slashes before the comparison, so the beginnings match on Windows
            // too. They needn't end at a folder border: "game" admits "game/a" as well as
            // "gameplay/a".
            if (!Array.Exists(BuiltIn, part => path.Replace('\\', '/').StartsWith(part, StringComparison.Ordinal)))
                continue;
            string target = Path.Combine(small, path);
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
        (Folders.Assets, Folders.Data, BundleManager.IsEnabled) = (small, Directory.CreateTempSubdirectory("player-").FullName, true);
        try
        {
            Begin();
            Assert.Null(Assets.Load<TextAsset>("logics/table/card", mayMiss: true));
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
            // after a download the game signs in without another touch
            Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
            Assert.NotNull(Assets.Load<TextAsset>("logics/table/card"));
            Assert.Equal(2, Player.decks!.Length);

            Dictionary<string, DateTime> files = Files();
            output.WriteLine($"{files.Count} files");
            StartAnew();
            // This compares keys and times, so a bundle that was added, removed or written again
            // fails the test.
            Assert.Equal(files, Files());

            // `OpenWrite` doesn't shorten the file. Zeros replace its first 100 bytes and a longer
            // file keeps its length, so its size doesn't give the damage away.
            string damaged = files.Keys.MaxBy(static file => new FileInfo(file).Length)!;
            BundleManager.Unload();
            using (FileStream file = File.OpenWrite(damaged))
                file.Write(new byte[100]);
            // one file is damaged, and another one can't be read
            string unreadable = files.Keys.First(file => file != damaged);
            // `FileShare.None` makes other attempts to open the file fail. The lock lasts until
            // the question is shown and ends before it is answered, so that the download can
            // replace the file.
            using (new FileStream(unreadable, FileMode.Open, FileAccess.Read, FileShare.None))
            {
                Restart();
                Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            }
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
            Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
            // False sorts before true, so the damaged file comes first, whatever order the folder
            // is listed in.
            Assert.Equal(
                [damaged, unreadable],
                Files().Where(file => files[file.Key] != file.Value).Select(static file => file.Key).OrderBy(file => file != damaged)
            );
        }
        finally
        {
            BundleManager.Unload();
            // The switch is static and would stay on for later tests if an assertion failed.
            BundleManager.IsEnabled = false;
        }
    }

    private static Dictionary<string, DateTime> Files() =>
        Directory.EnumerateFiles(BundleManager.BundleFolder, "bundle_*").ToDictionary(static file => file, File.GetLastWriteTimeUtc);

    private static void Restart()
    {
        MainSystem.Restart();
        Until(static () => MainSystem.SceneBase_ is SceneTitle && !MainSystem.SceneChanging);
    }

    /// <summary>
    /// Waits for a title that is ready. The start with a locked file calls `Restart` alone, because
    /// a question appears there first.
    /// </summary>
    private void StartAnew()
    {
        Stopwatch watch = Stopwatch.StartNew();
        Restart();
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true });
        output.WriteLine($"All is there after {watch.ElapsedMilliseconds} ms");
    }
}
