using System.IO;
using Xunit;

namespace RuneClash.ContentTool.Tests.Checks;

/// <summary>A copy of the game's content in a temporary folder, in which tests can put faults.</summary>
public sealed class ContentCopy : IDisposable
{
    public ContentCopy()
    {
        string content = ContentFolder.FindRepositoryFolder("content");
        foreach (string file in Directory.GetFiles(content, "*", SearchOption.AllDirectories))
        {
            string to = PathOf(Path.GetRelativePath(content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(to)!);
            File.Copy(file, to);
        }
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("content").FullName;

    public string PathOf(string file) => Path.Combine(Folder, file);

    /// <summary>Replaces the first occurrence of a text.</summary>
    public void Change(string file, string from, string to)
    {
        string text = File.ReadAllText(PathOf(file));
        Assert.Contains(from, text);
        int at = text.IndexOf(from, StringComparison.Ordinal);
        File.WriteAllText(PathOf(file), text[..at] + to + text[(at + from.Length)..]);
    }

    public void Dispose() => Directory.Delete(Folder, true);
}
