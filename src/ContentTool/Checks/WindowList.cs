using System.IO;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using RuneClash.Ui;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Lists windows that have no layout yet, and layouts that nothing uses. Neither is a fault while the game is still growing.
/// </summary>
internal static class WindowList
{
    private static readonly string[] CheckedFolders = ["ui/", "game/", "fx/"];

    /// <summary>Shorter texts in the code are not compared with the names of layouts.</summary>
    private const int ShortestName = 4;

    public static IEnumerable<string> Tell(string contentFolder)
    {
        string layouts = Path.Combine(contentFolder, "layouts");
        if (!Directory.Exists(layouts))
            yield break;
        IEnumerable<Type> windows = typeof(GUIWindow)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(GUIWindow)) && !type.IsAbstract && type.GetConstructor([]) != null);
        string[] withoutLayout =
        [
            .. windows
                .Select(static type => (type.Name, Layout: ((GUIWindow)Activator.CreateInstance(type)!).m_PrefabPath))
                .Where(window => !string.IsNullOrEmpty(window.Layout) && !File.Exists(Path.Combine(layouts, window.Layout + ".json")))
                .Select(static window => $"{window.Name} ({window.Layout})")
                .Order(StringComparer.Ordinal),
        ];
        if (withoutLayout.Length > 0)
            yield return $"Windows that have no layout yet: {string.Join(", ", withoutLayout)}";

        // Reads all layouts, because any of them can use others. Only those in `CheckedFolders` are checked themselves.
        Dictionary<string, string> files = Directory
            .GetFiles(layouts, "*.json", SearchOption.AllDirectories)
            .ToDictionary(
                file => Path.ChangeExtension(Path.GetRelativePath(layouts, file), null).Replace('\\', '/'),
                File.ReadAllText,
                StringComparer.Ordinal
            );
        string[] words = [.. ReadWords(typeof(GUIWindow).Assembly)];
        string tablesAndLessons = string.Join(
            '\n',
            new[] { "tables", "lessons" }
                .Select(folder => Path.Combine(contentFolder, folder))
                .Where(Directory.Exists)
                .SelectMany(Directory.GetFiles)
                .Select(File.ReadAllText)
        );
        bool IsUsed(string path) =>
            files.Any(other => other.Key != path && other.Value.Contains($"\"@{path}\"", StringComparison.Ordinal))
            || words.Any(word => IsNamed(path, word))
            || tablesAndLessons.Contains(Path.GetFileName(path), StringComparison.Ordinal);

        IEnumerable<string> layoutsToCheck = files.Keys.Where(path =>
            Array.Exists(CheckedFolders, folder => path.StartsWith(folder, StringComparison.Ordinal))
        );
        string[] unused = [.. layoutsToCheck.Where(path => !IsUsed(path)).Order(StringComparer.Ordinal)];
        if (unused.Length > 0)
            yield return $"Layouts that no class, table, lesson or layout names: {string.Join(", ", unused)}";
    }

    /// <summary>
    /// Whether a text in the code names the layout. The code may contain only the beginning of the name, before a number or a variant.
    /// </summary>
    private static bool IsNamed(string path, string word)
    {
        string plain = Path.ChangeExtension(word, null);
        if (plain.Length < ShortestName)
            return false;
        if (path.EndsWith('/' + plain, StringComparison.Ordinal))
            return true;
        bool isBeginning = plain.Contains('/') && path.StartsWith(plain, StringComparison.OrdinalIgnoreCase);
        return isBeginning && (plain.Length == path.Length || !char.IsLower(path[plain.Length]) || plain[^1] is '_' or '/');
    }

    /// <summary>All string literals in the code of an assembly.</summary>
    internal static IEnumerable<string> ReadWords(Assembly code)
    {
        using PEReader file = new(File.OpenRead(code.Location));
        MetadataReader reader = file.GetMetadataReader();
        for (UserStringHandle at = MetadataTokens.UserStringHandle(1); !at.IsNil; at = reader.GetNextHandle(at))
            yield return reader.GetUserString(at);
    }
}
