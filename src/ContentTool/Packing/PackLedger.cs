using System.Collections.Concurrent;
using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.ContentTool.Packing;

/// <summary>Remembers from which state of its sources each packed file was made.</summary>
internal sealed class PackLedger
{
    private readonly string file;
    private readonly ConcurrentDictionary<string, string> marks = new(StringComparer.Ordinal);

    /// <summary>Several products are made of one source: it is read once.</summary>
    private readonly ConcurrentDictionary<string, string> contents = new(StringComparer.Ordinal);

    public PackLedger(string file)
    {
        this.file = file;
        if (!File.Exists(file))
            return;
        foreach (string line in File.ReadLines(file))
            if (line.IndexOf('\t') is > 0 and var tab)
                marks[line[..tab]] = line[(tab + 1)..];
    }

    public IEnumerable<string> Targets => marks.Keys;

    /// <summary>What stands in all sources, and the rules by which it is made. Their times say nothing: each clone and each change of branch brings new ones.</summary>
    public string MarkOf(Product product, string rules)
    {
        if (product.Digest is { } digest)
            return $"{rules}|{digest}";
        StringBuilder mark = new(rules);
        foreach (string source in product.Sources)
            mark.Append('|')
                .Append(Path.GetFileName(source))
                .Append(':')
                .Append(
                    contents.GetOrAdd(
                        source,
                        static file => File.Exists(file) ? Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(file)))[..16] : "-"
                    )
                );
        return mark.ToString();
    }

    /// <summary>The file was made from that state, and it is still as long as it was then.</summary>
    public bool Knows(string target, string mark, string path) =>
        marks.TryGetValue(target, out string? known) && new FileInfo(path) is { Exists: true } file && known == Entry(mark, file.Length);

    public void Set(string target, string mark, string path) => marks[target] = Entry(mark, new FileInfo(path).Length);

    public void Forget(string target) => marks.TryRemove(target, out _);

    private static string Entry(string mark, long length) => $"{length} {mark}";

    /// <param name="started">The ledger's own time: whoever finds nothing newer in the content need not start the tool.</param>
    public void Save(DateTime started)
    {
        lock (marks)
        {
            Write();
            File.SetLastWriteTimeUtc(file, started);
        }
    }

    private void Write() =>
        AtomicFile.Write(
            file,
            stream =>
            {
                using StreamWriter to = new(stream, leaveOpen: true);
                foreach ((string? target, string? mark) in marks)
                    to.Write($"{target}\t{mark}\n");
            }
        );
}
