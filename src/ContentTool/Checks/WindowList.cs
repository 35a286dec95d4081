using System.IO;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using RuneClash.Ui;

namespace RuneClash.ContentTool.Checks;

/// <summary>Which windows are still to be built, and which layouts nobody asks for. Neither is a fault while the game grows.</summary>
internal static class WindowList
{
    private static readonly string[] Rooms = ["ui/", "game/", "fx/"];

    public static IEnumerable<string> Tell(string contentFolder)
    {
        string layouts = Path.Combine(contentFolder, "layouts");
        if (!Directory.Exists(layouts))
            yield break;
        string[] coming =
        [
            .. typeof(GUIWindow)
                .Assembly.GetTypes()
                .Where(static type => type.IsSubclassOf(typeof(GUIWindow)) && !type.IsAbstract && type.GetConstructor([]) != null)
                .Select(static type => (type.Name, Layout: ((GUIWindow)Activator.CreateInstance(type)!).m_PrefabPath))
                .Where(window => !string.IsNullOrEmpty(window.Layout) && !File.Exists(Path.Combine(layouts, window.Layout + ".json")))
                .Select(static window => $"{window.Name} ({window.Layout})")
                .Order(StringComparer.Ordinal),
        ];
        if (coming.Length > 0)
            yield return $"Windows that have no layout yet: {string.Join(", ", coming)}";

        // scenes name layouts, and are opened by the game itself
        Dictionary<string, string> files = Directory
            .GetFiles(layouts, "*.json", SearchOption.AllDirectories)
            .ToDictionary(
                file => Path.ChangeExtension(Path.GetRelativePath(layouts, file), null).Replace('\\', '/'),
                File.ReadAllText,
                StringComparer.Ordinal
            );
        string[] words = [.. ReadWords(typeof(GUIWindow).Assembly)];
        string others = string.Join(
            '\n',
            new[] { "tables", "lessons" }
                .Select(room => Path.Combine(contentFolder, room))
                .Where(Directory.Exists)
                .SelectMany(Directory.GetFiles)
                .Select(File.ReadAllText)
        );
        string[] idle =
        [
            .. files
                .Keys.Where(path =>
                    Array.Exists(Rooms, room => path.StartsWith(room, StringComparison.Ordinal))
                    && !files.Any(other => other.Key != path && other.Value.Contains($"\"@{path}\"", StringComparison.Ordinal))
                    && !words.Any(word => IsNamed(path, word))
                    && !others.Contains(Path.GetFileName(path), StringComparison.Ordinal)
                )
                .Order(StringComparer.Ordinal),
        ];
        if (idle.Length > 0)
            yield return $"Layouts that no class, table, lesson or layout names: {string.Join(", ", idle)}";
    }

    /// <summary>Layouts with a number or another ending are named by their beginning alone.</summary>
    private static bool IsNamed(string path, string word)
    {
        string plain = Path.ChangeExtension(word, null);
        return plain.Length > 3
            && (
                path.EndsWith('/' + plain, StringComparison.Ordinal)
                || (
                    plain.Count('/') > 0
                    && path.StartsWith(plain, StringComparison.OrdinalIgnoreCase)
                    && (plain.Length == path.Length || !char.IsLower(path[plain.Length]) || plain[^1] is '_' or '/')
                )
            );
    }

    /// <summary>All texts that stand in the code.</summary>
    internal static IEnumerable<string> ReadWords(Assembly code)
    {
        using PEReader file = new(File.OpenRead(code.Location));
        MetadataReader reader = file.GetMetadataReader();
        for (UserStringHandle at = MetadataTokens.UserStringHandle(1); !at.IsNil; at = reader.GetNextHandle(at))
            yield return reader.GetUserString(at);
    }
}
