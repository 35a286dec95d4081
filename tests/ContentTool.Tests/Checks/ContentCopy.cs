using System.IO;
using Xunit;

namespace RuneClash.ContentTool.Tests.Checks;

/// <summary>The game's own content in a passing folder, to be broken there.</summary>
public sealed class ContentCopy : IDisposable
{
    public ContentCopy()
    {
        string content = ContentFolder.FindRepositoryFolder("content");
        foreach (string file in Directory.GetFiles(content, "*", SearchOption.AllDirectories))
        {
            // Letters are not looked at, and these would be most of the copy.
            if (file.EndsWith(".ttc", StringComparison.Ordinal))
                continue;
            string to = PathOf(Path.GetRelativePath(content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(to)!);
            File.Copy(file, to);
        }
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("content").FullName;

    public string PathOf(string file) => Path.Combine(Folder, file);

    /// <summary>Changes the first place that reads so.</summary>
    public void Change(string file, string from, string to)
    {
        string text = File.ReadAllText(PathOf(file));
        Assert.Contains(from, text);
        int at = text.IndexOf(from, StringComparison.Ordinal);
        File.WriteAllText(PathOf(file), text[..at] + to + text[(at + from.Length)..]);
    }

    public void Dispose() => Directory.Delete(Folder, true);
}
