using System.Collections.Concurrent;
using System.IO;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.ContentTool.Packing;

/// <summary>The numbers of files that were packed, unchanged and removed in one run, and the faults.</summary>
public sealed record PackResult(int Made, int Kept, int Removed, IReadOnlyList<string> Faults);

/// <summary>
/// Brings the asset folder up to date with <c>content/</c> and touches only what changed. New files are made in a separate folder and moved
/// only when all are finished, so after a fault the asset folder is as before. Most files that were finished before a fault or a stop are
/// not made again.
/// </summary>
/// <param name="check">Runs while new files are made. If it returns faults, the asset folder is not changed.</param>
public sealed class Packer(
    string contentFolder,
    string assetFolder,
    IEnumerable<IContentKind> kinds,
    Func<IEnumerable<string>>? check = null
)
{
    /// <summary>The file in which <see cref="PackLedger"/> stores what each packed file was made from.</summary>
    public const string LedgerName = ".ledger";

    private const string LockName = ".lock";

    /// <summary>The ledger of new files is saved each time this number of files is finished.</summary>
    private const int SaveEvery = 100;
    private static readonly TimeSpan RetryDelay = TimeSpan.FromMilliseconds(100);

    /// <summary>The folder for new files, until all are finished.</summary>
    private string Stage => Path.Combine(assetFolder, ".next");

    /// <param name="progress">
    /// Gets two sums of <see cref="Product.Effort"/>: that of the finished products, and that of all products that must be made. Called
    /// from any thread.
    /// </param>
    public PackResult Run(Action<int, int>? progress = null)
    {
        using FileStream folderLock = WaitForTurn();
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
                            $"{product.Sources[0]}: '{product.Target}' is made from this file, but also from "
                                + $"{wanted[product.Target].Product.Sources[0]}"
                        );
            }
            catch (ContentFault fault)
            {
                faults.Add(fault.Message);
            }
            catch (Exception error) when (error is not (OutOfMemoryException or IOException))
            {
                // This message names no exact place. Usually `check` finds the place, and then only its faults are reported.
                faults.Add($"{kind.GetType().Name}: {error.Message}");
            }
        }

        // start with what takes longest, or one core could still be busy with it after all others have finished
        (Product Product, string Mark)[] stale =
        [
            .. wanted
                .Values.Where(p => !ledger.Knows(p.Product.Target, p.Mark, PathOf(p.Product.Target)))
                .OrderByDescending(p => p.Product.Effort),
        ];
        // If only the case of a name has changed, the old file has to go, too, because the game would go on using it.
        string[] orphans = [.. ledger.Targets.Where(target => wanted.GetValueOrDefault(target).Product?.Target != target)];
        Task<string[]> checking =
            stale.Length + orphans.Length > 0 && check != null ? Task.Run(() => check().ToArray()) : Task.FromResult<string[]>([]);
        try
        {
            Make(stale, faults, progress, () => checking is { IsCompletedSuccessfully: true, Result.Length: > 0 });
        }
        finally
        {
            checking.Wait();
        }
        // if the content has faults, making products can fail in any way, so only the findings of the check are reported
        if (checking.Result is { Length: > 0 } found)
            return new PackResult(0, wanted.Count - stale.Length, 0, found);
        if (!faults.IsEmpty)
            return new PackResult(0, wanted.Count - stale.Length, 0, [.. faults.Distinct().Order(StringComparer.Ordinal)]);
        // before the new files, because the name of one may differ only in its case
        foreach (string target in orphans)
        {
            File.Delete(PathOf(target));
            ledger.Forget(target);
        }
        foreach ((Product product, string mark) in stale)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(PathOf(product.Target))!);
            File.Move(StagedPathOf(product.Target), PathOf(product.Target), overwrite: true);
            ledger.Set(product.Target, mark, PathOf(product.Target));
        }
        ledger.Save(started);
        if (Directory.Exists(Stage))
            Directory.Delete(Stage, recursive: true);
        return new PackResult(stale.Length, wanted.Count - stale.Length, orphans.Length, []);
    }

    /// <summary>Waits while another process packs into the same folder. Afterwards there is usually nothing left to do.</summary>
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
                Thread.Sleep(RetryDelay);
            }
        }
    }

    private void Make(
        (Product Product, string Mark)[] stale,
        ConcurrentBag<string> faults,
        Action<int, int>? progress,
        Func<bool> hasFaults
    )
    {
        if (stale.Length == 0)
            return;
        PackLedger staged = new(Path.Combine(Stage, LedgerName));
        int done = 0;
        int effort = 0;
        int whole = stale.Sum(item => item.Product.Effort);
        // give each core single products, because some take a thousand times longer than others
        Parallel.ForEach(
            Partitioner.Create(stale, EnumerablePartitionerOptions.NoBuffering),
            (item, loop) =>
            {
                if (hasFaults())
                {
                    loop.Stop();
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
