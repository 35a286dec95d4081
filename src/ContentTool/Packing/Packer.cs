using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.ContentTool.Packing;

public sealed record PackResult(int Made, int Kept, int Removed, IReadOnlyList<string> Faults);

/// <summary>Brings the asset folder up to date with <c>content/</c> and touches only what changed.</summary>
/// <param name="check">Asked before anything is written; what it finds keeps the asset folder as it is.</param>
public sealed class Packer(string contentFolder, string assetFolder, IEnumerable<IContentKind> kinds, Func<IEnumerable<string>>? check = null)
{
    public const string LedgerName = ".ledger";

    /// <param name="progress">Done and all, called from any thread.</param>
    public PackResult Run(Action<int, int>? progress = null)
    {
        DateTime started = DateTime.UtcNow;
        PackLedger ledger = new(Path.Combine(assetFolder, LedgerName));
        ConcurrentBag<string> faults = new();
        Dictionary<string, (Product Product, string Mark)> wanted = new(StringComparer.OrdinalIgnoreCase);
        foreach (IContentKind kind in kinds)
        {
            try
            {
                foreach (Product product in kind.Products(contentFolder))
                    if (!wanted.TryAdd(product.Target, (product, PackLedger.MarkOf(product, kind.Rules))))
                        faults.Add($"{product.Sources[0]}: makes '{product.Target}', and so does {wanted[product.Target].Product.Sources[0]}");
            }
            catch (ContentFault fault)
            {
                faults.Add(fault.Message);
            }
        }

        (Product Product, string Mark)[] stale = wanted.Values.Where(p => !ledger.Knows(p.Product.Target, p.Mark) || !File.Exists(PathOf(p.Product.Target))).ToArray();
        if (stale.Length > 0 && check != null)
        {
            string[] found = check().ToArray();
            if (found.Length > 0)
                return new PackResult(0, wanted.Count - stale.Length, 0, found);
        }
        int done = 0;
        // single items, not ranges: some take a thousand times longer than others
        Parallel.ForEach(Partitioner.Create(stale, EnumerablePartitionerOptions.NoBuffering), item =>
        {
            try
            {
                AtomicFile.Write(PathOf(item.Product.Target), item.Product.Make);
                ledger.Set(item.Product.Target, item.Mark);
            }
            catch (ContentFault fault)
            {
                faults.Add(fault.Message);
            }
            progress?.Invoke(Interlocked.Increment(ref done), stale.Length);
        });

        // what a fault kept from being listed may still be wanted
        string[] left = faults.IsEmpty ? ledger.Targets.Where(t => !wanted.ContainsKey(t)).ToArray() : [];
        foreach (string target in left)
        {
            File.Delete(PathOf(target));
            ledger.Forget(target);
        }
        ledger.Save(started);
        return new PackResult(stale.Length, wanted.Count - stale.Length, left.Length, faults.Distinct().Order(StringComparer.Ordinal).ToArray());
    }

    private string PathOf(string target) => Path.Combine(assetFolder, target);
}
