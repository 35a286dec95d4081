using System.IO;
using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace RuneClash.Net;

/// <summary>
/// Downloads several files at a time and checks each of them. The first failure stops all downloads. Files that are complete by then are
/// kept.
/// </summary>
internal sealed class BundleDownloader
{
    private const int BlockSize = 81_920;
    private const int UsualWorkers = 4;

    /// <summary>Seconds without any data after which a download fails.</summary>
    private const int UsualPatience = 30;

    private readonly CancellationTokenSource end = new();
    private readonly Task run;
    private readonly TimeSpan patience;
    private long underway;

    /// <param name="files">In the order in which they are needed.</param>
    public BundleDownloader(IEnumerable<BundleFile> files)
    {
        AppManifest.Bundle settings = MainSystem.Manifest_.bundle;
        patience = TimeSpan.FromSeconds(settings.download_timeout_s > 0 ? settings.download_timeout_s : UsualPatience);
        Directory.CreateDirectory(BundleManager.BundleFolder);
        run = Parallel.ForEachAsync(
            files.Where(static file => !file.isCached).ToArray(),
            new ParallelOptions
            {
                MaxDegreeOfParallelism = settings.worker_count > 0 ? settings.worker_count : UsualWorkers,
                CancellationToken = end.Token,
            },
            Fetch
        );
    }

    public bool IsDone => run.IsCompleted;

    /// <summary>Null if there was no error.</summary>
    public string? Error => run.Exception?.GetBaseException().Message ?? (run.IsCanceled ? "The download was stopped." : null);

    /// <summary>Bytes that were received of files that are not complete yet.</summary>
    public long Underway => Interlocked.Read(ref underway);

    public void Abort() => end.Cancel();

    private async ValueTask Fetch(BundleFile file, CancellationToken stop)
    {
        string address = $"{BundleManager.BundleAddress}/bundle_{file.crc:x8}";
        using CancellationTokenSource silence = CancellationTokenSource.CreateLinkedTokenSource(stop);
        long received = 0;
        try
        {
            silence.CancelAfter(patience);
            using HttpResponseMessage reply = await BundleManager
                .Http.GetAsync(BundleManager.Fresh(address), HttpCompletionOption.ResponseHeadersRead, silence.Token)
                .ConfigureAwait(false);
            reply.EnsureSuccessStatusCode();
            await using Stream body = await reply.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
            await using FileStream target = File.Create(BundleManager.GetFilePath(file));
            byte[] block = new byte[BlockSize];
            Crc32 checksum = new(Crc32.Span);
            while (await body.ReadAsync(block, silence.Token).ConfigureAwait(false) is > 0 and int length)
            {
                // The time limit is for a pause without data, not for the whole download.
                silence.CancelAfter(patience);
                checksum.Calculate(block, 0, length);
                await target.WriteAsync(block.AsMemory(0, length), silence.Token).ConfigureAwait(false);
                received += length;
                Interlocked.Add(ref underway, length);
            }
            if (received != file.length || checksum.GetValue() != file.crc)
                throw new InvalidDataException($"{file.name} was damaged during the download.");
            file.isCached = true;
        }
        catch (OperationCanceledException) when (!stop.IsCancellationRequested)
        {
            throw new TimeoutException($"{file.name}: the server sent nothing for {patience.TotalSeconds} seconds.");
        }
        finally
        {
            Interlocked.Add(ref underway, -received);
        }
    }
}
