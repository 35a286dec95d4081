using System.Diagnostics;
using System.IO;
using System.Runtime.InteropServices;
using System.Threading;

namespace RuneClash.ContentTool.Arena;

/// <summary>
/// Runs a long command in a process of its own, in which the JIT compiler works in tiers: it first collects statistics about the running
/// code, and then uses them to make the code faster. Short runs end before that pays, so this tool normally compiles each method with all
/// optimisations at its first call. A process can use only one of the two ways.
/// </summary>
internal static class LearningProcess
{
    private const string Watch = "DOTNET_TC_QuickJit";
    private const string WatchDelay = "DOTNET_TC_CallCountingDelayMs";

    /// <summary>Whether this is the process that <see cref="Repeat"/> has started.</summary>
    public static bool IsThis => Environment.GetEnvironmentVariable(Watch) == "1";

    /// <summary>Runs the command line of this process in a new process, and returns its exit code.</summary>
    public static int Repeat(CancellationToken cancellation)
    {
        string program = Environment.ProcessPath!;
        string[] arguments = Environment.GetCommandLineArgs();
        bool isHosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
        ProcessStartInfo start = new(program, isHosted ? arguments : arguments[1..]);
        start.Environment[Watch] = "1";
        start.Environment[WatchDelay] = "0";

        using Process process = Process.Start(start)!;
        // If this process is ended, the new one must end, too.
        using PosixSignalRegistration terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, _ => process.Kill());
        using PosixSignalRegistration interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, _ => process.Kill());
        using PosixSignalRegistration hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, _ => process.Kill());
        using CancellationTokenRegistration cancelled = cancellation.Register(process.Kill);
        process.WaitForExit();
        return process.ExitCode;
    }
}
