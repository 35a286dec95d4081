using System.Collections.Concurrent;
using System.IO;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.ContentTool.Packing;

public sealed record PackResult(int Made, int Kept, int Removed, IReadOnlyList<string> Faults);

/// <summary>
/// Brings the asset folder up to date with <c>content/</c> and touches only what changed. New files are made aside and take their places
/// together, so a package is never half new; what was made before a fault or a stop need not be made again.
/// </summary>
/// <param name="check">Asked while the new files are made aside; what it finds keeps the asset folder as it is.</param>
public sealed class Packer(
    string contentFolder,
    string assetFolder,
    IEnumerable<IContentKind> kinds,
    Func<IEnumerable<string>>? check = null
)
{
    public const string LedgerName = ".ledger";

    private const string LockName = ".lock";
    private const int SaveEvery = 100;
    private static readonly TimeSpan AskAgain = TimeSpan.FromMilliseconds(100);

    private string Stage => Path.Combine(assetFolder, ".next");

    /// <param name="progress">Done and all by their <see cref="Product.Effort"/>, called from any thread.</param>
    public PackResult Run(Action<int, int>? progress = null)
    {
        using FileStream alone = WaitForTurn();
        DateTime started = DateTime.UtcNow;
        PackLedger ledger = new(Path.Combine(assetFolder, LedgerName));
        ConcurrentBag<string> faults = new();
        Dictionary<string, (Product Product, string Mark)> wanted = new(StringComparer.OrdinalIgnoreCase);
        foreach (IContentKind kind in kinds)
        {
            try
            {
                foreach (Product product in kind.Products(contentFolder))
                    if (!wanted.TryAdd(product.Target, (product, ledger.MarkOf(product, kind.Rules))))
                        faults.Add(
                            $"{product.Sources[0]}: makes '{product.Target}', and so does {wanted[product.Target].Product.Sources[0]}"
                        );
            }
            catch (ContentFault fault)
            {
                faults.Add(fault.Message);
            }
            catch (Exception error) when (error is not (OutOfMemoryException or IOException))
            {
                // the check tells where it lies
                faults.Add($"{kind.GetType().Name}: {error.Message}");
            }
        }

        // what takes longest comes first, or one core would end long after the others
        (Product Product, string Mark)[] stale =
        [
            .. wanted
                .Values.Where(p => !ledger.Knows(p.Product.Target, p.Mark, PathOf(p.Product.Target)))
                .OrderByDescending(p => p.Product.Effort),
        ];
        string[] left = [.. ledger.Targets.Where(target => !wanted.ContainsKey(target))];
        Task<string[]> checking =
            stale.Length + left.Length > 0 && check != null ? Task.Run(() => check().ToArray()) : Task.FromResult<string[]>([]);
        // with faults in the content making may fail in any way, and the check tells why
        try
        {
            Make(stale, faults, progress, () => checking is { IsCompletedSuccessfully: true, Result.Length: > 0 });
        }
        finally
        {
            checking.Wait();
        }
        if (checking.Result is { Length: > 0 } found)
            return new PackResult(0, wanted.Count - stale.Length, 0, found);
        if (!faults.IsEmpty)
            return new PackResult(0, wanted.Count - stale.Length, 0, [.. faults.Distinct().Order(StringComparer.Ordinal)]);
        foreach ((Product product, string mark) in stale)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(PathOf(product.Target))!);
            File.Move(StagedPathOf(product.Target), PathOf(product.Target), overwrite: true);
            ledger.Set(product.Target, mark, PathOf(product.Target));
        }
        foreach (string target in left)
        {
            File.Delete(PathOf(target));
            ledger.Forget(target);
        }
        ledger.Save(started);
        if (Directory.Exists(Stage))
            Directory.Delete(Stage, recursive: true);
        return new PackResult(stale.Length, wanted.Count - stale.Length, left.Length, []);
    }

    /// <summary>Two games started at once pack one after the other; the second finds all done.</summary>
    private FileStream WaitForTurn()
    {
        Directory.CreateDirectory(assetFolder);
        string path = Path.Combine(assetFolder, LockName);
        while (true)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException taken) when (taken.GetType() == typeof(IOException) && File.Exists(path))
            {
                Thread.Sleep(AskAgain);
            }
        }
    }

    private void Make((Product Product, string Mark)[] stale, ConcurrentBag<string> faults, Action<int, int>? progress, Func<bool> isInVain)
    {
        if (stale.Length == 0)
            return;
        PackLedger staged = new(Path.Combine(Stage, LedgerName));
        int done = 0;
        int effort = 0;
        int whole = stale.Sum(item => item.Product.Effort);
        // single items, not ranges: some take a thousand times longer than others
        Parallel.ForEach(
            Partitioner.Create(stale, EnumerablePartitionerOptions.NoBuffering),
            (item, all) =>
            {
                if (isInVain())
                {
                    all.Stop();
                    return;
                }
                string path = StagedPathOf(item.Product.Target);
                try
                {
                    if (!staged.Knows(item.Product.Target, item.Mark, path))
                    {
                        AtomicFile.Write(path, item.Product.Make);
                        staged.Set(item.Product.Target, item.Mark, path);
                    }
                }
                catch (ContentFault fault)
                {
                    faults.Add(fault.Message);
                }
                catch (Exception error) when (error is not (OutOfMemoryException or IOException))
                {
                    faults.Add($"{item.Product.Sources.FirstOrDefault() ?? item.Product.Target}: {error.Message}");
                }
                int count = Interlocked.Increment(ref done);
                if (count % SaveEvery == 0)
                    staged.Save(DateTime.UtcNow);
                progress?.Invoke(Interlocked.Add(ref effort, item.Product.Effort), whole);
            }
        );
        staged.Save(DateTime.UtcNow);
    }

    private string PathOf(string target) => Path.Combine(assetFolder, target);

    private string StagedPathOf(string target) => Path.Combine(Stage, target);
}
