/*
 * Collects one row per frame in memory and writes the file only at the end, so disk access doesn't
 * distort the rows. SaveProfilingRoutine drives the order: begin, one update per frame, end. The
 * static capture is shared by these steps, and while it isn't null, a measurement is running.
 */
using System.Collections;
using System.Globalization;
using System.IO;
using System.Text;

namespace Orvick;

// Measures some frames and saves the result in CSV format.
public static partial class Profiler
{
    private const int CapturedFrames = 30;

    private static StringBuilder? capture;
    private static string captureFile = "";
    private static long allocated;

    /// <summary>Does nothing if a measurement is already running.</summary>
    public static void BeginSavingProfilingData(string prefix)
    {
        if (capture != null)
            return;
        captureFile = Path.Combine(
            PROFILING_DATA_PATH,
            string.Create(CultureInfo.InvariantCulture, $"{prefix}-{DateTime.Now:yyyy_MM_dd_HH_mm_ss}-{Clock.Frame}")
        );
        capture = new("frame,milliseconds,bytes allocated,collections\n");
        allocated = GC.GetAllocatedBytesForCurrentThread();
    }

    public static void UpdateSavingProfilingData()
    {
        // The counter covers only the calling thread and keeps growing, so a row holds the
        // difference from the previous reading: 1000 and then 1500 gives 500. The collection count
        // is written as a running total instead.
        long now = GC.GetAllocatedBytesForCurrentThread();
        capture?.Append(
            CultureInfo.InvariantCulture,
            $"{Clock.Frame},{Clock.UnscaledDelta * 1000:0.00},{now - allocated},{GC.CollectionCount(0)}\n"
        );
        allocated = now;
    }

    public static void EndSavingProfilingData()
    {
        if (capture == null)
            return;
        try
        {
            Directory.CreateDirectory(PROFILING_DATA_PATH);
            File.WriteAllText(captureFile, capture.ToString());
            Gantry.Log.Info($"The measurements of {CapturedFrames} frames were saved in {captureFile}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Gantry.Log.Error("The capture can't be saved: " + e.Message);
        }
        // Also reached after a failed write that was caught, so the rows are dropped and a new
        // measurement can begin.
        capture = null;
    }

    public static IEnumerator SaveProfilingRoutine(string prefix)
    {
        BeginSavingProfilingData(prefix);
        yield return Wait.FrameEnd;
        for (int i = 0; i < CapturedFrames; i++)
        {
            UpdateSavingProfilingData();
            // After the last row, when i is 29, null is yielded instead of the frame's end, so
            // saving happens after one more wait.
            yield return i < CapturedFrames - 1 ? Wait.FrameEnd : null;
        }
        EndSavingProfilingData();
    }
}
