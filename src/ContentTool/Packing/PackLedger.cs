using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Text;

namespace RuneClash.ContentTool.Packing;

/// <summary>Remembers from which state of its sources each packed file was made.</summary>
internal sealed class PackLedger
{
    private readonly string _file;
    private readonly ConcurrentDictionary<string, string> _marks = new(StringComparer.Ordinal);

    public PackLedger(string file)
    {
        _file = file;
        if (!File.Exists(file)) return;
        foreach (string line in File.ReadLines(file))
            if (line.IndexOf('\t') is > 0 and var tab) _marks[line[..tab]] = line[(tab + 1)..];
    }

    public IEnumerable<string> Targets => _marks.Keys;

    /// <summary>Size and time of all sources, and the rules by which it is made.</summary>
    public static string MarkOf(Product product, string rules)
    {
        if (product.Digest is { } digest) return $"{rules}|{digest}";
        var mark = new StringBuilder(rules);
        foreach (string source in product.Sources)
        {
            var file = new FileInfo(source);
            mark.Append('|').Append(Path.GetFileName(source)).Append(':').Append(file.Exists ? file.Length : -1).Append(':').Append(file.Exists ? file.LastWriteTimeUtc.Ticks : 0);
        }
        return mark.ToString();
    }

    public bool Knows(string target, string mark) => _marks.TryGetValue(target, out string? known) && known == mark;

    public void Set(string target, string mark) => _marks[target] = mark;

    public void Forget(string target) => _marks.TryRemove(target, out _);

    /// <param name="started">The ledger's own time: whoever finds nothing newer in the content need not start the tool.</param>
    public void Save(DateTime started)
    {
        AtomicFile.Write(_file, stream =>
        {
            using var to = new StreamWriter(stream, leaveOpen: true);
            foreach (var (target, mark) in _marks) to.Write($"{target}\t{mark}\n");
        });
        File.SetLastWriteTimeUtc(_file, started);
    }
}
