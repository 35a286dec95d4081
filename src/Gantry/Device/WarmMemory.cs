using System.Runtime.InteropServices;
using System.Threading.Tasks;

namespace Gantry.Device;

/// <summary>
/// Prepares memory for textures on Linux. Without a graphics chip they lie in the computer's memory. Creating a large one takes longer when
/// its memory pages are used for the first time. So other threads write to such pages while the game is still loading its first scene.
/// </summary>
internal static partial class WarmMemory
{
    /// <summary>Number of blocks. Their memory is for the textures that are created in the first seconds.</summary>
    private const int Blocks = 48;

    private const int BlockSize = 4 << 20;
    private const int PageSize = 4096;

    /// <summary>Computers with less memory than this, in bytes, need all of it for other things, so nothing is prepared there.</summary>
    private const long LeastMemory = 4L << 30;

    // Numbers of settings for the C library's memory management, and the values `Later…` that they finally get. With these values, freed
    // blocks soon go back to the system.
    private const int TrimAbove = -1;
    private const int MapAbove = -3;
    private const int MostMappings = -4;
    private const int LaterMapAbove = 1 << 20;
    private const int LaterTrimAbove = 16 << 20;
    private const int LaterMappings = 65536;

    // a setting of the system, not of the C library
    private const int UseLargePages = 14;

    /// <summary>Time after the preparation until freed memory is given back to the system again.</summary>
    private static readonly TimeSpan Start = TimeSpan.FromSeconds(10);

    /// <summary>
    /// Makes the C library give freed memory back to the system. Otherwise the threads that decode pictures would keep memory that they no
    /// longer need.
    /// </summary>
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
            Log.Info($"Freed memory is kept longer than necessary: {e.Message}");
        }
    }

    /// <summary>
    /// Prepares memory for the textures that the calling thread will create. Call it on the first thread of the program. For other threads,
    /// the C library manages memory in pieces that are too small for this.
    /// </summary>
    public static void Prepare()
    {
        if (!OperatingSystem.IsLinux() || GC.GetGCMemoryInfo().TotalAvailableMemoryBytes < LeastMemory)
        {
            KeepLittle();
            return;
        }
        try
        {
            // without these settings each large block would get new pages, and freed pages would be given back at once
            if (
                SetRule(MostMappings, 0) != 0
                && SetRule(TrimAbove, int.MaxValue) != 0
                && Take(Blocks * (nint)BlockSize) is not 0 and var memory
            )
                _ = Lend(memory);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Log.Info($"No memory was prepared for textures, so loading them takes longer: {e.Message}");
        }
    }

    private static async Task Lend(nint memory)
    {
        await Task.Run(() =>
            {
                // if the system refuses large pages, the next step only takes longer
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
        // gives back the memory that is free already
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
