using System.Runtime.InteropServices;
using System.Threading.Tasks;

namespace Gantry.Device;

/// <summary>
/// Without a chip the pictures lie in the processor's memory. Nearly all the time that a large one takes to get there goes into pages
/// that nobody has touched before, so other threads touch them while the game still reads its first scene.
/// </summary>
internal static partial class WarmMemory
{
    /// <summary>What the interface and the first battle take, and what their pictures are unpacked with.</summary>
    private const int Blocks = 48;

    private const int BlockSize = 4 << 20;
    private const int PageSize = 4096;

    /// <summary>A machine with less has better uses for it.</summary>
    private const long LeastMemory = 4L << 30;

    // rules of the C library. Larger pieces are given back at once: else each thread keeps the room of all pictures that it has unpacked
    private const int TrimAbove = -1;
    private const int MapAbove = -3;
    private const int MostMappings = -4;
    private const int LaterMapAbove = 1 << 20;
    private const int LaterTrimAbove = 16 << 20;
    private const int LaterMappings = 65536;
    private const int UseLargePages = 14;

    /// <summary>Then memory is no longer kept.</summary>
    private static readonly TimeSpan Start = TimeSpan.FromSeconds(10);

    /// <summary>From now on no thread keeps the room of what it has unpacked. Without this rule they come to hold as much as all pictures together, and more each hour.</summary>
    public static void KeepLittle()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetLaterRules();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Memory is given back late: {e.Message}");
        }
    }

    /// <summary>From now on the pictures that the calling thread, the program's first, brings to the screen lie in it.</summary>
    public static void Prepare()
    {
        if (!OperatingSystem.IsLinux() || GC.GetGCMemoryInfo().TotalAvailableMemoryBytes < LeastMemory)
        {
            KeepLittle();
            return;
        }
        try
        {
            // else each large piece would get fresh pages of its own, and free ones would be given back at once
            if (
                SetRule(MostMappings, 0) != 0
                && SetRule(TrimAbove, int.MaxValue) != 0
                && Take(Blocks * (nint)BlockSize) is not 0 and var memory
            )
                _ = Lend(memory);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"Pictures take longer to the screen: {e.Message}");
        }
    }

    private static async Task Lend(nint memory)
    {
        await Task.Run(() =>
            {
                // a refusal only costs time
                _ = Advise((memory + PageSize - 1) / PageSize * PageSize, (Blocks - 1) * (nint)BlockSize, UseLargePages);
                Parallel.For(0, Blocks, block => Touch(memory + block * (nint)BlockSize));
                GiveBack(memory);
            })
            .ConfigureAwait(false);
        await Task.Delay(Start).ConfigureAwait(false);
        SetLaterRules();
    }

    private static void SetLaterRules()
    {
        _ = SetRule(MapAbove, LaterMapAbove);
        _ = SetRule(TrimAbove, LaterTrimAbove);
        _ = SetRule(MostMappings, LaterMappings);
        // each thread keeps the room in which it unpacked pictures
        _ = GiveBackFree(0);
    }

    private static void Touch(nint block)
    {
        for (int at = 0; at < BlockSize; at += PageSize)
            Marshal.WriteByte(block, at, 0);
    }

    [LibraryImport("libc", EntryPoint = "malloc")]
    private static partial nint Take(nint size);

    [LibraryImport("libc", EntryPoint = "free")]
    private static partial void GiveBack(nint memory);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int GiveBackFree(nint left);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetRule(int rule, int value);

    [LibraryImport("libc", EntryPoint = "madvise")]
    private static partial int Advise(nint start, nint size, int advice);
}
