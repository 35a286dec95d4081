using System.Collections.Concurrent;
using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.ContentTool.Packing;

/// <summary>Remembers for each packed file the state of the sources that it was made from.</summary>
internal sealed class PackLedger
{
    private readonly string file;
    private readonly ConcurrentDictionary<string, string> marks = new(StringComparer.Ordinal);

    /// <summary>The hashes of the sources by their paths. They are kept, because several packed files can have the same source.</summary>
    private readonly ConcurrentDictionary<string, string> hashes = new(StringComparer.Ordinal);

    public PackLedger(string file)
    {
        this.file = file;
        if (!File.Exists(file))
            return;
        foreach (string line in File.ReadLines(file))
        {
            int tab = line.IndexOf('\t');
            if (tab > 0)
                marks[line[..tab]] = line[(tab + 1)..];
        }
    }

    public IEnumerable<string> Targets => marks.Keys;

    /// <summary>
    /// The state of everything that a packed file is made from. <paramref name="rules"/> changes with the code that makes the file. The
    /// sources are compared by their contents, because a clone or a change of branch can give them new times. If the product has a
    /// <see cref="Product.Digest"/>, that is compared instead.
    /// </summary>
    public string MarkOf(Product product, string rules)
    {
        if (product.Digest is { } digest)
            return $"{rules}|{digest}";
        StringBuilder mark = new(rules);
        foreach (string source in product.Sources)
            mark.Append('|').Append(Path.GetFileName(source)).Append(':').Append(hashes.GetOrAdd(source, HashOf));
        return mark.ToString();

        static string HashOf(string file) =>
            File.Exists(file) ? Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(file)))[..16] : "-";
    }

    /// <summary>Whether the file was made from this state, and still has the same length as then.</summary>
    public bool Knows(string target, string mark, string path) =>
        marks.TryGetValue(target, out string? known) && new FileInfo(path) is { Exists: true } file && known == Entry(mark, file.Length);

    public void Set(string target, string mark, string path) => marks[target] = Entry(mark, new FileInfo(path).Length);

    public void Forget(string target) => marks.TryRemove(target, out _);

    private static string Entry(string mark, long length) => $"{length} {mark}";

    /// <param name="started">
    /// Becomes the modification time of the ledger's file, from which the home server derives the version of the content.
    /// </param>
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
